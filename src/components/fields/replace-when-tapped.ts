import type { Field } from './field';

const marksAll = ({ control }: Field) => control.select();

/**
 * What is typed takes the place of what is there, after a tap or Enter as after the Tab key, or of what a mouse has
 * marked. Whoever has tapped or typed there already puts the cursor where they want it.
 */
export function replaceWhenTapped(field: Field, mark = marksAll) {
  const { control } = field;
  let isNew = true;
  let isFirstTap = false;
  // Another window leaves it the cursor.
  field.listen(control, 'blur', () => void (isNew ||= document.activeElement !== control));
  // Undoing brings the older text back, also from another field.
  const renew = ({ inputType }: InputEvent) =>
    void (isNew = ['historyUndo', 'historyRedo'].includes(inputType));
  field.listen(control, 'input', renew);
  // The number that it left is marked: a click there doesn't mean to go on behind it.
  control.addEventListener('scanned', () => void (isNew = true));
  field.listen(control, 'pointerdown', ({ pointerType, button, shiftKey }) => {
    if (pointerType !== 'mouse' || button || shiftKey) return;
    // What is marked isn't what a mouse marks now: it would take that along, also into the next line's number. Without
    // the cursor of another field, the page would scroll back to that one.
    const marked = getSelection();
    if (marked?.anchorNode === control.parentNode) marked.removeAllRanges();
    // In Firefox, a field's own marks stand apart.
    control.setSelectionRange(0, 0);
  });
  const come = ({ detail }: MouseEvent) => {
    if (detail < 2) [isFirstTap, isNew] = [isNew, false];
    // A double click marks a single word.
    if (isFirstTap && (detail > 1 || control.selectionStart === control.selectionEnd)) mark(field);
  };
  // Until then the browser puts the cursor where the finger is.
  field.listen(control, 'click', come);
  // Whoever pastes by a mouse's other button hasn't clicked. A finger that is held down marks by itself.
  field.listen(control, 'contextmenu', (event) => void (event.pointerType === 'touch' || come(event)));
  const typedOn = (isText: boolean) => void (field.isResting && isText && mark(field));
  // Before the field wakes.
  field.listen(control, 'keydown', ({ key }) => typedOn(key?.length === 1), { capture: true });
  // A text that a mouse drops would stand between the digits, and some scanners bring one without keys.
  const hear = ({ data, inputType }: InputEvent) =>
    inputType === 'insertFromDrop' ? mark(field) : typedOn(!!data);
  field.listen(control, 'beforeinput', hear, { capture: true });
}
