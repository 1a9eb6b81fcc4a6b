import { typedField } from '../foundation/keyboard';

let isPressed = false;

/**
 * Whoever has removed a line and wants it back means that line. The browser would take back what they typed before, in a
 * field that they have left: another quantity would be saved.
 */
function refuse(event: KeyboardEvent) {
  const isUndo = (event.ctrlKey || event.metaKey) && event.key?.toLowerCase() === 'z';
  if (isUndo && isPressed && !typedField()) event.preventDefault();
}

document.addEventListener('input', () => (isPressed = false), { capture: true });
document.addEventListener('click', ({ target }) => (isPressed = !!(target as Element).closest('button')), {
  capture: true,
});
document.addEventListener('keydown', refuse, { capture: true });
