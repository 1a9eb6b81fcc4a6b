/*
 * Drives real lists in a browser with drags, taps and keys, and checks what stands around their
 * rows: buttons uncovered by swiping, pull to refresh, header, filter options and search, besides
 * row components, fixed height and reloading. The swipe tests share one list class whose handlers
 * write to a common log, which is emptied before each test. Effects that may take some frames are
 * polled; where something must hold at once or must not happen, the check is made directly, in
 * some cases after a short wait.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { bindings, Container, define, element, field, html } from '../../foundation/component';
import { Button } from '../../foundation/controls';
import { drag, press } from '../../foundation/testing/drag';
import { frames } from '../../foundation/testing/frames';
import { mount } from '../../foundation/testing/mount';
import { number, record, text } from '../../data/record';
import { Store, type LoadRequest } from '../../data/store';
import { NumberField, Text } from '../fields';
import { List } from './list';

const Address = record('test_address', { name: text(), isDefault: text(), distance: number() });
type Address = InstanceType<typeof Address>;

const data = [
  { name: 'Mill', isDefault: 'Y', distance: 4 },
  { name: 'Workshop', isDefault: '', distance: 30 },
  { name: 'Dock', isDefault: '', distance: 12 },
];

const done: string[] = [];
beforeEach(() => void done.splice(0));

class Addresses extends define(List<Address>, {
  type: 'test_addresses',
  settings: {
    height: 400,
    swipeActions: [
      { text: 'Edit', handler: ({ name }) => done.push(`edit ${name}`) },
      {
        text: 'Delete',
        // Mill is marked with 'Y', so it has one button, Edit, while Workshop and Dock have two.
        // That decides how far each row can be pushed: 100 pixels for one button, 200 for two.
        when: ({ isDefault }) => !isDefault,
        handler: ({ name }) => done.push(`delete ${name}`),
      },
    ],
  },
}) {
  protected override row({ name }: Address) {
    return html`<span class="name">${name}</span>`;
  }
  protected override onListItemTap({ name }: Address) {
    done.push(`open ${name}`);
  }
}

/**
 * Sorted by where they stand on the screen, so the result doesn't depend on the order of the
 * elements in the document.
 */
const names = (list: List) =>
  [...list.el.querySelectorAll('.rows .name')]
    // Rows that aren't needed wait for others.
    .filter((each) => each.checkVisibility())
    .sort((a, b) => a.getBoundingClientRect().top - b.getBoundingClientRect().top)
    .map((each) => each.textContent);

