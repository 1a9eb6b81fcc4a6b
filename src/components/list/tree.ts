import { html } from '../../foundation/component';
import { icon } from '../../foundation/controls';
import type { DataRecord } from '../../data/record';
import type { TreeNode, TreeStore } from '../../data/store';

/** The records of a branch that lie above one of it, from the top. */
function pathTo(top: TreeNode, wanted: DataRecord): TreeNode[] {
  if (top.children.includes(wanted)) return [top];
  const below = top.children.flatMap((child) => pathTo(child as TreeNode, wanted));
  return below.length ? [top, ...below] : [];
}

const above = (store: TreeStore, record: DataRecord) => store.allRows.flatMap((top) => pathTo(top, record));

/** Opens what lies above a record. */
export function openTo(store: TreeStore, record: DataRecord) {
  for (const each of above(store, record)) if (!store.isExpanded(each)) store.setExpanded(each, true);
}

/** One branch is open at a time. */
export function toggleBranch(store: TreeStore, record: TreeNode) {
  const isOpen = store.isExpanded(record);
  const kept = above(store, record);
  store.change(() => {
    for (const each of store.rows)
      if (store.isExpanded(each) && !kept.includes(each)) store.setExpanded(each, false);
    store.setExpanded(record, !isOpen);
  });
}

let drawn = 0;

/** A record of a tree as far in as it stands below others; a mark opens what lies below it. */
export function branch(store: TreeStore, record: TreeNode, content: unknown) {
  const isOpen = store.isExpanded(record);
  const id = `branch-${++drawn}`;
  const mark = html`<button
    type="button"
    class="button bare"
    tabindex="-1"
    id="${id}-mark"
    aria-label=${isOpen ? 'Close' : 'Open'}
    aria-labelledby="${id}-mark ${id}"
    @click=${() => toggleBranch(store, record)}
  >
    ${icon(isOpen ? 'angle-down' : 'angle-right')}
  </button>`;
  return html`<div class="branch" style="--depth: ${store.depthOf(record)}">
    ${record.children.length ? mark : ''}
    <div id=${id}>${content}</div>
  </div>`;
}
