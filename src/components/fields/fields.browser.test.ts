/*
 * Tries the input fields in a real browser: typing, input methods, pasting, mouse and focus first,
 * then validation, defaults, selects, field sets and radio buttons. A test mounts a field, acts on
 * it by keys, clicks or events of its own, and often compares the text in the control with the
 * field's value, since the two may differ while somebody types. Figures are often tried twice, in
 * a NumberField and in a Text that DescribedFields makes from a description, as both have to read
 * them alike. What passes between records, sets and their inputs may wait for settle(), so it is
 * called before such values are read.
 */
import { afterEach, describe, expect, test, vi } from 'vitest';
import { cdp, page, userEvent } from 'vitest/browser';
import { Container, field, Panel } from '../../foundation/component';
import { alert, Button } from '../../foundation/controls';
import { typedField } from '../../foundation/keyboard';
import { settle } from '../../foundation/reactive';
import { press } from '../../foundation/testing/drag';
import { mount } from '../../foundation/testing/mount';
import { paste } from '../../foundation/testing/paste';
import { digitsOf, toProperCase } from '../../foundation/text';
import { number, record, text } from '../../data/record';
import { ChainedStore, type Loaded, Store } from '../../data/store';
import {
  Checkbox,
  Code,
  DescribedFields,
  Email,
  type Input,
  NumberField,
  Phone,
  Radio,
  RadioButton,
  Search,
  Select,
  Text,
  TextArea,
} from '.';
import { FieldSet } from './field-set';

/**
 * TEXT gives back something other than what was typed, trimmed and in capitals, which shows
 * whether a field overwrites its text with the record's. QTY and STATE may be null, so that an
 * emptied field can be told from 0 or an empty text.
 */
const Note = record('test_note', {
  TEXT: text({ convert: (value) => value.trim().toUpperCase() }),
  QTY: number({ allowNull: true }),
  STATE: text({ allowNull: true }),
});

