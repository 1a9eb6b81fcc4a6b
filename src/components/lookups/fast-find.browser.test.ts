/*
 * Drives FastFind in a real browser with clicks, keys and input-method events, and checks its
 * value, its text, its open list and what `validate` says. `shown` mounts a field over eight rows
 * in memory unless a test gives other settings, and `box` and `option` find its parts by their
 * roles. Where a server matters, a `load` written in the test delays, withholds or fails its
 * answer, so that keys can be pressed before it comes. What happens later is polled for. Tests
 * that mount fields one after another end the former first, as `box` has to mean a single one.
 */
import { expect, onTestFinished, test } from 'vitest';
import { cdp, page, userEvent } from 'vitest/browser';
import { changes } from '../../data/changes';
import { record, text } from '../../data/record';
import { ChainedStore, type Loaded, type LoadRequest, Store } from '../../data/store';
import { device, useDevice, type Device } from '../../device/device';
import { define, field } from '../../foundation/component';
import { typedField } from '../../foundation/keyboard';
import { frames } from '../../foundation/testing/frames';
import { mount } from '../../foundation/testing/mount';
import { inputsOf } from '../fields';
import { FastFind } from './fast-find';

class Maker extends record('maker', { CODE: text(), NAME: text() }) {}

const names = ['Halvorn', 'Ostrand', 'Morrow', 'Kessim', 'Corvane', 'Dorwick', 'Ellmar', 'Fenwright'];
/**
 * The code is the first three letters in capitals: Halvorn gives HAL, Ostrand OST. All eight
 * differ, so a test can tell a choice by its code alone.
 */
const data = names.map((NAME) => ({ CODE: NAME.slice(0, 3).toUpperCase(), NAME }));

/**
 * `more` is spread last, so a test can replace each of these settings, the store included.
 */
const shown = (more: object = {}) =>
  mount(FastFind, {
    store: { model: Maker, data },
    queryMode: 'local',
    queryParam: 'NAME',
    displayField: 'NAME',
    valueField: 'CODE',
    placeholder: 'Manufacturer',
    anyMatch: true,
    ...more,
  });

const box = page.getByRole('combobox');
const option = (name: string) => page.getByRole('option', { name });

test('typing opens the list, and a choice closes it and fires one event of each kind', async () => {
  const field = shown();
  const events: string[] = [];
  for (const name of ['value_changed', 'selection_changed', 'expanded', 'collapsed'] as const)
    field.on(name, () => events.push(name));
  await userEvent.click(box);
  expect(field.getExpanded()).toBe(false);
  // 'or' stands inside Halvorn, Morrow, Corvane and Dorwick, which `anyMatch` allows; Kessim
  // doesn't have it.
  await userEvent.keyboard('or');
  await expect.element(option('Morrow')).toBeVisible();
  await expect.element(option('Kessim')).not.toBeInTheDocument();
  await userEvent.click(option('Morrow'));
  expect([field.getValue(), field.getDisplayValue(), field.getExpanded()]).toEqual(['MOR', 'Morrow', false]);
  await expect.element(box).toHaveValue('Morrow');
  // Sorted, because the order of the events isn't what counts here. A second event of the same
  // kind would make the list longer and fail the test.
  expect(events.toSorted()).toEqual(['collapsed', 'expanded', 'selection_changed', 'value_changed']);
});

test.each([
  ['in another tab', () => changes.tell('contacts')],
  ['on another device', () => document.dispatchEvent(new Event('visibilitychange'))],
])('whoever was added %s is found also by a field that was never opened before', async (_, hear) => {
  const rows = [...data];
  // A copy for each answer: otherwise the push below could reach the store's rows without a second
  // load, and the test would prove nothing.
  const load = async () => ({ success: true, rows: [...rows] });
  const field = shown({ store: { model: Maker, source: { load, shows: ['contacts'] }, autoLoad: true } });
  await expect.poll(() => field.getStore()!.count).toBe(data.length);
  rows.push({ CODE: 'YOR', NAME: 'Yorick' });
  // The store has loaded its eight rows once by now. Only another load, caused by this signal, can
  // bring the ninth; the first signal is the name that the source lists in `shows`.
  hear();
  await new Promise((told) => setTimeout(told, 20));
  await userEvent.fill(box, 'yor');
  await expect.element(option('Yorick')).toBeVisible();
});

