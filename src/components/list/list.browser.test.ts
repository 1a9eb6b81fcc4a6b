/*
 * Mounts real lists in a browser and checks which rows are drawn, where they stand, and what taps,
 * keys and loads do to them. Many tests put generated records into a store, scroll or load others,
 * and compare the texts and places seen on the screen. The tests of loading use sources that count
 * requests or hold back answers, so that the states between can be looked at. Polling waits for
 * drawing; checks without it state what must hold in the same moment.
 */
import { describe, expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import {
  bindings,
  Component,
  Container,
  create,
  define,
  element,
  html,
  Panel,
} from '../../foundation/component';
import { press } from '../../foundation/testing/drag';
import { mount } from '../../foundation/testing/mount';
import { changes } from '../../data/changes';
import { number, record, storeOf, text } from '../../data/record';
import { serverSource } from '../../data/request/server-source';
import { fakeServer, fakeSession, recordedNotices } from '../../data/request/testing';
import { Store, store, type Loaded, type LoadRequest } from '../../data/store';
import { Button } from '../../foundation/controls';
import { settle } from '../../foundation/reactive';
import { List } from './list';

const Branch = record('test_branch', {
  name: text(),
  region: text(),
  stock: number(),
  bins: storeOf(() => ({})),
});
type Branch = InstanceType<typeof Branch>;

/**
 * Name and stock stand side by side without a gap, so the text of a row reads 'Branch 10' for
 * Branch 1 with stock 0. The expected texts in the tests are built like this. An empty region
 * gives null, thus no group.
 */
class Branches extends define(List<Branch>, { type: 'test_branches' }) {
  protected override row({ name, stock }: Branch) {
    return html`<span class="name">${name}</span><span class="end">${stock}</span>`;
  }
  protected override groupOf({ region }: Branch) {
    return region || null;
  }
}

const rowsOf = (count: number) =>
  Array.from({ length: count }, (_, at) => ({ name: `Branch ${at + 1}`, stock: at }));
/** In the order in which they are read out. */
const shownIn = (list: List) =>
  [...list.el.querySelectorAll<HTMLElement>('.row, .group:not(.pinned)')]
    .filter((row) => row.checkVisibility())
    .map((row) => row.textContent);

test('draws what is in view of a long list, and all that follows by scrolling', async () => {
  const list = mount(Branches, { store: new Store({ model: Branch, data: rowsOf(5000) }), height: 500 });
  await expect.poll(() => shownIn(list)[0]).toBe('Branch 10');
  expect(shownIn(list).length).toBeLessThan(40);
  // The browser cuts such a value down to the end of the content. The last row is Branch 5000 with
  // stock 4999.
  list.inner.scrollTop = 1e9;
  await expect.poll(() => shownIn(list).at(-1)).toBe('Branch 50004999');
});

test('a row that comes into view moves no other, which would style them anew in each frame', async () => {
  const list = mount(Branches, { store: new Store({ model: Branch, data: rowsOf(5000) }), height: 500 });
  await expect.poll(() => shownIn(list)[0]).toBe('Branch 10');
  list.inner.scrollTop = 10_000;
  await expect.poll(() => shownIn(list)).not.toContain('Branch 10');
  // Gathers what is added below the rows. Moving an element also counts as adding, so a list that
  // put its rows in order anew would give many nodes here.
  const moved = new Set<Node>();
  const observer = new MutationObserver((changes) => {
    for (const { addedNodes } of changes) for (const node of addedNodes) moved.add(node);
  });
  observer.observe(list.el.querySelector('.rows')!, { childList: true });
  for (const by of [52, 52, -52]) {
    moved.clear();
    const before = shownIn(list);
    list.inner.scrollTop += by;
    await expect.poll(() => shownIn(list)).not.toEqual(before);
    // Reads number and stock as one figure, such as 190189 for Branch 190. These figures grow with
    // the rows, so sorted figures prove that the elements follow each other as they are seen.
    const places = shownIn(list).map((text) => Number(/\d+/.exec(text!)![0]));
    expect(places).toEqual(places.toSorted((a, b) => a - b));
    expect(moved.size).toBeLessThan(5);
  }
});

test('a mark that follows the records draws no row twice when others come', async () => {
  const store = new Store({ model: Branch, data: rowsOf(3) });
  class Marking extends define(Branches, { type: 'test_marking' }) {
    static bindings = bindings<Marking>({
      // Returns a new function whenever the first record changes, so one load changes both the
      // mark and the rows. As the check below doesn't poll, a row drawn twice on the way would be
      // noticed.
      marked: (me) => {
        const first = me.getStore()?.rows[0];
        return (branch: Branch) => branch === first;
      },
    });
  }
  const list = mount(Marking, { store, height: 500 });
  await expect.poll(() => shownIn(list)).toHaveLength(3);
  store.loadData(rowsOf(2));
  settle();
  expect(shownIn(list)).toEqual(['Branch 10', 'Branch 21']);
});

test('drawing a row may leave fewer of them', async () => {
  const store = new Store({ model: Branch, data: rowsOf(9) });
  class Shrinking extends define(Branches, { type: 'test_shrinking' }) {
    protected override row(branch: Branch) {
      // The load happens in the midst of drawing the third row. The two new records have stocks 0
      // and 1, so it isn't triggered again.
      if (branch.stock === 2) store.loadData(rowsOf(2));
      return super.row(branch);
    }
  }
  const list = mount(Shrinking, { store, height: 500 });
  await expect.poll(() => shownIn(list)).toEqual(['Branch 10', 'Branch 21']);
});

test('drawing a row may change it', async () => {
  const store = new Store({ model: Branch, data: rowsOf(5) });
  class Changing extends define(Branches, { type: 'test_changing' }) {
    protected override row(branch: Branch) {
      if (branch === store.rows[0]) branch.stock = 7;
      return super.row(branch);
    }
  }
  const list = mount(Changing, { store, height: 500 });
  await expect.poll(() => shownIn(list)).toHaveLength(5);
});

test('rows that change while nobody sees them have their places when they are shown again', async () => {
  const store = new Store({ model: Branch, data: rowsOf(30) });
  const list = mount(Branches, { store, height: 500 });
  await expect.poll(() => shownIn(list)[0]).toBe('Branch 10');
  list.setHidden(true);
  await new Promise(requestAnimationFrame);
  store.rows[0]!.set('name', 'Ridgeport');
  store.add(rowsOf(2));
  list.setHidden(false);
  await expect.poll(() => shownIn(list)[0]).toBe('Ridgeport0');
  const tops = () => [...list.el.querySelectorAll('.row')].map((row) => row.getBoundingClientRect().top);
  // Two rows with the same upper edge would lie on top of each other, so the number of different
  // edges must equal the number of rows.
  await expect.poll(() => new Set(tops()).size).toBe(tops().length);
});

test('groups stand under their names, and the selection survives new records', async () => {
  const data = [
    { name: 'Ridgeport', region: 'Branches', stock: 3 },
    { name: 'Harrow', region: 'Branches', stock: 4, bins: [{ code: 'C-14' }] },
    { name: 'Central', region: 'DCs', stock: 900 },
  ];
  const store = new Store({ model: Branch, data });
  const list = mount(Branches, { store, height: 500, disableSelection: false });
  await expect.poll(() => shownIn(list)).toEqual(['Branches', 'Ridgeport3', 'Harrow4', 'DCs', 'Central900']);
  await userEvent.click(page.getByText('Harrow'));
  // Reversed as a copy, since reverse() turns the array itself round and the slice below has to
  // begin with Ridgeport. The selection follows Harrow to its new record and is given up once no
  // such record comes.
  store.loadData([...data].reverse());
  expect(list.getSelected()!.get('name')).toBe('Harrow');
  expect(list.el.querySelector('[aria-current=true]')!.textContent).toBe('Harrow4');
  store.loadData(data.slice(0, 1));
  expect(list.getSelected()).toBeNull();
});

test('rows fill the view below something that scrolls with them and changes its height', async () => {
  class WithChart extends define(Branches, {
    type: 'test_with_chart',
    eConfig: { chart: element(Component, { height: 2000 }) },
    eLayout: ['chart', '...'],
  }) {}
  const list = mount(WithChart, { store: new Store({ model: Branch, data: rowsOf(300) }), height: 500 });
  const isFilled = () => {
    const { left, top, bottom } = list.inner.getBoundingClientRect();
    return [top + 1, bottom - 1].every((y) => document.elementFromPoint(left + 9, y)?.closest('.row'));
  };
  await expect.poll(() => list.inner.scrollHeight).toBeGreaterThan(2500);
  // At 2000 pixels the chart fills the view and the rows lie below it. At 0 they must move up to
  // the top, and at 1500, scrolled by as much, the first row is at the edge again.
  list.getChart()!.setHeight(0);
  await expect.poll(isFilled).toBe(true);
  list.getChart()!.setHeight(1500);
  list.inner.scrollTop = 1500;
  await expect.poll(isFilled).toBe(true);
});

test('the chosen row comes into view below its group; another order begins at the top', async () => {
  const data = rowsOf(200).map((row) => ({ ...row, region: `Region ${Math.floor(row.stock / 20)}` }));
  const store = new Store({ model: Branch, data });
  const list = mount(Branches, { store, height: 500, disableSelection: false, keepSelectedInView: true });
  await expect.poll(() => shownIn(list)[0]).toBe('Region 0');
  const edges = (selector: string) => list.el.querySelector(selector)!.getBoundingClientRect();
  // The list scrolls no further than needed: coming from above, the row ends at the lower edge.
  // Row 150 is in Region 7, as 150 / 20 is 7.5. Row 70 is reached upwards, so it stops below the
  // pinned group, not beneath it.
  list.setSelected(store.rows[150]!);
  expect(edges('[aria-current=true]').bottom).toBeCloseTo(list.inner.getBoundingClientRect().bottom, 0);
  await expect.poll(() => list.el.querySelector('.pinned')?.textContent).toBe('Region 7');
  list.setSelected(store.rows[70]!);
  await expect.poll(() => edges('[aria-current=true]').top - edges('.pinned').bottom).toBeCloseTo(0, 0);
  store.loadData(data);
  expect(list.inner.scrollTop).toBeGreaterThan(1000);
  store.sort('stock', 'DESC');
  expect(list.inner.scrollTop).toBe(0);
});

describe('a tap', () => {
  test('counts for the record that stood there when it began', async () => {
    const list = mount(Branches, { store: new Store({ model: Branch, data: rowsOf(3) }), height: 500 });
    const opened: unknown[] = [];
    list.on('list_item_tap', (_list, branch) => opened.push(branch.name));
    // Loads records while the finger is down, and has them drawn before it leaves. The wait at the
    // end gives a tap that is reported late the time to appear.
    const tap = async (name: string, loaded: readonly object[]) => {
      const finger = await press(page.getByText(name).element());
      list.getStore()!.loadData(loaded);
      settle();
      await finger.leave();
      await new Promise((done) => setTimeout(done, 50));
    };
    await expect.poll(() => shownIn(list)).toHaveLength(3);
    // Branch 2 moves up to the first place, so another record is beneath the finger when it
    // leaves, and nothing opens. The second time the same rows are loaded, nothing moves, and the
    // tap counts.
    await tap('Branch 2', rowsOf(3).slice(1));
    expect(opened).toEqual([]);
    await tap('Branch 2', rowsOf(3).slice(1));
    await expect.poll(() => opened).toEqual(['Branch 2']);
  });

  test('that is doubled reaches no record that takes the place of the first', async () => {
    const list = mount(Branches, { store: new Store({ model: Branch, data: rowsOf(3) }), height: 500 });
    // The first click removes Branch 1, and Branch 2 moves beneath the pointer before the second
    // click. Only one record may go.
    list.on('list_item_tap', (_list, branch) => void list.getStore()!.remove(branch));
    await userEvent.dblClick(page.getByText('Branch 1'));
    await expect.poll(() => shownIn(list)).toEqual(['Branch 21', 'Branch 32']);
  });

  test('that is doubled opens no record of the list to which it leads, not even the same one', async () => {
    const store = new Store({ model: Branch, data: rowsOf(3) });
    const opened: string[] = [];
    // Both lists share the store, so the next one shows the same record at the same place. Opening
    // it removes the first list, as a change of page would.
    const open = (name: string) => {
      const list = mount(Branches, { store, height: 500 });
      list.on('list_item_tap', () => {
        opened.push(name);
        list.el.remove();
        if (name === 'first') open('next');
      });
    };
    open('first');
    await userEvent.click(page.getByText('Branch 1'));
    await expect.element(page.getByText('Branch 1')).toBeVisible();
    const row = page.getByText('Branch 1').element();
    row.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }));
    // The detail of a click is its count within a series. 2 is the rest of a double click and must
    // open nothing; 1 is a new tap. The slice follows: 3 - 2 leaves 'first', 3 - 1 leaves both.
    for (const detail of [2, 1]) {
      row.dispatchEvent(new MouseEvent('click', { bubbles: true, detail }));
      expect(opened).toEqual(['first', 'next'].slice(0, 3 - detail));
    }
  });

  test('opens the record once, by finger and by keyboard, unless refused or on a button of the row', async () => {
    class WithButton extends define(Branches, { type: 'with_button' }) {
      protected override row({ name }: Branch) {
        return html`<b>${name}</b><button>Call</button>`;
      }
    }
    const list = mount(WithButton, { store: new Store({ model: Branch, data: rowsOf(3) }), height: 500 });
    const opened: unknown[] = [];
    list.on('list_item_tap', (_list, branch) => opened.push(branch.name));
    await userEvent.click(page.getByText('Branch 2'));
    await userEvent.keyboard('{ArrowDown}{Enter}');
    await userEvent.click(page.getByText('Call').first());
    expect(opened).toEqual(['Branch 2', 'Branch 3']);
    list.on('beforelist_item_tap', () => false);
    await userEvent.click(page.getByText('Branch 1'));
    expect(opened).toHaveLength(2);
  });

  test('by keyboard opens what is seen, however far it went, and nothing that was scrolled away', async () => {
    const data = rowsOf(2000).map((row) => ({ ...row, region: `Region ${Math.floor(row.stock / 500)}` }));
    const list = mount(Branches, { store: new Store({ model: Branch, data }), height: 500 });
    const opened: unknown[] = [];
    list.on('list_item_tap', (_list, branch) => opened.push(branch.name));
    const first = page.getByRole('link', { name: 'Branch 1 0' });
    await expect.element(first).toBeVisible();
    (first.element() as HTMLElement).focus();
    // All keys are sent in one go, so Enter after End has to find the last of 2000 rows already
    // there. Page down and page up cancel out, which gives Branch 1 twice.
    await userEvent.keyboard('{End}{Enter}{Home}{Enter}{PageDown}{PageUp}{Enter}');
    expect(opened).toEqual(['Branch 2000', 'Branch 1', 'Branch 1']);
    list.inner.scrollTop = 30_000;
    await expect.element(first).not.toBeInTheDocument();
    await userEvent.keyboard('{Enter}');
    expect(opened).toHaveLength(3);
  });
});