describe('typing', () => {
  const years = { name: 'TEXT', label: 'Years', kind: 'text', isNumber: true, whileTyped: /^\d*$/ } as const;
  // `whileTyped` has to fit at every moment of typing, `pattern` only the finished text: '25'
  // passes the first and not the second, which wants '25.00'.
  const price = {
    ...years,
    label: 'Price',
    whileTyped: /^\d*(\.\d{0,2})?$/,
    pattern: /^\d+\.\d\d$/,
  } as const;

  // The last case has a filter beside its maxLength, and there the fourth digit is refused.
  // Without a filter a long text is kept and reported instead, as the next test shows.
  test.each([
    ['refuses a text with a character that the filter lacks', { inputFilter: /[0-9]/ }, 'a71', '71'],
    ['changes letters as they are typed', { strConvert: toProperCase }, 'new york', 'New York'],
    ['stops at the longest number', { inputFilter: /\d/, maxLength: 3 }, '12345', '123'],
  ])('%s', async (_name, given, typed, expected) => {
    const input = mount(Text, given);
    await userEvent.type(input.control, typed);
    expect([input.control.value, input.getValue()]).toEqual([expected, expected]);
  });

  test('keeps all words that somebody writes, and says when there are too many', async () => {
    const input = mount(Text, { value: 'Older words', maxLength: 8 });
    // Both texts are longer than 8 characters, with 11 and 16, but only the second is reported:
    // the first is no longer than the value that the field came with.
    await userEvent.type(input.control, '{Backspace}d');
    expect([input.getValue(), input.validate().errors]).toEqual(['Older wordd', []]);
    await userEvent.fill(input.control, 'Never on Mondays');
    expect([input.getValue(), input.validate().errors]).toEqual([
      'Never on Mondays',
      ['Enter at most 8 characters'],
    ]);
  });

  test('keeps the words of several lines apart in a field that has one', async () => {
    const TEXT = 'Call Ned\r\nSend the drawings';
    const input = mount(Text, { value: TEXT });
    // A control of one line drops line breaks, so its text already differs from the value. Going
    // there and leaving must not write that shorter text back; only typing does, and then a blank
    // stands for the break.
    input.focus();
    input.control.blur();
    expect(input.getValue()).toBe(TEXT);
    await userEvent.type(input.control, ' today');
    expect(input.getValue()).toBe('Call Ned Send the drawings today');
    expect(mount(TextArea, { value: 'a\nb' }).control.value).toBe('a\nb');
  });

  describe('by an input method', () => {
    // Ordinary test keys compose nothing, so these tests speak to the browser through its DevTools
    // protocol. The cast names the one method that they need.
    const send = (method: string, given: object) =>
      (cdp() as unknown as { send(name: string, given: object): Promise<unknown> }).send(method, given);
    // The cursor stands behind the composed text, where an input method leaves it while a word
    // grows.
    const compose = (text: string) =>
      send('Input.imeSetComposition', { text, selectionStart: text.length, selectionEnd: text.length });

    test.each([
      ['characters that are allowed', { inputFilter: /[\da-z]/i }, ['P', 'PO', 'PO-7 '], 'PO7'],
      ['what the whole text may be', { wholeFilter: /^([1-9]|[12]\d|3[01])?$/ }, ['3', '32'], '3'],
      ['anything', {}, ['Jo', 'John '], 'John '],
    ])('takes %s, and once', async (_what, given, steps, expected) => {
      const input = mount(Text, given);
      await userEvent.click(input.control);
      // Each step replaces the one before, so 'P', 'PO', 'PO-7 ' is one word that grows. The
      // insertion afterwards commits it: the filter then leaves 'PO7', and the text must not be
      // there twice.
      for (const text of steps) await compose(text);
      await send('Input.insertText', { text: steps.at(-1)! });
      expect([input.control.value, input.getValue()]).toEqual([expected, expected]);
    });

    // The digits behind the comma decide: one makes it a decimal comma, three set thousands apart.
    test.each([
      ['12,5', 12.5],
      ['1,250', 1250],
    ])('reads the comma of %s', async (typed, expected) => {
      const hours = { name: 'TEXT', label: 'Hours', kind: 'text', isNumber: true } as const;
      const fields = [{ ...hours, whileTyped: /^\d*(\.\d{0,2})?$/ }];
      const described = mount(DescribedFields, { record: new Note(), fields });
      for (const input of [mount(NumberField), described.inputs[0] as Text]) {
        await userEvent.click(input.control);
        // The comma ends a word.
        const [before, behind] = typed.split(',');
        // Number, comma and the rest are committed one by one, so the field has to read the comma
        // together with digits that come only later.
        for (const text of [before!, ',', behind!]) {
          await compose(text);
          await send('Input.insertText', { text });
        }
        // The NumberField holds a number and the described Text a string; Number() lets one
        // expectation serve both.
        expect(Number(input.getValue())).toBe(expected);
      }
    });

    test('reads digits that are as wide as letters', async () => {
      // The 1 that is there at first is replaced, as a click on a number marks it: the result is
      // 12 and not 112. The wide digits end up as plain ones in the control too.
      const quantity = mount(NumberField, { value: 1 });
      await userEvent.click(quantity.control);
      for (const text of ['１', '１２']) await compose(text);
      await send('Input.insertText', { text: '１２' });
      expect([quantity.control.value, quantity.getValue()]).toEqual(['12', 12]);
    });

    test('hears the keyboard’s own button while the last word can still change', async () => {
      const search = mount(Search);
      const found: string[] = [];
      search.on('action', () => void found.push(search.getValue()));
      await userEvent.click(search.control);
      await compose('bearing');
      // Both events name the key Enter and differ in the key code alone. Browsers give 229 for a
      // key that the input method handles itself, and 13 for Enter as such, so the field can't go
      // by the name of the key.
      const enter = (windowsVirtualKeyCode: number) =>
        send('Input.dispatchKeyEvent', { type: 'rawKeyDown', key: 'Enter', windowsVirtualKeyCode });
      // The first one chooses a word.
      await enter(229);
      expect(found).toEqual([]);
      await enter(13);
      expect(found).toEqual(['bearing']);
    });
  });

  test.each([
    ['with other characters', '1a', Text],
    ['that is too long', '1234567', Text],
    ['that is no number', '1.5.2', NumberField],
  ])('refuses a pasted text %s whole, and says so', async (_which, copied, kind) => {
    // Each text fails for its own reason: 'a' is not in the filter, seven digits beside the two
    // that are there make nine where eight fit, and '1.5.2' has allowed characters only but is no
    // number. Nothing of it is taken, not even the part that would fit.
    const into = mount(kind as typeof Text, { inputFilter: /[\d.]/, maxLength: 8, value: '12' });
    into.focus();
    await paste(copied);
    expect([into.control.value, into.getValue()]).toEqual(['12', '12']);
    expect(into.el.textContent).toContain("doesn't fit here");
    // The next key that types something takes the message away.
    await userEvent.keyboard('3');
    expect(into.el.textContent).not.toContain('fit');
  });

  test('drops what a table leaves around a pasted text', async () => {
    // The copied text has seven characters and two that the filter lacks. It passes both rules
    // only if the blank and the line break go before they are checked.
    const into = mount(Text, { inputFilter: /\d/, maxLength: 5 });
    into.focus();
    await paste(' 75201\n');
    expect([into.control.value, into.getValue()]).toEqual(['75201', '75201']);
  });

  // The marks are read by what surrounds them. '12,5' has one digit behind the comma and is 12.5,
  // '12,500' has three and is 12500, but '0,125' stays a part, as no thousands begin with 0. In
  // '1.012,0625' the point sets thousands apart, so the comma is the decimal one; in '1 012,125'
  // the blank does the same.
  test.each([
    ['a price', ' $1,250.75 ', {} as { allowDecimals?: boolean }, 1250.75],
    ['a price of another country', '1 250,00 €', {}, 1250],
    ['a price with its currency', 'USD 18.75', {}, 18.75],
    ['a calculator’s result with the marks around it that nobody sees', '\u202D1,250.75\u202C', {}, 1250.75],
    ['a decimal comma', '12,5', {}, 12.5],
    ['a thousandth', '0,125', {}, 0.125],
    ['a price for each of many', '1.012,0625', {}, 1012.0625],
    ['thousands set apart by a blank', '1 012,125', {}, 1012.125],
    ['thousands', '12,500', {}, 12500],
    ['no part of a whole number', '12,5', { allowDecimals: false }, null],
    ['a price at the end of a sentence', '$18.75.', { allowDecimals: true }, 18.75],
    ['nothing of two numbers', '20-30', { allowDecimals: true }, null],
    ['nothing of two cells', '12\t$25.00', { allowDecimals: true }, null],
    ['nothing of two lines', '12\r\n13', { allowDecimals: true }, null],
  ])('takes %s that was copied for what it says', async (_what, copied, given, expected) => {
    // Savings have their own rules for what may be typed.
    const plain = mount(Text, { wholeFilter: given.allowDecimals === false ? /^\d*$/ : /^\d*(\.\d*)?$/ });
    // A Text with nothing but a filter for its whole content has to read the copied figure just as
    // the NumberField does.
    const into = mount(NumberField, given);
    for (const field of [into, plain]) {
      field.focus();
      await paste(copied);
    }
    // An empty Text gives Number('') = 0, which becomes null here to match the empty NumberField.
    // For this reason no case can expect 0.
    expect([into.getValue(), Number(plain.getValue()) || null]).toEqual([expected, expected]);
  });

  // The fourth text names the same address twice and still counts as one.
  test.each([
    [' mailto:ida@mill.example', true],
    ['\u202Aida@mill.example\u202C\n', true],
    ['"Berg, Ida" <ida@mill.example>; ', true],
    ['ida@mill.example <ida@mill.example>', true],
    ['tom@mill.example; Ida Berg <ida@mill.example>', false],
  ])('takes the mail address alone of what was copied, unless there are two: %j', async (copied, isOne) => {
    const address = mount(Email);
    address.focus();
    await paste(copied);
    // With two different addresses the field doesn't choose: the copied text stays whole.
    expect(address.getValue()).toBe(isOne ? 'ida@mill.example' : copied);
  });

  test('writes apostrophes and inches as names have them where something is searched', async () => {
    const search = mount(Search);
    await userEvent.type(search.control, 'O’Neill 3/8”');
    expect([search.control.value, search.getValue()]).toEqual([`O'Neill 3/8"`, `O'Neill 3/8"`]);
    await userEvent.clear(search.control);
    // The pasted text has a zero-width space in front, a non-breaking hyphen and a non-breaking
    // space. The first is dropped, the others become the plain characters that a search can match.
    await paste('\u200B6205\u20112RS\u00A0C3');
    expect(search.getValue()).toBe('6205-2RS C3');
    const address = mount(Email);
    await userEvent.type(address.control, 'o’neill@mill.example');
    expect(address.getValue()).toBe("o'neill@mill.example");
  });

  test('leaves the letters alone that an input method is still putting together', () => {
    const input = mount(Text, { strConvert: toProperCase });
    input.control.value = 'ab';
    // The event is made by hand, as ordinary keys don't set isComposing. The value is converted at
    // once, but the control keeps its letters: writing into it would disturb what the input method
    // is putting together.
    input.control.dispatchEvent(new InputEvent('input', { data: 'ab', isComposing: true }));
    expect([input.control.value, input.getValue()]).toEqual(['ab', 'Ab']);
  });

  test('is never overwritten by what comes back from the record', async () => {
    const note = new Note({ TEXT: 'OLD' });
    const input = mount(Text, { value: field(() => note, 'TEXT') });
    await userEvent.clear(input.control);
    await userEvent.type(input.control, 'new seal ');
    // The record has already trimmed the blank at the end. If its text came back into the control
    // now, the next word would stick to this one and give 'NEW SEALKIT'. The record's form is
    // shown only once the field is left.
    expect([input.control.value, note.TEXT]).toEqual(['new seal ', 'NEW SEAL']);
    await userEvent.type(input.control, 'kit');
    input.blur();
    expect([input.control.value, note.TEXT]).toEqual(['NEW SEAL KIT', 'NEW SEAL KIT']);
    note.TEXT = 'other';
    settle();
    expect(input.control.value).toBe('OTHER');
  });

  test('keeps all digits of another country’s phone number while one is mended', async () => {
    const input = mount(Phone, { value: '+52 (55) 1234-5679' });
    await userEvent.type(input.control, '{Backspace}8');
    expect(input.getValue()).toBe('+52 (55) 1234-5678');
    await userEvent.clear(input.control);
    // The zero in brackets is dialled only within the country, so it goes, as does the x. The
    // country code must be known before that: the same digits without + are not tested here.
    await userEvent.type(input.control, '+49 (0)89 12345x');
    input.control.blur();
    expect([input.getValue(), input.control.value]).toEqual(['+49 89 12345', '+49 89 12345']);
    await userEvent.clear(input.control);
    await userEvent.type(input.control, '(+49) 89 12345');
    expect(input.getValue()).toBe('+49 89 12345');
    await userEvent.clear(input.control);
    // 011 is how North America dials abroad, so it becomes a +, while the hyphens stay as they
    // were typed.
    await userEvent.type(input.control, '011-52-81-1234-5678');
    expect(input.getValue()).toBe('+52-81-1234-5678');
    input.control.select();
    // The text comes in one insertion, as when it is pasted, and not key by key, so the prefix in
    // brackets has to be read out of the whole text.
    document.execCommand('insertText', false, '(011) 86 138 1234 5678');
    expect(input.getValue()).toBe('+86 138 1234 5678');
    // A value that is set is not rewritten. Mending its last four digits keeps the 011 too,
    // although the same number typed anew would begin with +.
    input.setValue('011 52 81 1234 5679');
    await userEvent.keyboard('{End}{Backspace>4}5678');
    expect(input.getValue()).toBe('011 52 81 1234 5678');
    input.control.select();
    document.execCommand('insertText', false, 'Tel. +49 (0)89 12345');
    expect(input.getValue()).toBe('+49 89 12345');
  });

  test('takes no extension for a part of another country’s phone number', async () => {
    const input = mount(Phone, { value: '+49 89 1234567 x12' });
    input.control.focus();
    // Marks the 7, the last digit before the extension. The 8 takes its place and the extension
    // goes; its 12 must not be added to the digits of the number.
    input.control.setSelectionRange(13, 14);
    await userEvent.keyboard('8');
    expect(input.getValue()).toBe('+49 89 1234568');
    input.control.select();
    document.execCommand('insertText', false, '+44 20 7946 0958 ext. 12');
    expect(input.getValue()).toBe('+44 20 7946 0958');
    // The cursor stands behind '+44 20'. If an x began an extension here, the digits behind it
    // would be lost, so the number stays as it is.
    input.control.setSelectionRange(6, 6);
    await userEvent.keyboard('x');
    expect(input.getValue()).toBe('+44 20 7946 0958');
    // Neither the letters nor the 12 behind them are taken. The Backspace that follows therefore
    // deletes the 8 of the number itself, and the 9 gives 0959.
    await userEvent.keyboard('{End}ext12');
    expect(input.getValue()).toBe('+44 20 7946 0958');
    await userEvent.keyboard('{Backspace}9');
    expect(input.getValue()).toBe('+44 20 7946 0959');
  });

  test('keeps them also where the number was stored or copied without its +', async () => {
    const input = mount(Phone, { value: '525512345699' });
    // Twelve digits are too many for the pattern of ten. They stay a plain row of digits while the
    // last two are replaced, and nothing is cut off.
    await userEvent.type(input.control, '{Backspace>2}78');
    expect(input.getValue()).toBe('525512345678');
    const paste = (text: string) => {
      input.control.select();
      document.execCommand('insertText', false, text);
      return input.getValue();
    };
    expect(paste('52 55 1234 5678')).toBe('52 55 1234 5678');
    input.control.blur();
    expect(input.control.value).toBe('52 55 1234 5678');
    input.control.select();
    // Eleven digits with a 1 in front are read as ten with the country code, so the 1 goes and the
    // rest falls into the pattern.
    await userEvent.keyboard('17875550123');
    expect(input.getValue()).toBe('(787) 555-0123');
    expect(paste('1-514-555-0123')).toBe('(514) 555-0123');
    expect(paste('(787) 555-0123 ext. 12')).toBe('(787) 555-0123');
    // A single digit has no room behind ten and changes nothing.
    await userEvent.type(input.control, '4');
    expect(input.getValue()).toBe('(787) 555-0123');
  });

  test('lays a phone number into its pattern and lets it be deleted again', async () => {
    const input = mount(Phone);
    await userEvent.type(input.control, '+1 312 555 0100');
    expect(input.getValue()).toBe('(312) 555-0100');
    await userEvent.clear(input.control);
    await userEvent.type(input.control, '555-1234567');
    expect(input.getValue()).toBe('(555) 123-4567');
    // Ten digits stand in a pattern of 14 characters. Eleven deletes are enough to empty it, so
    // brackets, blank and hyphen must not hold up the key.
    await userEvent.keyboard('{Backspace>11}');
    expect(input.control.value).toBe('');
    input.setValue('5551234567');
    expect(input.control.value).toBe('(555) 123-4567');
    // The cursor is behind the first 5. The 9 goes in there, the last digit, 7, falls out at the
    // end, and the cursor moves behind the 9 instead of jumping to the end of the rewritten text.
    input.control.setSelectionRange(2, 2);
    await userEvent.keyboard('9');
    expect([digitsOf(input.getValue()), input.control.selectionStart]).toEqual(['5955123456', 3]);
  });

  // One digit more leaves a whole number alone, but ten of them are another number and replace it,
  // wherever the cursor stood: before it, in its middle or at its end, which is position 14.
  test.each([
    [0, '8175550199'],
    [6, '(817) 555-0199'],
    [14, '(817) 555-0199'],
  ])('begins another phone number in a whole one, tapped at %i, with %s', async (at, typed) => {
    const input = mount(Phone, { value: '8525550153' });
    input.control.focus();
    input.control.setSelectionRange(at, at);
    await userEvent.keyboard(typed);
    expect(input.getValue()).toBe('(817) 555-0199');
    // A digit of it can still be mended.
    input.control.blur();
    input.control.focus();
    // Position 14 is the end of '(817) 555-0199'. The Backspace takes one digit, so the 8 mends
    // the number and doesn't begin another.
    input.control.setSelectionRange(14, 14);
    await userEvent.keyboard('{Backspace}8');
    expect(input.getValue()).toBe('(817) 555-0198');
  });

  test.each([
    ['404-555-0153 x12', '8175550199', '(817) 555-0199'],
    ['+49 89 1234567', '+44 20 7946 0958', '+44 20 7946 0958'],
  ])('begins another phone number behind %s', async (value, typed, expected) => {
    // The first half types the digits one by one after a click, the second inserts them all at
    // once behind the old value. Both have to end in the new number alone.
    const input = mount(Phone, { value });
    await userEvent.click(input.control);
    await userEvent.keyboard(typed);
    expect(input.getValue()).toBe(expected);
    input.setValue(value);
    input.control.blur();
    input.control.focus();
    input.control.setSelectionRange(value.length, value.length);
    document.execCommand('insertText', false, typed);
    input.control.blur();
    expect(input.control.value).toBe(expected);
  });

  // A range that is empty, such as 6 to 6, marks nothing. The pasted number still takes the place
  // of the old one, as a whole number can't stand inside another.
  test.each([
    [0, 14],
    [0, 0],
    [6, 6],
    [14, 14],
  ])('takes a phone number that is pasted over or into a whole one, from %i to %i', (start, end) => {
    const input = mount(Phone, { value: '8525550153' });
    input.control.focus();
    input.control.setSelectionRange(start, end);
    document.execCommand('insertText', false, '+1 817-555-0199');
    expect(input.getValue()).toBe('(817) 555-0199');
  });

  test('reads numbers, whole ones only where asked', async () => {
    const note = new Note({ QTY: 5 });
    const input = mount(NumberField, { value: field(() => note, 'QTY') });
    await userEvent.clear(input.control);
    // An emptied field gives null and not 0.
    expect(note.QTY).toBeNull();
    await userEvent.type(input.control, '1,250.5x');
    expect([note.QTY, input.control.value]).toEqual([1250.5, '1,250.5']);
  });

  test.each([
    ['12.', 12.8],
    ['1250', 12508],
    ['25.5', 25.58],
  ])('goes on behind %s after a look at another window', async (typed, expected) => {
    const described = mount(DescribedFields, { record: new Note(), fields: [price] });
    // On leaving, three decimals would turn '1250' into '1,250.000', and an 8 behind that would
    // not make 12508. As the control is still the active element, what was typed has to be there
    // again with the cursor at its place.
    for (const input of [mount(NumberField, { decimals: 3 }), described.inputs[0] as Text]) {
      await userEvent.type(input.control, typed);
      // The field stays the page's active one.
      input.control.dispatchEvent(new FocusEvent('blur'));
      await userEvent.keyboard('8');
      expect(Number(input.getValue())).toBe(expected);
    }
  });

  test.each([
    ['12 1/2', 12],
    ['1 250/2', 1250],
  ])('leaves out the fraction that begins in %s', async (typed, expected) => {
    const input = mount(NumberField);
    // `hitch` says why a part of what was typed is not in the value. The blank of '1 250/2' sets
    // thousands apart and belongs to the number, but that of '12 1/2' ends it.
    await userEvent.type(input.control, typed);
    expect([input.getValue(), input.hitch]).toEqual([expected, 'Enter one number']);
  });

  // A mark that is refused is not written, so Backspace takes the digit before it:
  // '12.{Backspace}35' goes from 12 to 1 and on to 135, and '1/{Backspace}25' from 1 to nothing
  // and on to 25. In '250k{Backspace>3}250000' the three deletes remove 250, and the digits that
  // follow answer the message.
  test.each([
    ['12.5', 12, 'Enter a whole number'],
    ['1250,5', 1250],
    ['1,250', 1250],
    ['12.{Backspace}35', 135],
    ['20-30', 20, 'Enter one number'],
    ['2 – 3.5', 2, 'Enter'],
    ['1/2', 1, 'Enter one number'],
    ["12'6", 12, 'Enter one number'],
    ['2x50', 2, 'Enter one number'],
    ['1/{Backspace}25', 25],
    ['250k', 250, 'Enter all digits'],
    ['250k{Backspace>3}250000', 250_000],
  ])('makes no other number of two, of a part or of a short form: %s', async (typed, expected, said = '') => {
    const described = mount(DescribedFields, { record: new Note(), fields: [years] });
    for (const input of [mount(NumberField, { allowDecimals: false }), described.inputs[0] as Text]) {
      await userEvent.type(input.control, typed);
      const text = input.el.querySelector('.error:not([hidden])')?.textContent ?? '';
      input.blur();
      // Every text starts with '', so for the cases without a message the second part proves
      // nothing. The third one does: it is false only if no message is shown.
      expect([Number(input.getValue()), text.startsWith(said), !!text]).toEqual([expected, true, !!said]);
      // Whoever saves at once hears it again.
      expect(input.unanswered().errors).toHaveLength(said ? 1 : 0);
    }
  });

  test('asks for all digits of a price also once it has its cents', async () => {
    const [input] = mount(DescribedFields, { record: new Note(), fields: [price] }).inputs;
    // Leaving the field adds the cents, and '25.00' fits the pattern. The message has to outlast
    // that, since the k may have meant a thousand times as much.
    await userEvent.type((input as Text).control, '25k{Tab}');
    expect([input!.getValue(), input!.unanswered().errors]).toEqual(['25.00', ['Enter all digits']]);
  });

  // There is room for three digits before the point and two behind it. In '1250.75' the 0 is
  // refused, and all that follows has to go with it, or '125.75' would stand there as if it were
  // meant. In '1,250{Backspace}0.75' the refused 0 leaves 125, the key makes it 12, and the rest
  // gives 120.75. The third zero of '12.500' changes no amount, so nobody is told.
  test.each([
    ['1250.75', '125', ['Enter a smaller number']],
    ['1,250{Backspace}0.75', '120.75', []],
    ['12.505', '12.50', ['Enter fewer decimals']],
    ['12.505{Home}1', '112.50', []],
    ['12.500', '12.50', []],
    ['12,505', '12.50', []],
  ])(
    'leaves out no digit of a figure, where it has no room, before the next ones: %s',
    async (typed, expected, errors) => {
      const fields = [{ ...years, whileTyped: /^\d{0,3}(\.\d{0,2})?$/ }];
      const [input] = mount(DescribedFields, { record: new Note(), fields }).inputs;
      await userEvent.type((input as Text).control, typed);
      expect([input!.getValue(), input!.unanswered().errors]).toEqual([expected, errors]);
    },
  );

  // The letters 'mm' must not be taken for a million, though they begin with the same one.
  test.each([
    ['2.5m', 100_000_000, ['Enter all digits']],
    ['1.2 million', 100_000_000, ['Enter all digits']],
    ['25mm', null, []],
  ])('asks for the digits of a million where there is room for one: %s', async (typed, maxValue, errors) => {
    const input = mount(NumberField, { maxValue });
    await userEvent.type(input.control, typed);
    expect(input.unanswered().errors).toEqual(errors);
  });

  // '1250,50' can't be thousands, as four digits stand before its comma. In '10,000<' the key
  // leaves '10,00', which has to stay 1000 and not become 10. Where a second point makes no sense,
  // as in '1.5.2', the figure ends before it.
  test.each([
    // Typed, with "<" for the key that deletes, and what it says.
    ['12,5', 12.5],
    [',5', 0.5],
    ['0,125', 0.125],
    ['1250,50', 1250.5],
    ['12,<.500', 12.5],
    ['1,250', 1250],
    ['1,250,000.5', 1250000.5],
    ['10,000<', 1000],
    // Slips of the finger.
    ['12..50', 12.5],
    ['1,,5', 1.5],
    ['1.5.2', 1.5],
  ])('reads commas and points as whoever types them may mean it: %s', async (typed, expected) => {
    const hours = {
      name: 'TEXT',
      label: 'Hours',
      kind: 'text',
      isNumber: true,
      whileTyped: /^\d*(\.\d{0,3})?$/,
    } as const;
    const described = mount(DescribedFields, { record: new Note(), fields: [hours] });
    const fields = [mount(NumberField), described.inputs[0] as Text];
    // replace() changes only the first '<', so a case may have one of them.
    for (const { control } of fields) await userEvent.type(control, typed.replace('<', '{Backspace}'));
    expect(fields.map((each) => Number(each.getValue()))).toEqual([expected, expected]);
  });

  test('takes no more decimals behind a comma than behind a point', async () => {
    const price = { name: 'TEXT', label: 'Price', kind: 'text', isNumber: true } as const;
    const fields = [{ ...price, whileTyped: /^\d*(\.\d{0,2})?$/ }];
    const input = mount(DescribedFields, { record: new Note(), fields }).inputs[0] as Text;
    // In a field with room for three decimals these keys give 0.125. Here the 5 has no room, and
    // the comma must not turn into a mark for thousands to make some.
    await userEvent.type(input.control, '0,125');
    expect(input.getValue()).toBe('0.12');
  });

  test('goes on with a figure that the record holds as a number', async () => {
    // The record holds a number, not a text, so the field begins with 12 and not '12'. The result
    // is compared as a number too: the text that is typed has to come back as one.
    const Saving = record('saving', { HOURS: number() });
    const hours = { name: 'HOURS', label: 'Hours', kind: 'text', isNumber: true } as const;
    const fields = [{ ...hours, whileTyped: /^\d*(\.\d{0,3})?$/ }];
    const saving = new Saving({ HOURS: 12 });
    const input = mount(DescribedFields, { record: saving, fields }).inputs[0] as Text;
    await userEvent.type(input.control, ',5');
    expect(saving.HOURS).toBe(12.5);
  });

  test('goes on setting thousands apart where the field has written the comma', async () => {
    const input = mount(NumberField, { value: 12345 });
    // The field shows '12,345', and the key leaves '12,34'. Read like typed text, that would be
    // 12.34, but this comma was written by the field and still sets thousands apart. Two more
    // deletes leave 12, and the 5 makes it 125.
    await userEvent.type(input.control, '{Backspace}');
    expect(input.getValue()).toBe(1234);
    await userEvent.type(input.control, '{Backspace>2}5');
    expect(input.getValue()).toBe(125);
    await userEvent.clear(input.control);
    await userEvent.type(input.control, '1.250,50');
    expect(input.getValue()).toBe(1250.5);
    input.control.blur();
    input.setValue(12345);
    // The same again after the field was left and its value set from outside: the comma is once
    // more the field's own, though a decimal comma was typed here before.
    await userEvent.type(input.control, '{Backspace}');
    expect(input.getValue()).toBe(1234);
  });

  test('puts another number in place of the one that is there', async () => {
    const cost = { name: 'TEXT', label: 'Cost', kind: 'text', isNumber: true, whileTyped: /^\d*$/ } as const;
    const described = mount(DescribedFields, { record: new Note({ TEXT: '1' }), fields: [cost] });
    for (const { control } of [mount(NumberField, { value: 1 }), described.inputs[0] as Text]) {
      await userEvent.click(control);
      await userEvent.keyboard('25');
      expect(control.value).toBe('25');
      await userEvent.click(control);
      // The End key takes the mark off the number, so the 0 goes behind 25 instead of replacing
      // it.
      await userEvent.keyboard('{End}0');
      expect(control.value).toBe('250');
      // Also once Enter has saved it.
      await userEvent.keyboard('{Enter}12{Enter}{Backspace}5');
      // After the first Enter the 12 replaces 250. After the second one Backspace takes only the
      // last digit and leaves 1, and the 5 makes it 15.
      expect(control.value).toBe('15');
    }
  });

  test('puts what is typed after a click in place of a number that the Tab key has passed', async () => {
    const { control } = mount(NumberField, { value: 10 });
    const next = mount(Button, { text: 'Remove' });
    control.focus();
    // Marks the text as the Tab key does on arrival. The mark is still in the control after it is
    // left, and the later click must not mistake it for one that somebody has just made.
    control.select();
    await userEvent.keyboard('{Tab}');
    expect(document.activeElement).toBe(next.el);
    await userEvent.click(control);
    await userEvent.keyboard('12');
    expect(control.value).toBe('12');
    // Undoing leads back to a field from wherever somebody is.
    next.el.focus();
    // The keys go to the button, not to the field. The undoing takes the focus back to the field
    // along with its old number, and the next click has to mark that number again.
    await userEvent.keyboard('{Control>}z{/Control}');
    expect([document.activeElement, control.value]).toEqual([control, '10']);
    await userEvent.click(control);
    await userEvent.keyboard('15');
    expect(control.value).toBe('15');
  });

  test('puts what is typed after a click in place of a number to which the Tab key has led', async () => {
    const before = mount(Button, { text: 'Remove' });
    const { control } = mount(NumberField, { value: 6 });
    before.el.focus();
    await userEvent.keyboard('{Tab}');
    expect(document.activeElement).toBe(control);
    // The Tab key has already marked the 6. A click would normally set the cursor and take the
    // mark off, and 8 would then stand beside the 6.
    await userEvent.click(control);
    await userEvent.keyboard('8');
    expect(control.value).toBe('8');
    await userEvent.click(control);
    await userEvent.keyboard('{End}0');
    expect(control.value).toBe('80');
  });

  test('puts what is typed after a double click in place of all words', async () => {
    const { control } = mount(Code, { value: 'K1A 0B1', maxLength: 7 });
    // By itself a double click marks one word, here a half of the code. With seven characters as
    // the limit, the new code fits only if the whole old one goes.
    await userEvent.dblClick(control, { position: { x: 20, y: 23 } });
    await userEvent.keyboard('M5V 2T6');
    expect(control.value).toBe('M5V 2T6');
  });

  test('keeps a number under the finger that goes to it from a text far above', async () => {
    const page = mount(Container, { scrollable: true });
    page.el.style.blockSize = '600px';
    const [above, number] = [mount(Text), mount(NumberField)];
    number.el.style.marginBlock = '800px';
    page.el.append(above.el, number.el);
    await userEvent.type(above.control, 'Pump');
    number.el.scrollIntoView({ block: 'center' });
    // Read after the number was brought to the middle and before the press. The text far above
    // loses the focus in between, and nothing of that may scroll the page and move the number from
    // under the finger.
    const { scrollTop } = page.el;
    await (await press(number.control)).leave();
    expect(page.el.scrollTop).toBe(scrollTop);
  });

  test('puts digits in place of those alone that a mouse has marked', async () => {
    const { control } = mount(NumberField, { value: 1250 });
    control.dispatchEvent(new PointerEvent('pointerdown'));
    control.focus();
    // The events come in the order of a real mouse, with the selection made before the click.
    // Positions 3 to 5 of '1,250' are its '50', so the click has to leave this mark alone for 75
    // to give '1,275'.
    control.setSelectionRange(3, 5);
    control.click();
    await userEvent.keyboard('75');
    expect(control.value).toBe('1,275');
  });

  test('puts what is pasted by the menu of a mouse in place of the number, or of the digits that are marked', async () => {
    const { control } = mount(NumberField, { value: 1250 });
    await userEvent.click(control, { button: 'right' });
    await paste('25');
    expect(control.value).toBe('25');
    control.blur();
    control.focus();
    // Marks the 5 of '25'. A right click that finds digits marked keeps the mark, so the 7
    // replaces this one digit and gives '27'.
    control.setSelectionRange(1, 2);
    control.dispatchEvent(new MouseEvent('mousedown', { button: 2 }));
    control.dispatchEvent(new PointerEvent('contextmenu', { pointerType: 'mouse' }));
    await paste('7');
    expect(control.value).toBe('27');
  });

  test('lets a mouse mark a number that a click has marked, and leaves it where it is', async () => {
    const [one, other] = [mount(NumberField, { value: 30 }), mount(NumberField, { value: 12 })];
    const drag = (target: HTMLElement, x: number) =>
      userEvent.dragAndDrop(one.control, target, {
        sourcePosition: { x: 14, y: 23 },
        targetPosition: { x, y: 23 },
        steps: 8,
      });
    await userEvent.click(one.control);
    // The click before has marked the number. Pulling at marked text would make the browser drag
    // it away, but here the mouse has to mark again, so that 25 replaces 30.
    await drag(one.control, 60);
    await userEvent.keyboard('25');
    expect(one.getValue()).toBe(25);
    one.control.select();
    // The same pull ends in the other field. No digit may move there, so both numbers stay.
    await drag(other.control, 16);
    expect([one.getValue(), other.getValue()]).toEqual([25, 12]);
  });

  test('puts what a mouse drops there in place of a number', async () => {
    const copied = mount(Container).el;
    const fields = [mount(NumberField, { value: 30 }), mount(Phone, { value: '3125551234' })];
    // Text from outside the fields may be dropped. It takes the place of the old value instead of
    // going in between its digits, where 30 and 25 would make one longer number.
    for (const [index, text] of ['25', '(312) 555-9999'].entries()) {
      copied.textContent = text;
      getSelection()!.selectAllChildren(copied);
      const { control } = fields[index]!;
      const sourcePosition = { x: 6, y: 6 };
      const targetPosition = { x: 16, y: 12 };
      await userEvent.dragAndDrop(copied, control, { sourcePosition, targetPosition });
      expect(control.value).toBe(text);
    }
  });

  test('writes a point for the comma that a keyboard may have in its place', async () => {
    // With this every number is written as '0,5', as in a language with a decimal comma. Keyboards
    // there may type a comma where the field expects a point.
    vi.spyOn(Number.prototype, 'toLocaleString').mockReturnValue('0,5');
    const fields = [mount(NumberField), mount(Text, { wholeFilter: /^\d*(\.\d*)?$/ })];
    for (const { control } of fields) await userEvent.type(control, '12,5');
    expect(fields.map((each) => [each.getValue(), each.control.value])).toEqual([
      [12.5, '12.5'],
      ['12.5', '12.5'],
    ]);
  });

  test('makes no greater number of a part behind a decimal comma', async () => {
    vi.spyOn(Number.prototype, 'toLocaleString').mockReturnValue('0,5');
    // Neither field has room for a part. Dropping the comma alone would give 12505, ten times the
    // number that was meant.
    const described = mount(DescribedFields, { record: new Note(), fields: [years] });
    const fields = [mount(NumberField, { allowDecimals: false }), described.inputs[0] as Text];
    for (const { control } of fields) await userEvent.type(control, '1250,5');
    expect(fields.map((each) => Number(each.getValue()))).toEqual([1250, 1250]);
  });

  test.each([
    ['1,250.50', 1250.5],
    ['1.250,50', 1250.5],
    ['1,250,000', 1250000],
    ['1.250.000,50', 1250000.5],
    ['12,505', 12.505, 12505],
  ])('sets thousands apart beside a decimal comma: %s', async (typed, expected, inCents = expected) => {
    vi.spyOn(Number.prototype, 'toLocaleString').mockReturnValue('0,5');
    const worth = { name: 'TEXT', label: 'Worth', kind: 'text', isNumber: true } as const;
    // The fields have room for two and for three decimals. '12,505' fits the second as 12.505, but
    // the first can't hold that and reads 12505, which is the third entry of the case. Without a
    // third entry all fields have to agree.
    const described = [2, 3].map((decimals) => {
      const fields = [{ ...worth, whileTyped: new RegExp(`^\\d{0,7}(\\.\\d{0,${decimals}})?$`) }];
      return mount(DescribedFields, { record: new Note(), fields }).inputs[0] as Text;
    });
    const fields = [mount(NumberField), ...described];
    for (const { control } of fields) await userEvent.type(control, typed);
    expect(fields.map((each) => Number(each.getValue()))).toEqual([expected, inCents, expected]);
  });

  test('takes three digits behind the last mark for decimals where a price has as many', async () => {
    vi.spyOn(Number.prototype, 'toLocaleString').mockReturnValue('0,5');
    const price = mount(NumberField, { decimals: 3 });
    // Two different marks leave no doubt: the point sets thousands apart, and the comma begins the
    // decimals, also with three digits behind it.
    await userEvent.type(price.control, '1.250,125');
    expect(price.getValue()).toBe(1250.125);
  });

  test('writes as many decimals as asked once it is left, and holds no more than it shows', async () => {
    const cost = mount(NumberField, { decimals: 3, value: 12.5 });
    expect(cost.control.value).toBe('12.500');
    await userEvent.fill(cost.control, '1250.00049');
    // The value is rounded to three decimals at once, from 1250.00049 to 1250, while the control
    // keeps what is typed until the field is left.
    expect([cost.getValue(), cost.control.value]).toEqual([1250, '1250.00049']);
    cost.blur();
    expect(cost.control.value).toBe('1,250.000');
  });

  test('goes on after the box was emptied by its button', async () => {
    const input = mount(Text, { value: 'old', clearable: true });
    await userEvent.click(input.control);
    // Pressing the button doesn't take the focus from the control, so the keys that follow go on
    // in the same field.
    await userEvent.click(page.getByRole('button', { name: 'Clear' }));
    await userEvent.keyboard('new');
    expect(input.getValue()).toBe('new');
    // This time another field has the focus when the button is tapped. The emptied field takes it
    // but rests, so no phone keyboard opens, and the first key then wakes it: 'newer' goes there
    // and 'Release 12' stays.
    const other = mount(Text, { value: 'Release 12' });
    await userEvent.click(other.control);
    await userEvent.click(page.getByRole('button', { name: 'Clear' }));
    // A phone's keyboard doesn't open.
    expect(typedField()).toBe(null);
    await userEvent.keyboard('newer');
    expect([input.getValue(), other.getValue()]).toEqual(['newer', 'Release 12']);
  });

  test('ends with the keyboard’s own button; whoever has keys goes on there, also after a message', async () => {
    const input = mount(Text);
    const events: string[] = [];
    for (const name of ['focus', 'action', 'blur'] as const) input.on(name, () => void events.push(name));
    await userEvent.type(input.control, 'a{Enter}');
    const message = mount(Panel, { open: true });
    // Enter has left the field at rest, still focused. The panel takes the focus when it opens,
    // and hiding it has to give the focus back without ending the rest.
    message.hide();
    // A phone's keyboard is closed.
    expect([document.activeElement, typedField()]).toEqual([input.control, null]);
    // splice(0) empties the list as it reads it, so the later check sees only what came after the
    // message: one more 'focus', as the b wakes the field.
    expect(events.splice(0)).toEqual(['focus', 'action', 'blur']);
    await userEvent.keyboard('b');
    expect([input.getValue(), typedField()]).toEqual(['ab', input.control]);
    expect(events).toEqual(['focus']);
  });

  test('leaves a message open that the keyboard’s own button brought', async () => {
    const input = mount(Text);
    let isClosed = false;
    input.on('action', () => void alert({ message: 'Wrong' }).then(() => (isClosed = true)));
    // The same press of Enter that brings the message must not also confirm it. It is closed by
    // the next one.
    await userEvent.type(input.control, 'a{Enter}');
    expect(isClosed).toBe(false);
    await userEvent.keyboard('{Enter}');
    await expect.poll(() => isClosed).toBe(true);
  });
});

