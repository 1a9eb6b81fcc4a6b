/*
 * Edits carrier, charges, due date and ship method for one source of an order line. The form works
 * on the source it gets as its original, and its values reach that source only through takeOver.
 * Saving runs in a fixed order: check the form, ask whether the line may change, make sure the
 * source is still part of it, take the values over, then update the cart item. Success leaves the
 * page; a failed update puts the source back and keeps the page open.
 */
import { DatePicker } from '../../../../components/dates';
import { today } from '../../../../components/dates/today';
import { Checkbox, FieldRow, FormFooter, inputsOf, PlainText } from '../../../../components/fields';
import { fastFind } from '../../../../components/lookups';
import { leavePage } from '../../../../components/navigation';
import { notice } from '../../../../data/request/notice';
import { checkValidation } from '../../../../components/validation';
import { bindings, Bound, Container, define, element } from '../../../../foundation/component';
import { order } from '../../../current';
import type { OrderLine } from '../../order/order-line';
import { Source } from '../../order/source';

const option = inputsOf(Source);
/**
 * Builds a required code field from the list's name: 'ship_charges' with the label FOB reads the
 * store valid_codes_ship_charges_codes and shows "Select FOB" while empty.
 */
const code = (list: string, name: 'carrierCd' | 'shipChargesCd' | 'shipMethodCd', label: string) =>
  option(fastFind.ValidCodes, name, {
    store: `valid_codes_${list}_codes`,
    label,
    placeholder: `Select ${label}`,
    required: true,
  });

/** A code that is there or not, as a check box. */
const ticked = (name: 'shipType' | 'pickImmediate', letter: string) =>
  new Bound<boolean, SourcingInfo>(
    (me) => me.getValue().get(name) === letter,
    (isTicked, me) => void me.getValue().set(name, isTicked ? letter : ''),
  );

/** How the goods of one place are sent. */
class SourcingInfo extends define(option.Form, {
  type: 'om_form_sourcing_info',
  eConfig: {
    selCarrierCd: code('carrier', 'carrierCd', 'Carrier'),
    selShipChargesCd: code('ship_charges', 'shipChargesCd', 'FOB'),
    dtDueDate: option(DatePicker, 'dueDate', {
      label: 'Due Date',
      placeholder: 'Select Date',
      required: true,
    }),
    ways: element(FieldRow),
    chkDirectShip: element(Checkbox, { label: 'Direct Ship' }),
    chkImmediatePick: element(Checkbox, { label: 'Immediate Pick' }),
    selShipMethodCd: code('ship_method', 'shipMethodCd', 'Ship Method'),
    txtCarrierAccount: option(PlainText, 'carrierAcct', { label: 'Carrier Account' }),
  },
  eLayout: [
    'selCarrierCd',
    'selShipChargesCd',
    'dtDueDate',
    { name: 'ways', children: ['chkDirectShip', 'chkImmediatePick'] },
    'selShipMethodCd',
    'txtCarrierAccount',
  ],
}) {
  static bindings = bindings<SourcingInfo>({
    dtDueDate: { minDate: today },
    chkDirectShip: { value: ticked('shipType', 'D') },
    chkImmediatePick: { value: ticked('pickImmediate', 'I') },
  });
}

/** Edits how one place sends its part of a line; what isn't saved is forgotten. */
export class SourcingInfoPage extends define(Container, {
  type: 'om_page_int_sourcing_info',
  settings: { scrollable: true, lineItem: null as OrderLine | null, source: null as Source | null },
  eConfig: { form: element(SourcingInfo), footer: element(FormFooter) },
}) {
  static bindings = bindings<SourcingInfoPage>({
    form: { original: (me) => me.getSource() },
    footer: { btnSave: (me) => ({ handler: () => me.#save() }) },
  });

  /** What is missing only shows; a day that is over would be refused. */
  async #save() {
    const form = this.getForm()!;
    const due = form.getDtDueDate()!;
    if (!checkValidation(form.unanswered())) return;
    // The date's own check runs only when there is a date.
    if (due.getValue() && !checkValidation(due.validate())) return;
    const [lineItem, source] = [this.getLineItem()!, this.getSource()!];
    // This has to come before the look at the sources, which may have changed by the time the
    // answer is there.
    if (!(await order.mayChange(lineItem)).success) return;
    // Whoever has taken back what this place was asked for isn't overruled by how it would be sent.
    if (!lineItem.itemSourcing.allRows.includes(source)) {
      const message = `${source.requestTo} has been taken out of the sourcing meanwhile.`;
      // The alert isn't awaited, so the page closes without waiting for it to be dismissed.
      void notice.alert({ title: 'Sourcing Changed', message });
      return leavePage(this);
    }
    form.takeOver();
    // The values are already in the source at this point, so a failed update has to reject them;
    // otherwise they would stay in the line as open changes.
    if ((await order.updateCartItem(lineItem)).success) await leavePage(this);
    else source.reject();
  }
}
