import type { Store } from '../../data/store';
import { define, Display, html, nothing } from '../../foundation/component';

/** What is said below the rows, or in their place. */
export class ListState extends define(Display, {
  type: 'list_state',
  settings: { store: null as Store<any> | null, emptyText: '' },
}) {
  override template() {
    const store = this.getStore();
    if (!store || store.count) return nothing;
    if (store.isLoading || store.isLoadPending)
      return html`<div class="first-load"><span class="turning"></span>Loading...</div>`;
    return html`<p class="empty" role="status">${this.getEmptyText()}</p>`;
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