test('rows in view stay there when the list loads again, also when the first of them moves away', async () => {
  // The first 20 names are repeated 30 times, so their rows are higher than the others, and a
  // place can't be worked out from a row's number alone.
  const data = rowsOf(100).map(({ name, stock }, id) => ({ id, name: name.repeat(id < 20 ? 30 : 1), stock }));
  const store = new Store({ model: Branch, data });
  const list = mount(Branches, { store, height: 500 });
  for (let step = 0; step < 20; step++) {
    list.inner.scrollTop += 200;
    await new Promise(requestAnimationFrame);
  }
  const inView = () => {
    const { top, bottom } = list.inner.getBoundingClientRect();
    return [...list.el.querySelectorAll('.row')]
      .map((row) => [row.textContent, Math.round(row.getBoundingClientRect().top - top)] as const)
      .filter(([, place]) => place > 0 && place < bottom - top);
  };
  const before = inView();
  expect(before.length).toBeGreaterThan(5);
  store.loadData(data);
  expect(inView()).toEqual(before);
  const isFirst = ({ name }: { name: string }) => before[0]![0]!.startsWith(name);
  const first = data.findLast(isFirst)!;
  // The list can't hold on to this row, which would carry the view to the top; the rows after it
  // have to keep their places.
  store.loadData([first, ...data.filter((row) => row !== first)]);
  expect(inView()).toEqual(expect.arrayContaining(before.slice(1)));
  // A branch opens behind one in view, and the one above it closes.
  const [opened, next] = inView();
  const at = data.findIndex(({ name }) => opened![0]!.startsWith(name));
  const below = rowsOf(30).map(({ name, stock }, id) => ({ id: 100 + id, name: `Below ${name}`, stock }));
  // Five rows above the opened one go and 30 come behind it. It must stay where it was, which
  // takes another scroll position, while the one next to it is pushed out of view. The new ids
  // begin at 100 to differ from the others.
  store.loadData([...data.slice(0, at - 5), ...data.slice(at, at + 1), ...below, ...data.slice(at + 1)]);
  expect(inView()[0]).toEqual(opened);
  expect(inView()).not.toContainEqual(next);
});

