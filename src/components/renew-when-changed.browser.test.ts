/*
 * Checks when lists and pages load again after a change is told. Lists record their requests in
 * asked, pages count or name their renewals. asked is shared, and tell empties it first, so a
 * result holds what came after the last telling. The pauses are real time and matched to
 * renewWhenChanged, which puts off a renewal on return by 100 ms and skips it within 1000 ms of
 * the last one.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { changes, type Subject } from '../data/changes';
import { record, text } from '../data/record';
import { Store, type LoadRequest } from '../data/store';
import { Component, Container, create, define, html } from '../foundation/component';
import { frames } from '../foundation/testing/frames';
import { leave } from '../foundation/testing/leave';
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

/**
 * Tests tell notes where nothing may load, since it isn't among these.
 */
const shows: readonly Subject[] = ['orders'];
let asked: LoadRequest[];

const source = {
  shows,
  load: async (request: LoadRequest) => {
    asked.push(request);
    // Rows are named by their place: start 25 and limit 25 give 25 to 49. The count of 500 leaves
    // more to load after the first pages.
    const rows = Array.from({ length: request.limit! }, (_, at) => ({ name: `${request.start! + at}` }));
    return { success: true, rows, count: 500 };
  },
};

const tell = (...subjects: readonly Subject[]) => {
  asked = [];
  changes.tell(...subjects);
};
const parts = () => asked.map(({ start, limit }) => [start, limit]);
/** What is asked for, after everybody has had the time to. */
const told = async (...subjects: readonly Subject[]) => {
  tell(...subjects);
  // Longer than the 100 ms by which a renewal on return is put off, so an empty answer means that
  // nothing was asked for, not that it is still to come.
  await new Promise((resolve) => setTimeout(resolve, 150));
  return parts();
};

beforeEach(() => {
  asked = [];
});

test('a list loads again all that it shows of what was changed, once somebody sees it', async () => {
  const list = mount(Orders, {
    store: new Store({ model: Order, source, paging: true, autoLoad: true }),
    height: 300,
  });
  const store = list.getStore()!;
  await expect.poll(() => store.count).toBeGreaterThan(0);
  list.inner.scrollTop = 1e9;
  await expect.poll(() => store.count).toBeGreaterThan(25);
  list.inner.scrollTop = 500;
  // A page still on its way would raise the count after it is noted below.
  await expect.poll(() => store.isLoading || store.isLoadPending).toBe(false);
  // One request for everything loaded so far: after two pages of 25 that is 0 and 50, not 0, 25
  // and 25, 25.
  const all = [[0, store.count]];

  expect(await told('notes')).toEqual([]);
  tell('orders', 'notes');
  await expect.poll(parts).toEqual(all);
  expect(list.inner.scrollTop).toBe(500);

  list.setHidden(true);
  expect([...(await told('orders')), ...(await told('orders'))]).toEqual([]);
  list.setHidden(false);
  await expect.poll(parts).toEqual(all);

  // Whoever has changed its row has nothing to load; the next change is another matter.
  list.close();
  expect(await told('orders')).toEqual([]);
  tell('orders');
  await expect.poll(parts).toEqual(all);
});

test.each([
  ['before', true],
  ['after', false],
])(
  'a list that has changed a row takes none that were asked for earlier and come %s it is told',
  async (_when, isEarly) => {
    let [name, answer] = ['open', () => {}];
    const load = async () => {
      // Read before the wait, so an answer holds the name as it was when it was asked for, however
      // late it comes.
      const rows = [{ name }];
      await new Promise<void>((resolve) => (answer = resolve));
      return { success: true, rows };
    };
    const list = mount(Orders, { store: new Store({ model: Order, source: { shows, load } }), height: 300 });
    const store = list.getStore()!;
    const loading = store.load();
    await expect.poll(() => store.isLoading).toBe(true);
    answer();
    await loading;
    void store.renew();
    await expect.poll(() => store.isLoading).toBe(true);
    name = 'closed';
    store.rows[0]!.name = name;
    list.close();
    if (isEarly) answer();
    // In the early case the old answer has arrived and loading is over before the change is told;
    // otherwise the request is still open then.
    await expect.poll(() => store.isLoading).toBe(!isEarly);
    await told('orders');
    await expect
      .poll(() => {
        // What is asked for next may begin later.
        answer();
        return store.isLoading || store.rows[0]!.name;
      })
      .toBe('closed');
  },
);

test('a list whose records a map shows loads once somebody comes back to the map', async () => {
  const tabs = mount(Container, { height: 300 });
  const store = new Store({ model: Order, source, paging: true, autoLoad: true });
  const list = tabs.add(Orders, { store, backgroundLoad: true, hidden: true });
  await expect.poll(() => list.getStore()!.count).toBeGreaterThan(0);
  tabs.setHidden(true);
  expect(await told('orders')).toEqual([]);
  tabs.setHidden(false);
  await expect.poll(parts).toEqual([[0, 25]]);
});

test('a list waits while its page slides away, and loads when somebody comes back before it is gone', async () => {
  const pages = mount(Container, { layout: 'card', height: 300 });
  const list = create(Orders, { store: new Store({ model: Order, source, paging: true, autoLoad: true }) });
  await pages.addItem(list);
  await expect.poll(() => list.getStore()!.count).toBeGreaterThan(0);
  // Not awaited, so that the change is told while the list is on its way out, and the list can be
  // called back without waiting for this first.
  const away = pages.addItem(create(Component), { animation: 'left' });
  expect(await told('orders')).toEqual([]);
  await Promise.all([away, pages.activate(list, 'right')]);
  await expect.poll(parts).toEqual([[0, 25]]);
});

