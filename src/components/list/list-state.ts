/*
 * Draws what a list has to say about its store: that it is loading, has failed or is empty, and,
 * while rows are there, that they are being loaded again. Both templates only read the store and
 * draw nothing without one.
 */
import type { Store } from '../../data/store';
import { define, Display, html, nothing } from '../../foundation/component';
import { couldNotLoad } from '../displays/failure';

/** What is said below the rows, or in their place. */
export class ListState extends define(Display, {
  type: 'list_state',
  settings: { store: null as Store<any> | null, emptyText: '' },
}) {
  override template() {
    const store = this.getStore();
    if (!store) return nothing;
    // Rows come before waiting and failure: with 50 rows and a failed next page, only the rest is
    // offered again. If no more rows are expected, nothing is said here.
    if (store.count) return store.hasFailed && store.hasMore ? this.#failure(store) : nothing;
    if (store.isAwaited) return html`<div class="first-load"><span class="turning"></span>Loading...</div>`;
    if (store.hasFailed) return this.#failure(store);
    return html`<p class="empty" role="status">${this.getEmptyText()}</p>`;
  }

  #failure(store: Store<any>) {
    const failure = store.count
      ? couldNotLoad('The rest', () => store.loadNextPage())
      : couldNotLoad('The list', () => store.reload());
    return html`<div class="first-load">${failure}</div>`;
  }
}

/** Rows are there and are being loaded again. */
export class ListRunning extends define(Display, {
  type: 'list_running',
  settings: { docked: 'top' as const, store: null as Store<any> | null },
}) {
  override template() {
    const store = this.getStore();
    return store?.count && store.isLoading ? html`<div class="running"></div>` : nothing;
  }
}
