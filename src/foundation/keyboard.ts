const otherInputs = 'button, checkbox, color, file, hidden, image, radio, range, reset, submit'.split(', ');

/** A key that writes something, a blank too, and isn't part of a shortcut. */
export const isWriting = ({ key, ctrlKey, altKey, metaKey }: KeyboardEvent) =>
  key.length === 1 && !ctrlKey && !altKey && !metaKey;

/** The field that the on-screen keyboard types into. */
export function typedField(): HTMLElement | null {
  const field = document.activeElement;
  if ((field as HTMLElement | null)?.inputMode === 'none') return null;
  if (field instanceof HTMLInputElement) return otherInputs.includes(field.type) ? null : field;
  if (field instanceof HTMLTextAreaElement) return field;
  return field instanceof HTMLElement && field.isContentEditable ? field : null;
}

const marks = /[^\p{L}\p{N}]/gu;

/** Behind the letters and digits, and the point, that the cursor stood behind, however the text reads by now. */
function movedCursor(before: string, at: number, text: string): number {
  if (text.length === before.length) return at;
  const typed = before.slice(0, at);
  let left = typed.replace(marks, '').length;
  let next = 0;
  for (; next < text.length && left > 0; next++) if (text[next]!.replace(marks, '')) left--;
  return typed.endsWith('.') && text[next] === '.' ? next + 1 : next;
}

/**
 * Where somebody is in a text. Answers how to put the cursor there again if they are still in it, also where it reads
 * otherwise by then: what it has been filled up with, as in "12.00", makes room for what is typed next.
 */
export function keepCursor(): () => void {
  const field = typedField() as HTMLInputElement | null;
  if (!field) return () => {};
  const { value, selectionStart, selectionEnd } = field;
  return () => {
    // What is selected by now is to be replaced.
    if (field !== document.activeElement || field.selectionStart !== field.selectionEnd) return;
    const text = field.value;
    const end = selectionEnd === value.length ? text.length : movedCursor(value, selectionEnd!, text);
    field.setSelectionRange(movedCursor(value, selectionStart!, text), end);
  };
}
