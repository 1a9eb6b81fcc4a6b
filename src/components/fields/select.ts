import { bindings, create, define, element, html, Panel, type Content } from '../../foundation/component';
import { iconElement } from '../../foundation/controls/icon';
import type { DataRecord } from '../../data/record';
import type { Params } from '../../data/store/source';
import { Store, type StoreClass } from '../../data/store';
import { OptionList } from '../list/option-list';
import { PickedField } from './picked-field';
import type { Option } from './radio';
import './select.css';

const noEntries = new Store<any>();

/** The entries of a select, above the page. */
class Picker extends define(Panel, {
  type: 'select_picker',
  settings: { layout: 'column' as const, destroyOnHide: true },
  eConfig: { list: element(OptionList) },
}) {
  protected override ready() {
    super.ready();
    this.listen(this.el, 'keydown', (event) => {
      if (event.target === this.el && event.key.startsWith('Arrow')) this.#enterList(event);
    });
  }

  /** The keyboard begins at the chosen entry. */
  #enterList(event: Event) {
    const rows = this.getList()!.getRows()!.el;
    (rows.querySelector<HTMLElement>('[aria-selected=true]') ?? rows.querySelector('[role=option]'))?.focus();
    event.preventDefault();
  }
}

/**
 * One entry of a list, which opens above the page. Its value may be there before the list: the entry shows once
 * the list has come.
 */
export class Select extends define(PickedField, {
  type: 'tq_select',
  settings: {
    /** A short list, in place of a store. */
    options: null as readonly Option[] | null,
    /** A class makes a store of the select's own. */
    store: null as Store<any> | StoreClass<any> | null,
    /** What its store asks the server with. */
    params: null as Params | null,
    displayField: 'text',
    valueField: 'value',
    /** Takes the first entry while it has no other. */
    autoSelect: false,
  },
}) {
  static bindings = bindings<Select>({ busy: (me) => me.isAwaited });
  #own: Store<any> | null = null;

  protected override ready() {
    super.ready();
    this.box.append(iconElement('angle-down'));
    this.follow(
      () => this.getParams(),
      (params) => params && this.list?.setParams(params),
    );
    this.follow(
      () => this.selected,
      (record) => {
        this.control.value = record ? this.textOf(record) : '';
        if (!record && this.getAutoSelect()) this.#chooseFirst();
      },
    );
  }

  /** The entries are still being loaded. */
  protected get isAwaited(): boolean {
    return !!this.list?.isLoading && !this.selected;
  }

  get list(): Store<any> | null {
    return this.getStore() as Store<any> | null;
  }

  applyStore(store: Store<any> | StoreClass<any> | null) {
    return typeof store === 'function' ? this.keep(new store()) : store;
  }

  /** The entry that the value stands for, once the list has it. */
  get selected(): DataRecord | null {
    const value = this.getValue();
    const field = this.getValueField();
    if (value === null || value === undefined) return null;
    return this.list?.rows.find((record) => record.get(field) === value) ?? null;
  }

  protected textOf(record: DataRecord): string {
    return String(record.get(this.getDisplayField()) ?? '');
  }

  /** What a row of the list shows. */
  protected rowOf(record: DataRecord): Content {
    return html`${this.textOf(record)}`;
  }

  updateOptions(options: readonly Option[] | null) {
    this.#own ??= this.keep(new Store<any>());
    this.#own.loadData(options ?? []);
    this.setStore(this.#own);
  }

  #chooseFirst() {
    const first = this.list?.rows[0];
    if (first) this.setValue(first.get(this.getValueField()));
  }

  protected createPicker() {
    const title = this.getPlaceholder() || this.getLabel();
    const picker = create(
      Picker,
      {
        title,
        list: {
          title,
          store: this.list,
          selected: this.selected,
          pickerTpl: (record: DataRecord) => this.rowOf(record),
        },
      },
      this,
    );
    const list = picker.getList()!;
    list.on('list_item_tap', (_list, record) => {
      this.setValue(record.get(this.getValueField()));
      picker.hide();
    });
    void this.#fill(picker);
    return picker;
  }

  /** Says so when no entries can come, as long as the store lacks what it asks with. */
  async #fill(picker: Picker) {
    const { list } = this;
    if (list?.hasLoaded || list?.isLoading) return;
    const loaded = await list?.load();
    if (!loaded?.success && !list?.hasFailed && !picker.isEnded) picker.getList()!.setStore(noEntries);
  }
}

/** The same under the name and look of its own that some forms ask for. */
export class ComboBox extends define(Select, { type: 'tq_combo_box' }) {}