describe('validation', () => {
  const required = (errorName: string) => ({ required: true, errorName });
  const fine = { valid: true, required: [], errors: [] };
  // Each case makes its field in a function, so that it is mounted within its own test and not
  // while the table is built.
  test.each<[string, () => Input, object]>([
    ['names what is missing', () => mount(Text, required('Title')), { required: ['Title'], errors: [] }],
    [
      'asks for more than blanks',
      () => mount(TextArea, { ...required('Text'), value: ' \n' }),
      { required: ['Text'] },
    ],
    [
      'says so without a name',
      () => mount(Text, required('')),
      { required: [], errors: ['This field is required'] },
    ],
    ['knows mail addresses', () => mount(Email, { value: 'ida@mill' }), { required: [], valid: false }],
    ['passes the right ones', () => mount(Email, { value: 'ida.marlowe@mill.example' }), fine],
    ['knows limits', () => mount(NumberField, { value: 12, maxValue: 10 }), { errors: ['Enter 10 or less'] }],
    ['takes 0 for a number', () => mount(NumberField, { ...required('Qty'), value: 0 }), fine],
    ['names a radio panel', () => mount(Radio, required('Help')), { required: ['Help'], errors: [] }],
    ['leaves what is optional', () => mount(Select), fine],
  ])('%s', (_name, make, expected) => {
    // toMatchObject() compares only what a case names, so a case can leave out the parts that it
    // is not about.
    expect(make().validate()).toMatchObject(expected);
  });

  test('shows at the field until it changes', async () => {
    const input = mount(Text, { required: true, placeholder: 'City' });
    input.validate();
    await expect.element(page.getByRole('alert')).toHaveTextContent('This field is required');
    await userEvent.type(page.getByRole('textbox', { name: 'City' }), 'R');
    // The element of the message stays in the field and is only hidden, so it is looked for
    // without `hidden`.
    expect(input.el.querySelector('[role=alert]:not([hidden])')).toBeNull();
  });

  test('asks no more for what has become optional', () => {
    const input = mount(Text, { required: true });
    input.validate();
    // Nobody validates again here: the change of the setting has to take the message away by
    // itself.
    input.setRequired(false);
    expect(input.el.querySelector('[role=alert]:not([hidden])')).toBeNull();
  });
});

