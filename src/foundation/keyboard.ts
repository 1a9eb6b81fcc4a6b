const otherInputs = 'button, checkbox, color, file, hidden, image, radio, range, reset, submit'.split(', ');

/** The field that the on-screen keyboard types into. */
export function typedField(): HTMLElement | null {
  const field = document.activeElement;
  if ((field as HTMLElement | null)?.inputMode === 'none') return null;
  if (field instanceof HTMLInputElement) return otherInputs.includes(field.type) ? null : field;
  if (field instanceof HTMLTextAreaElement) return field;
  return field instanceof HTMLElement && field.isContentEditable ? field : null;
}