test('the keyboard alone finds, leaves and chooses', async () => {
  const field = shown({ value: 'HAL' });
  await userEvent.keyboard('{Tab}{ArrowDown}');
  await expect.element(option('Halvorn')).toHaveAttribute('aria-selected', 'true');
  // The mark moves two rows on, but moving isn't choosing: Escape closes the list and HAL stays.
  await userEvent.keyboard('{ArrowDown}{ArrowDown}{Escape}');
  expect([field.getExpanded(), field.getValue()]).toEqual([false, 'HAL']);
  await userEvent.click(box);
  // The first arrow opens the list at the chosen Halvorn again, not where the mark was before
  // Escape; the second goes on to Ostrand.
  await userEvent.keyboard('{ArrowDown}{ArrowDown}');
  // What a screen reader would announce: the text of the option whose id the box names as active.
  // While none is marked no element is found, and this gives undefined.
  const readOut = () =>
    document.getElementById(field.control.getAttribute('aria-activedescendant')!)?.textContent;
  expect(readOut()).toContain('Ostrand');
  await userEvent.keyboard('{Enter}');
  expect(field.getValue()).toBe('OST');
  await userEvent.fill(box, 'morr');
  await userEvent.keyboard('{ArrowDown}');
  await expect.poll(readOut).toContain('Morrow');
});

test('keys that choose and end a word of an input method choose nothing here', async () => {
  const field = shown();
  await userEvent.click(box);
  // The DevTools protocol lets the browser itself begin a composition, with the events that come
  // with it. The unfinished word already searches the list.
  await cdp().send('Input.imeSetComposition', { text: 'or', selectionStart: 2, selectionEnd: 2 });
  await expect.element(option('Morrow')).toBeVisible();
  // Key code 229 marks a key that the input method handles. The field must leave such keys alone,
  // although `key` names the very ones that would move, choose or close.
  for (const key of ['ArrowDown', 'Enter', 'Escape'])
    await cdp().send('Input.dispatchKeyEvent', { type: 'rawKeyDown', key, windowsVirtualKeyCode: 229 });
  await cdp().send('Input.insertText', { text: 'or' });
  expect([field.getExpanded(), field.getValue(), field.control.value]).toEqual([true, null, 'or']);
  // Once the word is finished, Enter belongs to the field again. Halvorn is the first row with
  // 'or', so HAL is chosen and not Morrow.
  await userEvent.keyboard('{Enter}');
  expect(field.getValue()).toBe('HAL');
});

test('what Enter would choose can be seen where the system sets the colours', async () => {
  const emulate = async (value: string) => {
    await cdp().send('Emulation.setEmulatedMedia', { features: [{ name: 'forced-colors', value }] });
  };
  await emulate('active');
  // The emulation belongs to the page and not to the test, so it has to be taken back also when an
  // expectation fails.
  onTestFinished(() => emulate('none'));
  shown();
  await userEvent.click(box);
  await userEvent.keyboard('{ArrowDown}{ArrowDown}');
  // Not by its background, which is taken away.
  const offered = (selected: boolean) => page.getByRole('option', { selected }).first();
  await expect.element(offered(true)).toHaveStyle({ outlineStyle: 'solid' });
  await expect.element(offered(false)).toHaveStyle({ outlineStyle: 'none' });
});

