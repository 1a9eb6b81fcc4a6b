import { record } from '../../data/record';
import { serverSource } from '../../data/request/server-source';
import { store } from '../../data/store';
import { leadsList, salesPerformance } from '../operations';
import { LeadsFilter } from './filter';
import { Lead } from './lead';

/** Group managers have none until they choose one: where it isn't named at all, the server takes theirs. */
export const placeOf = (tqLoc: string) => ({ TQ_LOC: tqLoc || null });

/** All of them at once: the map shows each. */
export const Leads = store({
  model: Lead,
  source: serverSource(leadsList),
  filterModel: LeadsFilter,
  remoteFilter: true,
  filtersAsParams: true,
  remoteSort: true,
  autoLoad: true,
});

/** Amounts and counts of somebody who was a lead once, with the server's names. */
export class LeadSales extends record('lead sales performance', {}) {
  static override readonly keyNames = ['ID'];
}

export const LeadSalesPerformance = store({
  model: LeadSales,
  source: serverSource(salesPerformance),
  params: { GROUP_BY: 'C', STATUS_CD: 'CL' },
  paging: true,
  remoteFilter: true,
  filtersAsParams: true,
  remoteSort: true,
  autoLoad: true,
});