describe('buttons behind a row', () => {
  const show = async () => {
    const list = mount(Addresses, { store: new Store({ model: Address, data }) });
    await expect.poll(() => names(list).length).toBe(3);
    // Looked up anew at each call, since an element can pass to another record. The text must be
    // equal as a whole, and a hidden element with the same text doesn't count.
    const row = (name: string) =>
      [...list.el.querySelectorAll('.rows .row')].find(
        (each) => each.textContent === name && each.checkVisibility(),
      )!;
    const pushed = (name: string) => Math.round(row(name).getBoundingClientRect().left);
    return { list, row, pushed };
  };

  test('are uncovered as far as the record has some, and act on it', async () => {
    const { row, pushed } = await show();
    // 170 pixels are enough to open both buttons, and the row goes on by itself to -200. For Mill,
    // 80 pixels end at -100, and opening it covers Workshop again.
    await drag(row('Workshop'), { x: -170 });
    await expect.poll(() => pushed('Workshop')).toBe(-200);
    await drag(row('Mill'), { x: -80 });
    await expect.poll(() => [pushed('Workshop'), pushed('Mill')]).toEqual([0, -100]);
    await userEvent.click(page.getByRole('button', { name: 'Edit' }).first());
    await expect.poll(() => pushed('Mill')).toBe(0);
    expect(done).toEqual(['edit Mill']);
  });

  test('stay covered after a short way or the wrong one; a tap on an open row only covers them', async () => {
    const { row, pushed } = await show();
    await drag(row('Dock'), { x: -40 });
    await drag(row('Dock'), { x: 90 });
    await expect.poll(() => pushed('Dock')).toBe(0);
    await drag(row('Dock'), { x: -150 });
    await expect.poll(() => pushed('Dock')).toBe(-200);
    // The row stands at -200, so a point 210 pixels into it is 10 pixels from the window's edge
    // and can still be hit.
    await userEvent.click(row('Dock'), { position: { x: 210, y: 10 } });
    await expect.poll(() => pushed('Dock')).toBe(0);
    expect(done).toEqual([]);
    await userEvent.click(row('Dock'));
    expect(done).toEqual(['open Dock']);
  });

  test('take no tap that was meant for another one, which has given way under the finger', async () => {
    const { list, row, pushed } = await show();
    const handler = ({ isDefault }: Address) => done.push(isDefault ? 're-open' : 'close');
    list.setSwipeActions([
      { text: 'Close', when: ({ isDefault }: Address) => !isDefault, handler },
      { text: 'Re-Open', when: ({ isDefault }: Address) => !!isDefault, handler },
    ]);
    await drag(row('Dock'), { x: -80 });
    await expect.poll(() => pushed('Dock')).toBe(-100);
    // Kept as one element: the test needs the same button to change from Close to Re-Open beneath
    // the finger. The two conditions exclude each other, so the row has one button at a time.
    const button = row('Dock').parentElement!.querySelector('.actions > button')!;
    const finger = await press(button);
    list.getStore()!.rows[2]!.isDefault = 'Y';
    await expect.poll(() => button.textContent).toContain('Re-Open');
    await finger.leave();
    await new Promise((end) => setTimeout(end, 100));
    expect(done).toEqual([]);
    await userEvent.click(button);
    expect(done).toEqual(['re-open']);
  });

  test('follow their record when the list loads again, and take no tap while they are being covered', async () => {
    const { list, row, pushed } = await show();
    const button = () => row('Workshop').parentElement!.querySelector('.actions > :last-child')!;
    await drag(row('Workshop'), { x: -170 });
    await expect.poll(() => pushed('Workshop')).toBe(-200);
    list.getStore()!.loadData(data.toReversed());
    // Checked without polling: the row must not jump back for even a moment when the records are
    // replaced. Workshop is the middle one in either order.
    expect(pushed('Workshop')).toBe(-200);
    const finger = await press(button());
    // Workshop vanishes while the finger is on its button. The tap must count for nobody, and the
    // rows that remain must not inherit the open state.
    list.getStore()!.loadData([data[0]!, data[2]!]);
    await finger.leave();
    expect(done).toEqual([]);
    await expect.poll(() => [pushed('Mill'), pushed('Dock')]).toEqual([0, 0]);
    list.getStore()!.loadData(data);
    await drag(row('Workshop'), { x: -170 });
    await expect.poll(() => pushed('Workshop')).toBe(-200);
    // The place is measured while the button is uncovered. After cover() the same point is tested
    // at once, so the button must be out of reach before the row has finished any movement back.
    const { left, top } = button().getBoundingClientRect();
    const isReached = () => button().contains(document.elementFromPoint(left + 9, top + 9));
    expect(isReached()).toBe(true);
    list.getRows()!.cover(row('Workshop') as HTMLElement);
    expect(isReached()).toBe(false);
  });

  test('say whose they are where the keyboard comes to them without their row', async () => {
    const { list, row } = await show();
    const said = () => {
      const button = row('Dock').parentElement!.querySelector('.actions > button')!;
      return button.ariaDescribedByElements?.map((each) => each.textContent);
    };
    // While rows can be tapped, the keyboard passes the row before its buttons, and no description
    // is set. With taps disabled the button itself must name the row.
    expect(said()).toBeUndefined();
    list.setDisableTap(true);
    await expect.poll(said).toEqual(['Dock']);
  });

  test('are reached with the keyboard', async () => {
    const { pushed } = await show();
    mount(Button, { text: 'Create New' });
    // Tab enters at Mill, the arrow leads to Workshop, and two more Tabs pass Edit and reach
    // Delete. Create New stands there so that the next Tab has somewhere to go.
    await userEvent.keyboard('{Tab}{ArrowDown}{Tab}{Tab}');
    await expect.poll(() => pushed('Workshop')).toBe(-200);
    // Whoever goes on reads the row from its beginning.
    await userEvent.tab();
    await expect.poll(() => pushed('Workshop')).toBe(0);
    // Shift and Tab lead back to the row itself, not to its last button; hence it again takes two
    // Tabs to reach Delete.
    await userEvent.keyboard('{Shift>}{Tab}{/Shift}{Tab}{Tab}{Enter}');
    expect(done).toEqual(['delete Workshop']);
  });

  test('keep the keyboard where the list moves to show them, and are covered when it moves else', async () => {
    const { list, row, pushed } = await show();
    list.setHeight(70);
    await userEvent.keyboard('{Tab}{Tab}');
    await expect.poll(() => pushed('Mill')).toBe(-100);
    const button = document.activeElement!;
    list.inner.scrollTop = 30;
    await new Promise((done) => setTimeout(done, 100));
    expect(document.activeElement).toBe(button);
    await drag(row('Workshop'), { x: -170 });
    await expect.poll(() => pushed('Workshop')).toBe(-200);
    (document.activeElement as HTMLElement).blur();
    list.inner.scrollTop = 40;
    await expect.poll(() => pushed('Workshop')).toBe(0);
  });
});