test('what is typed in full is taken by whoever goes on to the next field, but not by Escape', async () => {
  // These rows are put before the eight of `data`, so that Ostrand - Seals comes ahead of Ostrand
  // and the first match isn't simply the right one. Several share a part of their name, to make
  // what is typed ambiguous.
  const more = [
    { CODE: '17', NAME: 'M4 - Crusher' },
    { CODE: '18', NAME: 'Ostrand - Seals' },
    { CODE: '19', NAME: 'Twin - North' },
    { CODE: '20', NAME: 'Twin - South' },
    { CODE: '21', NAME: 'Mill - Press 2 - TX1321' },
    { CODE: '22', NAME: 'Apex Inc - TX1322' },
    { CODE: '23', NAME: 'Apex Inc. - TX1323' },
    { CODE: '24', NAME: 'Vale Co. - TX1324' },
  ];
  const field = shown({ value: 'HAL', store: { model: Maker, data: [...more, ...data] } });
  // Types a text, presses a key and returns the value with the text that then stands in the box.
  // The calls below build on each other: the value that one leaves is what the next falls back to.
  const type = async (text: string, key: string) => {
    await userEvent.fill(box, text);
    // Nobody is faster than the list.
    await new Promise((searched) => setTimeout(searched, 20));
    await userEvent.keyboard(`{${key}}`);
    return [field.getValue(), field.control.value];
  };
  expect(await type('mor', 'Escape')).toEqual(['HAL', 'Halvorn']);
  // A part between dashes counts as a name in full, if only one row has it: 'crusher' and 'm4'
  // both mean code 17. Several parts in a row do, too, as 'mill - press 2' does for code 21.
  expect(await type('crusher', 'Tab')).toEqual(['17', 'M4 - Crusher']);
  // Only the beginning of Morrow, but the whole of its code MOR, whatever the capitals.
  expect(await type('mor', 'Tab')).toEqual(['MOR', 'Morrow']);
  expect(await type('mill - press 2', 'Tab')).toEqual(['21', 'Mill - Press 2 - TX1321']);
  expect(await type('m4', 'Tab')).toEqual(['17', 'M4 - Crusher']);
  // Ostrand - Seals has this as its first part and stands earlier, yet the row whose whole name it
  // is wins.
  expect(await type('ostrand', 'Tab')).toEqual(['OST', 'Ostrand']);
  // Neither 'ostr' nor 'kess' is a whole name, part or code (the code is KES), so both times the
  // former choice OST comes back with its name.
  expect(await type('ostr', 'Tab')).toEqual(['OST', 'Ostrand']);
  expect(await type('kess', 'Tab')).toEqual(['OST', 'Ostrand']);
  // One of them is meant, and nobody is left out unasked.
  expect(await type('twin', 'Tab')).toEqual(['OST', 'twin']);
  expect(field.validate().errors).toEqual(['Please choose “twin” from its list.']);
  // Escape gives up the ambiguous text, and the complaint with it; Tab had kept both.
  expect(await type('twin', 'Escape')).toEqual(['OST', 'Ostrand']);
  expect(await type('twin - south', 'Tab')).toEqual(['20', 'Twin - South']);
  // Whoever corrects it to the other one doesn't get the former one back without a word.
  expect(await type('twin', 'Tab')).toEqual(['20', 'twin']);
  // Few people type the point behind a name.
  expect(await type('apex inc', 'Tab')).toEqual(['20', 'apex inc']);
  // With the point only code 23 is meant. Without it 22 and 23 both fit, so the field above kept
  // 20 and asked.
  expect(await type('apex inc.', 'Tab')).toEqual(['23', 'Apex Inc. - TX1323']);
  // Here the missing point does no harm, since a single row fits.
  expect(await type('vale co', 'Tab')).toEqual(['24', 'Vale Co. - TX1324']);
  // Where nothing was chosen before, neither is whoever has typed only a part of the name.
  field.setValue(null);
  expect(await type('kess', 'Tab')).toEqual([null, 'kess']);
  expect(field.validate().errors).toEqual(['Please choose “kess” from its list.']);
  // Others may show the same list, such as the people of a customer.
  expect(field.getStore()!.count).toBe(more.length + data.length);
  // The button opens the list for the text that was left in the box: 'kess' finds Kessim and
  // leaves Halvorn out.
  await userEvent.click(page.getByRole('button', { name: 'Open the list' }));
  await expect.element(option('Halvorn')).not.toBeInTheDocument();
  await expect.element(option('Kessim')).toBeVisible();
  // With no former choice to return to, Escape empties the box, and the field is valid again as it
  // isn't required.
  expect(await type('kess', 'Escape')).toEqual([null, '']);
  expect(field.validate().valid).toBe(true);
  field.end();

  // Whoever knows the number doesn't wait for the server.
  const load = async ({ params }: LoadRequest): Promise<Loaded> => {
    // An answer takes 50 ms, or, while `isHeldBack` is set, as long as the test doesn't call
    // `deliver`.
    await new Promise<void>((done) => {
      if (isHeldBack) deliver = done;
      else setTimeout(done, 50);
    });
    // A form that is saved by now would go without what the field reads.
    expect(remote.validate().valid).toBe(false);
    if (!isUp) return { success: false, rows: [] };
    // This server knows codes only, by their beginning and with capitals: 'MOR' finds MOR, while
    // 'ELLM' is longer than ELL and finds nothing.
    return { success: true, rows: data.filter(({ CODE }) => CODE.startsWith(String(params.QUERY))) };
  };
  // `load` reads these at each request, so the test can change how the server behaves between two
  // texts. They are set before `remote` is mounted and can ask.
  let isUp = true;
  let isHeldBack = false;
  let deliver = () => {};
  const remote = shown({
    value: 'HAL',
    store: { model: Maker, source: { load } },
    queryMode: 'remote',
    queryParam: 'QUERY',
    minChars: 2,
  });
  for (const [text, value] of [
    ['MOR', 'MOR'],
    ['ELLM', 'MOR'],
  ] as const) {
    await userEvent.fill(box, text);
    await userEvent.keyboard('{Tab}');
    // The typed text gives way once the answer has been dealt with: 'MOR' becomes Morrow, and
    // 'ELLM', which found nothing, is replaced by Morrow, too, the choice before it.
    await expect.element(box).not.toHaveValue(text);
    expect([remote.getValue(), remote.validate().valid]).toEqual([value, true]);
  }

  // Where nothing was chosen before, a mistyped name would be missing unnoticed, whether they have seen that it isn't there or not.
  for (const [text, pause] of [
    ['MRO', 0],
    ['HLA', 700],
  ] as const) {
    remote.setValue(null);
    await userEvent.fill(box, text);
    // With 0 the Tab comes before the answer. 700 ms is far more than the 50 that an answer takes,
    // so there the empty result was on the screen first.
    await new Promise((seen) => setTimeout(seen, pause));
    await userEvent.keyboard('{Tab}');
    await expect.poll(() => remote.validate().errors).toEqual([`Please choose “${text}” from its list.`]);
  }

  // What found no answer isn't taken for nothing: it waits for the next try.
  isUp = false;
  await userEvent.fill(box, 'OST');
  await userEvent.keyboard('{Tab}');
  await expect.poll(() => remote.getStore()!.hasFailed).toBe(true);
  isUp = true;
  // After a failed load the text stays and the field is invalid, so a form can't be saved without
  // it.
  expect([remote.control.value, remote.validate().valid]).toEqual(['OST', false]);
  // Nobody types or clicks in between: the field has to ask again by itself and then finish the
  // choice that the Tab began.
  await expect.poll(() => remote.getValue()).toBe('OST');
  expect([remote.control.value, remote.validate().valid]).toEqual(['Ostrand', true]);

  // Nor is a text dropped whose list nobody has seen.
  isHeldBack = true;
  await userEvent.fill(box, 'MO');
  await userEvent.keyboard('{Tab}');
  // Before a request has come `deliver` does nothing, so each poll calls it again until the answer
  // that waits is let go.
  const errors = () => {
    deliver();
    return remote.validate().errors;
  };
  await expect.poll(errors).toEqual(['Please choose “MO” from its list.']);
  // Opening and closing the list counts as having seen it. From then on 'MO', which is no whole
  // code, may be dropped for the former Ostrand.
  remote.expand();
  remote.collapse();
  expect([remote.control.value, remote.validate().valid]).toEqual(['Ostrand', true]);
  remote.end();

  // Whoever takes it back goes without.
  const source = { load: async (): Promise<Loaded> => ({ success: false, rows: [] }) };
  const down = shown({ store: { model: Maker, source, autoLoad: true }, minChars: 0 });
  // With a server that fails each time 'mor' can't be checked and stays in the box as an error. An
  // empty box asks for nothing and is valid.
  for (const [text, valid] of [
    ['mor', false],
    ['', true],
  ] as const) {
    await userEvent.fill(box, text);
    await userEvent.keyboard('{Tab}');
    await expect.poll(() => down.getStore()!.isLoading).toBe(false);
    expect([down.control.value, down.validate().valid]).toEqual([text, valid]);
  }
  down.end();

  // Nor is it left out unasked where there is nothing to ask for, such as the people of a corporation.
  const none = shown({ store: { model: Maker, source: { ...source, required: ['PLACE'] }, autoLoad: true } });
  await userEvent.fill(box, 'mor');
  await userEvent.keyboard('{Tab}');
  await expect.poll(() => none.validate().errors).toEqual(['Please choose “mor” from its list.']);
});

