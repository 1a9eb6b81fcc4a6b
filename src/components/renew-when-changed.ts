import { changes, type Shown } from '../data/changes';
import type { Component } from '../foundation/component';

/**
 * Calls `renew` when something was changed that the component shows: at once while somebody sees it, otherwise when
 * they see it next. Lists and cards do that by themselves.
 */
export function renewWhenChanged(
  component: Component,
  shown: () => Shown | null | undefined,
  renew: () => unknown,
) {
  let isDue = false;
  let isRenewing = false;
  const take = async () => {
    // What is on its way may not know of this change.
    isDue = isRenewing || !component.isStaying;
    if (isDue) return;
    isRenewing = true;
    try {
      await renew();
    } finally {
      isRenewing = false;
    }
    if (isDue && !component.isEnded) await take();
  };
  component.keep(changes.follow(shown, take));
  component.onSeen(() => void (isDue && take()));
}
