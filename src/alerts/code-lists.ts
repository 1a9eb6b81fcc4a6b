/*
 * Registers the code lists for alert statuses, rule statuses and operators with validCodes. This
 * happens on import, so the module has to be imported before one of these lists is used.
 */
import type { CodeList } from '../data/code-lists/code-lists';
import { validCodes } from '../data/code-lists/valid-codes';
import { PlainCode } from '../data/common/activity-type';
import { record, text } from '../data/record';
import { alertStatuses, operators, ruleStatuses } from './operations';

/** The device's tables don't tell "ID" from "id". */
class NamedCode extends record('valid_codes_named', { NAME: text() }, { base: PlainCode }) {
  static readonly code = 'id';
  static readonly description = 'NAME';

  constructor({ ID, ...data }: Readonly<Record<string, any>> = {}, isReply = false) {
    // The value of ID moves to id and ID itself is dropped; a row that has just id keeps it. The
    // id stands after the spread, so that it wins over the one in data.
    super({ ...data, id: ID ?? data.id }, isReply);
  }
}

const lists = {
  alertStatuses: { storeId: 'alerts_alert_statuses', operation: alertStatuses, model: NamedCode },
  alertRuleStatuses: {
    storeId: 'alerts_configuration_statuses',
    operation: ruleStatuses,
    model: NamedCode,
  },
  alertOperators: { storeId: 'alerts_operators', operation: operators, model: NamedCode },
} satisfies Record<string, CodeList>;

validCodes.addStore(lists);
