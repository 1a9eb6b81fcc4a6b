import { searchTextOf } from '../components/barcode';
import { typedField } from '../foundation/keyboard';

/** Nobody types so many characters with so few milliseconds for each. */
const LEAST = 3;
const PACE = 50;
/** Shorter ones may be a number after all, typed while the page was busy. */
const LEAST_AS_NUMBER = 6;
/** The air may hold up some keys of a scanner, but not as long as people need for the next code. */
const PAUSE = 300;

let text = '';
let begun = 0;
let at = 0;
/** What the field had before the text. */
let before = '';

function write(field: HTMLInputElement, value: string) {
  field.value = value;
  field.dispatchEvent(new InputEvent('input', { bubbles: true }));
}

/**
 * Some scanners are keyboards to the device. Where no field has the keyboard, their Enter would press a button, such as
 * the one that adds the product before once more. What is looked for takes the place of the code before, and a quantity
 * or price stays as it is.
 */
function hear(event: KeyboardEvent) {
  const { key, timeStamp } = event;
  const pause = timeStamp - at;
  at = timeStamp;
  if (pause > PAUSE) text = '';
  // A blank in a code would press a button, too.
  if (key === ' ' && text && pause < PACE && !typedField()) event.preventDefault();
  // A browser that fills in a form presses keys without a name.
  if (key?.length === 1) {
    if (!text) [begun, before] = [timeStamp, (document.activeElement as HTMLInputElement).value];
    text += key;
  }
  if (key !== 'Enter' && key !== 'Tab') return;
  const code = text;
  text = '';
  if (code.length < LEAST || timeStamp - begun > PACE * code.length) return;
  const field = typedField() as HTMLInputElement | null;
  if (!field) {
    if (key === 'Enter') event.preventDefault();
  } else if (field.inputMode === 'search') {
    write(field, searchTextOf(code) ?? code);
  } else if (field.inputMode === 'decimal' && code.length >= LEAST_AS_NUMBER) {
    event.preventDefault();
    event.stopImmediatePropagation();
    write(field, before);
  }
}

document.addEventListener('keydown', hear, { capture: true });