test('Enter takes the first row that answers what was typed, or the text itself where that is a value', async () => {
  let answer = () => {};
  const answered = new Promise<void>((done) => (answer = done));
  // Whoever types slowly has asked for the beginning, too.
  const load = async ({ params }: LoadRequest) => {
    // All requests wait for one promise: those sent while typing are answered together, and later
    // ones without delay.
    await answered;
    return {
      success: true,
      rows: data.filter(({ NAME }) => NAME.toLowerCase().includes(String(params.QUERY))),
    };
  };
  const remote = { store: { model: Maker, source: { load } }, queryMode: 'remote', queryParam: 'QUERY' };
  const field = shown(remote);
  // Fills the store without asking the server, so that there are old rows which Enter could take
  // by mistake.
  field.getStore()!.loadData(data);
  field.setValue('HAL');
  await userEvent.click(box);
  await userEvent.keyboard('morr{Enter}');
  await expect.poll(() => field.getStore()!.isLoading).toBe(true);
  // Enter was pressed before the answer, so the old rows don't count: the value stays HAL and the
  // list stays open until the rows for 'morr' arrive.
  expect([field.getValue(), field.getExpanded()]).toEqual(['HAL', true]);
  answer();
  await expect.poll(() => field.getValue()).toBe('MOR');
  expect(field.getExpanded()).toBe(false);
  // The Tab follows Enter at once. Leaving the field mustn't cancel the choice that Enter has
  // asked for.
  await userEvent.keyboard('ostr{Enter}{Tab}');
  await expect.poll(() => field.getValue()).toBe('OST');
  field.end();

  const source = {
    // Each load puts its own resolver into `answer`, so a call answers the load that began last.
    load: () => new Promise<Loaded>((done) => (answer = () => done({ success: true, rows: data }))),
  };
  for (const keys of ['morr{Enter}', 'morr{Enter}{Tab}', 'morrow{Tab}']) {
    // As the lists that the whole application shares
    const of = new Store({ model: Maker, source, autoLoad: true });
    const late = shown({ store: new ChainedStore({ of }) });
    await expect.poll(() => late.getStore()!.isLoading).toBe(true);
    await userEvent.click(box);
    await userEvent.keyboard(keys);
    // The list arrives only after all the keys. 'morr' still leads to MOR because of Enter, with
    // or without a Tab behind it, and 'morrow' with Tab alone because it is the whole name.
    answer();
    await expect.poll(() => late.getValue(), { message: keys }).toBe('MOR');
    late.end();
  }

  // Where free text is allowed, 'Row' is kept as typed although Morrow contains it; only the arrow
  // chooses that row. A whole name such as 'morrow' still means its record, and without `anyMatch`
  // the beginning 'morr' is enough for Enter.
  for (const [keys, value, text, anyMatch] of [
    ['Quill{Enter}', 'Quill', 'Quill', true],
    ['Row{Enter}', 'Row', 'Row', true],
    ['morrow{Enter}', 'MOR', 'Morrow', true],
    ['row{ArrowDown}{Enter}', 'MOR', 'Morrow', true],
    ['morr{Enter}', 'MOR', 'Morrow', false],
  ] as const) {
    const free = shown({ allowCustomValue: true, anyMatch });
    await userEvent.click(box);
    await userEvent.keyboard(keys);
    await expect.poll(() => free.getExpanded()).toBe(false);
    // The keys are compared with themselves only so that a failure shows which case it was.
    expect([keys, free.getValue(), free.control.value]).toEqual([keys, value, text]);
    free.end();
  }
});

