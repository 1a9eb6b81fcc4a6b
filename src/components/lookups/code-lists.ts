import { validCodes } from '../../data/code-lists/valid-codes';
import type { DataRecord } from '../../data/record';
import { ChainedStore, TreeStore, type Store, type TreeNode } from '../../data/store';
import { define, element, html } from '../../foundation/component';
import { icon } from '../../foundation/controls';
import { FastFind } from './fast-find';
import type { CodeListChoice } from './lookup-field';
import { LookupList } from './lookup-list';

const codeSettings = {
  queryMode: 'local',
  queryParam: 'DISPLAY',
  anyMatch: true,
  displayField: 'DISPLAY',
  valueField: 'CODE',
} as const;

/** One code of a list that the whole application shares; `store` is the list's name. */
export class ValidCodes extends define(FastFind, {
  type: 'tq_fast_find_valid_codes',
  settings: { ...codeSettings, minChars: 0 },
}) {
  protected override makeStore({ codeType, ...settings }: CodeListChoice): Store<any> | null {
    const of = codeType ? validCodes.getCodes(codeType) : null;
    return of && new ChainedStore({ of, ...settings });
  }
}

const everyMaker = { mfrCtlNo: '0', name: 'All Manufacturers' };

/** The manufacturers, below one that stands for all of them. */
class WithEveryMaker extends ChainedStore<any> {
  protected override setAll(records: readonly any[]) {
    const Maker = this.of!.model;
    super.setAll([new Maker(everyMaker), ...records.filter(({ CODE }) => CODE !== '0')]);
  }
}

export class Manufacturers extends define(ValidCodes, {
  type: 'tq_fast_find_manufacturers',
  settings: { store: 'valid_codes_manufacturer_codes', includeAll: false },
}) {
  protected override makeStore({ codeType, ...settings }: CodeListChoice) {
    const of = validCodes.getCodes(codeType ?? 'valid_codes_manufacturer_codes')!;
    if (this.getIncludeAll()) return new WithEveryMaker({ of, ...settings });
    return new ChainedStore({ of, filters: [{ property: 'CODE', operator: '!=', value: '0' }], ...settings });
  }

  updateIncludeAll() {
    if (this.isConfigured) this.setStore({});
  }
}

/** The records of a branch that lie above one of it, from the top. */
function pathTo(branch: TreeNode, wanted: DataRecord): TreeNode[] {
  const { children } = branch;
  if (children.includes(wanted)) return [branch];
  const below = children.flatMap((child) => pathTo(child as TreeNode, wanted));
  return below.length ? [branch, ...below] : [];
}

/** A tree to choose from: a mark opens what lies below a record, one branch at a time. */
class TreeList extends define(LookupList, { type: 'lookup_tree' }) {
  protected override row(record: TreeNode) {
    const store = this.getStore() as TreeStore;
    const isOpen = store.isExpanded(record);
    const text = record.get(this.getDisplayField()) as string;
    return html`<span class="branch" style="--depth: ${store.depthOf(record)}">
      ${
        record.children.length
          ? html`<button
              type="button"
              class="button bare"
              tabindex="-1"
              aria-label=${`${isOpen ? 'Close' : 'Open'} ${text}`}
              @click=${() => this.#toggle(record)}
            >
              ${icon(isOpen ? 'angle-down' : 'angle-right')}
            </button>`
          : ''
      }
      <span>${text}</span>
    </span>`;
  }

  /** Opens what lies above it. */
  override scrollToSelected() {
    const store = this.getStore() as TreeStore | null;
    const selected = this.getSelected();
    if (store && selected) {
      for (const each of store.allRows.flatMap((top) => pathTo(top, selected)))
        if (!store.isExpanded(each)) store.setExpanded(each, true);
    }
    super.scrollToSelected();
  }

  #toggle(record: TreeNode) {
    const store = this.getStore() as TreeStore;
    const isOpen = store.isExpanded(record);
    const above = store.allRows.flatMap((top) => pathTo(top, record));
    store.change(() => {
      for (const each of store.rows)
        if (store.isExpanded(each) && !above.includes(each)) store.setExpanded(each, false);
      store.setExpanded(record, !isOpen);
    });
  }
}

/** Finds a record of a tree. */
export class FastFindTree extends define(FastFind, {
  type: 'tq_fast_find_tree',
  eConfig: { list: element(TreeList) },
}) {
  protected override makeStore(given: CodeListChoice): Store<any> | null {
    return new TreeStore(given);
  }
}

/** One code of a shared tree; what is opened or searched in one field changes nothing in another. */
export class ValidCodesTree extends define(FastFindTree, {
  type: 'tq_fast_find_valid_codes_tree',
  settings: { ...codeSettings, minChars: 1 },
}) {
  protected override makeStore({ codeType, rootVisible = true, ...settings }: CodeListChoice) {
    const codes = codeType ? (validCodes.getCodes(codeType) as TreeStore<any> | null) : null;
    if (!codes) return null;
    const tree = new TreeStore<any>(settings);
    const fill = () => {
      const tops: readonly any[] = codes.allRows;
      tree.loadData(rootVisible ? tops : tops.flatMap((top) => top.children));
      if (rootVisible) for (const top of tops) tree.setExpanded(top, true);
    };
    if (codes.allRows.length) fill();
    else this.keep(codes.once('data_changed', fill));
    return tree;
  }
}
