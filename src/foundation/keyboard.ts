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
