import { inputsOf, NumberField } from '../../../../components/fields';
import { pages } from '../../../../components/pages';
import { boolean, each, number, record } from '../../../../data/record';
import { notice } from '../../../../data/request/notice';
import { checkValidation } from '../../../../components/validation';
import {
  bindings,
  Bound,
  Container,
  create,
  define,
  Display,
  element,
  html,
} from '../../../../foundation/component';
import { Button, icon } from '../../../../foundation/controls';
import { order } from '../../../current';
import type { Trial } from '../../order/order-line';
import type { PinnedLine } from '../pinned-line';
import { type Amounts, asTyped, calculated, type Changes, locksOf, shownAmounts } from '../prices';
import './price-form.css';
import { PriceHelp } from './price-help';

/** What somebody has typed and not sent yet, and where they have typed at all. */
class TypedPrices extends record('typed prices', {
  ...each(number({ allowNull: true }), ['price', 'cost', 'profit']),
  ...each(boolean(), ['priceChanged', 'costChanged', 'profitChanged']),
  /** The margin was typed after the price. */
  isProfitNewer: boolean(),
}) {
  forget() {
    this.set({ price: null, cost: null, profit: null });
  }

  get isEmpty() {
    return this.price === null && this.cost === null && this.profit === null;
  }
}

/** An amount with its name on the left, its currency before it and where it comes from behind it. */
class AmountField extends define(NumberField, {
  type: 'amount_field',
  settings: { currency: '', changed: false },
}) {
  static css = 'priced';
  #currency = document.createElement('span');

  updateCurrency(currency: string) {
    this.#currency.className = 'unit before';
    this.#currency.textContent = currency;
    this.box.append(this.#currency);
  }
  updateChanged(changed: boolean) {
    this.el.classList.toggle('changed', changed);
  }
}

class LowProfit extends define(Display, { type: 'low_profit' }) {
  override template() {
    return html`${icon('exclamation-circle')}LOW GP`;
  }
}

const openRequest = {
  title: 'Open Order/Request',
  message:
    'A purchase order or purchase request has already been created for this line. Would you like to update it with the new line item cost?',
};

const line = (me: PriceForm) => me.getPinnedLine()?.lineItem;
const typed = inputsOf(TypedPrices);

/** What was typed, else what the line says. */
const amount = (name: keyof Amounts) =>
  new Bound<number | null, PriceForm>(
    (me) => me.amount(name),
    (value, me) =>
      void me.getValue().set({
        [name]: value,
        [`${name}Changed`]: true,
        ...(name !== 'cost' && { isProfitNewer: name === 'profit' }),
      }),
  );
const amountField = (label: string, decimals: number) =>
  element(AmountField, { label, errorName: label, decimals, minValue: 0 });

/** Price, cost and margin of a line: the server hears of them when a button is tapped. */
export class PriceForm extends define(typed.Form, {
  type: 'om_form_costing_pricing',
  settings: {
    pinnedLine: null as PinnedLine | null,
    /** A new cost may change what the agreement asks. */
    showUpdatePrice: false,
  },
  eConfig: {
    numPrice: amountField('Price:', 3),
    btnHelp: element(Button, { icon: 'question-circle', label: 'Help', kind: 'bare' }),
    numCost: amountField('Cost:', 3),
    numProfit: element(AmountField, {
      label: 'GP%:',
      errorName: 'GP%:',
      decimals: 2,
      unitLabel: '%',
    }),
    disLowProfit: element(LowProfit),
    buttons: element(Container, { cls: 'pair' }),
    btnReset: element(Button, { text: 'Reset', cls: 'grey' }),
    btnCalculate: element(Button, { icon: 'calculator', label: 'Calculate', kind: 'steel' }),
    btnUpdatePrice: element(Button, { text: 'Update Price', kind: 'steel' }),
  },
  eLayout: [
    'numPrice',
    'numCost',
    'numProfit',
    // Beside the price, but what is typed after that is the cost.
    'btnHelp',
    'disLowProfit',
    { name: 'buttons', children: ['btnReset', 'btnCalculate', 'btnUpdatePrice'] },
  ],
}) {
  static css = 'pricing';
  static bindings = bindings<PriceForm>({
    numPrice: {
      value: amount('price'),
      changed: (me) => me.getValue().priceChanged,
      readOnly: (me) => me.locks?.price,
      // What was typed stays in the customer's, whichever is shown since.
      currency: (me) =>
        me.getValue().price === null ? line(me)?.displayCurrencyCd : line(me)?.commercialCurrencyCd,
      unitLabel: (me) => line(me)?.priceSourceDesc,
    },
    btnHelp: { handler: () => () => pages.addItemToTab(create(PriceHelp)) },
    numCost: {
      value: amount('cost'),
      changed: (me) => me.getValue().costChanged,
      readOnly: (me) => me.locks?.cost,
      currency: (me) => line(me)?.functionalCurrencyCd,
      unitLabel: (me) => line(me)?.costSourceDesc || line(me)?.costSourceDescCalc,
    },
    numProfit: {
      value: amount('profit'),
      changed: (me) => me.getValue().profitChanged,
      // A line without a cost has all of its price left.
      maxValue: (me) => (me.getValue().profit === null ? null : 99.99),
      readOnly: (me) => me.locks?.profit,
    },
    disLowProfit: { when: (me) => !!line(me)?.lowGP },
    btnReset: { handler: (me) => () => me.reset() },
    btnCalculate: { when: (me) => !me.getShowUpdatePrice(), handler: (me) => () => me.calculate() },
    btnUpdatePrice: { when: (me) => me.getShowUpdatePrice(), handler: (me) => () => me.updatePrice() },
  });

  protected override ready() {
    super.ready();
    for (const name of ['price', 'cost', 'profit'] as const) this.#keepFilled(name);
    this.followChange(
      () => line(this)?.trial,
      (trial, last) => void (!trial && last && this.#typeAgain(last)),
    );
  }

  /** What was tried out is taken back before anybody is signed out: whoever returns finds it as if just typed. */
  #typeAgain({ before, tried }: Trial) {
    const lineItem = line(this)!;
    const typedAgain = (name: 'unitSellPrice' | 'unitCost') =>
      tried[name] !== before[name] && lineItem[name] === before[name] ? tried[name] : null;
    const { price, cost, profit } = this.getValue();
    this.getValue().set({
      price: price ?? (profit === null ? typedAgain('unitSellPrice') : null),
      cost: cost ?? typedAgain('unitCost'),
    });
  }

  /** An emptied field shows again what the line says. */
  #keepFilled(name: keyof Amounts) {
    const field = { price: this.getNumPrice(), cost: this.getNumCost(), profit: this.getNumProfit() }[name]!;
    field.on('blur', () => {
      if (field.getValue() !== null) return;
      field.setValue(this.amount(name));
      this.getValue().set(name, null);
    });
  }

  get locks() {
    const lineItem = line(this);
    return lineItem && locksOf(lineItem);
  }

  amount(name: keyof Amounts): number | null {
    const lineItem = line(this);
    return this.getValue().get(name) ?? (lineItem ? shownAmounts(lineItem)[name] : null);
  }

  get #exchange() {
    return this.getPinnedLine()!.orderData.orderExchange || 1;
  }

  /** The cost is again that of the agreement, and so is what the server makes of it. */
  reset() {
    return this.#send(() => ({ unitCost: line(this)!.repriceSSSCost, reprice: 'R' }));
  }

  /** The server works out the price, from a cost that was typed since the calculator as well. */
  async updatePrice() {
    if (!checkValidation(this.validate())) return;
    const { cost } = this.getValue();
    await this.#send(() => ({ ...(cost !== null && { unitCost: cost }), reprice: 'P' }));
  }

  async calculate() {
    if (checkValidation(this.validate()))
      await this.#send(() => calculated(line(this)!, this.getValue(), this.#exchange));
  }

  /** What was typed without the calculator; true when there is nothing left to send. */
  async sendTyped(): Promise<boolean> {
    if (this.getValue().isEmpty) return checkValidation(this.unanswered());
    if (!checkValidation(this.validate())) return false;
    return this.#send(() => asTyped(line(this)!, this.getValue(), this.#exchange));
  }

  /** A margin is that of the cost by the time it is sent: a colleague may have given the line another one. */
  async #send(work: () => Changes): Promise<boolean> {
    const { lineItem, orderData } = this.getPinnedLine()!;
    const { reprice = '', unitCost = lineItem.unitCost } = work();
    const isOtherCost = unitCost !== lineItem.unitCost;
    const isPriceLocked = locksOf(lineItem).price;
    const isAsked = orderData.hasOpenRequest && (isOtherCost || reprice === 'R');
    const updatePOCost = isAsked && (await notice.confirm(openRequest));
    const sent = () => ({ ...work(), ...(updatePOCost && { updatePOCost }) });
    if (!(await order.updateMultipleItemFields(lineItem, sent)).success) return false;
    this.getValue().forget();
    this.setShowUpdatePrice(isOtherCost && reprice !== 'P' && !isPriceLocked);
    return true;
  }
}
