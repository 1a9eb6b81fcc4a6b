import { each, flag, record, text } from '../../data/record';

/** What the plan of a group allows. */
export class PlanOptions extends record('count plan options', {
  ...each(flag(), ['CAN_GROUP_ITEMS', 'CLOSE_AFTER_EMAIL']),
  ...each(text(), ['CONSIGN', 'COUNT_PLAN_TYPE']),
  ...each(flag(), ['FORCE_COUNT_ALL_ITEMS', 'HAS_EMAIL', 'HAS_MANUAL_SHEETS', 'ORDER', 'REVIEW_VARIANCE']),
  SOURCE: text(),
}) {}
