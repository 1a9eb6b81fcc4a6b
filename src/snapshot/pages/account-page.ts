import type { AnyReply } from '../../data/request/operation';
import { boxes, type Labelled } from '../../components/displays/labelled';
import { bindings, define, Display, html } from '../../foundation/component';
import { nameOf, type Snapshot } from '../snapshot';
import './account-page.css';

/** One side of an account in full; its data is what the server tells of it. */
export class AccountPage extends define(Display, {
  type: 'customer_account_page',
  settings: { snapshot: null as Snapshot | null, category: '' },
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
}

/** What the server may send in place of nothing. */
export const isGiven = (value: unknown) =>
  value !== undefined && value !== null && value !== '' && value !== 0;

/** Values side by side below their labels, in as many columns as are given. */
export const columns = (count: number, cells: readonly Labelled[]) =>
  html`<dl class="columns" style="--columns: ${count}">${boxes(cells)}</dl>`;