test('nothing is looked up for whoever may type a text of their own, also while the list is still coming', async () => {
  // This load never ends, so whatever the field does with the text it must do without the list.
  const source = { load: () => new Promise<Loaded>(() => {}) };
  const free = shown({ store: { model: Maker, source, autoLoad: true }, allowCustomValue: true });
  await expect.poll(() => free.getStore()!.isLoading).toBe(true);
  // The name of the key serves as the typed text as well, so the second round can't pass on what
  // the first has left.
  for (const key of ['Tab', 'Enter']) {
    await userEvent.fill(box, key);
    await userEvent.keyboard(`{${key}}`);
    expect([free.getValue(), free.getExpanded(), free.validate().errors]).toEqual([key, false, []]);
  }
});

test('what was chosen before is not marked in a list that typing opens for the first time', async () => {
  const field = shown({ value: 'MOR' });
  // 'orr' leaves Morrow in the list, the very row that is chosen. It mustn't be marked as active
  // all the same, since nobody has moved to it.
  await userEvent.fill(box, 'orr');
  await expect.element(option('Halvorn')).not.toBeInTheDocument();
  expect(field.control).not.toHaveAttribute('aria-activedescendant');
});

test('a record that keeps less than was typed leaves the box to whoever types', async () => {
  class Lead extends record('lead', { MAKER: text() }) {}
  const lead = new Lead({});
  const value = field(() => lead, 'MAKER');
  const made = shown({ value, allowCustomValue: true });
  await userEvent.fill(box, 'Quill ');
  // The record drops the blank at the end. Were its value written back into the box, the blank
  // would vanish while typing, and a second word could never be begun.
  expect([made.control.value, lead.MAKER]).toEqual(['Quill ', 'Quill']);
});

test('what is typed takes the place of a chosen value, by tap, arrow and key; a second tap puts the cursor into it', async () => {
  const made = shown({ value: 'HAL' });
  const { control } = made;
  const selected = () => [control.selectionStart, control.selectionEnd];
  const all = [0, 'Halvorn'.length];
  // The end of a tap would clear in Safari what is selected by then.
  const before: unknown[] = [];
  // Notes the selection at the moment the button is released. All of the text must be selected
  // after the click but not yet here, so the field has to do it later than `mouseup`.
  control.addEventListener('mouseup', () => before.push(selected()));
  await userEvent.click(control);
  expect([before.length, selected()]).toEqual([1, all]);
  expect(before).not.toContainEqual(all);
  await userEvent.click(control);
  expect(selected()).not.toEqual(all);

  control.blur();
  // A touch that the browser takes over, for scrolling perhaps, ends in `pointercancel` without a
  // click. The field mustn't take the next focus for the rest of that tap, but select the text as
  // for a key.
  for (const type of ['pointerdown', 'pointercancel']) control.dispatchEvent(new PointerEvent(type));
  made.focus();
  expect([document.activeElement, selected()]).toEqual([control, all]);
  // Whoever has come by key may take the mouse all the same.
  await userEvent.click(control);
  expect(selected()).toEqual(all);
  await userEvent.keyboard('os');
  expect(control.value).toBe('os');
  // 'os' is being typed and isn't a choice, so a click only puts the cursor there; [0, 2] would
  // mean that the next key wipes it out.
  await userEvent.click(control);
  expect(selected()).not.toEqual([0, 2]);

  await userEvent.keyboard('{Escape}');
  // After the list was opened by its button, typing must still reach the box and replace Halvorn,
  // which Escape has put back.
  await userEvent.click(page.getByRole('button', { name: 'Open the list' }));
  await userEvent.keyboard('mor');
  expect(control.value).toBe('mor');
  await expect.element(option('Morrow')).toBeVisible();
});

