import { searchTextOf } from '../components/barcode';
import { typedField } from '../foundation/keyboard';
import { QuickKeys } from '../foundation/quick-keys';

const LEAST = 3;
/** Fewer that come at once could be a quantity that somebody has dictated. */
const LEAST_WHOLE = 6;
/** Milliseconds in which nobody presses a key of their own after a code. */
const AT_ONCE = 100;

const keys = new QuickKeys();
/** What the field had before the text. */
let before = '';
/** The last code that a text took; it may have blanks, as words do. */
let last: string | null = null;
/** When the last code ended. */
let endedAt = -AT_ONCE;
/** It ended with Tab: an Enter behind that is for the field that has the keyboard by then. */
let goesOn = false;

/** Some fields leave out marks, or write capitals. */
const plain = (text: string) => text.replace(/[^\p{L}\p{N}]/gu, '').toLowerCase();

/** A number such as that of somebody's order: one word with a figure in it. */
const isCode = (text: string) => /^\S*\d\S*$/.test(text);

function write(field: HTMLInputElement, value: string) {
  if (field.readOnly) return;
  field.value = value;
  field.dispatchEvent(new InputEvent('input', { bubbles: true }));
}

/** Rows open by keys of their own accord. */
function pressNothing(event: KeyboardEvent) {
  event.preventDefault();
  event.stopPropagation();
}

/**
 * Some scanners are keyboards to the device. Where no field has the keyboard, their Enter would press a button, such
 * as the one that adds the product before once more, and so would a blank; their Tab would choose from an open list.
 * A code takes the place of the one before, and what is looked for that of any text. A choice, quantity or price
 * stays as it is, and so does a number that has no room for the whole code: its beginning would be another one.
 */
function hear(event: KeyboardEvent) {
  const { key, repeat, timeStamp } = event;
  const isEnd = key === 'Enter' || key === 'Tab';
  // People hold a key to scroll, or for many zeros. A browser that fills in a form presses keys without a name.
  if (repeat || (!isEnd && key?.length !== 1)) return;
  if (keys.hear(event)) before = (document.activeElement as HTMLInputElement).value;
  const { text, isQuick } = keys;
  const field = typedField() as HTMLInputElement | null;
  if (key === ' ' && text.length > 1 && isQuick && !field) pressNothing(event);
  if (!isEnd) return;
  keys.end();
  // Some scanners end a code with two Enters. Others go on to the quantity with Tab, and add the product with Enter:
  // elsewhere that would send a form by its button, open a list, or begin a line.
  const isMeant = goesOn && field?.matches('input:read-write');
  if (!text && timeStamp - endedAt < AT_ONCE && !isMeant) pressNothing(event);
  if (text.length < LEAST || !isQuick) return;
  endedAt = timeStamp;
  goesOn = key === 'Tab';
  if (!field) {
    pressNothing(event);
  } else if (field.inputMode === 'search' || 'code' in field.dataset) {
    write(field, searchTextOf(text) ?? text);
    // Behind it stands the device's own scanner, or what the search before has found: Enter would choose that.
    if (key === 'Tab') event.preventDefault();
  } else if (
    field.readOnly ||
    field.inputMode === 'decimal' ||
    (field.maxLength > 0 && !plain(field.value).includes(plain(text)))
  ) {
    event.preventDefault();
    event.stopImmediatePropagation();
    // The Enter would add the product before.
    goesOn = false;
    write(field, before);
    // As after the Tab key, what is typed next takes its place.
    field.select();
    field.dispatchEvent(new Event('scanned'));
  } else if (field.type === 'text' && !('keeps' in field.dataset)) {
    const isReplaced = isCode(before) || before === last;
    last = text;
    if (!isReplaced) return;
    field.select();
    // Some fields take only letters and digits.
    for (const data of text)
      if (field.dispatchEvent(new InputEvent('beforeinput', { data, cancelable: true })))
        document.execCommand('insertText', false, data);
  }
}

/** The scanners of handheld devices hand a code over whole. So do phones' keyboards with words. */
function hearWhole({ inputType, data, target, timeStamp }: InputEvent) {
  if (inputType !== 'insertText' || !data || data.length < LEAST_WHOLE || !/\d/.test(data)) return;
  before = (target as HTMLInputElement).value;
  keys.take(data, timeStamp);
}

document.addEventListener('keydown', hear, { capture: true });
document.addEventListener('beforeinput', hearWhole, { capture: true });