describe('a default', () => {
  test('is taken without a value, and gone back to', async () => {
    // Without a value the box starts with its default, true. The click makes it false, and going
    // back to the default tells of it once.
    const box = mount(Checkbox, { label: 'Active', defaultValue: true });
    const resets: unknown[] = [];
    box.on('reset_to_default', (_box, value) => void resets.push(value));
    await userEvent.click(page.getByText('Active'));
    expect(box.getValue()).toBe(false);
    box.resetToDefault();
    expect([box.getValue(), box.control.checked, resets]).toEqual([true, true, [true]]);
  });

  test('leaves 0 and "No" as they are', () => {
    // 0 and false are values like others. A check for anything falsy would put 5 and true in their
    // place.
    const no = { options: [{ text: 'No', value: false }], value: false, defaultValue: true };
    const inputs = [mount(NumberField, { value: 0, defaultValue: 5 }), mount(Radio, no)];
    expect(inputs.map((each) => each.getValue())).toEqual([0, false]);
  });

  test('never changes a record that is only shown', () => {
    const note = new Note({});
    // The field is bound to a record, and the record's empty text counts as its value. Taking 'X'
    // would write to the record and mark it as changed although it was only shown.
    mount(Text, { value: field(() => note, 'TEXT'), defaultValue: 'X' });
    expect([note.TEXT, note.isDirty]).toEqual(['', false]);
  });
});

