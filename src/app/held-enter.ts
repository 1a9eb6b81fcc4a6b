/** Whoever holds Enter down means what had the keyboard when they pressed it, not what has come since, and only once. */
function refuse(event: KeyboardEvent) {
  if (!event.repeat || event.key !== 'Enter' || event.target instanceof HTMLTextAreaElement) return;
  event.preventDefault();
  event.stopImmediatePropagation();
}

document.addEventListener('keydown', refuse, { capture: true });
