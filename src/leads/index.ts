/*
 * Makes the leads known to the rest of the program: two components by name, four routes and a card
 * for the dashboard. The views are imported here as types only and loaded when first needed, so
 * that starting up doesn't pull them in; a plain import of one of them would undo that.
 */
import { user } from '../data/session/current';
import { named, register } from '../foundation/component';
import { route, router } from '../foundation/router';
import { dashboardCards } from '../sales/contributions';
import { hasUserInq as before } from './access';
import type { LeadsView } from './leads-view';
import { goToLead, goToLeadContacts, goToLeads, goToLeadSales } from './links';
import type { LeadsSummary } from './sales/summary-card';

register('leads_view', async () => (await import('./leads-view')).LeadsView);
register('leads_summary_widget', async () => (await import('./sales/summary-card')).LeadsSummary);

declare module '../foundation/component/registry' {
  interface Types {
    leads_view: LeadsView;
    leads_summary_widget: LeadsSummary;
  }
}

/**
 * Every route calls this, but the module is evaluated only once: later calls get the same one.
 */
const load = () => import('./open-page');

router.add(
  route(goToLeads, { before, page: async () => (await load()).leadsPage() }),
  route(goToLeadSales, { before, page: async () => (await load()).salesPage() }),
  route(goToLead, { before, page: async (to) => (await load()).leadPage(to) }),
  route(goToLeadContacts, { before, page: async (to) => (await load()).contactsPage(to) }),
);

dashboardCards.add({
  element: named('leads_summary_widget'),
  when: () => user.hasAccess(['LM_USER_INQ', 'LM_APPR_INQ']),
  order: 60,
});
