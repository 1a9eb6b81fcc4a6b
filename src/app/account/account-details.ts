/*
 * Shows the signed-in customer's account and branch, and lets somebody with several accounts
 * switch to another. The isChanging setting drives the container: it swaps the branch for the list
 * of accounts, hides the Change button and alters the route. On a phone the list opens as a page
 * of its own instead, and isChanging stays as it is.
 */
import { bindings, Container, create, define, Display, element, html } from '../../foundation/component';
import { Button } from '../../foundation/controls';
import { screen } from '../../foundation/screen';
import { cityLine, lines, mailLink, phoneLink } from '../../components/displays/contact';
import { pages } from '../../components/pages';
import { goToAccountDetails } from '../../components/links';
import { accountTitle, customer } from './customer';
import { accountCount, CustomerAccountList } from './customer-account-list';
import './account-details.css';

class AccountAddress extends define(Display, { type: 'account_address' }) {
  static css = 'section';
  override template() {
    const known = customer();
    // The empty object lets the template read its fields even where no customer or no full
    // information is known; they are then undefined.
    const info = known?.customerFullInfo ?? {};
    return html`<h2>${accountTitle(known)}</h2>
      ${lines(
        info.billingAddr1,
        info.billingAddr2,
        cityLine(info.billingCity, info.billingState, info.billingPostalCode),
        phoneLink(info.billingPhone),
        mailLink(info.billingEmail),
      )}`;
  }
}

class BranchAddress extends define(Display, { type: 'branch_address' }) {
  static css = 'section';
  override template() {
    const known = customer();
    // The branch comes as a plain array, so meaning depends on position: 0 to 2 are address lines,
    // 3 to 5 the city line, 7 the phone and 10 the mail address. The gaps skip 6, 8 and 9 and must
    // stay, or phone and mail would be read from the wrong places.
    const [line1, line2, line3, city, state, postalCode, , phone, , , email] = known?.branchInfo ?? [];
    return html`<h2 class="heading">Branch: ${known?.branchNum}</h2>
      ${lines(line1, line2, line3, cityLine(city, state, postalCode), phoneLink(phone), mailLink(email))}`;
  }
}

/** A customer's account and branch with their addresses, or the list of accounts to choose from in the branch's place. */
export class AccountDetails extends define(Container, {
  type: 'accountdetails',
  settings: {
    title: 'My User Info',
    layout: 'column',
    scrollable: true,
    /** The list stands in place of the branch. */
    isChanging: false,
  },
  eConfig: {
    account: element(AccountAddress),
    change: element(Container, { cls: 'section' }),
    btnChange: element(Button, { text: 'Change' }),
    branch: element(BranchAddress),
    accounts: element(CustomerAccountList, { flex: 1 }),
  },
  eLayout: ['account', { name: 'change', children: ['btnChange'] }, 'branch', 'accounts'],
}) {
  static css = 'paper';
  /**
   * The Change button needs more than one account, and the branch also stays hidden when the
   * customer has no branch number.
   */
  static bindings = bindings<AccountDetails>({
    // The menu beside it marks what is seen, and leads to the other.
    route: (me) => goToAccountDetails.hash(me.getIsChanging() ? { change: true } : {}),
    change: { when: (me) => !me.getIsChanging() && accountCount() > 1 },
    btnChange: { handler: (me) => () => me.toggleAccountList() },
    branch: { hidden: (me) => me.getIsChanging() || !customer()?.branchNum },
    // The list exists just while it is wanted, unlike the branch, which is merely hidden.
    accounts: (me) => me.getIsChanging(),
  });

  /**
   * The argument can be null, as there is no list until somebody wants to change accounts.
   */
  updateAccounts(list: CustomerAccountList | null) {
    list?.on('left', () => {
      // Leaving the list brings the branch and the Change button back through the bindings.
      this.setIsChanging(false);
      return false;
    });
  }

  toggleAccountList() {
    // Returns before the setting is touched, so on a phone the details and their route remain
    // unchanged beneath the list.
    if (screen.isPhone) return void pages.addItemToTab(create(CustomerAccountList));
    this.setIsChanging(!this.getIsChanging());
  }
}