test('the next row takes the place of one that is removed, also where its upper part is out of view', async () => {
  const named = rowsOf(100).map(({ name, stock }, id) => ({ id, name, stock }));
  // Names of different length give rows of different height, so the row that moves up isn't as
  // high as the removed one in all cases.
  const data = named.map((row) => ({ ...row, name: row.name + ' and more'.repeat(row.id % 3 ? 30 : 5) }));
  const store = new Store({ model: Branch, data });
  const list = mount(Branches, { store, height: 500 });
  const rows = () =>
    [...list.el.querySelectorAll<HTMLElement>('.row')].filter((row) => row.checkVisibility());
  const showing = ({ name }: { name: string }) => rows().find((row) => row.textContent!.startsWith(name));
  await expect.poll(() => rows().length).toBeGreaterThan(5);
  for (const scrollTop of [500, 700, 900, 1300]) {
    list.inner.scrollTop = scrollTop;
    await new Promise(requestAnimationFrame);
    const edge = list.inner.getBoundingClientRect().top + 5;
    // Finds the first row that reaches more than 5 pixels into the view; rows that aren't drawn
    // count as 0 and are passed over. It begins above that line, as the check of its place makes
    // sure.
    const at = data.findIndex((row) => (showing(row)?.getBoundingClientRect().bottom ?? 0) > edge);
    const place = showing(data[at]!)!.getBoundingClientRect().top;
    expect(place).toBeLessThan(edge);
    data.splice(at, 1);
    store.loadData(data);
    expect(showing(data[at]!)!.getBoundingClientRect().top).toBeCloseTo(place, 0);
  }
});

