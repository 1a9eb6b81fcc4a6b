/*
 * These fields let somebody choose one code out of lists that `validCodes` keeps for the whole
 * application, flat or as a tree. A field's `makeStore` asks for the shared list by its `codeType`
 * and puts a store of the field's own over it, so that filtering, searching or opening there
 * leaves the shared one alone. `rules` then hands the shared list on as `codes`.
 */
import { validCodes } from '../../data/code-lists/valid-codes';
import type { CodeStore } from '../../data/code-lists/valid-codes-store';
import { ChainedStore, TreeStore, type Store } from '../../data/store';
import { define } from '../../foundation/component';
import { FastFind } from './fast-find';
import type { CodeListChoice } from './lookup-field';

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
  /** A code may be withdrawn while somebody edits what has it. */
  protected override get rules() {
    const store = this.getStore();
    // Only a ChainedStore leads back to the shared list, by its `of`; with another store, or none,
    // `codes` is null.
    const codes = store instanceof ChainedStore ? (store.of as CodeStore | null) : null;
    return { ...super.rules, keepsValue: true, codes };
  }

  protected override get nameless() {
    return this.lookup.value as string;
  }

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
    // The row for all comes first, also above an empty list, and replaces one with CODE '0': 12,
    // 0, 15 become the new row, 12, 15.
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
    // `settings` comes last: filters given there replace this one, and '0' is then no longer left
    // out by it.
    return new ChainedStore({ of, filters: [{ property: 'CODE', operator: '!=', value: '0' }], ...settings });
  }

  updateIncludeAll() {
    // Which of the two classes is used is decided in `makeStore`, so a later change needs a new
    // store.
    if (this.isConfigured) this.setStore({});
  }
}

/** Finds a record of a tree. */
export class FastFindTree extends define(FastFind, {
  type: 'tq_fast_find_tree',
  eConfig: { list: { rows: { rowRole: 'treeitem' } } },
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
  /**
   * Set by `makeStore`, as the tree gets only a `load` function and no way back to its list.
   */
  #codes: CodeStore | null = null;

  protected override get rules() {
    return { ...super.rules, codes: this.#codes };
  }

  protected override makeStore({ codeType, rootVisible = true, ...settings }: CodeListChoice) {
    const codes = (this.#codes = codeType ? validCodes.getCodes(codeType) : null);
    if (!codes) return null;
    const load = async () => {
      await codes.refreshCodes();
      // With the root hidden, tops A (1, 2) and B (3) give the rows 1, 2, 3. No tops at all count
      // as a failed load.
      const tops: readonly any[] = codes.allRows;
      return { success: tops.length > 0, rows: rootVisible ? tops : tops.flatMap((top) => top.children) };
    };
    // Given settings may override `loadDefer` and `autoLoad`, but not `source`, which stands
    // behind them.
    const tree = new TreeStore<any>({ loadDefer: 0, autoLoad: true, ...settings, source: { load } });
    if (rootVisible) tree.on('load', () => tree.allRows.forEach((top) => tree.setExpanded(top, true)));
    return tree;
  }
}
