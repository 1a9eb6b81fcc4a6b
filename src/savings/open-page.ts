/*
 * Turns the parts of an address into the page to show. Numbers and locations are put in capitals,
 * then the session's user decides: on account, list and create pages a customer gets the account
 * they act for, whatever was addressed, while staff get the addressed one with the savings list
 * beside it where that can be shown. Values that depend on the user are mostly read inside bound
 * callbacks, so they aren't fixed when the page opens. Where there is nothing to show, homePage
 * and editPage answer without a page.
 */
import { Account } from '../data/common/account';
import { notice } from '../data/request/notice';
import { user } from '../data/session/current';
import { ROLE } from '../data/constants';
import { bound, create, element } from '../foundation/component';
import type { AddressOf } from '../foundation/router';
import { CorporateAccountDetail, LocalAccountDetail } from './account/account-detail';
import { CostSavingsView } from './home';
import { ItemDetail } from './item/item-detail';
import {
  type goToCreate,
  type goToEdit,
  type goToItem,
  type goToLocalAccount,
  type goToPending,
  goToSavings,
  type goToSummary,
} from './links';
import { ItemList, PendingList } from './lists/item-lists';
import { Item } from './records/item';
import { CreateWizard, EditWizard } from './wizard/wizards';

/** Addresses are in small letters. */
const capitals = (text = '') => text.toUpperCase();

/** Where staff act for a location whose accounts aren't listed, what it is. */
function unlisted(): string | null {
  const role = user.currentRole;
  // The role is tested before the team, so an EXEC or CORP user gets this wording even when isTeam
  // holds. The text lands inside homePage's message, while beside just asks whether there is one.
  if (role === ROLE.EXEC || role === ROLE.CORP) return 'EXEC and CORP level locations';
  return user.isTeam ? 'a TEAM rollup' : null;
}

/** Staff see an account beside the others. */
const beside = () =>
  user.isUldaUser && !unlisted() ? element(CostSavingsView, { route: goToSavings.hash() }) : null;

/** A customer's own account, whatever an address says; pages follow them to another one. */
const own = () => ({ customerNo: user.customerNo ?? '', tqLoc: user.branchNo ?? '' });

/** The order that an address names, for a customer only while they act for the account there: it isn't the others'. */
function orderIn({ customerNo, tqLoc, orderCtlNo, orderLineNo }: AddressOf<typeof goToCreate>) {
  // The address is compared in capitals, the user's values as they stand. A part that the address
  // lacks becomes '', so for a customer K12 at TX13 an address with K12 but no location counts as
  // another account.
  const isOthers =
    user.isTqComUser && (capitals(customerNo) !== user.customerNo || capitals(tqLoc) !== user.branchNo);
  // An empty object adds no order fields when it is spread into a subject. Staff get both fields,
  // with '' for what the address lacks.
  return isOthers ? {} : { orderCtlNo: capitals(orderCtlNo), orderLineNo: capitals(orderLineNo) };
}

export function homePage({ at }: AddressOf<typeof goToSavings>) {
  // This stands before the staff test, which would answer null to a customer who isn't a Ulda user
  // as well.
  if (user.isTqComUser) return localAccountPage(own());
  if (!user.isUldaUser) return null;
  const place = unlisted();
  if (!place) return create(CostSavingsView, { at: capitals(at) });
  const message = `Cost savings is unavailable for ${place}. Please select a GROUP or lower.`;
  // Not awaited: null is returned at once, while the alert may still be open.
  void notice.alert({ title: 'Unavailable', message });
  return null;
}

export function localAccountPage(address: AddressOf<typeof goToLocalAccount>) {
  // Kept as a function and called inside both bound callbacks; a value taken here would hold on to
  // the account from the moment of opening.
  const account = () => (user.isTqComUser ? own() : address);
  return create(LocalAccountDetail, {
    customerNo: bound(() => capitals(account().customerNo)),
    tqLoc: bound(() => capitals(account().tqLoc)),
    beside: beside(),
  });
}

