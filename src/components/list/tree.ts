import { html } from '../../foundation/component';
import { icon } from '../../foundation/controls';
import type { DataRecord } from '../../data/record';
import type { TreeNode, TreeStore } from '../../data/store';

const childrenOf = (record: DataRecord) => (record as TreeNode).children;

const holds = (record: DataRecord, other: DataRecord): boolean =>
  childrenOf(record).some((child) => child === other || holds(child, other));

/** One branch is open at a time. */
function toggle(store: TreeStore, record: TreeNode) {
  const isOpen = store.isExpanded(record);
  store.change(() => {
    for (const each of store.rows)
      if (each !== record && store.isExpanded(each) && !holds(each, record)) store.setExpanded(each, false);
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
    @click=${() => toggle(store, record)}
  >
    ${icon(isOpen ? 'angle-down' : 'angle-right')}
  </button>`;
  return html`<div class="branch" style="--depth: ${store.depthOf(record)}">
    ${record.children.length ? mark : ''}
    <div id=${id}>${content}</div>
  </div>`;
}
