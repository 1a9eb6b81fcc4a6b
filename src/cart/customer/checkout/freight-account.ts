/*
 * Edits the freight info of an order: whether an account is used, whose it is, and how or when the
 * goods come. The carrier of the value decides which fields are there, so a change of it swaps
 * them through the bindings. For UPS and FedEx the customer types an account number and picks a
 * service; for an existing account they pick one from the list and a day, tomorrow at the
 * earliest. That account is stored by its number and code, while the select works with its key, so
 * `#chosen` and `#take` translate between the two.
 */
import { DatePicker } from '../../../components/dates';
import { addDays } from '../../../components/dates/calendar';
import { today } from '../../../components/dates/today';
import { inputsOf, Select, YesNo } from '../../../components/fields';
import type { FreightAccounts } from '../../../data/common/freight-account';
import { format } from '../../../data/record';
import { bindings, Bound, define, element } from '../../../foundation/component';
import { CodeText } from './code-text';
import type { Carrier } from './deliveries';
import { CarrierSelection, DeliveryOptions, deliveryOptions, withExisting } from './delivery-options';
import { FreightInfo } from './freight-info';

const freight = inputsOf(FreightInfo);
/**
 * Asks the value and not the carrier's radio group, which is there only while `USE_ACCOUNT` is
 * set.
 */
const carrierOf = (me: FreightAccount): Carrier => me.getValue().carrier;

/** How the goods travel, and on whose account. */
export class FreightAccount extends define(freight.Form, {
  type: 'om_form_freight_account',
  settings: {
    title: 'Shipping Options',
    /** Those that the company has on file for the customer. */
    accounts: null as InstanceType<typeof FreightAccounts> | null,
  },
  eConfig: {
    rdoUseAccount: freight(YesNo, 'USE_ACCOUNT', { title: 'Do you want to use a freight account?' }),
    rdoCarrier: freight(CarrierSelection, 'ACCOUNT_TYPE'),
    txtUpsAccount: freight(CodeText, 'UPS_ACCOUNT_NO', {
      placeholder: 'Account Number',
      errorName: 'Freight Account Number',
      required: true,
      inputFilter: /[\dA-Za-z]/,
      maxLength: 8,
      validators: [format(/^(.{6}|.{8})$/, 'UPS account numbers must have 6 or 8 characters')],
    }),
    txtFedExAccount: freight(CodeText, 'FED_EX_ACCOUNT_NO', {
      placeholder: 'Account Number',
      errorName: 'Freight Account Number',
      required: true,
      inputFilter: /\d/,
      maxLength: 9,
      validators: [format(/^.{9}$/, 'FedEx account numbers must be 9 numeric characters')],
    }),
    rdoDelivery: element(DeliveryOptions),
    selAccount: element(Select, {
      name: 'OTHER_ACCOUNT_NO',
      placeholder: 'Select Freight Account',
      errorName: 'Freight Account',
      required: true,
      displayField: 'DISPLAY_NAME',
      valueField: 'KEY',
    }),
    dtDelivery: freight(DatePicker, 'OTHER_DEL_DATE', {
      label: 'To be delivered on...',
      placeholder: 'Select Date',
      errorName: 'Select Date',
      required: true,
    }),
  },
}) {
  /**
   * The chosen service is kept in a field of its own for each carrier: with FedEx it is read from
   * and written to `FED_EX_CODE`. Going from UPS to FedEx and back thus finds the earlier choice
   * in `UPS_CODE`, and a code of one carrier doesn't end up with another.
   */
  static bindings = bindings<FreightAccount>({
    rdoCarrier: {
      when: (me) => me.getValue().USE_ACCOUNT,
      // The entry "Existing" is offered only when there are accounts to select from.
      options: (me) => (me.getAccounts() ? withExisting : undefined),
    },
    txtUpsAccount: { when: (me) => carrierOf(me) === 'UPS' },
    txtFedExAccount: { when: (me) => carrierOf(me) === 'FED_EX' },
    rdoDelivery: {
      when: (me) => carrierOf(me) !== 'OTHER',
      options: (me) => deliveryOptions(me.getValue(), carrierOf(me)),
      value: new Bound(
        (me) => me.getValue().get(`${carrierOf(me)}_CODE`),
        (code, me) => void me.getValue().set(`${carrierOf(me)}_CODE`, code),
      ),
    },
    selAccount: {
      when: (me) => carrierOf(me) === 'OTHER',
      store: (me) => me.getAccounts(),
      value: new Bound<string, FreightAccount>(
        (me) => me.#chosen?.KEY ?? '',
        (key, me) => me.#take(key),
      ),
    },
    dtDelivery: { when: (me) => carrierOf(me) === 'OTHER', minDate: () => addDays(today(), 1) },
  });

  /** None where the company has it no longer. */
  get #chosen() {
    // Number and code must both match; an account with the same number but another code isn't
    // taken for the chosen one. Without a match, or without accounts, the result is undefined and
    // the select gets an empty key.
    const { OTHER_ACCOUNT_NO: number, OTHER_CODE: code } = this.getValue();
    const accounts = this.getAccounts()?.allRows;
    return accounts?.find((each) => each.DEF_CONSIGNEE === number && each.ACCOUNT_CODE === code);
  }

  /**
   * Sets the three fields together, so that number, code and name belong to the same account. A
   * key that matches none hands on undefined for all of them, which also drops the account chosen
   * before.
   */
  #take(key: string) {
    const account = this.getAccounts()?.allRows.find(({ KEY }) => KEY === key);
    this.getValue().set({
      OTHER_ACCOUNT_NO: account?.DEF_CONSIGNEE,
      OTHER_CODE: account?.ACCOUNT_CODE,
      OTHER_DISPLAY: account?.DISPLAY_NAME,
    });
  }
}
