/*
 * Describes the rows of the pipeline report, how they are filtered and sorted, and the store that
 * loads them page by page. One record serves every level of the report, from locations down to
 * opportunities, and `ROLLUP` tells the server which level is meant. The filter shares its
 * customer, date and fixed fields with the opportunity list and adds ranges of amounts.
 */
import { amountsBetween, Checkbox } from '../../components/fields';
import { sortField } from '../../components/sorting/sort-field';
import { date, each, flag, number, record, text } from '../../data/record';
import { serverSource } from '../../data/request/server-source';
import { store } from '../../data/store';
import { pagedByServer } from '../../data/store/paged';
import { element } from '../../foundation/component';
import { toProperCase } from '../../foundation/text';
import { reportList } from '../operations';
import { account, common, fixed, location } from './filters';

/** A location, an account or an opportunity, with what came of it. */
export class ReportRow extends record('pipeline report row', {
  ...each(number(), ['BOOKED_CNT', 'BOOKED_NOT_SHIPPED_AMT', 'HIGH_AMT', 'HIGH_CNT', 'LOW_AMT', 'LOW_CNT']),
  ...each(number(), ['MEDIUM_AMT', 'MEDIUM_CNT', 'ORDER_CNT', 'PERCENT_SHIPPED', 'POTENTIAL_REVENUE']),
  ...each(number(), ['QUOTED_CNT', 'QUOTED_NOT_BOOKED', 'SHIPPED_AMT', 'SHIPPED_CNT', 'TOTAL_PROJECTS']),
  ...each(number(), ['GP', 'GP_PERCENT']),
  ...each(text(), ['TQ_LOC', 'CUST_NO', 'CORP_NO', 'CUSTOMER_NAME', 'INDUSTRY', 'CONFIDENCE_LEVEL']),
  ...each(text(), ['CONFIDENCE_LEVEL_DESC', 'PROJECT_CONTROL_NO', 'PROJECT_TITLE', 'PROJECT_TYPE']),
  SHORT_NAME: text({ convert: toProperCase }),
  ...each(date('Y-m-d'), ['ESTIMATED_FINISH', 'ESTIMATED_START']),
}) {
  /**
   * A row may be a location, an account or an opportunity, so no single field names it at every
   * level; the four together do.
   */
  static override readonly keyNames = ['PROJECT_CONTROL_NO', 'TQ_LOC', 'CUST_NO', 'CORP_NO'];

  /** What belongs to no location of the level. */
  get MISC_ROLLUP() {
    // The server writes "N/A" for the location of such a row, so it must not be taken for a
    // location's code.
    return this.TQ_LOC === 'N/A';
  }
}

/**
 * One range makes two values: "QUOTED" gives `QUOTED_LOW` and `QUOTED_HIGH`.
 */
const amount = (name: string, label: string) =>
  amountsBetween(label, `${name}_LOW`, `${name}_HIGH`, 1_000_000_000);

class ReportFilter extends record('pipeline report filter', {
  TQ_LOC: location(),
  ...fixed,
  EXCLUDE_PROJECTS_FROM_PARENTS: flag({
    isFilter: true,
    inputConfig: element(Checkbox, { label: 'Exclude Corporate Account Projects' }),
  }),
  value: amount('VALUE', 'Value'),
  ...common,
  quoted: amount('QUOTED', 'Quoted not Booked'),
  booked: amount('BOOKED', 'Booked not Shipped'),
  shipped: amount('SHIPPED', 'Orders Shipped'),
  ...account,
}) {}

class ReportSort extends record('pipeline report sort', {
  sortOptions: sortField({
    TQ_LOC: 'Location',
    TOTAL_PROJECTS: 'Projects',
    SHIPPED_AMT: 'Shipped Amount',
    PERCENT_SHIPPED: 'Percent Shipped',
  }),
}) {}

/**
 * The filter has fields for `TQ_LOC` and `PROJECT_TYPE`, the latter "B" by default, but none for
 * `ROLLUP`: that one has to come from whoever uses the store.
 */
export const ReportRows = store({
  model: ReportRow,
  source: serverSource(reportList),
  filterModel: ReportFilter,
  sortModel: ReportSort,
  requiredParams: ['TQ_LOC', 'ROLLUP', 'PROJECT_TYPE'],
  // A row of one level, tapped, opens the level below it.
  ownerParams: ['ROLLUP'],
  ...pagedByServer,
});
