/*
 * Shows the name, address and numbers of a supplier as labelled facts, or a short notice if there
 * is no supplier. The template works straight on the fields of the reply and leaves the form of
 * places and phone numbers to the shared contact helpers.
 */
import { cityLine, dialled, lines, phoneLink, phoneText } from '../../components/displays/contact';
import { facts } from '../../components/displays/labelled';
import type { AnyReply } from '../../data/request/operation';
import { define, Display, html } from '../../foundation/component';
import { toProperCase } from '../../foundation/text';

/** Who a supplier is, and how to reach them. */
export class SupplierProfile extends define(Display, {
  type: 'alerts_display_supplier',
  settings: { title: 'Supplier Information' },
}) {
  static css = 'paper scroll';

  override template(supplier: AnyReply | null) {
    if (!supplier) return html`<p class="empty">No Data Found</p>`;
    const { SUP_LOC_NAME, SUP_ADDR_LINE_1, SUP_ADDR_LINE_2, SUP_ADDR_LINE_3 } = supplier;
    const { SUP_CITY, SUP_STATE, SUP_ZIP, SUP_PHONE_1, SUP_PHONE_2, SUP_FAX_NO } = supplier;
    // A missing name is made an empty text first, as toProperCase is given a string here. Without
    // a fax number the value is '' too, so no link is made that has nothing to dial.
    const shown = facts([
      ['Supplier Name', toProperCase(SUP_LOC_NAME ?? '')],
      [
        'Address',
        html`${lines(SUP_ADDR_LINE_1, SUP_ADDR_LINE_2, SUP_ADDR_LINE_3, cityLine(SUP_CITY, SUP_STATE, SUP_ZIP))}`,
      ],
      ['Phone', html`${phoneLink(SUP_PHONE_1)}`],
      ['Sec. Phone', html`${phoneLink(SUP_PHONE_2)}`],
      [
        'Fax',
        SUP_FAX_NO
          ? html`<a class="link" href="fax:${dialled(SUP_FAX_NO)}">${phoneText(SUP_FAX_NO)}</a>`
          : '',
      ],
    ]);
    return html`<div class="section">${shown}</div>`;
  }
}
