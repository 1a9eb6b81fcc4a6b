/** To the field that a mouse points to: what is typed next would end up in the one whose list was open. */
export function goOnTo({ clientX, clientY }: MouseEvent) {
  const there = document.elementFromPoint(clientX, clientY)?.closest('.field');
  const field = there?.querySelector<HTMLElement>('.box > :is(input, textarea)');
  field?.focus();
  if (field?.matches(':read-write')) field.click();
}
