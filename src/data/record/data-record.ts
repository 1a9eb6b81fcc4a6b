import { Observable } from '../../foundation/events';
import { isTracking, peek, Reads } from '../../foundation/reactive';
import type { FailureTexts, Params, Source } from '../store/source';
import type { Action, Field, Fields } from './field';
import { areEqual, isEmpty, isPlainObject, isSafeName, pruneEmpty } from '../../foundation/values';
import { isNested, isNestedList, plainData, toPlain, type DataOptions, type NestedList } from './nested-data';
import { tell, withoutParty, withParty, type Parties, type Party } from './party';
import { planOf } from './plan';

export interface SetOptions {
  /** Takes the change as saved; `deepCommit` in nested records too. */
  readonly commit?: boolean;
  readonly deepCommit?: boolean;
  /** False: the change leaves no mark. */
  readonly dirty?: boolean;
  readonly silent?: boolean;
  readonly convert?: boolean;
}

export interface Problem {
  readonly field: string;
  readonly message: string;
  /** The field where a form says so, when that is another one. */
  readonly shownAt?: string;
}

/** A nested value as it came, until somebody reads it. */
class Unread {
  constructor(readonly value: unknown) {}
}

/** Plain data that a record gave: its keys are the fields' own names, not the server's. */
const givenData = new WeakSet<object>();

const halfHour = 1_800_000;

/** The midnight with which a day began is late in the evening before for whoever has travelled west since. */
function keepDay(day: Date) {
  if (day.getHours() > 17 && +day % halfHour === 0) day.setHours(24, 0, 0, 0);
  return day;
}

const marks = ' marks';
let made = 0;

/**
 * One row of data. Its class comes from `record`, with a table of fields; a getter in the class is a field that is
 * worked out from the others, and of the same name as one in the table, reads the stored value as `super.NAME`.
 */
export class DataRecord extends Observable {
  declare readonly $values: {};
  declare readonly $events: {
    data_modified: [data: Params, names?: readonly string[]];
    data_commit: [data: Params];
    data_reject: [data: Params];
    /** People have asked for the same once more. */
    data_confirmed: [];
  };
  static readonly type: string = 'record';
  static readonly table: Fields = {};
  static readonly idProperty: string = 'id';
  /** Fields that together tell a record from all others of its list, where the id doesn't. */
  static readonly keyNames: readonly string[] = [];
  /** Fields that say one thing, such as an address: half from here and half from somebody else would be a third one. */
  static readonly together: readonly string[] = [];
  /** Those of them that a form finds by the others, such as the county of an address. */
  declare static readonly lookedUp?: readonly string[];
  static readonly ignoreIdForFormat: boolean = false;
  /** Where single records are loaded from and saved to. */
  static readonly source: Source | null = null;

  /** The record hasn't been saved yet. */
  phantom: boolean;
  /** To be erased with the next save. */
  dropped = false;
  /** In the order of the class's stored fields: much faster to fill than an object by its names. */
  #values: unknown[];
  /** What came beside the fields of the table. */
  #others: Record<string, unknown> | null;
  #reads: Reads | null = null;
  #modified: Map<string, unknown> | null = null;
  /** Marks as changed what was set back since the last save began. */
  #keepSetBack: (() => void) | null = null;
  /** What was sent without an answer. */
  #unheard: Set<string> | null = null;
  #previous: Map<string, unknown> | null = null;
  #parties: Parties = null;
  /** Names changed so far in the step that is going on. */
  #changes: string[] | null = null;
  /** What was there when the edit block began. */
  #edit: { readonly values: Map<string, unknown>; readonly modified: Map<string, unknown> | null } | null =
    null;
  #id: string | null = null;

  constructor(data: object = {}, isReply = false) {
    super();
    this.phantom = !isReply;
    const { blank, steps, othersInData, othersInReply } = planOf(new.target);
    const given = data as Record<string, unknown>;
    const values: unknown[] = blank.slice();
    this.#values = values;
    for (const { name, index, isNested, take, initial, read } of steps) {
      let value = isReply && take ? take(data) : given[name];
      if (value === undefined) value = initial();
      values[index] = isNested ? new Unread(value) : read(value, this);
    }
    this.#others = isReply ? othersInReply(given) : othersInData(given);
  }

  /** A saved record from a row with the server's names, or from the data of another record. */
  static read<R extends DataRecord>(this: RecordClass<R>, row: object): R {
    const made = new this(row, !givenData.has(row));
    made.phantom = false;
    return made;
  }

