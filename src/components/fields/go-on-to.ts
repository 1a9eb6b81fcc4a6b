/** To the field that a mouse points to: what is typed next would end up in the one whose list was open. */
export function goOnTo({ clientX, clientY }: MouseEvent) {
  const box = document.elementFromPoint(clientX, clientY)?.closest('.box');
  const field = box?.querySelector<HTMLElement>('input, textarea');
  field?.focus();
  if (field?.matches(':read-write')) field.click();
}
