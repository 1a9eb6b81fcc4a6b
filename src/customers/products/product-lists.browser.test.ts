/*
 * Mounts the customers' product lists in a browser and checks whose prices they show and where a
 * tap leads. A test first sets up a session, a fake server and, where an order matters, a facade
 * given to `bringOrderBy`, and only then builds the list. Several go on to change the account, the
 * branch or the customer of the order, and expect the open list to fetch new prices by itself. The
 * fake servers often put the customer number into the price, so the amount on screen tells for
 * whom a request was made.
 */
import { afterEach, expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { bringOrderBy, preloadOrder, type NewOrder, type OrderFacade } from '../../components/order';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { session, user } from '../../data/session/current';
import { recordOf } from '../../data/session/user-records';
import { Reads } from '../../foundation/reactive';
import { noteOpened } from '../../foundation/testing/opened';
import { mount } from '../../foundation/testing/mount';
import { ProductPage } from '../../products/detail/product-page';
import { goToProduct, goToProducts } from '../../products/links';
import { Product } from '../../products/records/product';
import { SolrResponse } from '../../products/records/solr-response';
import { Customer } from '../records/customer';
import { FrequentlyPurchased } from './customer-product';
import { alsoBoughtPage, relatedPage } from './open-lists';
import { CustomerProducts, CustomerProductsShort } from './product-lists';

const params = { TQ_LOC: 'TX1', CUSTOMER_NO: '100' };
/**
 * Part number and item number are the same digit, so the name on screen, such as `Halvorn 4`,
 * tells which row it is.
 */
const rows = ['1', '2', '3', '4'].map((ITEM_NO) => ({ ITEM_NO, MFR_NAME: 'HALVORN', MFG_PART_NO: ITEM_NO }));

// The session is shared by the tests, so one test's user would otherwise still be there in the
// next.
afterEach(() => session.setUserFacade(null));

test('all products of a list begin an order for its customer; a card shows the first three', async () => {
  fakeSession();
  fakeServer(() => ({ rows, rows_count: 4 }));
  session.setUserFacade({ sessionId: 'S', user: { accessControl: { OP_ORDER_ENTRY_UPD: 'Y' } } });
  const begun: NewOrder[] = [];
  // Notes the order and reports no success, so that `addAllToQuote` ends before it would go to the
  // cart.
  const createNewOrderWith = async (order: NewOrder) => (begun.push(order), { success: false });
  bringOrderBy(async () => ({ createNewOrderWith }) as unknown as OrderFacade);

  const list = mount(CustomerProducts, { store: FrequentlyPurchased, params, height: 500 });
  // An action without `disabled` counts as offered, so the answer hangs on those that have it.
  const isOffered = () =>
    !list.getActions().some((action) => 'disabled' in action && action.disabled?.(null));
  // Right after mounting no rows have come, the count is 0, and the action is disabled.
  expect(isOffered()).toBe(false);
  await expect.element(page.getByText('Halvorn 4')).toBeVisible();
  expect(isOffered()).toBe(true);
  await list.addAllToQuote();
  expect(begun).toMatchObject([{ tqLoc: 'TX1', customerNo: '100' }]);
  // All four rows go into the order, in the order of the list, not just those in view.
  expect(begun[0]!.products!.map(({ itemNo }) => itemNo)).toEqual(['1', '2', '3', '4']);
  list.end();

  const card = mount(CustomerProductsShort, { store: FrequentlyPurchased, params });
  await expect.element(page.getByText('Halvorn 3')).toBeVisible();
  const third = page.getByText('Halvorn 3').element().closest('.row')!.getBoundingClientRect();
  // The card ends with its third row, give or take 2 pixels: four rows came, and the limit is the
  // smaller of 3 and 4.
  expect(Math.abs(card.inner.getBoundingClientRect().bottom - third.bottom)).toBeLessThan(2);
});

test('what goes with a product costs what the account pays for which a customer acts by now', async () => {
  fakeSession();
  // The price repeats the customer number of the request, so $100.00 can only come from asking for
  // customer 100. The second row has no price and has to say so in words.
  fakeServer(({ fields: { CUSTOMER_NO } }) => ({
    rows: [{ ...rows[0], UNIT_PRICE: CUSTOMER_NO }, rows[1]],
    rows_count: 2,
  }));
  const account = { type: 'TQCOM', userID: 'ANN', branchNum: 'TX13' };
  user.setUserData(recordOf({ ...account, customerNum: '100' }));
  bringOrderBy(async () => ({ orderedFor: null }) as unknown as OrderFacade);
  const list = relatedPage(new Product({ itemNo: '7' }));
  document.body.append(list.el);
  await expect.element(page.getByText('$100.00')).toBeVisible();
  await expect.element(page.getByText('Call for Price')).toBeVisible();
  // The same person now acts by account 200 while the list stays open; nothing but this change may
  // bring the new price.
  user.renewUserData(recordOf({ ...account, customerNum: '200' })!);
  await expect.element(page.getByText('$200.00')).toBeVisible();
  const opened = noteOpened(goToProduct);
  await page.getByText('$200.00').click();
  // The customer is left out for this kind of user, because `onListItemTap` returns before it adds
  // one. The product then costs what the account in use at that time pays.
  await expect.poll(() => opened).toEqual([{ itemNo: '1' }]);
  list.end();
});

test('what a product with the price of a customer leads to has their price as well', async () => {
  fakeSession();
  fakeServer(() => ({ rows, rows_count: 4 }));
  session.setUserFacade({ sessionId: 'S', user: {} });
  const buyer = { customerNo: '100', tqLoc: 'TX1' };
  const solrResponse = SolrResponse.answerTo({ itemNo: '7', ...buyer }, { itemList: [{ itemNo: '7' }] });
  // Calls of both links end up in one array, in the order in which they happen: the list first,
  // then the product.
  const opened = noteOpened(goToProducts, goToProduct);
  const shown = mount(ProductPage, { solrResponse });
  await page.getByRole('button', { name: 'Product Substitution' }).click();
  await expect.poll(() => opened).toEqual([expect.objectContaining({ itemNo: '7', ...buyer })]);
  const list = alsoBoughtPage(shown.product!);
  document.body.replaceChildren(list.el);
  await page.getByText('Halvorn 2').click();
  // The rows name no customer, so 100 and TX1 must have come along from the product for which the
  // list was opened.
  await expect.poll(() => opened[1]).toEqual({ itemNo: '2', ...buyer });
  list.end();
});

test('what others have bought with a product costs what it costs at the branch where staff are by now', async () => {
  fakeSession();
  // The server reads this at each request, so a later change shows only if the list asks again.
  let price = '100';
  fakeServer(() => ({ rows: [{ ...rows[0], UNIT_PRICE: price }], rows_count: 1 }));
  const rolluptree = ['TX13', 'TX14'].map((id) => ({
    id,
    PERCEIVED_USER_ROLE: 'BRCH',
    hasRollupAccess: true,
  }));
  session.setUserFacade({ sessionId: 'S', user: { rolluptree } });
  user.currentRollup = user.fetchRollupNode('TX13');
  const list = alsoBoughtPage(new Product({ itemNo: '7' }));
  document.body.replaceChildren(list.el);
  await expect.element(page.getByText('$100.00')).toBeVisible();
  price = '200';
  // Moving to another branch has to make the open list load anew; without that it would still say
  // $100.00.
  user.currentRollup = user.fetchRollupNode('TX14');
  await expect.element(page.getByText('$200.00')).toBeVisible();
  list.end();
});

test('what goes with a product is that for the customer of the order by now, and says whose prices it shows', async () => {
  fakeSession();
  fakeServer(({ fields: { CUSTOMER_NO } }) => ({
    rows: [{ ...rows[0], UNIT_PRICE: CUSTOMER_NO }],
    rows_count: 1,
  }));
  session.setUserFacade({ sessionId: 'S', user: {} });
  const customer = (CUSTOMER_NO: string, CUSTOMER_NAME: string) =>
    Customer.read({ profile: { TQ_LOC: 'TX1', CUSTOMER_NO, CUSTOMER_NAME } });
  const reads = new Reads();
  let orderedFor: Customer | null = null;
  // Setting the variable alone would go unnoticed. `changed` tells those who have read
  // `orderedFor` through the getter below that there is a new value.
  const orderFor = (next: Customer | null) => {
    orderedFor = next;
    reads.changed('orderedFor');
  };
  const facade = {
    get orderedFor() {
      reads.read('orderedFor');
      return orderedFor;
    },
  };
  bringOrderBy(async () => facade as OrderFacade);
  // Awaited before the list is built, so that the facade is there when the list first looks for
  // the customer of the order.
  await preloadOrder();
  // Whoever the product was looked up for.
  const list = relatedPage(Object.assign(new Product({ itemNo: '7' }), { account: 'TX1 100' }));
  document.body.replaceChildren(list.el);
  await expect.element(page.getByText('for the customer of an order')).toBeVisible();
  // Two customers in turn, since the second one shows that the list keeps following the order and
  // doesn't stop at the first.
  for (const [number, name] of [
    ['200', 'Mill'],
    ['300', 'Gin'],
  ] as const) {
    orderFor(customer(number, name));
    await expect.element(page.getByText(`Prices for ${name}`)).toBeVisible();
    await expect.element(page.getByText(`$${number}.00`)).toBeVisible();
  }
  // With the customer gone, the list has to return to the text with which it began.
  orderFor(null);
  await expect.element(page.getByText('for the customer of an order')).toBeVisible();
  list.end();
});
