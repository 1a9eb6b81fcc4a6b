import type { Store } from '../../data/store';
import type { Component } from '../../foundation/component';

/** The pages that are left follow without scrolling, as long as somebody looks at what needs every row: sums, or a map. */
export function loadRest(shown: Component, store: () => Store<any> | null) {
  const isDue = () => {
    const { hasMore, hasFailed, isLoading } = store() ?? {};
    return !!hasMore && !hasFailed && !isLoading;
  };
  const goOn = () => {
    // A load that is refused is never sent, and so isn't tried again at once.
    if (isDue() && !store()!.isLoadPending && shown.isShown) void store()!.loadNextPage();
  };
  shown.follow(isDue, goOn);
  shown.onSeen(goOn);
}