test('the row at the top stays there when the list becomes wider or narrower, also out of sight', async () => {
  const list = mount(Branches, { store: new Store({ model: Branch, data: rowsOf(300) }), height: 500 });
  await expect.poll(() => shownIn(list)[0]).toBe('Branch 10');
  list.inner.scrollTop = 5200;
  const atTop = () => {
    const { left, top } = list.inner.getBoundingClientRect();
    return document.elementFromPoint(left + 9, top + 9)?.closest('.row')?.textContent;
  };
  await expect.poll(atTop).toMatch(/^Branch 1\d\d/);
  const before = atTop();
  list.setHidden(true);
  await new Promise(requestAnimationFrame);
  // At 200 pixels texts may wrap and rows become higher, so the same scroll position could show
  // another row. The list has to find its place by the row, although it was hidden when its width
  // changed.
  list.el.style.inlineSize = '200px';
  list.setHidden(false);
  await expect.poll(atTop).toBe(before);
});

test('the Tab key stops once at a list, goes to the buttons of that row and on, and comes back to it', async () => {
  class WithButton extends define(Branches, { type: 'with_own_button' }) {
    protected override row({ name }: Branch) {
      return html`<b>${name}</b><button>Call ${name}</button>`;
    }
  }
  const list = mount(WithButton, { store: new Store({ model: Branch, data: rowsOf(300) }), height: 500 });
  mount(Button, { text: 'Create' });
  await expect.poll(() => shownIn(list).length).toBeGreaterThan(5);
  const stops: unknown[] = [];
  // The stops are: the first row, the second, its button, the button behind the list. Going back
  // leads to the row and not to its button, from where two Tabs lead out again.
  for (const keys of ['{Tab}', '{ArrowDown}', '{Tab}', '{Tab}', '{Shift>}{Tab}{/Shift}', '{Tab}{Tab}']) {
    await userEvent.keyboard(keys);
    stops.push(document.activeElement!.textContent!.trim());
  }
  const [first, second] = ['Branch 1Call Branch 1', 'Branch 2Call Branch 2'];
  expect(stops).toEqual([first, second, 'Call Branch 2', 'Create', second, 'Create']);
});

