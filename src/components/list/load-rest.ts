import type { Store } from '../../data/store';
import type { Component } from '../../foundation/component';
import type { List } from './list';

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

/** The same while a list's rows are sorted here: what is on top of a few of them may be far from the top of all. */
export const loadSorted = (list: List<any>) =>
  loadRest(list, () => (list.getStore()?.sorters.length ? list.getStore() : null));
