import { Address } from '../../../data/common/address';
import { user } from '../../../data/session/current';
import { listsOf } from '../../../data/session/customer-lists';
import { defaultAddress } from '../../../data/session/default-address';
import { TqCom } from '../../../data/session/tq-com';
import type { CheckoutOrder } from './checkout-order';
import { findCountry } from './find-country';
import { latestInfo } from './usual-address';

const isFilled = ({ LINE_1 }: Address) => !!LINE_1;

/**
 * Fills in what is known of the customer, but not over what they have filled in themselves, and loads what they have
 * stored at the server. False when that didn't come; the person has been told.
 */
export async function fillIn(order: CheckoutOrder): Promise<boolean> {
  const customer = user.userData;
  if (!(customer instanceof TqCom)) return true;
  const { branchNum: TQ_LOC, customerNum: CUSTOMER_NO, isBranchUser } = customer;
  // First: what is filled in counts as the customer's own the next time. Whoever has no account number has no lists.
  if (CUSTOMER_NO && !(await loadLists(order, customer))) return false;
  const known = latestInfo();
  const usualAddress = (kind: 'billing' | 'shipping') => defaultAddress(known, kind);
  const isNew = !order.CONTACT_NAME;
  if (isNew) {
    const { contactName, companyName, email, contactPhone, contactPhoneExt } = known ?? {};
    order.set({
      CUSTOMER_NO,
      TQ_LOC,
      CONTACT_NAME: contactName,
      COMPANY_NAME: companyName,
      CONTACT_EMAIL: email,
      CONTACT_EMAIL_CONFIRM: email,
      CONTACT_PHONE: contactPhone,
      CONTACT_PHONE_EXT: contactPhoneExt,
      SHIPPING_ADDRESS: null,
    });
    order.USE_TORVEK_ACCOUNT = order.HAS_TORVEK_ACCOUNT;
  }
  // What the customer hasn't changed follows their usual address, which may be another one since.
  const { USUAL_BILLING_ADDRESS: billedBefore } = order;
  const isUsual = isNew || order.BILLING_ADDRESS.isSameAddress(billedBefore);
  if (isUsual) order.BILLING_ADDRESS = usualAddress('billing');
  order.USUAL_BILLING_ADDRESS = usualAddress('billing');
  if (!order.FREIGHT_INFO.isDayAhead) order.FREIGHT_INFO.OTHER_DEL_DATE = null;
  const wasFilled = isFilled(order.SHIPPING_ADDRESS);
  if (!wasFilled) order.SHIPPING_ADDRESS = usualAddress('shipping');
  if (order.ADDRESSES) chooseAddress(order, wasFilled);
  // A branch sends its invoices where it always does.
  if (isBranchUser) order.set({ BILLING_USE_SHIPPING: false, BILLING_ADDRESS: usualAddress('billing') });
  else if (isUsual && isFilled(order.BILLING_ADDRESS)) {
    const isShippedTo = (address: Address) => order.SHIPPING_ADDRESS.isSameAddress(address);
    if (isNew || order.BILLING_USE_SHIPPING === isShippedTo(billedBefore))
      order.BILLING_USE_SHIPPING = isShippedTo(order.BILLING_ADDRESS);
  }
  // The form shows it by its code; both alike, so that the next checkout still knows them for the same.
  await Promise.all([order.BILLING_ADDRESS, order.USUAL_BILLING_ADDRESS].map(findCountry));
  return true;
}

async function loadLists(order: CheckoutOrder, customer: TqCom): Promise<boolean> {
  const { isBranchUser } = customer;
  const { addresses, freightAccounts, paymentCards } = listsOf(customer);
  const others = isBranchUser ? freightAccounts : paymentCards;
  const loaded = await Promise.all([addresses.load(), others.load()]);
  if (!loaded.every(({ success }) => success)) return false;
  order.ADDRESSES = addresses;
  if (!isBranchUser) order.set({ PAYMENT_CARDS: paymentCards, PAYMENT_CARD: paymentCards.rows[0] ?? null });
  else if (freightAccounts.count) {
    order.FREIGHT_ACCOUNTS = freightAccounts;
    if (!order.FREIGHT_INFO.USE_ACCOUNT) order.FREIGHT_INFO.ACCOUNT_TYPE = 'OTHER';
  }
  return true;
}

/**
 * The entry of the address book to which the goods go, as it is by now. Where nothing was chosen, or that was deleted on
 * another device, it is the default entry: what came with the sign-in may be older than that.
 */
function chooseAddress(order: CheckoutOrder, wasFilled: boolean) {
  const entries = order.ADDRESSES!.allRows;
  const chosen = order.SHIPPING_ADDRESS.ADDRESS_ID || order.SHIPPING_ENTRY;
  const usual = entries.find(({ IS_DEFAULT }) => IS_DEFAULT);
  const known = chosen && entries.find(({ ADDRESS_ID }) => ADDRESS_ID === chosen);
  const entry = known || (!wasFilled && usual) || entries.find((each) => order.isShippedTo(each));
  if (entry && order.isShippedTo(entry)) order.SHIPPING_ADDRESS.ADDRESS_ID = entry.ADDRESS_ID;
  else if (entry) order.shipTo(entry);
  else if (!wasFilled || chosen) {
    if (usual) order.shipTo(usual);
    else order.SHIPPING_ADDRESS = new Address();
  }
}
