/** What had the keyboard on each page when it was left. */
const places = new WeakMap<Element, HTMLElement>();

const typing = 'input, textarea, select, [contenteditable]';

export function rememberKeyboard(page: Element) {
  const { activeElement } = document;
  if (activeElement instanceof HTMLElement && page.contains(activeElement)) places.set(page, activeElement);
}

/**
 * Gives the keyboard to a page that has come, unless something that is still seen has it: to what had it there
 * before, else to the page itself. The bar above only led here, unless somebody has gone on there while the page came. A
 * field doesn't get it: it would open the keyboard of a phone. A message is read first.
 */
export function keepKeyboard(page: HTMLElement, led: Element | null) {
  // After the bindings, which may take away the button that led here.
  queueMicrotask(() => {
    const { activeElement, body } = document;
    const message = activeElement?.closest('dialog:modal');
    if (message && !message.contains(page))
      return message.addEventListener('close', () => keepKeyboard(page, led), { once: true });
    const hasLed = activeElement === led && activeElement?.closest('.titlebar');
    const isElsewhere = activeElement !== body && !hasLed;
    if ((isElsewhere && activeElement?.checkVisibility()) || !page.checkVisibility()) return;
    const before = places.get(page);
    const isThere = before && page.contains(before) && before.checkVisibility() && !before.matches(typing);
    if (!isThere && !page.hasAttribute('tabindex')) page.tabIndex = -1;
    (isThere ? before : page).focus({ preventScroll: true });
  });
}