/**
 * A row with a read-only text, a quantity and a button. The quantity is disabled where the record
 * has no distance or 0, so such rows offer nothing to type into.
 */
class Quantity extends define(Container, {
  type: 'test_quantity',
  settings: { record: null as Address | null },
  eConfig: {
    txtNote: element(Text, { readOnly: true }),
    numQty: element(NumberField),
    btnRemove: element(Button, { text: 'Remove' }),
  },
}) {
  static bindings = bindings<Quantity>({
    numQty: { disabled: (me: Quantity) => !me.getRecord()?.distance },
  });
}

test('what is typed behind a quantity is for the next one, or the one before; otherwise the Tab key leads to the buttons between them', async () => {
  const store = new Store({ model: Address, data });
  const list = mount(List<Address>, {
    store,
    height: 400,
    disableTap: true,
    rowComponent: element(Quantity),
  });
  const inputs = () => [...list.el.querySelectorAll<HTMLInputElement>('input:not([readonly])')];
  await expect.poll(() => inputs().length).toBe(3);
  inputs()[0]!.focus();
  // Typing 5, Tab, 6 lands in the first two quantities, past the buttons; Enter doesn't move on,
  // so the next Tab leads to the third, which gets 7. Back with Shift, the 8 replaces the 6
  // instead of following it: 5, 8, 7.
  await userEvent.keyboard('5{Tab}6{Enter}{Tab}7{Shift>}{Tab}{/Shift}8');
  expect(inputs().map(({ value }) => value)).toEqual(['5', '8', '7']);
  inputs()[0]!.focus();
  await userEvent.tab();
  expect(document.activeElement!.textContent).toBe('Remove');
  // The next one is so far down that its row isn't drawn yet.
  list.getStore()!.loadData([data[0]!, ...Array(60).fill({ name: 'Shelf' }), data[1]!]);
  // The 60 shelves have no distance, and so no quantity that is enabled. The next one is in the
  // 62nd row, and Tab falls back to the button.
  await userEvent.fill(inputs()[0]!, '8');
  await userEvent.tab();
  expect(document.activeElement!.textContent).toBe('Remove');
});

/**
 * Records each request as soon as it comes in. With false, the first answer succeeds and later
 * ones fail; this is decided after the delay, by the number of requests received until then.
 */
const server = (isFine = true) => {
  const requests: LoadRequest[] = [];
  const load = async (request: LoadRequest) => {
    requests.push(request);
    // Longer than a frame, as any server.
    await new Promise((done) => setTimeout(done, 50));
    return { success: isFine || requests.length === 1, rows: data };
  };
  return { requests, load };
};

