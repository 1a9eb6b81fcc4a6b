import type { CodeStore } from '../../data/code-lists/valid-codes-store';
import { DataRecord } from '../../data/record';
import { filterTest } from '../../data/store/filter';
import { searchable } from '../../foundation/searchable';
import { plainMarks } from '../../foundation/text';
import { isEmpty, areEqual } from '../../foundation/values';
import {
  ChainedStore,
  TreeStore,
  type Filter,
  type LoadOutcome,
  type Params,
  type Store,
  type TreeNode,
} from '../../data/store';

/** What a look-up goes by; read anew at each step, since all of it may change. */
export interface LookupRules {
  readonly store: Store<any> | null;
  readonly displayField: string;
  /** Null: the chosen record itself is the value. */
  readonly valueField: string | null;
  /** What the typed text is compared with, or the parameter with which it is sent. */
  readonly queryField: string;
  /** The source searches, not this device. */
  readonly isRemote: boolean;
  /** Shorter texts search nothing. */
  readonly minChars: number;
  /** Milliseconds without a key before the search. */
  readonly delay: number;
  readonly anyMatch: boolean;
  readonly caseSensitive: boolean;
  /** Takes the first record when the list has none with the value. */
  readonly autoSelect: boolean;
  /** What is typed is the value as long as nothing is chosen. */
  readonly allowCustomValue: boolean;
  /** Searches for a value that no loaded record has. */
  readonly autoLoad: boolean;
  /** What is typed stands first in the list and can be chosen. */
  readonly offersText: boolean;
  /** Nobody knows the values: what is typed is none of them. */
  readonly hidesValues?: boolean;
  /** What was chosen stays when its list no longer has it. */
  readonly keepsValue?: boolean;
  /** The shared list behind the store, which is kept for a day: a value may be newer. */
  readonly codes?: CodeStore | null;
}

const childrenOf = (record: DataRecord): readonly DataRecord[] => (record as TreeNode).children ?? [];
const withChildren = (record: DataRecord): DataRecord[] => [
  record,
  ...childrenOf(record).flatMap(withChildren),
];

/** Also those that a filter hides: a value keeps its name when it can't be chosen any more. */
const recordsOf = (store: Store<any>): readonly DataRecord[] =>
  store instanceof TreeStore ? store.allRows.flatMap(withChildren) : store.allRows;

/** A name as people type it: few think of the point behind "Inc.", which another company may lack. */
const typable = (name: string) => searchable(name).replace(/\.(?= - |$)/g, '');

/** An empty list says nothing about a value before it has been loaded, nor does "All" that stands above one. */
function isThere(store: Store<any>): boolean {
  if (store instanceof ChainedStore && store.of) return isThere(store.of);
  return store.allRows.length > 0 || store.hasLoaded;
}

/**
 * From typed text to a value: the text searches a list, one of its records is chosen, the record gives the value. A
 * value from outside finds its record now or when the list comes.
 */
export class Lookup {
  text = '';
  record: DataRecord | null = null;
  value: unknown = null;
  isTyping = false;
  /** What stood there before somebody typed. */
  #textBefore = '';
  /** What the list was asked with, beside the typed text, when the record was chosen. */
  #place: unknown = null;
  /** Where the record was found. */
  #list: Store<any> | null = null;
  /** The first list that was there for a value from outside. */
  #cameTo: Store<any> | null = null;
  /** The list changes because of what is typed, which says nothing about the value. */
  #isSearching = false;
  #typedRecord: DataRecord | null = null;
  #timer: ReturnType<typeof setTimeout> | undefined;
  #answer: Promise<LoadOutcome> | null = null;
  /** The list that was asked for again because of the value. */
  #sought: CodeStore | null = null;

  constructor(
    private readonly getRules: () => LookupRules,
    private readonly changed: () => void,
  ) {}

  valueOf(record: DataRecord | null): unknown {
    const { valueField } = this.getRules();
    return record && valueField ? record.get(valueField) : record;
  }

  displayOf(record: DataRecord | null): string {
    return record ? String(record.get(this.getRules().displayField) ?? '') : '';
  }

  /** Whether the value stands in a list that is here; where a server searches, nobody can tell. */
  get isKnown(): boolean {
    const { store, isRemote, allowCustomValue, codes } = this.getRules();
    const { record } = this;
    if (!store || isRemote || allowCustomValue || !isThere(store)) return true;
    if (!record) return !!codes && !codes.freshness.hasComeSince(this.value);
    return store instanceof TreeStore || store.rows.some((each) => each.isSameAs(record));
  }

