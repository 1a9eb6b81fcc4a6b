import { each, number, record, text } from '../../../../data/record';
import { serverSource } from '../../../../data/request/server-source';
import { store } from '../../../../data/store';
import * as server from '../../../operations';

/** Kinds of discount: a part of the cost, a factor, an amount. */
const kinds: Readonly<Record<string, string>> = { D: 'Discount', M: 'Multiplier', N: 'Loaded' };

/** What a supplier gives towards a sale: the company retains one part and shares the other with the customer. */
export class SupportPlan extends record('support plan', {
  ...each(text(), ['PLAN_DESC', 'PLAN_TYPE_DESC', 'QUOTE_NUMBER', 'DISCOUNT_TYPE', 'S_DISCOUNT_TYPE']),
  ...each(number(), ['PERCENT', 'NET_VALUE', 'S_PERCENT', 'S_NET_VALUE']),
}) {
  get DISCOUNT_TYPE_DESC() {
    return kinds[this.DISCOUNT_TYPE] ?? '';
  }

  get S_DISCOUNT_TYPE_DESC() {
    return kinds[this.S_DISCOUNT_TYPE] ?? '';
  }

  /** The retained kind decides about both amounts. */
  get #isPart() {
    return this.DISCOUNT_TYPE === 'D' || this.DISCOUNT_TYPE === 'M';
  }

  get RETAINED_AMT() {
    return this.#isPart ? this.PERCENT : this.NET_VALUE;
  }

  get SHARED_AMT() {
    return this.#isPart ? this.S_PERCENT : this.S_NET_VALUE;
  }
}

export const SupportPlans = store({ model: SupportPlan, source: serverSource(server.supportPlans) });