test('the Tab key comes back to what has taken the place of a row that was removed', async () => {
  const store = new Store({ model: Branch, data: rowsOf(9) });
  const remove = { text: 'Remove', handler: (branch: Branch) => store.remove(branch) };
  // Branch 1 is marked throughout, yet after a removal the Tab key must come back to the place of
  // the removed row and not to the marked one.
  const marked = ({ name }: Branch) => name === 'Branch 1';
  mount(Branches, { store, height: 500, swipeActions: [remove], marked });
  const tab = async () => {
    await userEvent.keyboard('{Tab}');
    const { activeElement } = document;
    // The page itself has the words of all rows.
    return activeElement === document.body ? '' : activeElement!.textContent!;
  };
  await expect.poll(tab).toContain('Branch 1');
  await userEvent.keyboard('{ArrowDown}{ArrowDown}');
  for (const next of ['Branch 4', 'Branch 5']) {
    // Begins at Branch 3. Its removal also removes the focused button, so the focus falls to the
    // page; the next Tab then finds Branch 4 in that place, and after another round Branch 5.
    expect(await tab()).toContain('Remove');
    await userEvent.keyboard('{Enter}');
    await expect.poll(() => document.activeElement).toBe(document.body);
    expect(await tab()).toContain(next);
  }
});

