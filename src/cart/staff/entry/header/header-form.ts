import { DatePicker } from '../../../../components/dates';
import { today } from '../../../../components/dates/today';
import type { CodeRecord } from '../../../../data/code-lists/code-record';
import { check } from '../../../../data/record';
import { inputsOf, PlainText } from '../../../../components/fields';
import { fastFind } from '../../../../components/lookups';
import { bindings, define } from '../../../../foundation/component';
import { StaffOrder } from '../../order/staff-order';

const header = inputsOf(StaffOrder);
const order = (me: HeaderForm) => me.getValue();
const rules = (me: HeaderForm) => order(me).customerOrderEdits;

/** A number that was pasted isn't cut off: the customer would look for another one. */
const atMost = (longest = 0) =>
  longest ? [check((text) => text.length <= longest, `Enter at most ${longest} characters`)] : [];

/** When and how an order is shipped, and the customer's own numbers for it. */
export class HeaderForm extends define(header.Form, {
  type: 'om_form_order_header',
  settings: {
    /** For a quote nothing has to be known yet. */
    isQuote: false,
    /** The order is about to be placed: a due date that has passed since it was chosen won't do. */
    isPlacing: false,
  },
  eConfig: {
    dtDue: header(DatePicker, 'dueDate', { label: 'Due Date', placeholder: 'Select Date' }),
    txtPoNo: header(PlainText, 'custPoNo', { label: 'PO Number' }),
    txtReleaseNo: header(PlainText, 'custReleaseNo', { label: 'Release Number' }),
    selShipCharges: header(fastFind.ValidCodes, 'shipChargesCd', {
      label: 'FOB',
      placeholder: 'Select FOB',
      store: 'valid_codes_ship_charges_codes',
    }),
    selCarrier: header(fastFind.ValidCodes, 'carrierCd', {
      label: 'Carrier',
      placeholder: 'Select Carrier',
      store: 'valid_codes_carrier_codes',
    }),
    selShipMethod: header(fastFind.ValidCodes, 'shipMethodCd', {
      label: 'Ship Method',
      placeholder: 'Select Ship Method',
      store: 'valid_codes_ship_method_codes',
    }),
    txtCarrierAccount: header(PlainText, 'carrierAccount', { label: 'Carrier Account' }),
  },
}) {
  static bindings = bindings<HeaderForm>({
    dtDue: {
      required: (me) => !me.getIsQuote(),
      minDate: today,
      // A quote is sent again as it was, and so is the confirmation of an order that is late.
      alwaysWithin: (me) => me.becomesOrder,
    },
    txtPoNo: {
      required: (me) => !me.getIsQuote() && !!rules(me)?.customerPoNoRequired,
      minLength: (me) => rules(me)?.customerPoNoMinLength ?? 0,
      validators: (me) => atMost(rules(me)?.customerPoNoMaxLength),
    },
    txtReleaseNo: {
      required: (me) => !me.getIsQuote() && !!rules(me)?.customerReleaseNoRequired,
      minLength: (me) => rules(me)?.customerReleaseNoMinLength ?? 0,
      validators: (me) => atMost(rules(me)?.customerReleaseNoMaxLength),
    },
    selShipCharges: {
      required: (me) => !me.getIsQuote(),
      displayValue: (me) => order(me).shipChargesDesc,
    },
    selCarrier: { displayValue: (me) => order(me).carrierDesc },
    selShipMethod: { required: (me) => !me.getIsQuote(), displayValue: (me) => order(me).shipMethodDesc },
    txtCarrierAccount: {
      required: (me) => !me.getIsQuote() && !!me.getSelShipCharges()?.getSelection()?.get('ACCT_REQUIRED'),
    },
  });

  /** A cart or a quote is about to be placed as an order. */
  get becomesOrder() {
    return this.getIsPlacing() && !this.getIsQuote() && !order(this).isOrdered;
  }

  /** Otherwise the numbers with which it was placed may stay: the web store and other systems take longer ones. */
  protected override get isStored() {
    return order(this).isPlaced && !this.becomesOrder;
  }

  /** The server gives an order its customer's usual codes before anybody places it. */
  override keepsCode(name: string) {
    return !order(this).isModified(name);
  }

  protected override ready() {
    super.ready();
    // The order keeps what a code stands for; the list shows it with the code.
    const chosen = [
      [this.getSelShipCharges()!, 'shipChargesDesc'],
      [this.getSelCarrier()!, 'carrierDesc'],
      [this.getSelShipMethod()!, 'shipMethodDesc'],
    ] as const;
    for (const [list, name] of chosen)
      list.on('select', (_list, [code]) => {
        if (code || !list.getValue())
          order(this).set(name, (code as CodeRecord | undefined)?.description ?? '');
      });
  }
}
