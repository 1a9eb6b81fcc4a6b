import type { CodeList } from '../data/code-lists/code-lists';
import { validCodes } from '../data/code-lists/valid-codes';
import { PlainCode } from '../data/common/activity-type';
import { each, record, text } from '../data/record';
import { alertStatuses, operators, ruleStatuses } from './operations';

class NamedCode extends record('valid_codes_named', each(text(), ['ID', 'NAME']), { base: PlainCode }) {
  static readonly code = 'ID';
  static readonly description = 'NAME';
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