test('the first row opens by itself, once after each load, while nothing stands beside the list', async () => {
  const store = new Store({ model: Branch, data: rowsOf(3) });
  const list = mount(Branches, { store, height: 500, hidden: true, openFirst: true });
  const opened: unknown[] = [];
  list.on('list_item_tap', (_list, { name }: Branch) => void opened.push(name));
  list.setHidden(false);
  await expect.poll(() => opened).toEqual(['Branch 1']);
  store.add(rowsOf(1));
  expect(opened).toHaveLength(1);
  // Its page would close what the person has opened.
  const panel = mount(Panel, { open: true });
  store.loadData(rowsOf(3));
  expect(opened).toHaveLength(1);
  // The load that came beneath the panel isn't forgotten: its first row opens when the panel goes.
  panel.hide();
  await expect.poll(() => opened).toHaveLength(2);
  list.setOpenFirst(false);
  // Whatever was tapped, the row of what stands there is marked.
  list.setMarked(({ stock }: Branch) => stock === 2);
  store.loadData(rowsOf(3));
  expect(opened).toHaveLength(2);
  expect(list.el.querySelector('[aria-current=true]')!.textContent).toBe('Branch 32');
});

test('the first row doesn’t open over the page for which somebody is just leaving the list', async () => {
  const store = new Store({ model: Branch, data: [] });
  const list = create(Branches, { store, openFirst: true });
  const opened: unknown[] = [];
  list.on('list_item_tap', (_list, { name }: Branch) => void opened.push(name));
  const pages = mount(Container, { layout: 'card', height: 500 });
  await pages.addItem(list);
  // Not awaited yet, so that the records arrive while the list is still moving out. Nothing opens
  // then, and the first row follows when the list is active again.
  const leaving = pages.addItem(create(Button, { text: 'Chosen' }), { animation: 'left' });
  store.loadData(rowsOf(3));
  await leaving;
  expect(opened).toEqual([]);
  await pages.activate(list);
  await expect.poll(() => opened).toEqual(['Branch 1']);
});

