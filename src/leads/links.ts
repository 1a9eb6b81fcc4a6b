import { link } from '../foundation/router';

export const goToLeads = link('leads/list');
export const goToLead = link('leads/:id/detail');
/** Nothing without the name of the lead. */
export const goToLeadContacts = link('leads/:id/contacts', {} as { readonly LEAD_NAME?: string });
export const goToLeadSales = link('leads/performance/list');
