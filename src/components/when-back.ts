import type { Component } from '../foundation/component';

/** Calls back once a component is seen, and whenever people come back to it, or to the device that shows it. */
export function whenBack(component: Component, back: () => unknown) {
  component.onSeen((isNew) => void (isNew && back()));
  const wake = () => {
    if (document.hidden || !component.isShown) return;
    // What somebody is asked about stays as they have seen it until they have answered.
    const question = document.querySelector('.message-box[open]');
    if (question) question.addEventListener('close', wake, { once: true });
    else back();
  };
  document.addEventListener('visibilitychange', wake);
  component.keep(() => document.removeEventListener('visibilitychange', wake));
}