  /** Since the value came, nothing has put another list here, such as the states of another country. */
  get isWhereItCame(): boolean {
    return this.getRules().store === this.#cameTo;
  }

  /** What was chosen comes from another list, such as the states of the country before: this one isn't here yet. */
  get isOfOtherList(): boolean {
    const { store, isRemote } = this.getRules();
    const hasOther = this.#list && store && store !== this.#list;
    return !!this.record && !isRemote && !!hasOther && !isThere(store);
  }

  /** Without the blank that a phone's keyboard adds behind a word. */
  get #searched() {
    return plainMarks(this.text.trim());
  }

  /** The typed text is long enough to search. */
  get isLongEnough() {
    return this.#searched.length >= this.getRules().minChars;
  }

  /** A text that was emptied chooses nothing; one that is the value itself takes the place of what was chosen. */
  type(text: string) {
    const { allowCustomValue } = this.getRules();
    if (!this.isTyping) this.#textBefore = this.text;
    this.text = text;
    this.isTyping = true;
    if (!text || allowCustomValue) this.record = this.value = null;
    if (allowCustomValue) this.value = text;
    this.#offerText();
    this.search();
    this.changed();
  }

  choose(record: DataRecord | null) {
    this.#take(record);
    this.value = this.valueOf(record);
    this.endSearch();
    // Its list may lack what has been chosen.
    if (this.getRules().isRemote) this.getRules().store?.endLoading();
    this.changed();
  }

  /** The value has been set from outside. */
  show(value: unknown) {
    const { store, valueField, isRemote, autoLoad } = this.getRules();
    this.value = value;
    this.#cameTo = store && isThere(store) ? store : null;
    this.#take(!valueField && value instanceof DataRecord ? value : this.#find(value));
    this.endSearch();
    if (!this.record && !isEmpty(value) && (isRemote || this.#isText)) {
      this.text = String(value);
      if (isRemote && autoLoad && this.isLongEnough) this.search();
    }
    this.#sought = null;
    void this.#seek();
    this.changed();
  }

  /** The value says by itself how it is shown. */
  get #isText(): boolean {
    const { valueField, displayField, allowCustomValue } = this.getRules();
    return allowCustomValue || valueField === displayField;
  }

  /** Asks for a list again that lacks the value, which a colleague may have chosen from a newer one. */
  async #seek() {
    const { value } = this;
    const { store, codes } = this.getRules();
    const isLacking = () => this.value === value && !this.record && !codes!.freshness.hasComeSince(value);
    if (!codes || codes === this.#sought || isEmpty(value) || !isLacking()) return;
    this.#sought = codes;
    const { success } = await codes.refreshCodes();
    if (!success || !isLacking()) return;
    await codes.refreshCodes({ force: true });
    // It has a copy of its own.
    if (store instanceof TreeStore) await store.load();
  }

  /** The keyboard has left: what is chosen, if only nothing, shows again in place of a half-typed text. */
  leave() {
    if (!this.isTyping) return;
    const first = this.firstByItself;
    if (first) return this.choose(first);
    this.isTyping = false;
    if (this.record) this.text = this.displayOf(this.record);
    else if (this.getRules().allowCustomValue) return;
    else this.text = isEmpty(this.value) ? '' : this.#textBefore;
    this.endSearch();
    this.changed();
  }

  /**
   * The list has brought other records, or is another one. What is being typed stays, and so does what was chosen,
   * when the list lacks it only because of what was typed.
   */
  refresh() {
    const { store, autoSelect, keepsValue } = this.getRules();
    if (!store || this.#isSearching || !isThere(store)) return;
    this.#cameTo ??= store;
    this.#offerText();
    if (this.record && this.record === this.#typedRecord) return;
    const found = this.record ? this.#findAgain(this.record) : this.#find(this.value);
    // A name stays that was chosen, also of somebody who is called otherwise by now.
    const staysHere = keepsValue || (this.#isText && this.#isSamePlace);
    const isKept = this.#isNarrowed || (staysHere && store === this.#list);
    if (this.record && !found && isKept) return;
    this.notePlace();
    const first = autoSelect && !this.isTyping ? store.rows[0] : null;
    const next = found ?? first ?? null;
    if (!next) void this.#seek();
    if (next === this.record) return;
    this.record = next;
    if (!found) this.value = this.valueOf(next);
    if (!this.isTyping) this.text = this.displayOf(next);
    this.changed();
  }

  get #isNarrowed(): boolean {
    const { store, queryField, isRemote } = this.getRules();
    return isRemote && !isEmpty(store?.params[queryField]) && this.#isSamePlace;
  }

  get #isSamePlace(): boolean {
    return areEqual(this.#placeNow, this.#place);
  }

  get #placeNow(): Params {
    const { store, queryField } = this.getRules();
    const { [queryField]: _typed, ...others } = store?.params ?? {};
    return others;
  }

  notePlace() {
    this.#place = this.#placeNow;
    this.#list = this.getRules().store;
  }

  #take(record: DataRecord | null) {
    this.notePlace();
    this.isTyping = false;
    this.record = record;
    this.text = this.displayOf(record);
  }

  #find(value: unknown): DataRecord | null {
    const { store, valueField } = this.getRules();
    if (!store || isEmpty(value)) return null;
    const records = recordsOf(store);
    if (!valueField) return records.find((each) => each.isSameAs(value)) ?? null;
    const wanted = [value].flat();
    return records.find((each) => wanted.some((one) => areEqual(each.get(valueField), one))) ?? null;
  }

  /** Others may have the same value, such as a customer's number at another branch. */
  #findAgain(record: DataRecord): DataRecord | null {
    const same = recordsOf(this.getRules().store!).find((each) => each.isSameAs(record));
    return same ?? (record.kind.keyNames.length ? null : this.#find(this.valueOf(record)));
  }

  // --- the search

  /** Searches for the typed text once nobody has typed for a moment. */
  search() {
    this.#stopWaiting();
    this.#timer = setTimeout(() => this.#search(), this.getRules().delay);
  }

  /** What was typed is about to be searched, or its answer is still to come. */
  get isWaiting(): boolean {
    const { store } = this.getRules();
    return this.#timer !== undefined || !!(store?.isLoading || store?.isLoadPending);
  }

  /** No answer came: what was typed may be there all the same. */
  get hasFailed(): boolean {
    const { store, isRemote } = this.getRules();
    return !!store?.hasFailed && (isRemote || !store.allRows.length);
  }

  /**
   * Settles once the list answers what was typed, without waiting for further keys; false when that failed, or
   * something else has been typed or chosen meanwhile.
   */
  async isAnswered(): Promise<boolean> {
    const { text } = this;
    if (this.#timer) this.#search();
    const answer = await this.#answer;
    // A list that is filtered here may still be on its way. A text of their own waits for none.
    const { store, isRemote, allowCustomValue } = this.getRules();
    // One that lacks what to ask for, such as the people of a corporation, never comes: its load answers that by itself.
    if (!isRemote && !allowCustomValue && store && this.isWaiting)
      await (store.isLoadPending ? store.load() : new Promise((loaded) => store.once('load', loaded)));
    return answer?.success !== false && this.isTyping && this.text === text;
  }

  #stopWaiting() {
    clearTimeout(this.#timer);
    this.#timer = undefined;
  }

  /**
   * The record whose code or name the text is, or begins, else the first that it finds: "Kansas" also stands in
   * "Arkansas", and in a tree others stand above it.
   */
  get firstFound(): DataRecord | null {
    const { store, isRemote } = this.getRules();
    const passes = isRemote ? null : filterTest([this.#typedFilter]);
    const found = store?.rows.filter((record) => passes?.(record) ?? true) ?? [];
    const begins = (record: DataRecord) =>
      searchable(this.displayOf(record)).startsWith(searchable(this.#searched));
    return (
      found.find((record) => this.#isItsCode(record)) ??
      found.find((record) => this.#isItsName(record)) ??
      found.find((record) => this.#isHalfItsName(record)) ??
      found.find(begins) ??
      found[0] ??
      null
    );
  }

  /** Something has been typed, and nothing is chosen. */
  get isOpen(): boolean {
    return this.isTyping && !!this.#searched && !this.record && isEmpty(this.value);
  }

  /** A list that chooses by itself couldn't while somebody typed: it does once they have gone on, unless they emptied it. */
  get firstByItself(): DataRecord | null {
    const { store, autoSelect, isRemote } = this.getRules();
    return (autoSelect && !isRemote && this.isOpen && (this.firstFound ?? store?.allRows[0])) || null;
  }

  /**
   * Whether others are called the same: a name alone doesn't tell whose address comes with it, nor does the number of an
   * account behind it to whoever hasn't seen that there are others.
   */
  hasNamesakes(record: DataRecord, isSeen: boolean): boolean {
    const nameOf = (each: DataRecord) =>
      isSeen ? this.displayOf(each) : typable(this.displayOf(each)).replace(/ - .*/, '');
    const name = nameOf(record);
    return !!this.getRules().store?.rows.some((each) => each !== record && nameOf(each) === name);
  }

  /** The records that have been typed in full, by their code or name. */
  get #inFull(): readonly DataRecord[] {
    const { store, allowCustomValue, offersText } = this.getRules();
    if (!this.isTyping || !this.#searched || offersText) return [];
    const rows = store?.rows ?? [];
    const full = rows.filter((record) => this.#isItsCode(record) || this.#isItsName(record));
    // Half a name may be a text of their own.
    const isHalf = (record: DataRecord) => !allowCustomValue && this.#isHalfItsName(record);
    return full.length ? full : rows.filter(isHalf);
  }

  /** The one record that has been typed in full: whoever goes on to the next field means it. */
  get typedInFull(): DataRecord | null {
    const [meant, other] = this.#inFull;
    return other ? null : (meant ?? null);
  }

  /** Somebody is meant, but several are called so, such as the accounts of a company. */
  get isAmbiguous(): boolean {
    return this.#inFull.length > 1 && !this.getRules().allowCustomValue;
  }

  #isItsCode(record: DataRecord) {
    const { hidesValues } = this.getRules();
    return !hidesValues && searchable(String(this.valueOf(record))) === searchable(this.#searched);
  }

  #isItsName(record: DataRecord) {
    return typable(this.displayOf(record)) === typable(this.#searched);
  }

  /** Of "H - High" or "M004 - Crusher" either half will do; names may have such a dash themselves. */
  #isHalfItsName(record: DataRecord) {
    const shown = typable(this.displayOf(record));
    const typed = typable(this.#searched);
    return shown.startsWith(`${typed} - `) || shown.endsWith(` - ${typed}`);
  }

  get #typedFilter(): Filter & { readonly id: string } {
    const { queryField, anyMatch, caseSensitive, isRemote } = this.getRules();
    const value = this.isLongEnough ? this.#searched : '';
    const filter = { id: queryField, property: queryField, value, anyMatch, caseSensitive };
    const isNamed = isRemote ? null : filterTest([filter]);
    // "TX" isn't part of "Texas".
    return isNamed ? { ...filter, filterFn: (record) => isNamed(record) || this.#isItsCode(record) } : filter;
  }

  #search() {
    this.#stopWaiting();
    this.#answer = null;
    const { store, isRemote } = this.getRules();
    const filter = this.#typedFilter;
    if (!store) return;
    if (isRemote) this.#searchRemotely(store, filter.id, filter.value as string);
    else this.#filter(store, filter);
  }

  #searchRemotely(store: Store<any>, name: string, text: string) {
    const { minChars } = this.getRules();
    store.setParams(name, text || null);
    if (text || !minChars) this.#answer = store.reload();
    else {
      store.endLoading();
      this.#quietly(() => store.loadData([]));
    }
  }

  #filter(store: Store<any>, filter: Filter & { id: string }) {
    this.#quietly(() => (filter.value ? store.filter(filter) : store.removeFilter(filter.id)));
  }

  #offerText() {
    const { store, offersText, displayField, valueField, queryField } = this.getRules();
    if (!store || !offersText || !this.isTyping) return;
    const { text } = this;
    const before = this.#typedRecord;
    if (before?.get(displayField) === text && store.allRows.includes(before)) return;
    const names = [displayField, valueField ?? displayField, queryField];
    const record = text ? new store.model(Object.fromEntries(names.map((name) => [name, text]))) : null;
    this.#quietly(() =>
      store.change(() => {
        if (before) store.remove(before);
        if (record) store.add(record, 0);
      }),
    );
    this.#typedRecord = record;
  }

  #quietly(step: () => void) {
    this.#isSearching = true;
    step();
    this.#isSearching = false;
  }

  /** The whole list can be chosen from again. */
  endSearch() {
    const { store, queryField, isRemote } = this.getRules();
    this.#stopWaiting();
    if (store && !isRemote) this.#quietly(() => store.removeFilter(queryField));
  }

  end() {
    this.#stopWaiting();
  }
}
