/*
 * Drives action panels, filter choices and trays with clicks and keys in a browser, and reads the
 * outcome from the store, the model or the open state behind them. Notices go to the screen before
 * each test, so a test answers a question by clicking the button that the notice shows. Much of
 * this settles after the click has returned, hence the polling; a plain expect stands where the
 * state has to hold at that very moment.
 */
import { beforeEach, expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { number, record, text } from '../../data/record';
import { showNoticesWith } from '../../data/request/notice';
import { screenNotice } from '../../data/request/screen-notice';
import { Store } from '../../data/store';
import { define, element, html } from '../../foundation/component';
import { Button } from '../../foundation/controls';
import { mount } from '../../foundation/testing/mount';
import { inputsOf, Text } from '../fields';
import { List } from '../list/list';
import { FastFind } from '../lookups/fast-find';
import { ActionPanel } from './action-panel';
import { ModelInput } from './model-input';
import { Tray } from './tray';

const Item = record('test_item', { name: text(), bin: text(), count: number() });
type Item = InstanceType<typeof Item>;

/**
 * The required name lets a test apply incomplete choices and be refused. The inputs are found by
 * their labels, Name and Bin.
 */
const Choice = record('test_choice', {
  name: text({ isFilter: true, inputConfig: element(Text, { label: 'Name', required: true }) }),
  bin: text({ isFilter: true, inputConfig: element(Text, { label: 'Bin' }) }),
  count: number({ isFilter: true }),
});

class Items extends define(List<Item>, { type: 'test_items', settings: { height: 300 } }) {
  protected override row({ name }: Item) {
    return html`<span class="name">${name}</span>`;
  }
}

/**
 * Two names begin with B, one of these lies in C-15, and no name matches Motor: the tests count on
 * 2, 1 and 0 rows out of 3.
 */
const data = [
  { name: 'Bearing', bin: 'C-14' },
  { name: 'Belt', bin: 'C-15' },
  { name: 'Seal', bin: 'A-02' },
];
/**
 * Names match by part unless exact is set, so Filter would also find Clear Filter.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true });
const texts = (el: Element) =>
  [...el.querySelectorAll('.menu .button')].map((each) => each.textContent.trim());

beforeEach(() => showNoticesWith(screenNotice));

test('a list filters by the record of its choices, which its actions open and clear', async () => {
  // The store starts with a choice already made: B leaves Bearing and Belt, 2 of 3 rows.
  const store = new Store({ model: Item, data, filterModel: new Choice({ name: 'B' }) });
  const list = mount(Items, { store, actions: [{ text: 'Export', handler: () => {} }] });
  const { el } = list.getActionPanel()!;
  expect(list.getShowAction()).toBe(true);
  list.fire('btn_action_tap');
  expect(texts(el)).toEqual(['Filter', 'Export']);
  await userEvent.click(button('Filter'));

  await userEvent.fill(page.getByRole('textbox', { name: 'Bin' }), 'C-15');
  // C-15 would leave one row. The count is still 2 because choices reach the store with Apply and
  // not while they are typed.
  expect(store.count).toBe(2);
  await userEvent.click(button('Apply'));
  await expect.poll(() => store.rows.map(({ name }) => name)).toEqual(['Belt']);

  list.fire('btn_action_tap');
  expect(texts(el)).toEqual(['Filter', 'Clear Filter', 'Export']);
  await userEvent.click(button('Clear Filter'));
  // Clearing goes back to the choices the store was given, not to none: B applies again, so there
  // are 2 rows and not 3.
  expect(store.count).toBe(2);
  // Without a filter model there is nothing to choose or to clear, so both filter actions go and
  // the list's own Export is left.
  store.setFilterModel(null);
  list.getActionPanel()!.show();
  await expect.poll(() => texts(el)).toEqual(['Export']);
});

test('choices that are incomplete, or leave nothing to show, are refused', async () => {
  // Here the store gets the class instead of a record with values, so it begins with all 3 rows.
  const store = new Store({ model: Item, data, filterModel: Choice });
  const panel = mount(ActionPanel, { store, storeActions: { preventEmptyFilters: true }, open: true });
  await userEvent.click(button('Filter'));
  await userEvent.click(button('Apply'));
  await expect.element(page.getByText('Required Fields')).toBeVisible();
  await userEvent.click(button('OK'));
  await userEvent.fill(page.getByRole('textbox', { name: 'Name' }), 'Motor');
  await userEvent.click(button('Apply'));
  await expect.element(page.getByText('No Filter Results Found')).toBeVisible();
  await userEvent.click(button('OK'));
  // The refused Motor must leave the rows as they were.
  expect(store.count).toBe(3);
  await userEvent.click(button('Cancel'));
  await expect.element(button('Apply')).not.toBeInTheDocument();
  panel.show();
  await userEvent.click(button('Filter'));
  // Motor was cancelled, so it may not come back when the choices open again.
  await expect.element(page.getByRole('textbox', { name: 'Name' })).toHaveValue('');
});

test('a number that was copied from a mail into the choices is looked for as it was typed once', async () => {
  const model = new Choice();
  mount(ModelInput, { model, open: true });
  await userEvent.fill(page.getByRole('textbox', { name: 'Name' }), ' 3/8” O’Neill');
  // An escape takes four hex digits, so this is a zero width space, PO, the non-breaking hyphen
  // U+2011 and then 42043. Apply must drop the first and make the hyphen a plain one.
  await userEvent.fill(page.getByRole('textbox', { name: 'Bin' }), '\u200BPO\u201142043');
  await userEvent.click(button('Apply'));
  await expect.poll(() => [model.name, model.bin]).toEqual([`3/8" O'Neill`, 'PO-42043']);
});

test('a person who was chosen at the server keeps the name when the choices open again', async () => {
  const load = async () => ({ success: true, rows: [{ name: 'Ida Marlowe', bin: '4471' }] });
  // The name is shown and the bin is the value, so choosing Ida Marlowe puts 4471 into the model.
  const people = { store: { model: Item, source: { load } }, displayField: 'name', valueField: 'bin' };
  const Filter = record('test_people', {
    rep: text({ isFilter: true, inputConfig: element(FastFind, { ...people, label: 'Rep', queryDelay: 0 }) }),
  });
  const model = new Filter();
  const rep = page.getByRole('combobox', { name: 'Rep' });
  // With destroyOnHide, Apply ends this panel together with its input. The second panel is built
  // anew from a model whose rep reads 4471, and still has to show the name.
  const first = mount(ModelInput, { model, open: true, destroyOnHide: true });
  await userEvent.fill(rep, 'Ida');
  await userEvent.click(page.getByRole('option', { name: 'Ida Marlowe' }));
  await userEvent.click(button('Apply'));
  await expect.poll(() => [model.rep, first.isEnded]).toEqual(['4471', true]);
  mount(ModelInput, { model, open: true });
  await expect.element(rep).toHaveValue('Ida Marlowe');
});

test('actions stand below their heading, and one that is disabled does nothing', async () => {
  const done: string[] = [];
  const act = (name: string) => ({ text: name, handler: () => done.push(name) });
  // Upload keeps a handler of its own; what holds it back is disabled, which is a function here
  // and not a plain value.
  const actions = [{ heading: 'View Summary' }, act('View All'), { ...act('Upload'), disabled: () => true }];
  mount(ActionPanel, { actions, open: true, closeOnAction: false });
  await expect.element(page.getByRole('heading', { name: 'View Summary' })).toBeVisible();
  await expect.element(button('Upload')).toBeDisabled();
  await userEvent.click(button('View All'));
  await expect.poll(() => done).toEqual(['View All']);
});

test('the second half of the double tap that opens a panel does nothing of what it offers', async () => {
  const done: string[] = [];
  const actions = [{ text: 'Open OCN', handler: () => done.push('Open OCN') }];
  const panel = mount(ActionPanel, { actions });
  mount(Button, { text: 'Actions', handler: () => panel.show() }).el.click();
  const offered = panel.el.querySelector('.menu .button')!;
  // detail counts the clicks in a row, and 2 marks the second of a double tap. dispatchEvent runs
  // the listeners before it returns, so the next line sees at once whether the action ran or the
  // panel closed.
  offered.dispatchEvent(new MouseEvent('click', { bubbles: true, detail: 2 }));
  expect([done, panel.getOpen()]).toEqual([[], true]);
  await userEvent.click(button('Open OCN'));
  expect(done).toEqual(['Open OCN']);
});

test('a tray stays open when a listener or its own saving refuses', async () => {
  // What save answers decides: false keeps the tray open, undefined lets it close.
  let isSaved: unknown = false;
  class Form extends define(Tray, { type: 'test_tray', settings: { title: 'Contact' } }) {
    protected override save() {
      return Promise.resolve(isSaved);
    }
  }
  const tray = mount(Form, { open: true });
  await userEvent.click(button('Save'));
  expect(tray.getOpen()).toBe(true);
  isSaved = undefined;
  // save no longer refuses here, so it is this listener's false that keeps the tray open until
  // stop removes it.
  const stop = tray.on('before_save', () => false);
  await userEvent.click(button('Save'));
  expect(tray.getOpen()).toBe(true);
  stop();
  await userEvent.click(button('Save'));
  await expect.poll(() => tray.getOpen()).toBe(false);
});

test('a tap beside a tray, or Escape, closes it, and asks whoever has typed something there', async () => {
  const input = inputsOf(Item);
  class ItemForm extends define(input.Form, {
    type: 'test_item_form',
    eConfig: { txtName: input(Text, 'name', { placeholder: 'Name' }) },
  }) {}
  // At the right edge and 200 wide, the tray leaves the point 20, 300 free in any window wider
  // than 220.
  class ItemTray extends define(Tray, {
    type: 'test_item_tray',
    settings: { edge: 'right', width: 200 },
    eConfig: { form: element(ItemForm) },
  }) {}
  const tray = mount(ItemTray);
  const name = page.getByRole('textbox', { name: 'Name' });
  const tapBeside = async () => {
    // While the tray still slides, a tap could meet it in a place where it won't stay.
    await Promise.all(tray.el.getAnimations().map((each) => each.finished));
    // The click goes to the root element at a fixed point; force skips the check that would object
    // when something else covers that point.
    await userEvent.click(document.documentElement, { position: { x: 20, y: 300 }, force: true });
  };
  tray.show();
  await tapBeside();
  expect(tray.getOpen()).toBe(false);

  tray.show();
  await userEvent.fill(name, 'Bearing');
  // Tab takes the focus on to Save, so the tray has to ask about the typed text though the input
  // has lost the focus.
  await userEvent.keyboard('{Tab}');
  await expect.element(button('Save')).toHaveFocus();
  await tapBeside();
  await userEvent.click(button('No'));
  expect(tray.getOpen()).toBe(true);
  await expect.element(name).toHaveValue('Bearing');
  await userEvent.type(name, 's');
  // The second one says "No".
  await userEvent.keyboard('{Escape}{Escape}');
  await expect.element(name).toHaveValue('Bearings');
  await tapBeside();
  await userEvent.click(button('Yes'));
  await expect.poll(() => tray.getOpen()).toBe(false);
});
