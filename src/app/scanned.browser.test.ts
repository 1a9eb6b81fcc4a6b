/*
 * Checks what fields, a choice, a list and an express order make of codes from a scanner that
 * types like a keyboard. The scan helper sends its keys to whatever has the focus, so most
 * outcomes hang on where the focus is when a key arrives. The tests then compare the value left,
 * the actions or keys heard, and whether the text 'Scan not taken' appears.
 */
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { ExpressOrderPhone } from '../cart/express/express-order';
import { Code, NumberField, Search, Select, Text, TextArea } from '../components/fields';
import { List } from '../components/list/list';
import { fakeServer, fakeSession, recordedNotices } from '../data/request/testing';
import { Store } from '../data/store';
import { define, html } from '../foundation/component';
import { Button } from '../foundation/controls';
import { hearing } from '../foundation/testing/hearing';
import { mount } from '../foundation/testing/mount';
import { paste } from '../foundation/testing/paste';

await hearing(() => import('./scanned'));

/** A scanner that is a keyboard waits for nothing between its keys. */
function scan(code: string, ...ends: readonly string[]) {
  const begun = performance.now();
  // Without given ends a code closes with Enter, so '4711' makes five keys, stamped 0 to 4 ms
  // after the start.
  for (const [at, key] of [...code.split(''), ...(ends.length ? ends : ['Enter'])].entries()) {
    // A key event made by a script types nothing by itself, so the text is inserted separately
    // below, even where a listener has prevented the key.
    const event = new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true });
    // A busy machine could hold a key up.
    Object.defineProperty(event, 'timeStamp', { value: begun + at });
    // The focus is looked up for each key: if a Tab moves it, the Enter after it goes to the new
    // place.
    document.activeElement!.dispatchEvent(event);
    // Names such as 'Tab' and 'Enter' are longer than one character and insert no text.
    if (key.length === 1) document.execCommand('insertText', false, key);
  }
}

// In the tag, '4711' replaces 'Pump 4' and '08-15' replaces '4711'. The filter of the PO number
// admits no hyphen, which leaves '0815'. The comment keeps its words and gains both codes.
test.each([
  { kind: 'tag', given: { barcode: true, value: 'Pump 4' }, left: '08-15' },
  { kind: 'PO number', given: { inputFilter: /[a-z\d]/i, value: 'A40010' }, left: '0815' },
  { kind: 'comment', given: { value: 'See ' }, left: 'See 471108-15' },
])('a scanned code takes the place of the one before, and of no words: $kind', ({ given, left }) => {
  const field = mount(Text, given);
  field.focus();
  for (const code of ['4711', '08-15']) scan(code);
  expect(field.getValue()).toBe(left);
});

test('a scanned code with a blank gives way to the next one, too', () => {
  const field = mount(Text, {});
  field.focus();
  // The same code comes twice before the other one; had either been kept, the value would be
  // longer than 'SN 0815'.
  for (const code of ['SN 4711', 'SN 4711', 'SN 0815']) scan(code);
  expect(field.getValue()).toBe('SN 0815');
});

test('a code that comes whole takes the place of one that left no room', async () => {
  // Each code has eight digits, so the first fills the field and the second fits only by replacing
  // it.
  const field = mount(Code, { inputFilter: /\d/, maxLength: 8 });
  field.focus();
  for (const code of ['00106735', '00688016']) {
    await paste(code);
    await userEvent.keyboard('{Enter}');
  }
  expect(field.getValue()).toBe('00688016');
});

test('a number says that it took no code, and makes way for the one that is typed next', async () => {
  const field = mount(NumberField, { value: 1 });
  field.focus();
  // With the caret behind the 1, a typed 4 would make 14 if the refused scan hadn't made way for
  // it.
  field.control.setSelectionRange(1, 1);
  scan('00106735');
  expect([field.getValue(), field.el.innerText]).toEqual([1, expect.stringContaining('Scan not taken')]);
  document.execCommand('insertText', false, '4');
  expect([field.getValue(), field.el.innerText]).toEqual([4, expect.not.stringContaining('Scan')]);
  scan('00106735');
  await userEvent.click(field.control);
  document.execCommand('insertText', false, '12');
  expect(field.getValue()).toBe(12);
});

test('where a scanner ends codes with Tab and Enter, the Enter counts, and of two Enters only the first', () => {
  const field = mount(Text, {});
  // One counter serves all three fields: 1 after Tab and Enter, 2 after the double Enter, and
  // still 2 after the search and the quantity.
  let entered = 0;
  field.on('action', () => void entered++);
  field.focus();
  scan('4711', 'Tab', 'Enter');
  expect(entered).toBe(1);
  scan('0815', 'Enter', 'Enter');
  expect(entered).toBe(2);
  // A count has looked for the code by then, and would go on to the next item.
  const search = mount(Text, {});
  search.on('action', () => void entered++);
  search.el.addEventListener('keydown', ({ key }) => key === 'Tab' && search.rest());
  search.focus();
  scan('4711', 'Tab', 'Enter');
  expect(entered).toBe(2);
  const quantity = mount(NumberField, {});
  quantity.on('action', () => void entered++);
  quantity.focus();
  // The quantity takes no code: its Enter would add the product before, and nobody would miss this one.
  scan('0815', 'Tab', 'Enter');
  expect([entered, quantity.el.innerText]).toEqual([2, expect.stringContaining('Scan not taken')]);
});

