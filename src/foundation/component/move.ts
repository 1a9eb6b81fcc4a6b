/** Puts an element before another, or last. One that is on the page keeps its keyboard and scrolled places. */
export function move(el: Element, into: Element, before: Element | null) {
  if (el.parentNode === into && el.nextSibling === before) return;
  if (el.isConnected && into.isConnected && 'moveBefore' in into) into.moveBefore(el, before);
  else into.insertBefore(el, before);
}
