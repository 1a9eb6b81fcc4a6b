/*
 * Connects the pipeline with the rest of the app: its permissions, addresses and card on the
 * dashboard. All of it happens when the module is imported, so an import for its effects alone is
 * enough. The pages and the card are imported inside functions, which keeps their code out of the
 * first load, while links and access checks are needed at once.
 */
import { contributePermissions } from '../data/session/permissions';
import { named, register } from '../foundation/component';
import { route, router } from '../foundation/router';
import { dashboardCards } from '../sales/contributions';
import { mayWrite, mayWriteTasks, seesOpportunities, seesReport } from './access';
import {
  goToCreateOpportunity,
  goToCreateTask,
  goToLinkedOrders,
  goToLinkOrder,
  goToOpportunities,
  goToOpportunity,
  goToReport,
  goToSummary,
  goToTask,
  goToTasks,
} from './links';
import { readers, writers } from './operations';
import type { ReportCard } from './report/report-card';

register('pipeline_report_widget', async () => (await import('./report/report-card')).ReportCard);

/**
 * Adds to types only: it ties the name registered above to its class, and has to be changed
 * together with it.
 */
declare module '../foundation/component/registry' {
  interface Types {
    pipeline_report_widget: ReportCard;
  }
}

// These judge the user they are given, unlike the checks in `./access`, which ask the current one;
// the roles left out are the same.
contributePermissions({
  projectTrackingUpd: (user) => user.hasAccess(writers),
  projectTracking: (user) => !user.isTeam && user.hasAccess(readers),
  pipelineReport: (user) => !user.isTeam && !user.isBranch && user.hasAccess(readers),
});

/**
 * Modules are evaluated once, so pages opened later share the one loaded first.
 */
const load = () => import('./open-page');
const before = seesOpportunities;

router.add(
  route(goToOpportunities, { before, page: async () => (await load()).listPage() }),
  route(goToCreateOpportunity, {
    // Writing alone is not enough: teams are turned away by the first check even if they may
    // write.
    before: () => seesOpportunities() && mayWrite(),
    page: async (to) => (await load()).createPage(to),
  }),
  route(goToOpportunity, { before, page: async (to) => (await load()).opportunityPage(to) }),
  route(goToLinkedOrders, { before, page: async (to) => (await load()).linkedOrdersPage(to) }),
  route(goToLinkOrder, { before, page: async (to) => (await load()).linkOrderPage(to) }),
  route(goToTasks, { before, page: async (to) => (await load()).tasksPage(to) }),
  route(goToTask, { before, page: async (to) => (await load()).taskPage(to) }),
  route(goToCreateTask, {
    // Asks for more than creating an opportunity does, as activities need a permission of their
    // own.
    before: () => seesOpportunities() && mayWriteTasks(),
    page: async (to) => (await load()).createTaskPage(to),
  }),
  route(goToReport, { before: seesReport, page: async (to) => (await load()).reportPage(to) }),
  route(goToSummary, { before: seesReport, page: async (to) => (await load()).summaryPage(to) }),
);

// Shares its check with the report routes, so whoever sees the card may also open the report.
dashboardCards.add({ element: named('pipeline_report_widget'), when: seesReport, order: 50 });
