import type { Component } from '../../foundation/component';

/** Acts on a tap or a key in any of these. Whoever only passes them with the tab key means nothing by it. */
export function whenUsed(parts: readonly Component[], act: () => void) {
  const use = (event: Event) => {
    if (!(event instanceof KeyboardEvent && ['Tab', 'Shift'].includes(event.key))) act();
  };
  for (const { el } of parts) {
    el.addEventListener('click', use);
    // A select keeps the letters by which somebody chooses to itself.
    el.addEventListener('keydown', use, { capture: true });
  }
}
