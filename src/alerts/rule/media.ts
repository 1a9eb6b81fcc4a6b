/*
 * Shows the check boxes for the ways in which alerts reach somebody, with the one for text
 * messages beside a button that explains them. The box for the menu is disabled from the start,
 * and the one for text messages stays so until allowSms is set.
 */
import { Checkbox, FieldRow, FieldSet } from '../../components/fields';
import { notice } from '../../data/request/notice';
import { bindings, define, element } from '../../foundation/component';
import { Button } from '../../foundation/controls';
import { helpDesk } from '../../foundation/settings';
import { formatPhoneNumber } from '../../foundation/phone-number';
import { digitsOf } from '../../foundation/text';
import './media.css';

/**
 * The number is formatted for reading in the text of the link, and goes through digitsOf for its
 * address.
 */
const explain = () =>
  notice.alert({
    title: 'SMS Messaging Information',
    message: [
      'SMS may only be available for select alert types.\n\nTo update your mobile number, please contact Systems Support at ',
      { text: formatPhoneNumber(helpDesk.phone), href: `tel:${digitsOf(helpDesk.phone)}` },
      '.',
    ],
  });

/** How alerts reach somebody: MEDIA of a rule. */
export class MediaFields extends define(FieldSet, {
  type: 'alerts_form_media',
  settings: { allowSms: false },
  eConfig: {
    chkMenu: element(Checkbox, { name: 'MENU', label: 'ULDA/Mobile', disabled: true }),
    chkEmail: element(Checkbox, { name: 'EMAIL', label: 'Email' }),
    row: element(FieldRow),
    chkSms: element(Checkbox, { name: 'SMS', label: 'Text' }),
    btnHelp: element(Button, {
      icon: 'info-circle',
      label: 'SMS Messaging Information',
      kind: 'bare',
      handler: explain,
    }),
  },
  eLayout: ['chkMenu', 'chkEmail', { name: 'row', children: ['chkSms', 'btnHelp'] }],
}) {
  /**
   * This locks the box and leaves its value alone; choose in rule.ts clears SMS when somebody
   * changes to a type without text messages.
   */
  static bindings = bindings<MediaFields>({ chkSms: { disabled: (me) => !me.getAllowSms() } });
}