test('what is typed takes the place also of somebody whom only the form can name', async () => {
  // No row has the code GONE, so the text in the box comes from `displayValue` alone. It has to be
  // selected like the name of a row, or the new text would be added to it.
  const made = shown({ value: 'GONE', displayValue: 'Carol Diaz', queryMode: 'remote' });
  await userEvent.click(made.control);
  await userEvent.keyboard('Amy');
  expect(made.control.value).toBe('Amy');
});

test('a value that comes while somebody is in the field gives way to what they type', async () => {
  const made = shown();
  await userEvent.click(box);
  made.setValue('HAL');
  await userEvent.keyboard('os');
  // KES arrives in the middle of a word. If it changed the box, 'tr' would no longer complete
  // 'ostr', and Enter would find something else.
  made.setValue('KES');
  await userEvent.keyboard('tr{Enter}');
  await expect.poll(() => made.getValue()).toBe('OST');
  made.end();

  // The store has a model but no rows yet, so HAL gets its name only when they are loaded, with
  // the cursor already in the box.
  const late = shown({ value: 'HAL', store: { model: Maker } });
  await userEvent.click(box);
  late.getStore()!.loadData(data);
  expect(late.control.value).toBe('Halvorn');
  await userEvent.keyboard('os');
  expect(late.control.value).toBe('os');
  late.end();

  // With the list comes whom an account usually sends, after somebody else was typed and left.
  for (const [text, chosen] of [
    ['ostrand', ['OST', 'Ostrand']],
    ['nobody', ['HAL', 'Halvorn']],
  ] as const) {
    let deliver = () => {};
    const delivered = new Promise<void>((done) => (deliver = done));
    const load = () => delivered.then((): Loaded => ({ success: true, rows: data }));
    const awaited = shown({ store: { model: Maker, source: { load }, autoLoad: true }, minChars: 0 });
    // The program chooses the first row, Halvorn, as soon as the list is there. 'ostrand' is a
    // whole name and wins over it; 'nobody' fits no row and gives way.
    awaited.getStore()!.once('load', ({ allRows }) => awaited.setSelection(allRows[0]!));
    await userEvent.fill(box, text);
    await userEvent.keyboard('{Tab}');
    deliver();
    await expect.poll(() => [awaited.getValue(), awaited.control.value]).toEqual(chosen);
    awaited.end();
  }
});

test('whoever leaves a chosen value faster than a frame stays where they have gone', async () => {
  const [first, next] = [shown({ value: 'HAL' }), shown({ value: 'OST' })];
  first.focus();
  next.focus();
  const entered: unknown[] = [];
  // Added after both calls of `focus`, so it hears only a focus that comes back. Three frames
  // leave time for work that the first field has put off to the next one.
  first.control.addEventListener('focus', () => entered.push(first));
  await frames(3);
  expect([entered, document.activeElement]).toEqual([[], next.control]);
});

test('the keyboard stays at the field after a choice and after Escape, and a phone’s is closed', async () => {
  const field = shown();
  const next = mount(FastFind, {});
  // Two things in one: whether the box still has the focus, and whether a field is being typed in,
  // which is null when a phone's keyboard should be closed.
  const entered = () => [document.activeElement === field.control, typedField()];
  await userEvent.keyboard('{Tab}mor{ArrowDown}{Enter}');
  await expect.poll(() => field.getValue()).toBe('MOR');
  expect(entered()).toEqual([true, null]);
  // An arrow means that somebody goes on with the keyboard, so the field counts as typed in again.
  await userEvent.keyboard('{ArrowDown}');
  expect([field.getExpanded(), typedField()]).toEqual([true, field.control]);
  await userEvent.keyboard('{Escape}');
  expect(entered()).toEqual([true, null]);
  // No click comes before this: the box kept the focus after Escape, and what is typed replaces
  // Morrow.
  await userEvent.keyboard('oss');
  await expect.element(box.first()).toHaveValue('oss');
  // Past the button that clears it: whatever is typed next would be lost there, and a blank would press it.
  await userEvent.keyboard('{Escape}{Tab}');
  expect(document.activeElement).toBe(next.control);
  await userEvent.click(page.getByRole('button', { name: 'Open the list' }).first());
  await userEvent.click(option('Kessim'));
  expect(entered()).toEqual([true, null]);
});

test('an iPhone shows the list at a tap and after “Clear”, and what is typed next takes the place of the value', async () => {
  const info = { ...device.info, platform: 'iOS' };
  // The device is shared by all tests, so the function that `useDevice` returns is run at the end
  // to undo the change.
  onTestFinished(useDevice({ ...device, info } as Device));
  const field = shown({ value: 'HAL' });
  await userEvent.click(box);
  await userEvent.keyboard('os');
  await userEvent.click(option('Ostrand'));
  expect([field.getExpanded(), field.getValue()]).toEqual([false, 'OST']);
  await userEvent.click(page.getByRole('button', { name: 'Clear' }));
  // Nothing opens the list here: “Clear” must have done so itself, with all rows in it.
  await userEvent.click(option('Kessim'));
  await userEvent.click(box);
  await userEvent.click(option('Morrow'));
  expect(field.getValue()).toBe('MOR');
});

