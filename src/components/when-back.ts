import type { Component } from '../foundation/component';

/** Calls back once a component is seen, and whenever people come back to it, or to the device that shows it. */
export function whenBack(component: Component, back: () => unknown) {
  component.onSeen((isNew) => void (isNew && back()));
  const wake = () => void (!document.hidden && component.isShown && back());
  document.addEventListener('visibilitychange', wake);
  component.keep(() => document.removeEventListener('visibilitychange', wake));
}
