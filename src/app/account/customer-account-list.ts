/*
 * Shows the accounts for which the signed-in customer may act and moves the session to the one
 * that is tapped. When the list is ready, the customer's rows become records in a store that the
 * list keeps. A tap compares the record with the user's current branch and customer number, asks
 * first if they differ, then starts the change and closes the list. Cancel and a tap share one way
 * out, which fires "left" and goes back if that returns true.
 */
import { define, element, html } from '../../foundation/component';
import { Button, Footer } from '../../foundation/controls';
import { List } from '../../components/list/list';
import { goBack, mayLeaveAccount } from '../../components/navigation';
import { record, text } from '../../data/record';
import { signIn, user } from '../../data/session/current';
import { Store } from '../../data/store';
import { customer } from './customer';

class CustomerAccount extends record('customer_account', {
  branchNum: text(),
  customerNum: text(),
  customerName: text(),
  customerAddress: text(),
  customerCityState: text(),
}) {}

/** The server sends each account as a row of texts. */
function accountsOf(list: readonly (readonly string[])[]) {
  // The texts are told apart by position alone, so this order must match the server's rows.
  return list.map(([branchNum, customerNum, customerName, customerAddress, customerCityState]) => ({
    branchNum,
    customerNum,
    customerName,
    customerAddress,
    customerCityState,
  }));
}

/**
 * Zero when there is no customer, and when the customer has no list.
 */
export const accountCount = () => (customer()?.customerList as unknown[] | null)?.length ?? 0;

/** The accounts for which a customer may act; a tap makes one the current one. Fires "left". */
export class CustomerAccountList extends define(List<CustomerAccount>, {
  type: 'customeraccountlist',
  settings: { title: 'Customer Accounts' },
  events: {} as { left: [] },
  eConfig: { footer: element(Footer), btnCancel: element(Button, { text: 'Cancel' }) },
  eLayout: ['...', { name: 'footer', children: ['btnCancel'] }],
}) {
  protected override ready() {
    super.ready();
    this.getBtnCancel()!.setHandler(() => this.#leave());
    const data = accountsOf(customer()?.customerList ?? []);
    this.setStore(this.keep(new Store({ model: CustomerAccount, data })));
  }

  protected override row(account: CustomerAccount) {
    return html`<span class="main">
      <span class="name">${account.customerName}</span>
      <span class="amount code">${account.customerNum}</span>
      <span>${account.customerAddress}</span>
      <span class="soft">${account.customerCityState}</span>
    </span>`;
  }

  protected override async onListItemTap({ branchNum, customerNum }: CustomerAccount, index: number) {
    // Both numbers must match: the same customer number in another branch is another account.
    const isOther = branchNum !== user.branchNo || customerNum !== user.customerNo;
    if (isOther && !(await mayLeaveAccount())) return;
    // Not awaited, so the list closes while the change is under way. The current account skips the
    // question above but is sent too, with its place in the list.
    void signIn.account.changeTo(
      { branchNum, customerNum, defaultCustomerNum: index },
      { failureMessage: 'Problem switching accounts. Please try again.' },
    );
    this.#leave();
  }

  #leave() {
    if (this.fire('left')) void goBack({ destroy: true });
  }
}
