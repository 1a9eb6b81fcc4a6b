/*
 * Declares the server operations for leads: the name of each, the fields it requires, the rights
 * it needs and which kinds of data it shows or changes. Reading takes the rights of readers,
 * changing those of writers. The trays, the edit form and the contacts page call them from here,
 * so a changed name or required field touches them all.
 */
import { ERROR_GENERAL, Refusal } from '../data/request/error-codes';
import { operation } from '../data/request/operation';
import { service } from '../data/request/service';
import { readers, writers } from './access';

export const leadsList = operation({ name: 'LeadsManagement.LeadsList', shows: ['leads'], rights: readers });
/**
 * The edit form hands this operation itself to catchUp, so it stands on its own; the service
 * offers the same one as getLeadDetail.
 */
export const leadDetail = operation({
  name: 'LeadsManagement.LeadDetail',
  shows: ['leads'],
  required: ['LEAD_ID'],
  answers: 'LEAD_ID',
  rights: readers,
});
export const salesPerformance = operation({
  name: 'LeadsManagement.LeadsSalesPerformanceList',
  shows: ['leads'],
  required: ['GROUP_BY'],
  rights: readers,
});

/**
 * Where a reply is given, it is an empty object cast to a type: it describes the answer and holds
 * no default values.
 */
export const leadsManagement = service({
  getLeadDetail: leadDetail,
  getSummary: operation({
    name: 'LeadsManagement.Summary',
    shows: ['leads'],
    required: ['TQ_LOC'],
    rights: readers,
  }),
  geocodeZip: operation({
    name: 'LeadsManagement.GeocodeZip',
    shows: [],
    required: ['ZIPCODE'],
    rights: readers,
    reply: {} as { readonly LATITUDE: string | number; readonly LONGITUDE: string | number },
    // A reply whose LATITUDE is absent, empty or the number 0 is refused by throwing, so callers
    // get a failure instead of a point without a latitude.
    complete(reply) {
      // Nobody looks for leads around a place that wasn't found.
      if (!reply.LATITUDE) throw new Refusal(ERROR_GENERAL);
      return reply;
    },
  }),
  updateLead: operation({
    name: 'LeadsManagement.UpdateLead',
    changes: ['leads'],
    required: ['LEAD_ID'],
    rights: writers,
    options: { failureMessage: 'There was a problem saving the lead information.' },
  }),
  convertLead: operation({
    name: 'LeadsManagement.ConvertLead',
    changes: ['leads', 'customers'],
    adds: true,
    required: ['LEAD_ID'],
    rights: writers,
    options: { failureMessage: 'There was a problem converting the lead into a customer.' },
  }),
  assignLead: operation({
    name: 'LeadsManagement.AssignLead',
    changes: ['leads'],
    required: ['LEAD_IDS'],
    rights: writers,
    reply: {} as { readonly failureList?: readonly unknown[] },
  }),
  closeLead: operation({
    name: 'LeadsManagement.CloseLead',
    changes: ['leads'],
    required: ['LEAD_ID'],
    rights: writers,
  }),
  openLead: operation({
    name: 'LeadsManagement.OpenLead',
    changes: ['leads'],
    required: ['LEAD_ID'],
    rights: writers,
  }),
  addLeadHistory: operation({
    name: 'LeadsManagement.AddHistory',
    changes: ['leads'],
    required: ['LEAD_ID', 'MESSAGE'],
    rights: writers,
    // It follows something that was saved already.
    options: {
      mask: false,
      subject: 'entry in the history of the lead',
      failureMessage: 'The contacts have been saved, but the history of the lead could not be updated.',
    },
  }),
});