  /** The table's fields, those of the base record first, then what the class works out. */
  static get fields(): readonly Field[] {
    return planOf(this).fields;
  }

  get kind() {
    return this.constructor as typeof DataRecord;
  }

  get id(): unknown {
    const { idProperty } = this.kind;
    const own = idProperty === 'id' ? this.stored('id') : this.get(idProperty);
    return !isEmpty(own) ? own : (this.#id ??= `${this.kind.type}-${++made}`);
  }

  /** The id by which its source knows it; null while it has only one that was made up here. */
  protected knownId(): unknown {
    const { id } = this;
    return id === this.#id ? null : id;
  }

  /** What tells it from all others of its list, also after another load; null where nothing does. */
  get rowKey(): unknown {
    const { keyNames } = this.kind;
    if (!keyNames.length) return this.knownId();
    const values = keyNames.map((name) => String(this.get(name) ?? ''));
    return values.some(Boolean) ? values.join('\n') : null;
  }

  /** Stands for the same: another load makes other objects of the same rows. */
  isSameAs(other: unknown): boolean {
    if (other === this) return true;
    if (!(other instanceof DataRecord) || other.kind !== this.kind) return false;
    const { rowKey } = this;
    if (rowKey !== null) return rowKey === other.rowKey;
    const { stored } = planOf(this.kind);
    const hasSame = (name: string) => areEqual(this.#plain(name), other.#plain(name));
    return (
      stored.every(({ name }) => name === 'id' || hasSame(name)) && areEqual(this.#others, other.#others)
    );
  }

  /** The value under a name, declared or not; with options as plain data or as it is sent. */
  get<Name extends string>(name: Name): Name extends keyof this ? this[Name] : any;
  get(name: string, options: DataOptions | boolean): any;
  get(name: string, options?: DataOptions | boolean): any {
    const isOwn = name === 'id' || planOf(this.kind).getters.has(name);
    const value = isOwn ? (this as any)[name] : this.stored(name);
    if (!options) return value;
    return this.#give(name, value, options === true ? { stripData: true } : options);
  }

  /** The value that the record holds itself: of a field, or of a member of the reply that no field is named after. */
  stored(name: string): any {
    if (isTracking()) (this.#reads ??= new Reads()).read(name);
    const { byName, byMapping } = planOf(this.kind);
    const field = byName.get(name);
    if (field?.isStored) {
      const value = this.#values[field.index];
      const read = value instanceof Unread ? this.#open(name, value) : value;
      return field.isDay && read instanceof Date ? keepDay(read) : read;
    }
    if (this.#others && Object.hasOwn(this.#others, name)) return this.#others[name];
    const mapped = byMapping.get(name);
    return mapped && this.get(mapped);
  }

  #open(name: string, { value }: Unread) {
    const field = planOf(this.kind).byName.get(name)!;
    return (this.#values[field.index] = peek(() => field.read(value, this)));
  }

  #give(name: string, value: unknown, options: DataOptions) {
    const field = planOf(this.kind).byName.get(name);
    if (options.serialize && field) return field.serialize(value);
    return options.stripData ? toPlain(value, options) : value;
  }

  getData(given: DataOptions | true = {}): Record<string, any> {
    const options = given === true ? { stripData: true } : given;
    const { fields, byName } = planOf(this.kind);
    const data: Record<string, unknown> = {};
    if (!options.mappingNames) givenData.add(data);
    for (const field of fields) {
      if (options.persist && field.persist === false) continue;
      if (options.changes && !this.#modified?.has(field.name)) continue;
      const value = this.get(field.name);
      if (!field.isNested && isNested(value)) continue;
      const key = options.mappingNames ? field.plainMapping : field.name;
      data[key] = this.#give(field.name, value, options);
    }
    if (options.declaredOnly) return data;
    for (const [name, value] of Object.entries(this.#others ?? {}))
      if (!byName.has(name) && (!options.changes || this.#modified?.has(name)))
        data[name] = options.stripData ? toPlain(value, options) : value;
    return data;
  }

  [plainData](options: DataOptions) {
    return this.getData(options);
  }

  /** Answers the names of what has changed, or null. */
  set(name: keyof this & string, value: unknown, options?: SetOptions): string[] | null;
  set(values: { readonly [Name in keyof this]?: unknown }, options?: SetOptions): string[] | null;
  set(given: string | object, second?: unknown, third?: SetOptions): string[] | null {
    const isOne = typeof given === 'string';
    const options = ((isOne ? third : second) as SetOptions | undefined) ?? {};
    const values = isOne ? { [given]: second } : (given as Record<string, unknown>);
    return this.#inOneStep(options, () => {
      const { setters, getters, byName } = planOf(this.kind);
      for (const name of Object.keys(values)) {
        if (setters.has(name)) (this as any)[name] = values[name];
        else if (!getters.has(name) || byName.get(name)?.isStored) this.#write(name, values[name], options);
      }
    });
  }

  /** The same for names that come with the data or from a table, which the compiler can't check. */
  setAny(name: string, value: unknown, options?: SetOptions): string[] | null;
  setAny(values: object, options?: SetOptions): string[] | null;
  setAny(given: string | object, second?: unknown, third?: SetOptions): string[] | null {
    return this.set(given as keyof this & string, second, third);
  }

  /** Sets the value that the record holds itself. */
  store(name: string, value: unknown) {
    this.#inOneStep({}, () => this.#write(name, value, {}));
  }

  #inOneStep(options: SetOptions, step: () => void): string[] | null {
    if (this.#changes) {
      step();
      return null;
    }
    const changes: string[] = (this.#changes = []);
    try {
      peek(step);
      const { dependents } = planOf(this.kind);
      for (let next = 0; next < changes.length; next++)
        for (const name of dependents.get(changes[next]!) ?? [])
          peek(() => this.#convertAgain(name, options));
    } finally {
      this.#changes = null;
    }
    if (!changes.length && !options.commit) return null;
    const names = [...new Set(changes)];
    if (options.commit) this.commit(options.silent, names, options.deepCommit);
    else if (!options.silent && !this.#edit) this.#tell((party) => party.afterEdit?.(this, names));
    if (!names.length) return null;
    if (!options.silent) this.#announce('data_modified', names);
    return names;
  }

  /** What follows from a value waits to be saved only where the value does, or if it has waited before. */
  #convertAgain(name: string, options: SetOptions) {
    const held = this.stored(name);
    const value = planOf(this.kind).byName.get(name)!.read(held, this, held);
    this.#put(name, held, value, this.#modified?.has(name) ? { ...options, dirty: true } : options);
  }

  #write(name: string, given: unknown, options: SetOptions) {
    if (!isSafeName(name)) return;
    const field = planOf(this.kind).byName.get(name);
    const held = this.stored(name);
    if (held === given) return;
    const before = field?.isNested ? toPlain(held) : held;
    const value = field && options.convert !== false ? field.read(given, this, held) : given;
    this.#put(name, before, value, options);
  }

  #put(name: string, before: unknown, value: unknown, { dirty = true, commit }: SetOptions) {
    const field = planOf(this.kind).byName.get(name);
    if (!field?.isRefilled && (field?.isEqual ?? areEqual)(before, value)) return;
    const id = name === this.kind.idProperty ? this.id : undefined;
    if (field) this.#values[field.index] = value;
    else (this.#others ??= {})[name] = value;
    if (this.#edit && !this.#edit.values.has(name)) this.#edit.values.set(name, before);
    (this.#previous ??= new Map()).set(name, before);
    if (field?.persist !== false) this.#mark(name, before, value, field, dirty || !!commit);
    this.#changes!.push(name);
    this.#reads?.changed(name);
    if (id !== undefined) this.#tell((party) => party.afterIdChange?.(this, this.id, id));
  }

  #mark(name: string, before: unknown, value: unknown, field: Field | undefined, isTracked: boolean) {
    const committed = this.#modified?.get(name);
    if (this.#modified?.has(name)) {
      const isBack = !this.#unheard?.has(name) && (field?.isEqual ?? areEqual)(committed, value);
      if (isTracked && !isBack) return;
      this.#modified.delete(name);
      this.#unheard?.delete(name);
    } else if (isTracked) {
      (this.#modified ??= new Map()).set(name, before);
    } else return;
    this.#reads?.changed(marks);
  }

  /** The values before the first change since the last commit, by name. */
  get modified(): ReadonlyMap<string, unknown> {
    if (isTracking()) (this.#reads ??= new Reads()).read(marks);
    return this.#modified ?? noChanges;
  }

  /** The values before the latest change, by name. */
  get previousValues(): ReadonlyMap<string, unknown> {
    return this.#previous ?? noChanges;
  }

  get isDirty() {
    return this.modified.size > 0;
  }

  /** Something in it waits to be saved, also in the lists and records that it holds. */
  get hasChanges(): boolean {
    return this.isDirty || [...this.#nestedParts()].some((each) => each.hasChanges);
  }

  isModified(name: string) {
    return this.modified.has(name);
  }

  /** The one letter of what the next save does with the record. */
  get crudState() {
    if (this.dropped) return 'D';
    if (this.phantom) return 'C';
    return this.#modified?.size ? 'U' : 'R';
  }

  /** Takes the values as saved. */
  commit(silent = false, names: readonly string[] | null = null, deep = false) {
    this.#modified = this.#unheard = null;
    this.phantom = false;
    this.dropped = false;
    this.#reads?.changed(marks);
    if (deep) for (const each of this.#nestedRecords()) each.commit(silent, [...each.modified.keys()], true);
    if (silent) return;
    this.#tell((party) => party.afterCommit?.(this, names));
    this.#announce('data_commit');
  }

  /**
   * To be called when a save begins; what it answers takes the sent values as saved, and spares later changes. To go back
   * to what was there before is one of them.
   */
  beginSave(): () => void {
    const begun = new Map(this.#modified);
    const sent = new Map([...begun.keys()].map((name) => [name, this.#plain(name)]));
    const finishNested = [...this.#nestedParts()].map((each) => each.beginSave());
    const { byName } = planOf(this.kind);
    const isNow = (name: string, value: unknown) =>
      (byName.get(name)?.isEqual ?? areEqual)(value, this.#plain(name));
    const keepSetBack = () => {
      const setBack = [...sent].filter(
        ([name]) => !this.#modified?.has(name) && isNow(name, begun.get(name)),
      );
      this.#modified = new Map([...(this.#modified ?? noChanges), ...setBack]);
      this.#reads?.changed(marks);
    };
    this.#keepSetBack = keepSetBack;
    return () => {
      keepSetBack();
      const later = [...this.#modified!]
        .map(([name, before]) => [name, sent.has(name) ? sent.get(name) : before] as const)
        .filter(([name, saved]) => !isNow(name, saved));
      this.commit(false, [...sent.keys()]);
      // Whatever the server makes of it now was set back by nobody here.
      sent.clear();
      for (const finish of finishNested) finish();
      if (!later.length) return;
      this.#modified = new Map(later);
      this.#reads?.changed(marks);
    };
  }

  /**
   * To be called when no answer has come to a save. The server may have what was sent: to go back to what was there
   * before is a change, too, also where somebody has done so already.
   */
  noteUnheard() {
    this.#keepSetBack?.();
    this.#unheard = new Set(this.#modified?.keys());
    for (const each of this.#nestedRecords()) each.noteUnheard();
  }

  /** A save got no answer, and none has succeeded since. */
  get isUnheard() {
    return !!this.#unheard;
  }

  #plain(name: string) {
    const value = this.stored(name);
    return planOf(this.kind).byName.get(name)?.isNested ? toPlain(value) : value;
  }

  *#nestedRecords(): Iterable<DataRecord> {
    for (const each of this.#nestedParts())
      if (each instanceof DataRecord) yield each;
      else yield* each.allRows;
  }

  /** The records and stores in it, as far as somebody has read them. */
  *#nestedParts(): Iterable<DataRecord | NestedList> {
    for (const { index } of planOf(this.kind).nested) {
      const value = this.#values[index];
      for (const each of [value].flat()) if (each instanceof DataRecord || isNestedList(each)) yield each;
    }
  }

  /** Goes back to the values of the last commit. */
  reject(silent = false) {
    this.#restore(this.#modified ?? noChanges);
    this.#modified = this.#unheard = null;
    this.dropped = false;
    this.#reads?.changed(marks);
    if (silent) return;
    this.#tell((party) => party.afterReject?.(this));
    this.#announce('data_reject');
  }

  #restore(values: ReadonlyMap<string, unknown>) {
    const { byName } = planOf(this.kind);
    for (const [name, value] of values) {
      const field = byName.get(name);
      if (!field) this.#others![name] = value;
      else this.#values[field.index] = field.isNested ? field.read(value, this, this.stored(name)) : value;
      this.#reads?.changed(name);
    }
  }

  /** Until `endEdit` nobody who keeps the record hears of changes. */
  beginEdit() {
    this.#edit ??= { values: new Map(), modified: this.#modified && new Map(this.#modified) };
  }

  endEdit(silent = false, names?: readonly string[]) {
    const changed = names ?? [...(this.#edit?.values.keys() ?? [])];
    this.#edit = null;
    if (silent) return;
    if (changed.length) this.#tell((party) => party.afterEdit?.(this, changed));
    this.#announce('data_modified', names);
  }

  /** Takes back what was changed since `beginEdit`. */
  cancelEdit() {
    if (!this.#edit) return;
    this.#restore(this.#edit.values);
    this.#modified = this.#edit.modified;
    this.#edit = null;
    this.#reads?.changed(marks);
  }

  #announce(event: keyof DataRecord['$events'], names?: readonly string[]) {
    if (this.hasListener(event)) this.fire(event, this.getData(), names);
  }

  #tell(say: (party: Party) => void) {
    if (this.#parties) tell(this.#parties, say);
  }

  /** From now on the party hears of edits, commits and rejects. */
  join(party: Party) {
    this.#parties = this.#parties ? withParty(this.#parties, party) : party;
  }

  leave(party: Party) {
    this.#parties = withoutParty(this.#parties, party);
  }

  /** The owner of a nested record takes the record's changes as its own. */
  noteNested(nested: DataRecord) {
    const name = planOf(this.kind).nested.find(({ index }) => this.#values[index] === nested)?.name;
    if (!name) return;
    const current = toPlain(nested) as Record<string, unknown>;
    const isMarked = !!this.#modified?.has(name);
    if (planOf(this.kind).byName.get(name)?.persist !== false && isMarked !== nested.isDirty) {
      if (isMarked) this.#modified!.delete(name);
      else (this.#modified ??= new Map()).set(name, { ...current, ...Object.fromEntries(nested.modified) });
      this.#reads?.changed(marks);
    }
    (this.#previous ??= new Map()).set(name, { ...current, ...Object.fromEntries(nested.previousValues) });
    this.#reads?.changed(name);
    this.#tell((party) => party.afterEdit?.(this, [name]));
  }

  /** Forgets that these fields have changed; their values stay. */
  resetFieldState(given: string | readonly string[]) {
    const names = [given].flat();
    for (const name of names) {
      this.#modified?.delete(name);
      this.#unheard?.delete(name);
    }
    this.#reads?.changed(marks);
    this.#tell((party) => party.afterCommit?.(this, names));
  }

  resetToDefault() {
    const { stored } = planOf(this.kind);
    return this.setAny(Object.fromEntries(stored.map((field) => [field.name, field.initial()])));
  }

  /** The form in which a value is sent; without a name, that of every field. */
  getFormatted(name: string): any;
  getFormatted(): Record<string, any>;
  getFormatted(name?: string): any {
    if (name) return this.#give(name, this.get(name), { serialize: true });
    return Object.fromEntries(this.kind.fields.map((field) => [field.name, this.getFormatted(field.name)]));
  }

  /** What is wrong, in field order: the first problem of each field. */
  validate(): Problem[] {
    return planOf(this.kind).judged.flatMap((field) => {
      for (const judge of field.validators!) {
        const message = judge(this.get(field.name), this);
        if (message !== true) return [{ field: field.name, message, shownAt: field.shownAt }];
      }
      return [];
    });
  }

  get isValid() {
    return !this.validate().length;
  }

  getValidationErrors() {
    return this.validate().map(({ message }) => message);
  }

  /** An independent copy of a value: nested records and stores too. */
  getClone(name: string): any {
    const field = planOf(this.kind).byName.get(name);
    const value = this.get(name);
    if (value instanceof DataRecord) return value.deepClone();
    if (isNested(value)) return field?.read(toPlain(value), this);
    if (Array.isArray(value))
      return value.map((each) => (each instanceof DataRecord ? each.deepClone() : each));
    if (value instanceof Date) return new Date(value);
    return isPlainObject(value) ? { ...value } : value;
  }

  /** A new record with the same data; a null id leaves it out. */
  deepCopy(id?: unknown): this {
    const { idProperty } = this.kind;
    const data = this.getData(true);
    if (id === null) delete data[idProperty];
    else if (id !== undefined) data[idProperty] = id;
    return new this.kind(data) as this;
  }

  /** A copy that also knows what has changed since the last commit. */
  deepClone(): this {
    const copy = this.deepCopy();
    copy.#modified = this.#modified && new Map(this.#modified);
    copy.dropped = this.dropped;
    copy.phantom = this.phantom;
    return copy;
  }

  /** Takes newer data from outside, but never over unsaved changes or what lives on the device only. */
  mergeData(data: object, options?: SetOptions) {
    const { byName } = planOf(this.kind);
    const isFree = (name: string) => !byName.get(name)?.internalOnly && !this.#modified?.has(name);
    return this.setAny(Object.fromEntries(Object.entries(data).filter(([name]) => isFree(name))), options);
  }

  /** The same with a row as the server writes it: what the row lacks stays. */
  mergeRow(row: object) {
    const { together } = this.kind;
    const kept = together.some((name) => this.#modified?.has(name)) ? together : [];
    const { steps, othersInReply, byName } = planOf(this.kind);
    const given = row as Record<string, unknown>;
    const known: Record<string, unknown> = { ...othersInReply(given) };
    for (const { name, isNested, take } of steps) {
      const value = take ? take(row) : given[name];
      if (value === undefined || kept.includes(name)) continue;
      const nested: unknown = isNested && !this.#modified?.has(name) ? this.stored(name) : null;
      if (nested instanceof DataRecord && isPlainObject(value)) nested.mergeRow(value);
      // Emptied here, it would count as changed by the person, and nothing newer would ever come in.
      else if (!(nested instanceof DataRecord && isEmpty(value) && !byName.get(name)!.allowNull))
        known[name] = value;
    }
    return this.mergeData(known, { dirty: false });
  }

  /** Reads the record anew from its class's source; false when that was refused or failed. */
  async load(params: Params = {}, texts: FailureTexts = {}): Promise<boolean> {
    const { source, idProperty } = this.kind;
    if (!source || source.mayLoad?.() === false) return false;
    const { signal } = new AbortController();
    const id = this.knownId();
    const asked = {
      params: isEmpty(id) ? params : { ...params, [idProperty]: id },
      filters: [],
      sorters: [],
      signal,
      texts,
      told: texts.told,
      isOne: true,
    };
    const { success, rows } = await source.load(asked);
    const [row] = rows;
    if (!success || !row) return false;
    const newer = row instanceof DataRecord ? row : this.kind.read(row);
    this.set(newer.getData(true), { commit: true });
    this.#tell((party) => party.afterLoad?.(this));
    return true;
  }

  /** Creates or updates the record at its class's source, or erases it when it was dropped. */
  async save(): Promise<boolean> {
    const { crudState } = this;
    const changes = {
      created: crudState === 'C' ? [this] : [],
      updated: crudState === 'U' ? [this] : [],
      removed: crudState === 'D' ? [this] : [],
    };
    const finish = this.beginSave();
    const outcome = crudState === 'R' ? { success: true } : await this.kind.source?.save?.(changes);
    if (outcome?.success) finish();
    return !!outcome?.success;
  }

  async erase(): Promise<boolean> {
    this.dropped = true;
    return this.phantom || this.save();
  }

  /** The body that an action sends, from the flags of the fields. */
  formatFor(action: Action, { changesOnly = false, prune = false } = {}): Record<string, any> {
    const body: Record<string, unknown> = {};
    for (const field of planOf(this.kind).sent[action]) {
      const isLeftOut = changesOnly && !this.#modified?.has(field.name) && !field.isAlwaysSent;
      if (isLeftOut) continue;
      const value = this.getFormatted(field.name);
      // What was emptied is a change too, which the server would miss without a value.
      body[field.sentAs[action]!] = changesOnly ? (value ?? '') : value;
    }
    return prune ? pruneEmpty(body) : body;
  }
}

const noChanges: ReadonlyMap<string, unknown> = new Map();

/** A class made by `record`. */
export interface RecordClass<R extends DataRecord = DataRecord> {
  new (data?: object, isReply?: boolean): R;
  readonly type: string;
  readonly table: Fields;
  readonly idProperty: string;
  readonly keyNames: readonly string[];
  readonly together: readonly string[];
  readonly lookedUp?: readonly string[];
  readonly ignoreIdForFormat: boolean;
  readonly source: Source | null;
  readonly fields: readonly Field[];
  read<Row extends DataRecord>(this: RecordClass<Row>, row: object): Row;
}
