import type { Shown } from '../../data/changes';
import type { AnyReply } from '../../data/request/operation';
import type { Outcome } from '../../data/request/outcome';
import type { RequestOptions } from '../../data/request/request';
import { boxes, type Labelled } from '../../components/displays/labelled';
import { renewWhenOld } from '../../components/renew-when-changed';
import { bindings, define, Display, html } from '../../foundation/component';
import { isEmpty } from '../../foundation/values';
import { nameOf, type Snapshot } from '../snapshot';
import './account-page.css';

/** One side of an account in full; its data is what the server tells of it. */
export class AccountPage extends define(Display, {
  type: 'customer_account_page',
  settings: {
    snapshot: null as Snapshot | null,
    category: '',
    shown: null as Shown | null,
    /** Reads its data once more. */
    again: null as ((told: RequestOptions) => Promise<Outcome>) | null,
  },
}) {
  static css = 'paper scroll account-page';
  static bindings = bindings<AccountPage>({
    subTitle: (me) => nameOf(me.getSnapshot()),
    trackViewConfig: (me) => {
      const category = me.getCategory();
      const { TQ_LOC, CUSTOMER_NO, NATL_ACCT_NO } = (me.getSnapshot()?.data.profile ?? {}) as AnyReply;
      return category
        ? { category: `Customers/Snapshot/${category}`, linker: [TQ_LOC, CUSTOMER_NO, NATL_ACCT_NO] }
        : null;
    },
  });

  protected override ready() {
    super.ready();
    renewWhenOld(
      this,
      () => this.getShown(),
      (told) => this.#renew(told),
    );
  }

  async #renew(told: RequestOptions) {
    const { success, data } = await this.getAgain()!(told);
    if (success && !this.isEnded) this.setData(data);
  }
}

/** In place of nothing the server may send zero, also as text. */
export const isGiven = (value: unknown) => !isEmpty(value) && Number(value) !== 0;

/** Values side by side below their labels, in as many columns as are given. */
export const columns = (count: number, cells: readonly Labelled[]) =>
  html`<dl class="columns" style="--columns: ${count}">${boxes(cells)}</dl>`;
