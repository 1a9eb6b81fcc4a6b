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
import type { OpportunityView } from './opportunity/opportunity-view';
import type { ReportCard } from './report/report-card';
import type { ReportView } from './report/report-view';

register('opportunity_view', async () => (await import('./opportunity/opportunity-view')).OpportunityView);
register('pipeline_report_view', async () => (await import('./report/report-view')).ReportView);
register('pipeline_report_widget', async () => (await import('./report/report-card')).ReportCard);

declare module '../foundation/component/registry' {
  interface Types {
    opportunity_view: OpportunityView;
    pipeline_report_view: ReportView;
    pipeline_report_widget: ReportCard;
  }
}

contributePermissions({
  projectTrackingUpd: (user) => user.hasAccess(writers),
  projectTracking: (user) => !user.isTeam && user.hasAccess(readers),
  pipelineReport: (user) => !user.isTeam && !user.isBranch && user.hasAccess(readers),
});

const load = () => import('./open-page');
const before = seesOpportunities;

router.add(
  route(goToOpportunities, { before, page: async () => (await load()).listPage() }),
  route(goToCreateOpportunity, {
    before: () => seesOpportunities() && mayWrite(),
    page: async (to) => (await load()).createPage(to),
  }),
  route(goToOpportunity, { before, page: async (to) => (await load()).opportunityPage(to) }),
  route(goToLinkedOrders, { before, page: async (to) => (await load()).linkedOrdersPage(to) }),
  route(goToLinkOrder, { before, page: async (to) => (await load()).linkOrderPage(to) }),
  route(goToTasks, { before, page: async (to) => (await load()).tasksPage(to) }),
  route(goToTask, { before, page: async (to) => (await load()).taskPage(to) }),
  route(goToCreateTask, {
    before: () => seesOpportunities() && mayWriteTasks(),
    page: async (to) => (await load()).createTaskPage(to),
  }),
  route(goToReport, { before: seesReport, page: async (to) => (await load()).reportPage(to) }),
  route(goToSummary, { before: seesReport, page: async (to) => (await load()).summaryPage(to) }),
);

dashboardCards.add({ element: named('pipeline_report_widget'), when: seesReport, order: 50 });