test.each([
  { behind: 'a quantity', next: () => mount(NumberField, {}).control, isMeant: true },
  { behind: 'a choice', next: () => mount(Select, { options: [] }).control, isMeant: false },
  { behind: 'notes', next: () => mount(TextArea, {}).control, isMeant: false },
  { behind: 'a button', next: () => mount(Button, { text: 'Send' }).el, isMeant: false },
])('an Enter behind the Tab of a code adds a product, and sends or opens nothing: $behind', (one) => {
  const field = mount(Text, {});
  const next: HTMLElement = one.next();
  // Stands for a browser's own Tab, which a scripted key doesn't carry out; the Enter then goes to
  // the next control.
  field.el.addEventListener('keydown', ({ key }) => key === 'Tab' && next.focus());
  let isHeard = false;
  // Where the Enter isn't meant, it has to be stopped before it gets to this listener.
  next.addEventListener('keydown', ({ key }) => (isHeard ||= key === 'Enter'));
  field.focus();
  scan('4711', 'Tab', 'Enter');
  expect(isHeard).toBe(one.isMeant);
});

test.each([
  { place: 'a search', kind: Search, given: {} },
  { place: 'a tag', kind: Text, given: { barcode: true } },
])(
  'where a code in $place ends with Tab and Enter, the Enter is for that, and for nothing behind it',
  (one) => {
    const field: Text = mount(one.kind, one.given);
    let entered = 0;
    field.on('action', () => void entered++);
    // If the Tab weren't prevented, the field would lose the focus, the Enter would go elsewhere
    // and the counter would stay at 0.
    field.el.addEventListener('keydown', (event) => {
      // As a browser goes on to the first row, or to the device's own scanner.
      if (event.key === 'Tab' && !event.defaultPrevented) field.control.blur();
    });
    field.focus();
    scan('4711', 'Tab', 'Enter');
    expect(entered).toBe(1);
  },
);

test('a choice stays as it is, and opens no list', async () => {
  const options = ['Barcode', 'Metal plate'].map((text) => ({ text, value: text }));
  const field = mount(Select, { options, value: 'Barcode' });
  field.focus();
  // The code begins with the same letter as 'Metal plate', so choosing by first letter would show
  // up as a changed value.
  for (const ends of [['Enter'], ['Tab', 'Enter']]) scan('M47110', ...ends);
  expect(field.getValue()).toBe('Barcode');
  expect(field.el.innerText).toContain('Scan not taken');
  expect(document.querySelector('dialog')).toBeNull();
  await userEvent.click(field.control);
  await expect.element(page.getByRole('option', { name: 'Metal plate' })).toBeVisible();
  // Now the list is open, and the code must not choose from it either.
  scan('M47110', 'Tab');
  expect(field.getValue()).toBe('Barcode');
});

test('a code opens no row that has the keyboard', async () => {
  class Items extends define(List, { type: 'scanned_items' }) {
    protected override row() {
      return html`Nydrel 6205`;
    }
  }
  const list = mount(Items, { store: new Store<any>({ data: [{}] }), height: 500 });
  let opened = 0;
  list.on('list_item_tap', () => void opened++);
  const row = await vi.waitUntil(() => list.el.querySelector<HTMLElement>('.row'));
  row.focus();
  // The blank in 'A 48' matters as much as the Enter: either key commonly presses what has the
  // focus.
  for (const code of ['00100020', 'A 48']) scan(code);
  scan('00100020', 'Enter', 'Enter');
  expect(opened).toBe(0);
  // A person takes longer.
  await new Promise((done) => setTimeout(done, 150));
  // Sent without a set time stamp, this Enter comes well after the last scanned key and opens the
  // row.
  document.activeElement!.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }));
  expect(opened).toBe(1);
});

test('a number has a whole code or says that it took none', () => {
  const field = mount(Text, { maxLength: 8, inputFilter: /\d/ });
  field.focus();
  const after = (code: string) => {
    scan(code);
    return [field.getValue(), field.el.innerText.includes('Scan not taken')];
  };
  // Twelve digits don't fit into eight places, and none of them is kept, since a cut code could
  // name something else.
  expect(after('712345678905')).toEqual(['', true]);
  // The blank at the end is no digit, so the filter drops it and the eight digits fit.
  expect(after('00106735 ')).toEqual(['00106735', false]);
  field.control.setSelectionRange(8, 8);
  // With the caret behind a full value the first scan is refused and the old code stays; the same
  // code scanned again takes its place.
  expect(after('00100020')).toEqual(['00106735', true]);
  expect(after('00100020')).toEqual(['00100020', false]);
});

test('in an express order, a code makes way for the next one once it names nothing, or no answer came', async () => {
  fakeSession();
  const { shown } = recordedNotices();
  const known = ['00106735'];
  let isReached = false;
  fakeServer(({ fields: { searchTerm } }) => {
    const itemList = known.filter((each) => each === searchTerm).map((itemNo) => ({ itemNo }));
    // Until isReached is set, each request fails; afterwards an item comes back only for exactly
    // '00106735'.
    return isReached ? { itemList } : new Error('no connection');
  });
  const { el } = mount(ExpressOrderPhone, { height: 600 });
  const field = el.querySelector('input')!;
  field.focus();
  scan('00106735');
  // Waits for the notice of the failed request, so that the next code meets a field whose search
  // is over.
  await expect.poll(() => shown).toHaveLength(1);
  isReached = true;
  // The box has its maker's code beside the item's.
  scan('712345678905');
  expect(field.value).toBe('712345678905');
  await expect.poll(() => el.innerText).toContain('Item Not Found');
  scan('00106735');
  expect(field.value).toBe('00106735');
  await expect.element(page.getByPlaceholder('Qty')).toBeVisible();
  scan('00100020');
  // The item was found and awaits its quantity, so its number isn't replaced by the next code.
  expect(field.value).toContain('00106735');
});