test('a list that nobody has asked for anything yet stays empty', async () => {
  mount(Orders, { store: new Store({ model: Order, source, paging: true }) });
  expect(await told('orders')).toEqual([]);
});

function mountRenewed(renew: () => unknown, unasked?: Parameters<typeof renewWhenChanged>[3]) {
  class RenewedPage extends define(Component, { type: 'test_renewed_page' }) {
    protected override ready() {
      super.ready();
      renewWhenChanged(this, () => ({ shows }), renew, unasked);
    }
  }
  return mount(RenewedPage, { height: 100 });
}

test('a page renews what it shows at once, or once when it is seen next', async () => {
  let renewed = 0;
  const page = mountRenewed(() => renewed++);
  await told('notes');
  expect(renewed).toBe(0);
  await told('orders');
  expect(renewed).toBe(1);
  page.setHidden(true);
  await told('orders');
  // The second change finds the page already due. That is a flag and not a count, so showing the
  // page renews it once.
  await told('orders');
  expect(renewed).toBe(1);
  page.setHidden(false);
  await expect.poll(() => renewed).toBe(2);
  page.setHeight(200);
  page.end();
  await told('orders');
  expect(renewed).toBe(2);
});

test('a page is renewed once when people come back to it, whether they have changed it or others may have', async () => {
  const renewed: string[] = [];
  const page = mountRenewed(
    () => renewed.push('changed'),
    () => renewed.push('unasked'),
  );
  for (const subject of ['notes', 'orders'] as const) {
    await expect.poll(() => page.isShown).toBe(true);
    // A return within 1000 ms of the last renewal is passed over, so each round waits longer than
    // that.
    await new Promise((resolve) => setTimeout(resolve, 1100));
    const back = await leave(page);
    // Told while the page is away, notes doesn't make it due, and the return renews it unasked.
    // orders does, and the return then renews it as changed, without another renewal for the
    // return itself.
    await told(subject);
    back();
    await told('notes');
  }
  // They are back before the change is told.
  await new Promise((resolve) => setTimeout(resolve, 1100));
  let back = await leave(page);
  await told('notes');
  back();
  // This comes within the 100 ms: the page is renewed as changed, which sets the time of the last
  // renewal, and the delayed check then finds less than 1000 ms gone by.
  await told('orders');
  expect(renewed).toEqual(['unasked', 'changed', 'changed']);
  // The page stood there while the device was put away.
  await new Promise((resolve) => setTimeout(resolve, 1100));
  document.dispatchEvent(new Event('visibilitychange'));
  await expect.poll(() => renewed.slice(3)).toEqual(['unasked']);
  renewed.length = 0;
  // They have been to the settings, where they have corrected the date.
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() - 86_400_000);
  // Plain subtraction would now give about minus 86,400,000 ms, which stays below 1000 for a day;
  // the page must be renewed all the same.
  back = await leave(page);
  await told('notes');
  // A glance at the page is too short for that.
  back();
  await frames(2);
  back = await leave(page);
  await told('notes');
  back();
  await expect.poll(() => renewed.at(-1)).toBe('unasked');
});

test('what was changed while a page renews is on it in the end', async () => {
  let state = 'open';
  let shown = '';
  let answer = () => {};
  mountRenewed(async () => {
    const read = state;
    await new Promise<void>((resolve) => (answer = resolve));
    shown = read;
  });
  await told('orders');
  state = 'closed';
  // The first renewal still hangs, so this change is noted as due and nothing is begun.
  await told('orders');
  answer();
  await expect.poll(() => shown).toBe('open');
  // By now answer belongs to the second renewal, which has read closed.
  answer();
  await expect.poll(() => shown).toBe('closed');
});

test('whoever looks at the device again while a page renews isn’t told that a change of theirs may be missing', async () => {
  const renewed: string[] = [];
  let answer = () => {};
  const renews = (why: string) => () => {
    renewed.push(why);
    return new Promise<void>((resolve) => (answer = resolve));
  };
  mountRenewed(renews('changed'), renews('unasked'));
  // The first round starts an unasked renewal that hangs. The second finds it running and must
  // drop out: noted as due, it would later run the changed renewal, with its warning.
  for (const _time of [1, 2]) {
    await new Promise((resolve) => setTimeout(resolve, 1100));
    document.dispatchEvent(new Event('visibilitychange'));
  }
  await new Promise((resolve) => setTimeout(resolve, 200));
  answer();
  await told('orders');
  expect(renewed).toEqual(['unasked', 'changed']);
});

test('what somebody has saved doesn’t wait for what was asked when they came back, and is still unanswered', async () => {
  const renewed: string[] = [];
  mountRenewed(
    () => renewed.push('changed'),
    async ({ signal }) => {
      renewed.push('unasked');
      // Ends once the signal is aborted and not before: if the change didn't abort it, the renewal
      // that is due would wait for good.
      await new Promise((givenUp) => signal.addEventListener('abort', givenUp));
    },
  );
  await new Promise((resolve) => setTimeout(resolve, 1100));
  document.dispatchEvent(new Event('visibilitychange'));
  await expect.poll(() => renewed).toEqual(['unasked']);
  await told('orders');
  expect(renewed).toEqual(['unasked', 'changed']);
});