describe('a select', () => {
  const states = [
    { name: 'Georgia', code: 'GA' },
    { name: 'Iowa', code: 'IA' },
  ];
  const fields = { displayField: 'name', valueField: 'code', placeholder: 'Select State' };

  test('keeps a value that comes before the list, and shows it then', async () => {
    const note = new Note({ STATE: 'IA' });
    const store = new Store();
    const select = mount(Select, { ...fields, store, value: field(() => note, 'STATE') });
    // Without the list there is no name to show for 'IA', so the control is empty. The record must
    // keep its code all the same, here and when the list is emptied again below.
    expect([select.control.value, note.STATE]).toEqual(['', 'IA']);
    store.loadData(states);
    await expect.poll(() => select.control.value).toBe('Iowa');
    store.loadData([]);
    await expect.poll(() => select.control.value).toBe('');
    expect(note.STATE).toBe('IA');
  });

  test('is chosen from by finger and by keyboard', async () => {
    const select = mount(Select, { ...fields, store: new Store({ data: states }) });
    const changes: unknown[] = [];
    select.on('value_changed', (_select, value) => void changes.push(value));
    await userEvent.click(page.getByRole('combobox'));
    await userEvent.click(page.getByRole('dialog').getByText('Iowa'));
    await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
    // The control shows the name, while the value and its event have the code. The choice is told
    // once.
    expect([select.control.value, changes]).toEqual(['Iowa', ['IA']]);
    select.focus();
    await userEvent.keyboard('{Enter}');
    await expect.element(page.getByRole('option', { name: 'Iowa' })).toBeVisible();
    await userEvent.keyboard('{ArrowUp}{ArrowUp}{Enter}');
    expect(changes).toEqual(['IA', 'GA']);
  });

  test('lets whoever fills in a form go on to the next field, and is emptied by Delete', async () => {
    const select = mount(Select, {
      ...fields,
      store: new Store({ data: states }),
      value: 'IA',
      clearable: true,
    });
    const next = mount(Text);
    select.focus();
    // The P goes to the next field and not to the list of states. On the way back Delete works on
    // the closed select.
    await userEvent.keyboard('{Tab}P 4711');
    expect([select.getValue(), next.getValue()]).toEqual(['IA', 'P 4711']);
    await userEvent.keyboard('{Shift>}{Tab}{/Shift}{Delete}');
    expect(select.getValue()).toBeNull();
    // Also out of the open list.
    for (const [letter, text] of [
      ['g', 'Gears'],
      ['', 'Belts'],
    ]) {
      await userEvent.click(select.control);
      await userEvent.keyboard(`${letter}{Tab}${text}`);
      // The letter g chooses Georgia in the open list, and Tab closes it with that choice. Without
      // a letter the choice stays. Tab also marks what the next field holds, so each text replaces
      // the one before.
      expect([select.getValue(), next.getValue()]).toEqual(['GA', text]);
    }
  });

  test.each([
    ['', '.box'],
    ['’s label', '.label'],
  ])(
    'leaves what is typed after a click on another field%s to that one, though its list was open',
    async (_, part) => {
      const select = mount(Select, { ...fields, store: new Store({ data: states }), value: 'IA' });
      const next = mount(Text, { label: 'Subject' });
      await userEvent.click(select.control);
      // Behind the mask, as soon as the list has come.
      await expect
        .poll(async () => {
          await userEvent.click(next.el.querySelector(part)!, { force: true });
          return page.getByRole('dialog').query();
        })
        .toBeNull();
      // The text begins with a G on purpose: if the select still had the keyboard, that letter
      // would change Iowa to Georgia.
      await userEvent.keyboard('Gears');
      expect([select.getValue(), next.getValue()]).toEqual(['IA', 'Gears']);
    },
  );

  test('is chosen from by letters, as every browser’s own, also before its list has come', async () => {
    const places = ['New Mexico', 'New York', 'Australia', 'United States'];
    const names = ['01 - January', '04 - April', '10 - October', ...places, '2028', 'Visa'];
    let answer = () => {};
    const load = () =>
      new Promise<Loaded>(
        (done) => (answer = () => done({ success: true, rows: names.map((name) => ({ name, code: name })) })),
      );
    // This source answers only when the test calls answer(), so that keys can come before the
    // list. load() puts the real function there, hence the wait for isLoading: called earlier,
    // answer() would do nothing.
    const store = new Store({ source: { load }, autoLoad: true });
    const select = mount(Select, { ...fields, store: new ChainedStore({ of: store }) });
    await expect.poll(() => store.isLoading).toBe(true);
    // On a busy machine the keys of a real keyboard come with pauses, after which another word begins.
    const press = (keys: string, on: Element) => {
      for (const key of keys)
        on.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }));
    };
    const type = async (keys: string) => {
      // Waits out the pause after which another word begins. Without it the keys of one call would
      // be added to those of the call before.
      await new Promise((later) => setTimeout(later, 1050));
      select.focus();
      press(keys, select.control);
      return select.getValue();
    };
    // There is no list yet to find the v in. The letter has to be remembered and chosen from once
    // the rows have come, and until then validation holds the field back.
    await type('v');
    // Whoever saves by now would go without it.
    expect(select.validate().errors).toEqual([expect.stringContaining('still being looked up')]);
    answer();
    await expect.poll(() => select.getValue()).toBe('Visa');
    expect(select.validate().valid).toBe(true);
    // 'new' alone fits New Mexico first; the blank and the y belong to the same word and lead on
    // to New York. A letter that is repeated, as in 'nn', goes through the names that begin with
    // it instead.
    expect(await type('new y')).toBe('New York');
    expect(await type('nn')).toBe('New York');
    // A number is found without its leading zero, so 4 is April and 1 is January, not October.
    // Further down, 28 finds 2028 by its end, 'apr' finds the word behind a number, and x finds
    // nothing and leaves the choice as it is.
    expect(await type('4')).toBe('04 - April');
    expect(await type('1')).toBe('01 - January');
    expect(await type('28')).toBe('2028');
    expect(await type('apr')).toBe('04 - April');
    expect(await type('x')).toBe('04 - April');
    expect(await type('USA')).toBe('United States');
    // No keys: this only waits and focuses, so that 'oct' doesn't go on from 'USA'.
    await type('');
    await userEvent.keyboard('{Enter}');
    // With the list open the focus may be elsewhere than in the select's control, so the keys go
    // to whatever has it.
    press('oct', document.activeElement!);
    await userEvent.keyboard('{Enter}');
    expect(select.getValue()).toBe('10 - October');
    await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
    expect(document.activeElement).toBe(select.control);
  });
});

