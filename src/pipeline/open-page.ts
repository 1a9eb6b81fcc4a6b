/*
 * Turns the parameters of an address into the page that shows them. Apart from the list, whose
 * location comes from the user's place, the exported functions take the parameters of one link,
 * typed after it, and hand them to `create`. Missing or differently written parameters are evened
 * out here, before a component gets them. The pages that belong to an opportunity share `of`,
 * which puts the same view beside them.
 */
import { logging } from '../data/logging';
import { user } from '../data/session/current';
import { placeOfPage } from '../data/session/place-of-page';
import { bound, create, element } from '../foundation/component';
import { type AddressOf, router } from '../foundation/router';
import { screen } from '../foundation/screen';
import { pruneEmpty } from '../foundation/values';
import type {
  goToCreateOpportunity,
  goToLinkOrder,
  goToOpportunity,
  goToReport,
  goToSummary,
  goToTask,
} from './links';
import { CreateOpportunity } from './opportunity/create-opportunity';
import { OpportunityList } from './opportunity/opportunity-list';
import { OpportunityView } from './opportunity/opportunity-view';
import { LinkedOrders } from './orders/linked-orders';
import { LinkOrder } from './orders/link-order';
import { Opportunity } from './records/opportunity';
import { ReportList } from './report/report-list';
import { ReportView } from './report/report-view';
import { SummaryPage } from './report/summary-page';
import { sells } from './sections/header-form';
import { CreateTask } from './tasks/create-task';
import { TaskDetail } from './tasks/task-detail';
import { TaskList } from './tasks/task-list';

export function listPage() {
  const here = placeOfPage(user);
  // The location is worked out inside `bound` and not read once here. Without a place it is the
  // empty text.
  return create(OpportunityList, { tqLoc: bound(() => here()?.id ?? '') });
}

export const opportunityPage = ({ projectNo }: AddressOf<typeof goToOpportunity>) =>
  create(OpportunityView, { projectNo });

type OfOpportunity = AddressOf<typeof goToOpportunity>;

/** What belongs to an opportunity stands beside it. */
const of = ({ projectNo }: OfOpportunity) => ({
  projectNo,
  beside: element(OpportunityView, { projectNo }),
});

export const linkedOrdersPage = (to: OfOpportunity) => create(LinkedOrders, of(to));
export const tasksPage = (to: OfOpportunity) => create(TaskList, of(to));
export const createTaskPage = (to: OfOpportunity) => create(CreateTask, of(to));
/**
 * `taskId` is taken out first, so what remains in `to` is just what `of` needs.
 */
export const taskPage = ({ taskId, ...to }: AddressOf<typeof goToTask>) =>
  create(TaskDetail, { ...of(to), taskId });

export const linkOrderPage = ({ tqLoc, customerNo, orderNo }: AddressOf<typeof goToLinkOrder>) =>
  create(LinkOrder, { tqLoc, customerNo, orderNo });

export function reportPage({ rollup = '', tqLoc = '', custNo, timestamp }: AddressOf<typeof goToReport>) {
  // Upper case comes before the comparison below: an address with `rollup=proj` asks for `PROJ`
  // and gets the list on its own. The defaults keep `toUpperCase` from failing where a parameter
  // is missing.
  const place = { rollup: rollup.toUpperCase(), tqLoc: tqLoc.toUpperCase() };
  const asked = pruneEmpty({ ...place, custNo, timestamp });
  // Its opportunities cover it.
  if (place.rollup === 'PROJ') return create(ReportList, { asked, beside: null });
  // Beside the report above it, whoever comes back to it finds it there again.
  const isBeside = screen.isWide && router.view?.visiblePage?.up(ReportView);
  // The list comes alone only where the screen is wide and the visible page already stands within
  // a `ReportView`. On a narrow screen, or before the router has a view, the whole `ReportView` is
  // made.
  return isBeside ? create(ReportList, { asked }) : create(ReportView, { asked });
}

export function summaryPage({
  tqLoc,
  pipelineReportOnly,
  accountNo = '',
  accountName = '',
}: AddressOf<typeof goToSummary>) {
  // An account number counts from two characters on. With an empty or one-character number the
  // name is left out as well, so the summary never gets a name without its number.
  const account = accountNo.length > 1 ? { accountNo, accountName } : {};
  return create(SummaryPage, { tqLoc, pipelineReportOnly: pipelineReportOnly ?? '', ...account });
}

type Rows = readonly { readonly MFR_CTL_NO?: string; readonly PRODUCT_GROUP_NO?: string }[];

/**
 * The text comes from an address and may be anything. Missing or empty text is read as `[]`,
 * broken JSON is logged and gives no rows, and valid JSON that isn't an array, such as `{}`, gives
 * none either. The page opens in each of these cases.
 */
function rowsOf(text: string | undefined): Rows {
  try {
    const rows: unknown = JSON.parse(text || '[]');
    return Array.isArray(rows) ? (rows as Rows) : [];
  } catch (error) {
    logging.error(error);
    return [];
  }
}

/** The address says fields of it, but never its number: that would be another one's. */
export function createPage(given: AddressOf<typeof goToCreateOpportunity>) {
  // `ASSOCIATIONS` is taken out too, because it is JSON text that has to be split into two lists
  // first.
  const { PROJECT_CONTROL_NO: _, ASSOCIATIONS, ...fields } = given;
  const rows = rowsOf(ASSOCIATIONS);
  const { currentRollup } = user;
  // `fields` is spread last, so the address wins over the defaults: `TQ_LOC=TX14` replaces the
  // user's own location. A row with both numbers goes into both lists, and a row with neither into
  // none.
  const opportunity = new Opportunity({
    PROJECT_TYPE_CD: 'B',
    INCLUDE_IN_PIPELINE: true,
    TQ_LOC: currentRollup && sells(currentRollup) ? currentRollup.id : '',
    ASSOCIATIONS_MFR: rows.filter(({ MFR_CTL_NO }) => MFR_CTL_NO),
    ASSOCIATIONS_GRP: rows.filter(({ PRODUCT_GROUP_NO }) => PRODUCT_GROUP_NO),
    ...fields,
  });
  return create(CreateOpportunity, { opportunity });
}