test('a finger that pulls the list down from its top loads it again', async () => {
  const source = server(false);
  const store = new Store({ model: Address, source, loadDefer: 0, autoLoad: true });
  class Pulled extends define(Addresses, { type: 'test_pulled', eConfig: { pullRefresh: true } }) {}
  const list = mount(Pulled, { store });
  await expect.poll(() => names(list).length).toBe(3);
  const bar = list.getPullRefresh()!;
  const time = bar.getLastUpdated();
  await drag(list.inner, { y: 60 });
  expect(source.requests).toHaveLength(1);
  const finger = await press(list.inner, { y: 180 });
  for (const part of [0.2, 0.6, 1]) await finger.move(part);
  // A second one comes down meanwhile.
  list.inner.dispatchEvent(new PointerEvent('pointerdown', { isPrimary: false }));
  await finger.leave();
  // The second answer fails, so the bar goes back to 'pulling' and keeps the time of the last
  // success, and the old rows stay.
  await expect.poll(() => source.requests.length).toBe(2);
  await expect.poll(() => bar.getState()).toBe('pulling');
  expect(bar.getLastUpdated()).toBe(time);
  expect(names(list)).toHaveLength(3);
});

describe('bars', () => {
  test('a header sorts, a second tap turns the order round', async () => {
    const list = mount(Addresses, {
      store: new Store({ model: Address, data }),
      columnHeader: {
        headers: [
          { text: 'NAME', sort: 'name' },
          { text: 'DISTANCE', sort: 'distance', direction: 'DESC' },
        ],
        sorter: { property: 'name' },
      },
    });
    const order = ['Dock', 'Mill', 'Workshop'];
    await expect.poll(() => names(list)).toEqual(order);
    const [name, distance] = ['NAME', 'DISTANCE'].map((text) => page.getByText(text, { exact: true }));
    await userEvent.click(name!);
    expect(names(list)).toEqual(order.toReversed());
    await userEvent.click(distance!);
    expect(names(list)).toEqual(['Workshop', 'Dock', 'Mill']);
    expect(distance!.element().getAttribute('aria-sort')).toBe('descending');
  });

  test('an option moves its filters, and the store loads once', async () => {
    const source = server();
    const store = new Store({
      model: Address,
      source,
      autoLoad: true,
      remoteFilter: true,
      filtersAsParams: true,
      params: { REQUEST_TYPE: 'M' },
    });
    const spans = [
      { value: 'D', text: 'Daily' },
      { value: 'M', text: 'MTD' },
    ];
    const list = mount(Addresses, { store, options: { options: spans, filter: 'REQUEST_TYPE', value: 'D' } });
    // The store already asks for M, which wins over the value D given to the options. So mounting
    // leads to one request, with M.
    expect(list.getOptions()!.getValue()).toBe('M');
    await expect.poll(() => source.requests.length).toBe(1);
    await userEvent.click(page.getByText('Daily'));
    await expect.poll(() => source.requests.length).toBe(2);
    expect(source.requests.map(({ params }) => params.REQUEST_TYPE)).toEqual(['M', 'D']);
  });
});

class Amount extends define(Container, {
  type: 'test_amount',
  settings: { record: null as Address | null },
  eConfig: { txtAmount: element(Text, { label: 'Distance' }) },
}) {
  static bindings = bindings<Amount>({
    txtAmount: { value: field((me: Amount) => me.getRecord(), 'name') },
  });
}