describe('a field set', () => {
  // Builds a set with a text, a checkbox and another set within it. settle() lets the values of
  // the inputs travel up, the inner set's first becoming a part of the outer one's, so that a test
  // starts with a whole value.
  const make = (given = {}) => {
    const set = mount(FieldSet, { name: 'SET', ...given });
    set.add(Text, { name: 'NAME', required: true, errorName: 'Name' });
    set.add(Checkbox, { name: 'ACTIVE', label: 'Active' });
    const inner = set.add(FieldSet, { name: 'ZIP' });
    inner.add(Text, { name: 'PLUS', required: true, errorName: 'Plus' });
    settle();
    return { set, inner };
  };
  const itemOf = (set: Container, name: string) => set.getRef(name) as Input;

  test('holds what its inputs hold, and tells of a whole load once', () => {
    const { set, inner } = make();
    expect(set.getValue()).toEqual({ NAME: '', ACTIVE: false, ZIP: { PLUS: '' } });
    const changes: unknown[] = [];
    set.on('value_changed', (_set, value) => void changes.push(value));
    // ACTIVE isn't named, so it keeps its false. The set adds it to the new value, hands each
    // input its part, and then hears the same values back from them. As they equal what it holds,
    // there is one event with the whole value and not one for each input.
    set.setValue({ NAME: 'Ida', ZIP: { PLUS: '1234' } });
    settle();
    const whole = { NAME: 'Ida', ACTIVE: false, ZIP: { PLUS: '1234' } };
    expect([itemOf(inner, 'PLUS').getValue(), changes]).toEqual(['1234', [whole]]);
    itemOf(set, 'ACTIVE').setValue(true);
    settle();
    expect(set.getValue()).toEqual({ ...whole, ACTIVE: true });
  });

  test('reports what is missing once, however deep', () => {
    // What the inner set misses stands in the same flat list as the rest, and the inner set itself
    // adds no entry.
    expect(make().set.validate()).toMatchObject({ valid: false, required: ['Name', 'Plus'], errors: [] });
  });

  test('keeps what was typed when inputs come and go', () => {
    const { set, inner } = make();
    itemOf(set, 'NAME').setValue('Ida');
    set.add(Text, { name: 'MORE' });
    // Ending the inner set takes ZIP out of the value altogether, instead of leaving its last
    // content behind. NAME keeps what was set before the inputs changed.
    inner.end();
    settle();
    expect(set.getValue()).toEqual({ NAME: 'Ida', ACTIVE: false, MORE: '' });
  });

  test('gives its inputs their defaults and states', () => {
    const { set } = make();
    // No input is called LATE yet. The set keeps the default and gives it to that input when it is
    // added below.
    set.setDefaultValue({ ACTIVE: true, LATE: 'soon' });
    set.resetToDefault();
    set.setDisabled(true);
    // Set after the return to the defaults, so it shows that adding LATE gives a default to the
    // new input alone: ACTIVE must not go back to true.
    itemOf(set, 'ACTIVE').setValue(false);
    const late = set.add(Text, { name: 'LATE' });
    settle();
    expect(set.getValue()).toMatchObject({ ACTIVE: false, LATE: 'soon' });
    expect([itemOf(set, 'NAME').getDisabled(), late.getDisabled()]).toEqual([true, true]);
  });
});

