import { toProperCase } from '../../foundation/text';
import { CodeRecord } from '../code-lists/code-record';
import { activityTypes } from '../operations';
import { boolean, each, record, text } from '../record';

/** Shows its code on demand only, and "0" never. */
export class PlainCode extends record(
  'valid_codes_plain_code',
  { DISPLAY_CODE: boolean() },
  { base: CodeRecord },
) {
  protected override showsCode() {
    return super.showsCode() && this.CODE !== '0';
  }
}

/** What can be done for a customer; a plan's activities have codes of the same kind. */
export class ActivityType extends record(
  'valid_codes_activity_type',
  { ...each(text(), ['ACTV_CLASSF_CD', 'ACTV_TYPE_CD']), ACTV_TYPE_DESC: text({ convert: toProperCase }) },
  { base: PlainCode },
) {
  static readonly code = 'id';
  static readonly description = 'ACTV_TYPE_DESC';

  constructor(data: Readonly<Record<string, any>> = {}, isReply = false) {
    super({ ...data, id: `${data.ACTV_CLASSF_CD}.${data.ACTV_TYPE_CD}` }, isReply);
  }
}

/** The types of these classes, for a code list. */
export const typesOf = (classes: string | readonly string[]) => ({
  operation: { ...activityTypes, params: { ACTIVITY_CLASSF_CD: classes } },
  model: ActivityType,
});
