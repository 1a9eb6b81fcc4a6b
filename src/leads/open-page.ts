/*
 * Creates the pages behind the routes of the leads, each from the parts of its address. The lists
 * and the one beside a lead are tied to the location of the page, while the contacts of a lead are
 * the customers' contact list with other parameters.
 */
import { ContactList } from '../customers/contacts/contact-list';
import { user } from '../data/session/current';
import { placeOfPage } from '../data/session/place-of-page';
import { bound, create, element } from '../foundation/component';
import type { AddressOf } from '../foundation/router';
import { LeadDetail } from './detail/lead-detail';
import { LeadsView } from './leads-view';
import { goToLeadContacts, type goToLead } from './links';
import { leadsManagement } from './operations';
import { SalesPerformanceList } from './sales/sales-list';

/**
 * The location is bound rather than read once, so the view can follow a change of it. Without one
 * it is an empty text.
 */
function atPlace() {
  const here = placeOfPage(user);
  return { tqLoc: bound(() => here()?.id ?? '') };
}

export const leadsPage = () => create(LeadsView, atPlace());
export const salesPage = () => create(SalesPerformanceList, atPlace());

export const leadPage = ({ id: leadId }: AddressOf<typeof goToLead>) =>
  create(LeadDetail, { leadId, beside: element(LeadsView, atPlace()) });

/** The people at a lead; its history tells of their changes. */
export function contactsPage({ id, LEAD_NAME }: AddressOf<typeof goToLeadContacts>) {
  if (!LEAD_NAME) return null;
  // The name goes into the route along with the id, because an address without it gives no page.
  const page = create(ContactList, {
    route: goToLeadContacts.hash({ id, LEAD_NAME }),
    params: { LEAD_ID: id },
    customerName: LEAD_NAME,
  });
  const note = (MESSAGE: string) => void leadsManagement.addLeadHistory({ LEAD_ID: id, MESSAGE });
  page.on('contact_added', () => note('Contact Added'));
  page.on('contact_changed', () => note('Contact Updated'));
  page.on('contact_removed', () => note('Contact Removed'));
  return page;
}
