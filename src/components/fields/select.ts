import { bindings, create, define, element, html, Panel, type Content } from '../../foundation/component';
import { iconElement } from '../../foundation/controls/icon';
import type { DataRecord } from '../../data/record';
import type { Params } from '../../data/store/source';
import { Store, type StoreClass } from '../../data/store';
import { isWriting } from '../../foundation/keyboard';
import { searchable } from '../../foundation/searchable';
import { OptionList } from '../list/option-list';
import { PickedField } from './picked-field';
import { stillSought } from './still-sought';
import type { Option } from './radio';
import './select.css';

const noEntries = new Store<any>();

/** Milliseconds after which the next letter begins another word. */
const PAUSE = 1000;

/** Whoever types 4 means "04 - April". */
const typedAs = (text: string) => searchable(text).replace(/^0+(?=\d)/, '');

/** The entries of a select, above the page. */
class Picker extends define(Panel, {
  type: 'select_picker',
  settings: { layout: 'column' as const, destroyOnHide: true },
  eConfig: { list: element(OptionList) },
}) {
  protected override ready() {
    super.ready();
    this.listen(this.el, 'keydown', (event) => {
      if (event.key === 'Tab') this.#leave(event.target as HTMLElement);
      if (event.target !== this.el || !event.key.startsWith('Arrow')) return;
      event.preventDefault();
      this.#enterList();
    });
  }

  /** Takes the entry where the keyboard is, as every browser's own select, and lets Tab go on from the field. */
  #leave(place: HTMLElement) {
    if (place.matches('[role=option]')) place.click();
    // Where no entries came, it leads to the button that asks for them again.
    else if (this.el.querySelector('[role=option]') || !this.el.querySelector('button')) this.hide();
  }

  /** The keyboard begins at the chosen entry. */
  #enterList() {
    const rows = this.getList()!.getRows()!.el;
    (rows.querySelector<HTMLElement>('[aria-selected=true]') ?? rows.querySelector('[role=option]'))?.focus();
  }

  /** Leads the keyboard to an entry, which Enter then chooses. */
  goTo(record: DataRecord) {
    this.getList()!.setSelected(record);
    this.#enterList();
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
  #typed = '';
  #typedAt = -PAUSE;
  /** What was chosen when the text began. */
  #before: unknown = null;
  /** Letters that are there before the list. */
  #isEarly = false;

  protected override ready() {
    super.ready();
    this.box.append(iconElement('angle-down'));
    this.#hear(this.control, (record) => this.#choose(record));
    // By its letters, a scanned code would choose something else.
    this.control.addEventListener('scanned', () => {
      this.#typed = '';
      this.setValue(this.#before);
      this.showErrors(['Scan not taken']);
    });
    this.follow(
      () => this.getParams(),
      (params) => params && this.list?.setParams(params),
    );
    this.follow(
      () => [this.selected, this.isAwaited ? '' : this.nameless] as const,
      ([record, nameless]) => {
        this.control.value = record ? this.textOf(record) : nameless;
        if (!record && this.getAutoSelect()) this.#chooseFirst();
      },
    );
  }

  /** The entries are still being loaded. */
  protected get isAwaited(): boolean {
    return !!this.list?.isLoading && !this.selected;
  }

  override get hitch() {
    return this.#isEarly && this.list?.isLoading ? stillSought : '';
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

  /** Stands for a value that the list lacks. */
  protected get nameless(): string {
    return '';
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
    if (first) this.#choose(first);
  }

  #choose(record: DataRecord) {
    this.setValue(record.get(this.getValueField()));
  }

  /** Letters lead to an entry, as in every browser's own select, also for whoever is faster than the list. */
  #hear(el: HTMLElement, found: (record: DataRecord) => void) {
    const hear = async (event: KeyboardEvent) => {
      const { key, timeStamp } = event;
      if (key === 'Escape') this.#typed = '';
      const isNew = timeStamp - this.#typedAt > PAUSE;
      const isText = isWriting(event) && (key !== ' ' || !isNew);
      if (!isText || this.getReadOnly()) return;
      event.preventDefault();
      event.stopPropagation();
      if (isNew) this.#before = this.getValue();
      const typed = (this.#typed = (isNew ? '' : this.#typed) + key);
      this.#typedAt = timeStamp;
      this.#isEarly = !!this.list?.isLoading;
      if (this.#isEarly) await new Promise((loaded) => this.list!.once('load', loaded));
      this.#isEarly = false;
      const record = this.#find(typedAs(typed));
      if (record && typed === this.#typed && !this.isEnded) found(record);
    };
    el.addEventListener('keydown', (event) => void hear(event), { capture: true });
  }

  /**
   * What begins with the text, else what has a word that does, or the digits: "28" is the year 2028, but "us" isn't
   * Australia. The same letter again leads to the next.
   */
  #find(text: string): DataRecord | null {
    const entries = (this.list?.rows ?? []).map((record) => ({ record, text: typedAs(this.textOf(record)) }));
    const beginning = (part: string) => entries.filter((each) => each.text.startsWith(part));
    const letter = text.charAt(0);
    const next = text === letter.repeat(text.length) ? beginning(letter) : [];
    const hasIt = (entry: string) =>
      /^\d/.test(text) ? entry.includes(text) : entry.replace(/[^\p{L}\p{N}]+/gu, ' ').includes(` ${text}`);
    const found =
      beginning(text)[0] ??
      next[(text.length - 1) % next.length] ??
      (text.length > 1 ? entries.find((each) => hasIt(each.text)) : null);
    return found?.record ?? null;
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
      this.#choose(record);
      picker.hide();
    });
    // Whoever was faster than the list may have gone on.
    this.#hear(picker.el, (record) => (picker.getOpen() ? picker.goTo(record) : this.#choose(record)));
    void this.#fill(picker);
    return picker;
  }

  /** Says so when no entries can come, until the store has what it asks with. */
  async #fill(picker: Picker) {
    const { list } = this;
    if (list?.hasLoaded || list?.isLoading) return;
    const loaded = await list?.load();
    if (loaded?.success || list?.hasFailed || picker.isEnded) return;
    const entries = picker.getList()!;
    entries.setStore(noEntries);
    picker.follow(
      () => !!list?.isLoading,
      (isComing) => isComing && entries.setStore(list),
    );
  }
}

/** The same under the name and look of its own that some forms ask for. */
export class ComboBox extends define(Select, { type: 'tq_combo_box' }) {}
