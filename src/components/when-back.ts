import type { Component } from '../foundation/component';

/** Calls back whenever people come back to a component that they have seen, or to the device that shows it. */
export function whenBack(component: Component, back: () => unknown) {
  let isFirst = true;
  component.onSeen((isNew) => {
    if (isNew && !isFirst) back();
    isFirst = false;
  });
  const wake = () => void (!document.hidden && component.isShown && back());
  document.addEventListener('visibilitychange', wake);
  component.keep(() => document.removeEventListener('visibilitychange', wake));
}
