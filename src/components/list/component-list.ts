/*
 * Keeps one form for each record of a store, in the order of its rows. Adding and removing change
 * only the store; the list follows its rows and then makes, ends or moves items to match. Items
 * are found again by the record object itself, so a form lasts as long as its record stays in the
 * rows.
 */
import type { DataRecord } from '../../data/record';
import type { Store } from '../../data/store';
import {
  bindings,
  bound,
  Container,
  create,
  define,
  Display,
  element,
  type ElementConfig,
} from '../../foundation/component';
import { settle } from '../../foundation/reactive';
import { AddButton, RemoveButton } from '../entries';
import { Form } from '../fields/form';
import './component-list.css';

/** One record as a form. A subclass says which form. */
export class ListItem extends define(Container, {
  type: 'component_list_item',
  settings: {
    record: null as DataRecord | null,
    /** Its place among the others, from 0. */
    index: 0,
    readOnly: false,
    remove: null as ((record: DataRecord) => void) | null,
  },
  eConfig: {
    form: element(Form),
    btnRemove: element(RemoveButton),
  },
}) {
  static css = 'component-list-item';
  static bindings = bindings<ListItem>({
    form: { value: (me) => me.getRecord(), readOnly: (me) => me.getReadOnly() },
    btnRemove: {
      when: (me) => !me.getReadOnly(),
      handler: (me) => () => me.getRemove()?.(me.getRecord()!),
    },
  });
}

class Heading extends define(Display, {
  type: 'component_list_heading',
  settings: { docked: 'top' as const },
}) {
  static css = 'name';
  override template(title: string) {
    return title;
  }
}

/** A few records, each as a form of its own; people add and remove them. For many there is `List`. */
export class ComponentList extends define(Container, {
  type: 'component_list',
  settings: {
    store: null as Store<any> | null,
    item: element(ListItem) as ElementConfig<ListItem>,
    readOnly: false,
  },
  eConfig: { heading: element(Heading), btnAdd: element(AddButton, { docked: 'bottom' }) },
}) {
  static bindings = bindings<ComponentList>({
    heading: { when: (me) => !!me.getTitle(), data: (me) => me.getTitle() },
    btnAdd: {
      when: (me) => !me.getReadOnly(),
      handler: (me) => () => me.#add(),
    },
  });

  /**
   * In the order of the rows, since `#show` builds it anew from them each time; `listItems` relies
   * on that.
   */
  #items = new Map<DataRecord, ListItem>();

  get listItems(): readonly ListItem[] {
    return [...this.#items.values()];
  }

  protected override ready() {
    super.ready();
    this.follow(
      () => this.getStore()?.rows ?? [],
      (records) => this.#show(records),
    );
  }

  #show(records: readonly DataRecord[]) {
    const before = this.#items;
    // With Ann, Bo and Cy before and Ann and Cy now, both items are taken over and none is made;
    // Bo's is missing here and ends below.
    this.#items = new Map(records.map((record) => [record, before.get(record) ?? this.#make(record)]));
    for (const [record, item] of before) if (!this.#items.has(record)) item.end();
    this.listItems.forEach((item, index) => {
      item.setIndex(index);
      // An item that already stands at its place is left alone, so that a form in use isn't put in
      // again.
      if (this.innerItems[index] !== item) this.insert(item, index);
    });
  }

  #make(record: DataRecord): ListItem {
    const { kind, given } = this.getItem();
    // The store's next `sync` erases it, unless it comes back before.
    const remove = (gone: DataRecord) => this.getStore()!.remove(gone);
    // Bound rather than read once: items that exist already follow when the list becomes read-only
    // later.
    const readOnly = bound(() => this.getReadOnly());
    // What the list sets comes after `given`, and so wins over the same settings in the item's
    // configuration.
    return create(kind as typeof ListItem, { ...given, record, remove, readOnly }, this);
  }

  /** What is typed next belongs to the new one. */
  #add() {
    this.getStore()?.add({});
    // The item of the new record must exist before its field can be focused; without this the last
    // item could still be the one before.
    settle();
    this.listItems.at(-1)?.el.querySelector('input')?.focus();
  }
}
