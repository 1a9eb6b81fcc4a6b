import type { Store } from '../../data/store';
import type { Component } from '../../foundation/component';
import { areEqual } from '../../foundation/values';
import type { List } from './list';

/** The pages that are left follow without scrolling, as long as somebody looks at what needs every row: sums, or a map. */
export function loadRest(
  shown: Component,
  store: () => Store<any> | null,
  loadNext = (rest: Store<any>): unknown => rest.loadNextPage(),
) {
  const isDue = () => {
    const { hasMore, hasFailed, isLoading } = store() ?? {};
    return !!hasMore && !hasFailed && !isLoading;
  };
  const goOn = () => {
    // A load that is refused is never sent, and so isn't tried again at once.
    if (isDue() && !store()!.isLoadPending && shown.isShown) void loadNext(store()!);
  };
  shown.follow(isDue, goOn);
  shown.onSeen(goOn);
}

/**
 * The same while a list's rows are sorted here: what is on top of a few of them may be far from the top of all. They come
 * together, since those of each page would move others away under a finger.
 */
export function loadSorted(list: List<any>) {
  let asked: unknown = null;
  loadRest(
    list,
    () => (list.getStore()?.sorters.length ? list.getStore() : null),
    (store) => {
      // Some sources give one page only, however many are asked for.
      if (areEqual(asked, store.params)) return store.loadNextPage();
      asked = store.params;
      return store.renew({ pages: Math.ceil(store.totalCount / store.pageSize), byItself: false });
    },
  );
}
