import { any, boolean, each, number, record, text } from '../../data/record';
import type { Rule } from './rule';

/** A rule while people read and change it. */
export class EditedRule extends record(
  'alert_rule',
  {
    ID: number({ allowNull: true }),
    ...each(text(), ['NAME', 'TQ_LOC', 'STATUS_CD']),
    ...each(boolean(), ['IS_EDITABLE', 'IS_SHARED']),
    BASE: any<Rule['BASE']>(),
    SCHEDULE: any<Rule['SCHEDULE']>(),
    MEDIA: any<Rule['MEDIA']>(),
    SUBSCRIBERS: any<Rule['SUBSCRIBERS']>({ rowKey: 'ID' }),
    CONDITIONS: any<Rule['CONDITIONS']>(),
    REQUIRED_CONDITIONS: any<Rule['REQUIRED_CONDITIONS']>(),
    DISPLAY_FIELDS: any<Rule['DISPLAY_FIELDS']>(),
  },
  { idProperty: 'ID' },
) {
  /** The place stands among what every rule of the type tests, too. */
  static override readonly together = ['TQ_LOC', 'REQUIRED_CONDITIONS'];

  /** Null until its description has come. */
  get type() {
    const { BASE } = this;
    return typeof BASE === 'object' ? BASE : null;
  }

  get SMS_ALLOWED() {
    return !!this.type?.SMS_ALLOWED;
  }

  /** As plain data, for the functions that make another rule of one: `edited.set(choose(edited.asRule(), type))`. */
  asRule() {
    return this.getData() as Rule;
  }
}
