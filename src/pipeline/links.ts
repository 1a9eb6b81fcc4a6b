import { link } from '../foundation/router';

/** The opportunities of the location where the person is. */
export const goToOpportunities = link('projects/list');
/** The opportunities to which an order can be linked. */
export const goToLinkOrder = link('projects/list/:tqLoc/:customerNo/:orderNo');

export interface ReportQuery {
  /** The level of the location: "EXEC" down to "BRCH", then "CUST", "CORPCUST" and "PROJ". */
  readonly rollup?: string;
  readonly tqLoc?: string;
  /** The account whose opportunities are listed. */
  readonly custNo?: string;
  /** A moment of the month, in milliseconds. */
  readonly timestamp?: string;
}

export const goToReport = link('projects/reports', {} as ReportQuery);
export const goToSummary = link(
  'projects/:tqLoc/summary',
  {} as { readonly pipelineReportOnly?: string; readonly accountNo?: string; readonly accountName?: string },
);

export const goToOpportunity = link('projects/:projectNo/details');
export const goToLinkedOrders = link('projects/:projectNo/orders');
export const goToTasks = link('projects/:projectNo/tasks');
export const goToTask = link('projects/:projectNo/tasks/:taskId');
export const goToCreateTask = link('projects/:projectNo/create/task');

/**
 * Fields of the new opportunity, as `Opportunity` names them, such as TQ_LOC, CUSTOMER_NUMBER (location and number in
 * one), INDUSTRY and PROJECT_EXPENSE_TYPE.
 */
export interface NewOpportunity {
  readonly [field: string]: string | undefined;
  /** Manufacturers and product groups, as `Association` names them: `JSON.stringify([{ MFR_CTL_NO, MFR_NAME }])`. */
  readonly ASSOCIATIONS?: string;
}

export const goToCreateOpportunity = link('projects/create', {} as NewOpportunity);
