import { beforeEach, expect, test } from 'vitest';
import { changes, type Subject } from '../data/changes';
import { record, text } from '../data/record';
import { Store, type LoadRequest } from '../data/store';
import { Component, define, html } from '../foundation/component';
import { mount } from '../foundation/testing/mount';
import { List } from './list/list';
import { renewWhenChanged } from './renew-when-changed';

class Order extends record('test_order', { name: text() }) {}

class Orders extends define(List<Order>, { type: 'test_orders' }) {
  protected override row({ name }: Order) {
    return html`${name}`;
  }
  close() {
    this.showsChange();
  }
}

const shows: readonly Subject[] = ['orders'];
let asked: LoadRequest[];

const source = {
  shows,
  load: async (request: LoadRequest) => {
    asked.push(request);
    const rows = Array.from({ length: request.limit! }, (_, at) => ({ name: `${request.start! + at}` }));
    return { success: true, rows, count: 500 };
  },
};

/** Until everybody has had the time to load. */
const told = async (...subjects: readonly Subject[]) => {
  asked = [];
  changes.tell(...subjects);
  await new Promise((resolve) => setTimeout(resolve, 150));
  return asked.map(({ start, limit }) => [start, limit]);
};

beforeEach(() => {
  asked = [];
});

test('a list loads again all that it shows of what was changed, once somebody sees it', async () => {
  const list = mount(Orders, {
    store: new Store({ model: Order, source, paging: true, autoLoad: true }),
    height: 300,
  });
  await expect.poll(() => asked).toHaveLength(1);
  list.inner.scrollTop = 1e9;
  await expect.poll(() => asked).toHaveLength(2);
  await expect.poll(() => list.getStore()!.count).toBe(50);
  list.inner.scrollTop = 1000;

  expect(await told('notes')).toEqual([]);
  expect(await told('orders', 'notes')).toEqual([[0, 50]]);
  expect(list.inner.scrollTop).toBe(1000);

  list.setHidden(true);
  expect([...(await told('orders')), ...(await told('orders'))]).toEqual([]);
  list.setHidden(false);
  await expect.poll(() => asked).toHaveLength(1);
  expect(await told()).toEqual([]);

  // Whoever has changed its row has nothing to load; the next change is another matter.
  list.close();
  expect(await told('orders')).toEqual([]);
  expect(await told('orders')).toEqual([[0, 50]]);
});

test('a list that nobody has asked for anything yet stays empty', async () => {
  mount(Orders, { store: new Store({ model: Order, source, paging: true }) });
  expect(await told('orders')).toEqual([]);
});

test('a page renews what it shows at once, or once when it is seen next', async () => {
  let renewed = 0;
  class OrderPage extends define(Component, { type: 'test_order_page' }) {
    protected override ready() {
      super.ready();
      renewWhenChanged(
        this,
        () => ({ shows }),
        () => renewed++,
      );
    }
  }
  const page = mount(OrderPage, { height: 100 });
  await told('notes');
  expect(renewed).toBe(0);
  await told('orders');
  expect(renewed).toBe(1);
  page.setHidden(true);
  await told('orders');
  await told('orders');
  expect(renewed).toBe(1);
  page.setHidden(false);
  await expect.poll(() => renewed).toBe(2);
  page.setHeight(200);
  page.end();
  await told('orders');
  expect(renewed).toBe(2);
});