test('a list that comes without a search says also that it is empty, but to nobody who types a text of their own', async () => {
  const field = shown({ store: { model: Maker, data: [] }, queryMode: 'remote', minChars: 0 });
  field.expand();
  await expect.element(page.getByText('No data available')).toBeVisible();
  field.end();

  const free = shown({ allowCustomValue: true });
  await userEvent.fill(box, 'mor');
  await expect.element(option('Morrow')).toBeVisible();
  await userEvent.fill(box, 'Mortimer');
  // 'Mortimer' fits no row. Whoever may type freely gets no message about that; the list just
  // disappears, and comes back once 'mor' fits Morrow again.
  await expect.poll(() => free.getList()!.el.checkVisibility()).toBe(false);
  await userEvent.fill(box, 'mor');
  await expect.element(option('Morrow')).toBeVisible();
});

test('what is only read offers no list', () => {
  shown({ value: 'HAL', readOnly: true });
  expect(page.getByRole('button', { name: 'Open the list' }).element()).toHaveProperty('disabled', true);
});

test('one tap takes away what has just been chosen', async () => {
  const field = shown();
  await userEvent.click(box);
  await userEvent.keyboard('mor{Enter}');
  await expect.poll(() => field.getValue()).toBe('MOR');
  await userEvent.click(page.getByRole('button', { name: 'Clear' }));
  expect([field.getValue(), field.control.value]).toEqual([null, '']);
  // Typing goes on without another click, so “Clear” must leave the focus in the box.
  await userEvent.keyboard('hal{Enter}');
  await expect.poll(() => field.getValue()).toBe('HAL');
});

test('the list stays above the keyboard; a tap beside it puts the choice back', async () => {
  // One letter only begins a search, also where it is a code.
  const store = { model: Maker, data: [...data, { CODE: 'E', NAME: 'Everitt' }] };
  const field = shown({ value: 'HAL', store });
  // Pushes the field down to where a list opened below it would end outside a window 500 high, or
  // 180.
  field.el.style.marginBlockStart = '400px';
  try {
    await userEvent.fill(box, 'e');
    // Upright, and lying on its side.
    for (const height of [500, 180]) {
      await page.viewport(400, height);
      await expect
        .poll(() => field.getList()!.inner.getBoundingClientRect().bottom)
        .toBeLessThanOrEqual(height);
      await expect.element(option('Kessim')).toBeInViewport({ ratio: 1 });
    }
    // Both events go to the dialog itself and not to something in its list, as a tap beside the
    // list does.
    for (const type of ['pointerdown', 'click'])
      document.querySelector('dialog')!.dispatchEvent(new MouseEvent(type));
    // 'e' is the whole code of Everitt, whatever the capitals, and still isn't taken: the choice
    // goes back to HAL.
    expect([field.getExpanded(), field.getValue()]).toEqual([false, 'HAL']);
    await expect.element(box).toHaveValue('Halvorn');
    await userEvent.fill(box, 'e');
    // While the list is open its button closes it, and the single letter is dropped here, too.
    await userEvent.click(page.getByRole('button', { name: 'Open the list' }));
    expect([field.getExpanded(), field.getValue()]).toEqual([false, 'HAL']);
  } finally {
    // The size of the window outlasts the test, so it is set back even when an expectation fails.
    await page.viewport(400, 800);
  }
});

test('a mouse goes from an open list to the field that it points to', async () => {
  const free = shown({ allowCustomValue: true });
  const next = shown({ placeholder: 'Other' });
  next.el.style.marginBlockStart = '500px';
  await userEvent.click(free.control);
  await userEvent.keyboard('Ada');
  // The dialog of the open list lies over the page, so the check that the target can be reached is
  // skipped. This one click has to close the list, keep 'Ada' and bring the focus to the other
  // field, where typing goes on at once.
  await userEvent.click(next.control, { force: true });
  await userEvent.keyboard('mor{Enter}');
  await expect.poll(() => [free.getValue(), next.getValue()]).toEqual(['Ada', 'MOR']);
});

test('a listener may refuse a choice; the clear button takes it away', async () => {
  const field = shown({ value: 'HAL', required: true, errorName: 'Maker' });
  const stop = field.on('before_select', () => false);
  await userEvent.click(page.getByRole('button', { name: 'Open the list' }));
  await userEvent.click(option('Ostrand'));
  // A refused choice changes nothing: the list stays open for another one.
  expect([field.getExpanded(), field.getValue()]).toEqual([true, 'HAL']);
  stop();
  field.collapse();
  await userEvent.click(box);
  await userEvent.click(page.getByRole('button', { name: 'Clear' }));
  expect([field.getValue(), field.getSelection(), field.control.value]).toEqual([null, null, '']);
  expect(field.validate().required).toEqual(['Maker']);
});

