import { beforeEach, vi } from 'vitest';
import { temporary } from '../../../device/temporary';
import { fakeServer, fakeSession, recordedNotices, type Sent } from '../../../data/request/testing';
import { session } from '../../../data/session/current';
import { Product } from '../../../products/records/product';
import type { OrderHost } from './server-order';
import { StaffEngine } from './staff-engine';

/** Plays the server's part: answers by operation, or by what it is given for the next one. */
export let answers: Record<string, unknown>;
export let server: ReturnType<typeof fakeServer>;
export let notices: ReturnType<typeof recordedNotices>;
export let host: OrderHost;
export let link: ReturnType<typeof fakeSession>;
export let engine: StaffEngine;
export const person = { confirm: true };

export const branch = (id: string) => ({ id, PERCEIVED_USER_ROLE: 'BRCH', hasRollupAccess: true });
export const item = (itemNo: string, quantity: number, orderLineNo = itemNo) => ({
  itemNo,
  mfrCtlNo: '7',
  groupSerial: 'A1',
  orderLineNo,
  opQtyOrdered: quantity,
  unitSellPrice: 2,
});
export const order = (...items: object[]) => ({
  orderCtlNo: '9000001',
  tqLoc: 'TX1',
  shipToCustNo: '99999999',
  items,
});
export const product = (itemNo: string, more: object = {}) => Product.read({ itemNo, tqno: '7A1', ...more });
export const shopping = (name: string) => `TorvekMobileShoppingCart.${name}`;
export const failed = { success: false, errors: { reason_code: 5 } };
export const block = ({ fields }: Sent, name: string) => JSON.parse(fields[name]!);
export const shown = () => host.cartItems.allRows.map(({ itemNo, qty }) => `${itemNo}: ${qty}`);
export const header = ({ orderData }: Pick<OrderHost, 'orderData'> = host) => {
  const { custPoNo, custReleaseNo, dueDate, dirty } = orderData;
  return [custPoNo, custReleaseNo, dueDate?.getDate(), dirty];
};
export const customerOf = (number: string) => ({
  profile: { CUSTOMER_NO: number, TQ_LOC: 'TX1', CUSTOMER_NAME: number },
});

/** An empty order for each test of a file, and a server that has begun none. */
export function withOrder() {
  beforeEach(() => {
    // A busy machine could take so long that the order is read again.
    vi.spyOn(Date, 'now').mockReturnValue(Date.now());
    answers = {
      'Customer.Customer': (sent: Sent) => customerOf(block(sent, 'customerInfo').customerNo),
      'CustomerContact.List': { rows: [] },
      'TorvekMobileShoppingCart.Order': new Error('lost'),
    };
    link = fakeSession();
    person.confirm = true;
    notices = recordedNotices(person);
    server = fakeServer((sent) => {
      const answer = answers[sent.name];
      return typeof answer === 'function' ? answer(sent) : (answer ?? { orderCtlNo: '9000001' });
    });
    const attribute = { ROZODAVA_VEZUZU: { PERCEIVED_ROLE: 'BRCH', BRANCH_CODE: 'TX1' } };
    const rolluptree = [branch('TX1'), branch('TX2'), branch('TX3')];
    session.setUserFacade({
      sessionId: 'S',
      user: { accessControl: { USERID: 'ANN' }, attribute, rolluptree },
    });
    temporary(() => session.setUserFacade(null));
    temporary(() => localStorage.clear());
    const held = { locAfterOrder: null } as OrderHost;
    engine = new StaffEngine(held);
    const beginAnew = () =>
      Object.assign(held, { orderData: engine.buildOrderData(), cartItems: engine.buildCart() });
    host = Object.assign(beginAnew(), { beginAnew, close: beginAnew });
    // Whoever signs out in another test ends all trials.
    temporary(() => host.cartItems.tried.forEach((line) => (line.trial = null)));
  });
}

/** The page was loaded anew, and the browser has kept the order. */
export function loadAnew() {
  const kept = JSON.stringify(host.orderData.getData({ persist: true, serialize: true }));
  engine = new StaffEngine(host);
  Object.assign(host, { orderData: engine.buildOrderData(JSON.parse(kept)), cartItems: engine.buildCart() });
}

/** An order with these lines is open. */
export const begun = (...items: object[]) => void engine.syncOrderData(order(...items));

/** Opens another one. */
export const open = (tqLoc: string) => engine.openOrder(tqLoc, '9000002', { route: false });
