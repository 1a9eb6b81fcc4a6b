import type { Store } from '../data/store';
import type { Component } from '../foundation/component';

/** Reads lists again that have been read before whenever people come back to them: others work on them, too. */
export function renewWhenSeen(component: Component, lists: () => readonly (Store<any> | null)[]) {
  component.onSeen((isNew) => {
    // What is on its way for the second time was asked for before they came back.
    for (const each of isNew ? lists() : [])
      if (each && (each.hasLoaded || !each.isAwaited)) void each.renew();
  });
}
