/*
 * Describes the code lists for activities and hands them to validCodes as soon as the module is
 * imported, so the import alone makes them available. Statuses and types are listed once for
 * general and once for integrated activities; the two status lists share a model and differ in the
 * class they ask for.
 */
import type { CodeList } from '../data/code-lists/code-lists';
import { validCodes } from '../data/code-lists/valid-codes';
import { PlainCode, typesOf } from '../data/common/activity-type';
import { each, record, text } from '../data/record';
import { toProperCase } from '../foundation/text';
import { productGroups, statusOptions } from './operations';
import { CLASS } from './records/activity';

class ActivityStatus extends record(
  'valid_codes_activity_status',
  {
    ...each(text(), ['STATUS_CD', 'ACTV_STATE_CD', 'ACTV_STATE_DESC']),
    STATUS_DESC: text({ convert: toProperCase }),
  },
  { base: PlainCode },
) {
  /**
   * Names the column that holds the code, and below it the one with the text for people.
   */
  static readonly code = 'STATUS_CD';
  static readonly description = 'STATUS_DESC';
}

class ActivityProduct extends record(
  'valid_codes_activity_product',
  each(text(), ['DESCRIPTION', 'EXT_PROD_TYPE', 'VIEW_TYPE', 'SHORT_DESC']),
  { base: PlainCode },
) {
  static readonly code = 'EXT_PROD_TYPE';
}

/**
 * Spreads the shared operation into a new object, so each class has its own parameters and
 * statusOptions stays as it is. Parameters it may bring are replaced, not merged.
 */
const statusesOf = (classCode: string) => ({
  operation: { ...statusOptions, params: { ACTIVITY_CLASSF_CD: classCode } },
  model: ActivityStatus,
});

/**
 * Checked against CodeList by satisfies, which keeps the exact names and types of the entries.
 */
const lists = {
  activityStatuses: { storeId: 'valid_codes_activity_statuses', ...statusesOf(CLASS.general) },
  activityTypes: {
    storeId: 'valid_codes_activity_types',
    ...typesOf([CLASS.general, CLASS.integrated]),
  },
  activityProducts: {
    storeId: 'valid_codes_activity_products',
    operation: productGroups,
    model: ActivityProduct,
  },
  integratedActivityStatuses: {
    storeId: 'valid_codes_integrated_activity_statuses',
    ...statusesOf(CLASS.integrated),
  },
  integratedActivityTypes: {
    storeId: 'valid_codes_integrated_activity_types',
    ...typesOf(CLASS.integrated),
  },
} satisfies Record<string, CodeList>;

validCodes.addStore(lists);