test('a component shows each record; what is typed stays with the record that was there', async () => {
  const many = Array.from({ length: 300 }, (_, at) => ({ name: `Dock ${at}` }));
  const store = new Store({ model: Address, data: many });
  const list = mount(List<Address>, { store, height: 400, rowComponent: element(Amount) });
  const field = page.getByRole('textbox').first();
  await userEvent.fill(field, 'Ramp');
  list.inner.scrollTop = 4000;
  await expect.poll(() => store.rows[0]!.name).toBe('Ramp');
  await expect.poll(() => list.el.querySelectorAll('input').length).toBeLessThan(30);
  const values = () => [...list.el.querySelectorAll('input')].map((each) => each.value);
  // 'Dock 42' without its first five characters is 42. A left-over 'Ramp' would give an empty
  // text, thus 0, and fail.
  await expect.poll(() => values().every((value) => Number(value.slice(5)) > 20)).toBe(true);
  // Reusing components for other records must not write to them: one record is changed, the one
  // typed into.
  expect(store.rows.filter(({ isDirty }) => isDirty)).toHaveLength(1);
});

test('a text is searched in the rows as it stands, also in those that come or change later', async () => {
  const store = new Store({ model: Address, data: [...data, { name: 'Mill (old)', distance: 9 }] });
  const rowSearch = { placeholder: 'Search Addresses', searched: ['name', 'distance'] };
  const list = mount(Addresses, { store, rowSearch });
  const typed = page.getByLabelText('Search Addresses');
  // Case and the space at the end are ignored, and the bracket is taken literally: 'l (o' is in
  // 'mill (old)'.
  await typed.fill('L (O ');
  await expect.poll(() => names(list)).toEqual(['Mill (old)']);
  await typed.fill('30');
  await expect.poll(() => names(list)).toEqual(['Workshop']);
  store.loadData([{ name: 'Quarry', distance: 130 }]);
  await expect.poll(() => names(list)).toEqual(['Quarry']);
  store.rows[0]!.set({ distance: 140 });
  await expect.poll(() => names(list)).toEqual([]);
  // The filtered rows are empty now, so the record is reached through allRows. Curly and straight
  // apostrophes, accents and double spaces make no difference to the search.
  store.allRows[0]!.set({ name: 'O’Neill’s  Mill' });
  await typed.fill("o'néill’s mill");
  await expect.poll(() => names(list)).toEqual(['O’Neill’s  Mill']);
  await typed.fill('');
  store.loadData(data);
  await expect.poll(() => names(list).length).toBe(3);
});

test('a text can be a pattern, and is also looked for as it stands', async () => {
  const store = new Store({ model: Address, data: [...data, { name: 'Mill (old)', distance: 9 }] });
  const list = mount(Addresses, { store, rowSearch: { searched: ['name'], asPattern: true } });
  // The first works as a pattern. '(O' is no valid one and is taken literally. 'mill (old)' is
  // valid, but its brackets form a group, so as a pattern it would match 'mill old'; the row is
  // found by the literal search.
  for (const [text, found] of [
    ['^m.*\\)$', ['Mill (old)']],
    ['(O', ['Mill (old)']],
    ['mill (old)', ['Mill (old)']],
  ] as const) {
    list.getRowSearch()!.setValue(text);
    await expect.poll(() => names(list)).toEqual(found);
  }
});

test('a list of a fixed size is as high as so many rows', async () => {
  const store = new Store({ model: Address, data });
  const list = mount(Addresses, { store, height: null, fixedRecordLimit: 5 });
  const rows = () =>
    list.el.offsetHeight / (list.el.querySelector<HTMLElement>('.swiped')?.offsetHeight ?? 1);
  await expect.poll(rows).toBe(5);
  store.loadData([...data, ...data, ...data]);
  await expect.poll(() => list.el.querySelectorAll('.swiped').length).toBe(9);
  expect(rows()).toBe(5);
});

test('loads again whenever it comes back into view', async () => {
  const source = server();
  const store = new Store({ model: Address, source, autoLoad: true, loadDefer: 5 });
  const list = mount(Addresses, { store, loadOnPainted: true, hidden: true });
  for (const times of [1, 2]) {
    list.setHidden(false);
    await expect.poll(() => names(list).length).toBe(3);
    await expect.poll(() => source.requests.length).toBe(times);
    list.setHidden(true);
    // In the first frame nobody has noticed it yet.
    await frames(2);
  }
  expect(source.requests).toHaveLength(2);
});