test('a required field wants what can be chosen; where a server searches, a saved value counts', async () => {
  const missing = (given: object) =>
    shown({ required: true, errorName: 'Maker', ...given }).validate().required;
  const onlyHalvorn = { model: Maker, data, filters: [{ property: 'CODE', value: 'HAL' }] };
  expect(missing({ value: 'MOR' })).toEqual([]);
  expect(missing({ value: 'XYZ' })).toEqual(['Maker']);
  // MOR is among the data but filtered out, so nobody could choose it here; it counts as missing
  // just as the unknown XYZ does.
  expect(missing({ value: 'MOR', store: onlyHalvorn })).toEqual(['Maker']);
  // Where a server searches, or any text is allowed, the rows at hand don't tell whether a value
  // exists, so XYZ is accepted.
  expect(missing({ value: 'XYZ', queryMode: 'remote' })).toEqual([]);
  expect(missing({ value: 'XYZ', allowCustomValue: true })).toEqual([]);
  // Whoever sees its name in the field wouldn't know what is missing.
  await expect.element(page.getByText('No longer offered: please choose another').first()).toBeVisible();
});

test('a saved code that its list has no more stays, until the field has another list', () => {
  class Machine extends record('machine', { MAKER: text() }) {}
  const machine = inputsOf(Machine);
  const settings = { queryMode: 'local', displayField: 'NAME', valueField: 'CODE', required: true } as const;
  const MachineForm = define(machine.Form, {
    type: 'machine_form',
    eConfig: {
      selMaker: machine(FastFind, 'MAKER', { ...settings, store: { model: Maker, data }, label: 'Maker' }),
    },
  });
  // `read` makes the record as one that was saved, so XYZ counts as given although the list lacks
  // it.
  const form = mount(MachineForm, { original: Machine.read({ MAKER: 'XYZ' }) });
  expect(form.validate().required).toEqual([]);
  // The rows are the same as before. It is the change of the store that ends the exception for the
  // saved code.
  form.getSelMaker()!.setStore({ model: Maker, data });
  expect(form.validate().required).toEqual(['Maker']);
  // Made with `new`, the record was never saved, and the same code is missing from the start.
  expect(mount(MachineForm, { original: new Machine({ MAKER: 'XYZ' }) }).validate().required).toEqual([
    'Maker',
  ]);
});

test('what somebody clicks below a field that they leave empty is clicked before the field says so', async () => {
  const next = document.createElement('input');
  next.type = 'checkbox';
  // The checkbox stands right below the field. A message shown as soon as the focus leaves would
  // push it down between press and release, and the click would miss it.
  shown({ required: true, validateIfTouched: true }).el.after(next);
  await userEvent.click(box);
  await userEvent.click(next);
  await expect.element(page.getByText('This field is required')).toBeVisible();
  expect(next.checked).toBe(true);
});

test('a list that stays open shows what comes for it after the server was no longer asked', async () => {
  const field = shown({ collapsePicker: false, queryMode: 'remote', store: { model: Maker } });
  // The open list was set up for a server. It must now follow the new store, which starts without
  // rows and gets them later without any search.
  field.setQueryMode('local');
  field.setStore({ model: Maker });
  await expect.element(option('Morrow')).not.toBeInTheDocument();
  field.getStore()!.loadData(data);
  await expect.element(option('Morrow')).toBeVisible();
});

test('whoever goes on by keyboard into a list that stays open finds there what they have typed', async () => {
  const field = shown({ collapsePicker: false });
  await userEvent.fill(box, 'morr');
  await expect.element(option('Kessim')).not.toBeInTheDocument();
  await userEvent.keyboard('{Tab}');
  // Leaving is dealt with after a delay, and here nothing should change, so there is nothing to
  // poll for. The focus has only moved into the field's own list: 'morr' must go on filtering and
  // not be reported as wrong.
  await new Promise((left) => setTimeout(left, 50));
  await expect.element(option('Morrow')).toBeVisible();
  expect(option('Kessim').elements()).toEqual([]);
  expect(field.el.classList).not.toContain('wrong');
});

test('an open list closes with the page that another one covers', async () => {
  const field = shown();
  await userEvent.fill(box, 'or');
  expect(field.getExpanded()).toBe(true);
  // Hides the page around the field as another page would. A modal dialog left open would keep the
  // rest of the document from being used.
  field.el.parentElement!.hidden = true;
  await expect.poll(() => document.querySelector('dialog:modal')).toBeNull();
  field.el.parentElement!.hidden = false;
  // Showing the page again mustn't bring the list back, so the field itself has to be closed and
  // not just its dialog.
  expect(field.getExpanded()).toBe(false);
});
