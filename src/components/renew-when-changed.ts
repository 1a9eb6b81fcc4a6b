import { changes, type Shown } from '../data/changes';
import type { Component } from '../foundation/component';
import { Deferred } from '../foundation/deferred';
import { since } from '../foundation/since';

/**
 * Calls `renew` when something was changed that the component shows: at once while somebody sees it, otherwise when
 * they see it next. Lists and cards do that by themselves.
 *
 * `renewUnasked` is called when people come back to what nobody here has changed: others may have, and a list beside it
 * is loaded again then, too. Its failures go untold.
 */
export function renewWhenChanged(
  component: Component,
  shown: () => Shown | null | undefined,
  renew: () => unknown,
  renewUnasked?: () => unknown,
) {
  let isDue = false;
  let isRenewing = false;
  let isNewSince = Date.now();
  const soon = component.keep(new Deferred());
  const take = async (renewNow = renew) => {
    // What is on its way may not know of this change.
    isDue = isRenewing || !component.isStaying;
    if (isDue) return;
    isRenewing = true;
    isNewSince = Date.now();
    try {
      await renewNow();
    } finally {
      isRenewing = false;
    }
    if (isDue && !component.isEnded) await take();
  };
  // Whoever comes back from a change of their own is there about when that is told.
  const takeUnasked = () => void (component.isStaying && since(isNewSince) > 1000 && take(renewUnasked));
  component.keep(changes.follow(shown, () => take()));
  component.onSeen((isNew) => {
    if (isDue) void take();
    else if (isNew && renewUnasked) soon.run(takeUnasked, 100);
  });
}