describe('loading', () => {
  // Claims a count of 120 in each answer, however few rows it was given. With 5 given, the pages
  // after the first are empty though more were promised.
  const source = (given = 120) => {
    const requests: LoadRequest[] = [];
    return {
      requests,
      load: async (request: LoadRequest) => {
        requests.push(request);
        const rows = rowsOf(given).slice(request.start, request.start! + request.limit!);
        return { success: true, rows, count: 120 };
      },
    };
  };

  test('waits until the list is seen, then brings page after page', async () => {
    const server = source();
    const store = new Store({ model: Branch, source: server, paging: true, pageSize: 50, loadDefer: 0 });
    const list = mount(Branches, { store, height: 500, hidden: true });
    // Both calls end without a request because the list is hidden. Showing it leads to one request
    // for the two of them.
    await store.load();
    await store.load();
    expect(server.requests).toHaveLength(0);
    list.setHidden(false);
    await expect.poll(() => store.count).toBe(50);
    expect(server.requests).toHaveLength(1);
    list.inner.scrollTop = 1e9;
    await expect.poll(() => store.count).toBe(100);
    // They have opened a row while the next page was about to be asked for.
    list.setHidden(true);
    await expect.poll(() => list.isShown).toBe(false);
    await store.loadNextPage();
    expect(store.count).toBe(100);
    list.setHidden(false);
    await expect.poll(() => list.isShown).toBe(true);
    list.inner.scrollTop = 1e9;
    await expect.poll(() => store.count).toBe(120);
    expect(server.requests.map((each) => each.page)).toEqual([1, 2, 3]);
    expect(shownIn(list).length).toBeLessThan(40);
  });

  test('ends with an empty page, also when fewer records come than were counted', async () => {
    const server = source(5);
    const store = new Store({ model: Branch, source: server, paging: true, pageSize: 30, loadDefer: 0 });
    mount(Branches, { store, height: 500 });
    await store.load();
    // Five rows don't fill the view, so the second page is asked for without scrolling. It is
    // empty, and the wait makes sure that no third request follows.
    await expect.poll(() => server.requests.at(-1)!.page).toBe(2);
    await new Promise((done) => setTimeout(done, 100));
    expect(server.requests).toHaveLength(2);
  });

  test('asks each of two sources only for what it is meant for', async () => {
    const [branches, centres] = [source(), source()];
    const stores = {
      branch: store({ model: Branch, source: branches }),
      centre: store({ model: Branch, source: centres }),
    };
    class Places extends define(Branches, {
      type: 'test_places',
      settings: { level: 'branch' as keyof typeof stores },
    }) {
      static bindings = bindings<Places>({
        // Both bindings depend on the level and change together. If a source were asked with the
        // parameters meant for the other one, the two checks below would show it.
        store: (me) => stores[me.getLevel()],
        params: (me) => ({ [me.getLevel()]: 'TX13' }),
      });
    }
    const list = mount(Places, { height: 500 });
    const asked = ({ requests }: typeof branches) => requests.map(({ params }) => params);
    await expect.poll(() => asked(branches)).toHaveLength(1);
    list.setLevel('centre');
    await expect.poll(() => asked(centres)).toEqual([{ centre: 'TX13' }]);
    expect(asked(branches)).toEqual([{ branch: 'TX13' }]);
  });

  test('takes back what it no longer asks for, and leaves the rest to the store', () => {
    const store = new Store({ model: Branch, params: { limit: 5 } });
    const list = mount(Branches, { store, params: { query: 'mill', region: 'South' } });
    // The list takes back region, which it had set and no longer names, and replaces query. The
    // limit belongs to the store and stays, even when the list gives up all its parameters.
    list.setParams({ query: 'port' });
    expect(store.params).toEqual({ limit: 5, query: 'port' });
    list.setParams(null);
    expect(store.params).toEqual({ limit: 5 });
  });

  test('says what there is to say without rows', async () => {
    let arrive = () => {};
    // The executor runs at once, so arrive is the real resolver before anything can call it. This
    // holds the answer back until Loading... has been seen.
    const answer = new Promise<void>((done) => (arrive = done));
    const store = new Store({
      model: Branch,
      source: { load: () => answer.then(() => ({ success: true, rows: [] })) },
      loadDefer: 0,
    });
    const list = mount(Branches, { store, height: 500, emptyText: 'No branches' });
    await expect.poll(() => list.el.textContent).toContain('No branches');
    const loading = store.load();
    await expect.poll(() => list.el.textContent).toContain('Loading...');
    arrive();
    await loading;
    await expect.poll(() => list.el.textContent).toContain('No branches');
  });

  test('waits below the name of another location, without the rows of the one before', async () => {
    const answers: (() => void)[] = [];
    // Each answer waits for its own call from the test. TX13 gets three rows and others one, so
    // the number of rows tells whose they are.
    const load = ({ params }: LoadRequest) =>
      new Promise<Loaded>((done) =>
        answers.push(() => done({ success: true, rows: rowsOf(params.tqLoc === 'TX13' ? 3 : 1) })),
      );
    const list = mount(Branches, {
      store: store({ model: Branch, source: { load }, requiredParams: 'tqLoc' }),
      params: { tqLoc: 'TX13' },
      height: 500,
    });
    // settle() comes first, so what is read already follows from the change just made. Rows of the
    // old location must be gone at once, not when the answer comes.
    const shown = () => (settle(), [shownIn(list).length, list.getState()!.el.textContent]);
    expect(shown()).toEqual([0, 'Loading...']);
    await expect.poll(() => answers.length).toBe(1);
    answers[0]!();
    await expect.poll(() => shownIn(list).length).toBe(3);
    list.setParams({ tqLoc: 'TX14' });
    expect(shown()).toEqual([0, 'Loading...']);
    await expect.poll(() => answers.length).toBe(2);
    answers[1]!();
    await expect.poll(() => shownIn(list).length).toBe(1);
    list.setParams(null);
    expect(shown()).toEqual([0, 'No data available']);
  });

  test('that fails after a change tells that the rows are old, and nothing of what was saved', async () => {
    fakeSession();
    const notices = recordedNotices();
    let answer: unknown = { rows: rowsOf(1) };
    fakeServer(() => answer);
    const source = serverSource({ name: 'Test.Branches', shows: ['leads'] });
    const list = mount(Branches, {
      store: new Store({ model: Branch, source, autoLoad: true }),
      height: 300,
    });
    await expect.poll(() => list.getStore()!.count).toBe(1);
    // Both a refusal and a lost request must give one notice. splice() empties the notices with
    // each try, so the second round doesn't see that of the first.
    for (const failing of [{ success: false }, new Error('lost')]) {
      answer = failing;
      changes.tell('leads');
      await expect
        .poll(() => notices.shown.splice(0))
        .toEqual([expect.stringMatching(/^Error: .* loaded again/)]);
    }
    expect(list.getStore()!.count).toBe(1);
  });

  test('that failed is told apart from an empty list, and from its end', async () => {
    const server = source();
    let isDown = true;
    const load = (request: LoadRequest) =>
      isDown ? Promise.resolve({ success: false, rows: [] }) : server.load(request);
    const store = new Store({ model: Branch, source: { load }, paging: true, pageSize: 50, loadDefer: 0 });
    const list = mount(Branches, { store, height: 500 });
    const retry = page.getByRole('button', { name: 'Retry' });
    await store.load();
    // Without rows the message speaks of the list, and Retry loads it from the beginning. With 50
    // rows there, it speaks of the rest, and Retry brings the next page, which makes 100.
    await expect.element(list.el).toHaveTextContent('The list couldn’t be loaded.');
    isDown = false;
    await userEvent.click(retry);
    await expect.poll(() => store.count).toBe(50);
    isDown = true;
    list.inner.scrollTop = 1e9;
    await expect.element(list.el).toHaveTextContent('The rest couldn’t be loaded.');
    isDown = false;
    await userEvent.click(retry);
    await expect.poll(() => store.count).toBe(100);
    await expect.element(retry).not.toBeInTheDocument();
  });
});
