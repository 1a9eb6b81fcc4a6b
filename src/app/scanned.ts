import { typedField } from '../foundation/keyboard';

/** Nobody types so many characters with so few milliseconds between them and Enter. */
const LEAST = 3;
const PAUSE = 50;

let length = 0;
let at = 0;

/**
 * Some scanners are keyboards to the device. Where no field has the keyboard, their Enter would press a button, such as
 * the one that adds the product before once more.
 */
function refuse({ key, timeStamp }: KeyboardEvent) {
  if (timeStamp - at > PAUSE || typedField()) length = 0;
  at = timeStamp;
  // A browser that fills in a form presses keys without a name.
  if (key?.length === 1) length++;
  return key === 'Enter' && length >= LEAST;
}

document.addEventListener('keydown', (event) => refuse(event) && event.preventDefault(), { capture: true });