describe('radio buttons', () => {
  const options = [
    { text: 'Yes', value: 'Y' },
    { text: 'No', value: 'N' },
  ];

  test('of two panels leave each other alone', async () => {
    // Both panels have the same options. If their buttons shared one group in the browser,
    // choosing Yes in the first would uncheck the No of the second.
    const [first, second] = [1, 2].map(() => mount(Radio, { options, defaultValue: 'N' }));
    await userEvent.click(page.getByRole('radio', { name: 'Yes' }).first());
    expect([first!.getValue(), second!.getValue()]).toEqual(['Y', 'N']);
    // 'X' is none of the options, so no button of this panel stays checked. The other panel keeps
    // its one.
    first!.setValue('X');
    settle();
    expect(first!.el.querySelectorAll(':checked')).toHaveLength(0);
    expect(second!.el.querySelectorAll(':checked')).toHaveLength(1);
  });

  test('are taken back by finger and by keyboard where none may be chosen', async () => {
    const panel = mount(Radio, { options, clearable: true });
    const values: unknown[] = [];
    panel.on('value_changed', (_panel, value) => void values.push(value));
    for (let times = 0; times < 2; times++) await userEvent.click(page.getByRole('radio', { name: 'Yes' }));
    // The two clicks give Y and null. Then Space takes Y again, the arrow goes on to N, and Space
    // on the chosen N takes it back to null.
    await userEvent.keyboard('[Space][ArrowDown][Space]');
    expect(values).toEqual(['Y', null, 'Y', 'N', null]);
  });

  test('exclude each other across the containers of a field set', async () => {
    const sets = [1, 2].map(() => mount(FieldSet));
    // The first two buttons belong to one set, though one of them is in a container within it; the
    // third has the same group name in another set. Clicked in the order other, a, b, the last
    // click takes the choice from a alone.
    const [a, b, other] = [sets[0]!, sets[0]!.add(Container), sets[1]!].map((set) =>
      set.add(RadioButton, { radioGroup: 'DAY', label: 'Day' }),
    );
    for (const each of [other!, a!, b!]) await userEvent.click(each.el);
    expect([a, b, other].map((each) => each!.getValue())).toEqual([false, true, true]);
  });
});

// Finishes what a test has left waiting, so that it doesn't run in the middle of the next one.
afterEach(() => settle());
