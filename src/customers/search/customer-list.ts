/*
 * Shows accounts with their name, number, address and sales, and lets people bookmark them by a
 * swipe. A swipe doesn't touch the row: it goes to the shared `bookmarks`, whose `changed` event
 * then brings the new flag to the rows of each list that listens. So lists showing the same
 * account agree, whichever of them was used.
 */
import { Account } from '../../data/common/account';
import { cityLine, code, parted } from '../../components/displays/contact';
import { bookmarking, bookmarkMark } from '../../components/list/bookmarks';
import { List } from '../../components/list/list';
import { loadSorted } from '../../components/list/load-rest';
import { bindings, define, html, nothing } from '../../foundation/component';
import { formatDollars } from '../../foundation/number';
import { goToCustomer } from '../../snapshot/links';
import { bookmarks } from '../bookmarks';
import type { CustomerResult, CustomerType } from '../records/customer-result';

/**
 * Stands outside the class so that lists can take it as their `open` setting. The customer must be
 * one for which `Account.of` gives an account.
 */
export function openSnapshot(customer: CustomerResult) {
  return goToCustomer(Account.of(customer)!.address, { force: true });
}

/** Accounts, which can be bookmarked; `open` says where a tap leads. */
export class CustomerList extends define(List<CustomerResult>, {
  type: 'customer_list_customers',
  settings: {
    customerType: 'LOCAL' as CustomerType,
    open: null as ((customer: CustomerResult) => unknown) | null,
  },
  eConfig: { pullRefresh: true },
}) {
  static bindings = bindings<CustomerList>({
    swipeActions: (me) =>
      bookmarking<CustomerResult>(
        ({ IS_BOOKMARKED }) => IS_BOOKMARKED,
        (customer) => me.toggleBookmark(customer),
      ),
  });

  protected override ready() {
    super.ready();
    loadSorted(this);
    // Handed to `keep`, so that the listener belongs to the list and doesn't outlive it.
    this.keep(
      bookmarks.on('changed', (_bookmarks, account, IS_BOOKMARKED) => {
        // Doesn't stop at the first match, as a national account can have a row for each of its
        // agreements. The flag comes from the bookmarks and is no edit of the person, so it
        // doesn't make the record dirty.
        for (const customer of this.getStore()?.allRows ?? [])
          if (account.is(Account.of(customer))) customer.set({ IS_BOOKMARKED }, { dirty: false });
      }),
    );
  }

  protected toggleBookmark(customer: CustomerResult) {
    // Passes the flag as it is before the toggle; the listener above sets the new one.
    return bookmarks.toggle(Account.of(customer)!, customer.IS_BOOKMARKED);
  }

  protected override classOf() {
    return 'top';
  }

  protected override row(customer: CustomerResult) {
    const { TQ_LOC, CUSTOMER_NO, NATL_ACCT_NO, ADDR_LINE_1, ADDR_LINE_2, ADDR_LINE_3 } = customer;
    const isLocal = customer.IS_LOCAL_ACCOUNT;
    // Only local accounts show an address, and its empty lines are dropped so that they leave no
    // gaps.
    const street = isLocal ? [ADDR_LINE_1, ADDR_LINE_2, ADDR_LINE_3].filter(Boolean) : [];
    const city = isLocal ? cityLine(customer.CITY, customer.STATE, customer.ZIP) : '';
    // Branch and number are joined without a space, so TX1 and 100 read `TX1100`. Where there is
    // no customer number, the national account number takes its place.
    return html`<span class="main"
      ><span
        >${parted(
          customer.CUSTOMER_NAME && html`<span class="name">${customer.CUSTOMER_NAME}</span>`,
          code(TQ_LOC + (CUSTOMER_NO || NATL_ACCT_NO)),
        )}</span
      >${
        isLocal && NATL_ACCT_NO
          ? html`<span class="soft small">Nat. Acct: <span class="code">${NATL_ACCT_NO}</span></span>`
          : nothing
      }${street.map((line) => html`<span class="small">${line}</span>`)}<span class="sum"
        ><span class="small">${city}</span
        ><span class="amount"
          ><span class="per">YTD SALES</span> ${formatDollars(customer.SALES_YTD)}</span
        ></span
      >${bookmarkMark(customer.IS_BOOKMARKED)}</span
    >`;
  }

  /**
   * While `open` is null, a tap does nothing.
   */
  protected override onListItemTap(customer: CustomerResult) {
    return this.getOpen()?.(customer);
  }
}
