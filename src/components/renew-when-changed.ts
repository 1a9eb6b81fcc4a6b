import { changes, type Shown } from '../data/changes';
import { sameWords } from '../data/request/failure-message';
import { unnoticed } from '../data/session/silent';
import type { Component } from '../foundation/component';
import { Deferred } from '../foundation/deferred';
import { since } from '../foundation/since';
import { whenBack } from './when-back';

/** Nobody may take a failure for one of what they have just saved, and save it once more. */
const outdated = sameWords('The page could not be loaded again. It may lack what was saved last.');

type Unasked = typeof unnoticed & { signal: AbortSignal };

/**
 * Calls `renew` when something was changed that the component shows: at once while somebody sees it, otherwise when
 * they see it next. Lists and cards do that by themselves. What a failure is to say comes along, for the request.
 *
 * `renewUnasked` is called when people come back to what nobody here has changed, since others may have: to the page, as a
 * list beside it is loaded again then, too, or to the device that shows it. Its failures go untold.
 */
export function renewWhenChanged(
  component: Component,
  shown: () => Shown | null | undefined,
  renew: (told: typeof outdated) => unknown,
  renewUnasked?: (told: Unasked) => unknown,
) {
  let isDue = false;
  let isRenewing = false;
  let isNewSince = Date.now();
  let unasked = new AbortController();
  const soon = component.keep(new Deferred());
  const take = async (renewNow = renew) => {
    // What is on its way may not know of this change.
    isDue = isRenewing || !component.isStaying;
    if (isDue) return;
    isRenewing = true;
    isNewSince = Date.now();
    try {
      await renewNow(outdated);
    } finally {
      isRenewing = false;
    }
    if (isDue && !component.isEnded) await take();
  };
  // Whoever comes back from a change of their own is there about when that is told.
  const takeUnasked = () => {
    if (!component.isStaying || isRenewing || since(isNewSince) <= 1000) return;
    unasked = new AbortController();
    void take(() => renewUnasked!({ ...unnoticed, signal: unasked.signal }));
  };
  const takeChange = () => {
    // Whoever has saved something doesn't wait for what was asked before it, and would show nothing of it.
    unasked.abort();
    return take();
  };
  component.keep(changes.follow(shown, takeChange));
  component.onSeen(() => void (isDue && take()));
  if (renewUnasked) whenBack(component, () => void (isDue || soon.run(takeUnasked, 100)));
}

/** Also when people come back, and in the same way. */
export const renewWhenOld = (
  component: Component,
  shown: () => Shown | null | undefined,
  renew: (told: typeof outdated | Unasked) => unknown,
) => renewWhenChanged(component, shown, renew, renew);
