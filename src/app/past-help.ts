/**
 * Whoever has filled in a field needs no help with it, unless it says what is wrong: what they type after Tab, such as a
 * quantity, is for the next one.
 */
function passHelp({ key, target }: KeyboardEvent) {
  if (key !== 'Tab' || !(target instanceof HTMLInputElement)) return;
  for (const help of target.parentElement!.querySelectorAll<HTMLElement>('.help, .info'))
    help.tabIndex = target.value && !target.hasAttribute('aria-describedby') ? -1 : 0;
}

document.addEventListener('keydown', passHelp, { capture: true });

export {};
