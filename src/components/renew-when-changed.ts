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
  const take = () => {
    isDue = !component.isStaying;
    if (!isDue) void renew();
  };
  component.keep(changes.follow(shown, take));
  component.onSeen(() => isDue && take());
}