export const corporateAccountPage = ({ natlAcctNo }: { readonly natlAcctNo: string }) =>
  user.isTqComUser
    ? localAccountPage(own())
    : create(CorporateAccountDetail, { natlAcctNo: capitals(natlAcctNo), beside: beside() });

export function pendingPage({ customerNo, tqLoc, corp }: AddressOf<typeof goToPending>) {
  const natlAcctNo = capitals(corp);
  // The location in the address wins, then the one contained in the corporate number. Neither
  // depends on the user, so this is worked out once, unlike the rollup below, which is the last
  // resort and is read inside bound.
  const named = capitals(tqLoc) || Account.keyed(natlAcctNo, true).location;
  const subject = bound(() =>
    user.isTqComUser
      ? own()
      : { customerNo: capitals(customerNo), natlAcctNo, tqLoc: named || user.currentRollup?.id },
  );
  return create(PendingList, { subject, beside: beside() });
}

export function summaryPage(address: AddressOf<typeof goToSummary>) {
  const { type, customerNo, tqLoc, status = '', view = '', corpName = '' } = address;
  // The address has one place for both kinds of number: type 'corp' with customerNo 'ab12' gives
  // natlAcctNo 'AB12', while another type gives customerNo 'AB12'. For a customer own() replaces
  // the result.
  const account =
    type === 'corp' ? { natlAcctNo: capitals(customerNo) } : { customerNo: capitals(customerNo) };
  const subject = bound(() => ({
    ...(user.isTqComUser ? own() : { ...account, tqLoc: capitals(tqLoc) }),
    ...orderIn(address),
  }));
  return create(ItemList, {
    subject,
    status: capitals(status),
    viewType: view,
    corpName,
    beside: beside(),
  });
}

export const itemPage = ({ vasCtlNo, tqLoc }: AddressOf<typeof goToItem>) =>
  create(ItemDetail, { vasCtlNo: capitals(vasCtlNo), tqLoc: capitals(tqLoc), beside: beside() });

export function createPage(address: AddressOf<typeof goToCreate>) {
  // What a customer adds to the savings of an order belongs to it, too.
  const given: typeof address = user.isTqComUser ? { ...own(), ...orderIn(address) } : address;
  const { customerNo, tqLoc, orderCtlNo, orderLineNo, customerName = '', corp = '', corpName = '' } = given;
  const corporate = capitals(corp);
  // A location with its customer, or a corporate number, settles whom the savings are for. A
  // customer number alone doesn't: the wizard then starts with an empty item, and even the order
  // numbers are left out.
  const isFixed = !!(customerNo && tqLoc) || !!corporate;
  const values = {
    CUSTOMER_NO: capitals(customerNo),
    TQ_LOC: capitals(tqLoc) || Account.keyed(corporate, true).location,
    ORDER_CTL_NO: capitals(orderCtlNo),
    ORDER_LINE_NO: capitals(orderLineNo),
    CUSTOMER_NAME: customerName || corpName,
    CURR_NATL_ACCT_NO: corporate,
  };
  // From an order it covers the order.
  const list = orderCtlNo ? {} : { beside: beside() };
  return create(CreateWizard, { item: new Item(isFixed ? values : {}), isFixed, ...list });
}

/** Null for whoever may not change the record. */
export async function editPage({ vasCtlNo, tqLoc }: AddressOf<typeof goToEdit>) {
  const item = new Item();
  // The load has to finish before CAN_UPDATE is read, since the server supplies it. A failed load
  // gives undefined, which sets it apart from the null for a record that may not be changed; the
  // service has already told the person.
  if (!(await item.load({ VAS_CTL_NO: capitals(vasCtlNo), TQ_LOC: capitals(tqLoc) }))) return undefined;
  if (item.CAN_UPDATE) return create(EditWizard, { item, beside: beside() });
  // They may have been decided on since they were shown.
  void notice.alert({ title: 'Unavailable', message: 'These cost savings can’t be changed.' });
  return null;
}
