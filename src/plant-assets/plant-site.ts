import { LocalTableSource } from '../data/local/local-table-source';
import { sqlite } from '../data/local/sqlite';
import type { DataRecord } from '../data/record';
import { Store } from '../data/store';
import { device } from '../device/device';
import { peek, Reads } from '../foundation/reactive';
import { kindNames, kindOf, kinds, type KindName, type RecordOf } from './kinds';
import type { Asset } from './records/asset';
import { AssetHistory } from './records/asset-history';
import { Attachment } from './records/attachment';
import { ModifiedRecord } from './records/change';
import { Conflict } from './records/conflict';
import type { PlantRecord } from './records/fields';
import { Site } from './records/site';
import { valuesWith } from './sync/carried-names';
import { afterRenumbering, type Change } from './sync/change-log';

const typeOf = (name: KindName) => `TQ.qel.model.${kinds[name].type}`;

/** By what the log knows a record. */
const lineFor = (name: KindName, id: string) => `${typeOf(name)}-${id}`;

/** Records of one kind; those that are deleted here, and not yet at the server, are in `allRows` only. */
class SiteList<R extends PlantRecord> extends Store<R> {
  readonly #source: LocalTableSource;

  constructor(
    model: Store<R>['model'],
    table: string,
    private readonly idChanged: (id: string, before: string) => void = () => {},
  ) {
    super({ model, filters: [{ property: 'DELETED', operator: '!=', value: true }] });
    // What the company has moved here may still be on this device as another site's.
    this.#source = new LocalTableSource(model, table, true);
  }

  override afterIdChange(_record?: DataRecord, id?: unknown, before?: unknown) {
    super.afterIdChange();
    this.idChanged(String(id), String(before));
  }

  get hasChanged() {
    return Object.values(this.changes).some((records) => records.length);
  }

  statements() {
    return this.#source.statementsFor(this.changes);
  }

  get #siteField() {
    return 'SITE_ID' in this.model.table ? 'SITE_ID' : 'PARENT_SITE_ID';
  }

  /** The rows that this device has of a site. */
  async stored(siteId: string) {
    const params = { [this.#siteField]: siteId };
    const { rows } = await this.#source.load({ params, filters: [], sorters: [] });
    return rows as R[];
  }

  /** The other sites of which this device has rows. */
  async otherSites(siteId: string) {
    const filters = [{ property: this.#siteField, operator: '!=', value: siteId }];
    const { rows } = await this.#source.load({ params: {}, filters, sorters: [] });
    return [...new Set((rows as R[]).map((row) => row.get(this.#siteField) as string))];
  }
}

type Lists = { readonly [Name in KindName]: SiteList<RecordOf<Name>> };

/**
 * All that is kept of one site, with what the server doesn't know of it yet. Each record stands here once, whoever
 * shows it. `store` keeps what has changed on the device, all of it or nothing.
 */
export class PlantSite {
  readonly #lists: Lists;
  readonly log: SiteList<ModifiedRecord>;
  readonly conflicts: SiteList<Conflict>;
  #filesToRemove: string[] = [];
  /** Once for each page. */
  readonly #seen: PlantRecord[] = [];
  #last: Promise<unknown> = Promise.resolve();
  /** Gives up what nobody waits for. */
  #aside = new AbortController();
  /** What this device has of the site has been read. */
  isLoaded = false;
  /** When the server was last asked what is new. */
  pulledAt = 0;
  /** By their numbers on this device, what the server calls records made here. */
  readonly #numbers = new Map<string, string>();
  readonly #reads = new Reads();
  /** Those of which whoever names them doesn't know yet. */
  readonly #renumbered: { readonly line: string; readonly before: string; readonly now: string }[] = [];
  #isChanging = false;
  /** Creations that weren't answered, and that a browser therefore doesn't show: they may have arrived. */
  readonly unanswered = new Map<string, Change>();

  constructor(readonly id: string) {
    const listOf = (name: KindName) => {
      const { model, table } = kinds[name];
      return new SiteList(model as any, table, (now, before) => this.#follow(name, now, before));
    };
    // They are nobody's but the site's, whoever opens it.
    [this.#lists, this.log, this.conflicts] = peek(() => [
      Object.fromEntries(kindNames.map((name) => [name, listOf(name)])) as unknown as Lists,
      new SiteList(ModifiedRecord, 'QEL_MODIFIED_RECORDS'),
      new SiteList(Conflict, 'QEL_CONFLICTS'),
    ]);
  }

  get #all(): readonly SiteList<any>[] {
    return [...Object.values(this.#lists), this.log, this.conflicts];
  }

  /** The site itself. */
  get site(): Site {
    return this.list('sites').allRows[0]!;
  }

  list<Name extends KindName>(name: Name): Lists[Name] {
    return this.#lists[name];
  }

  /** Several changes, whichever lists they are in, that are announced as one. */
  change<T>(step: () => T): T {
    const changing = () => {
      this.#isChanging = true;
      try {
        return step();
      } finally {
        // A note is known by the number of what it is about, and gets another one with it.
        while (this.#renumbered.length) this.#rename();
        this.#isChanging = false;
      }
    };
    return this.#all.reduce((inner, list) => () => list.change(inner), changing)();
  }

  find<Name extends KindName>(name: Name, id: string): RecordOf<Name> | null {
    return id ? (this.list(name).getById(id) as RecordOf<Name> | null) : null;
  }

  add(name: KindName, records: readonly PlantRecord[]) {
    for (const each of records) each.within = this;
    if (records.length) (this.list(name) as SiteList<any>).add(records);
  }

  /** Somebody is at a page about the record; answers how to say that they have left it. */
  see(record: PlantRecord): () => void {
    this.#seen.push(record);
    return () => void this.#seen.splice(this.#seen.indexOf(record), 1);
  }

  isSeen = (record: PlantRecord) => this.#seen.includes(record);

  /** The record to which another belongs. */
  ownerOf(record: PlantRecord): PlantRecord | null {
    const { names = {}, owner } = kinds[kindOf(record)];
    const kind = owner && names[owner];
    const name = typeof kind === 'function' ? kind(record) : kind;
    return name ? this.find(name, record.get(owner!)) : null;
  }

  /** Somebody has deleted what it belongs to. */
  isLeftOver(record: PlantRecord) {
    return !!kinds[kindOf(record)].owner && this.ownerOf(record)?.DELETED !== false;
  }

  /** The records of a kind that stand in another one or belong to it, such as the assets of a machine. */
  below<Name extends KindName>(record: PlantRecord, name: Name): RecordOf<Name>[] {
    const fields = Object.keys(kinds[name].names ?? {});
    const found = fields.flatMap((field) => this.naming(name, field, kindOf(record), record.id as string));
    return found.filter(({ DELETED }) => !DELETED) as RecordOf<Name>[];
  }

  /** What goes with a record: its notebook, files, attributes, components and history. */
  owned(record: PlantRecord): PlantRecord[] {
    return kindNames.flatMap((name) => {
      const { owner } = kinds[name];
      return owner ? this.naming(name, owner, kindOf(record), record.id as string) : [];
    });
  }

  /** The records of a kind that name another one in a field. */
  naming(name: KindName, field: string, kind: KindName, id: string): PlantRecord[] {
    const wanted = kinds[name].names?.[field];
    if (!wanted || (typeof wanted === 'string' && wanted !== kind)) return [];
    const rows = this.list(name).allRows as readonly PlantRecord[];
    return rows.filter(
      (each) => each.get(field) === id && (typeof wanted === 'string' || wanted(each) === kind),
    );
  }

  /** Whoever names a record by its number goes on doing so by the new one. */
  #follow(kind: KindName, now: string, before: string) {
    if (now) this.#numbers.set(before, now);
    this.#reads.changed('numbers');
    this.#renumbered.push({ line: lineFor(kind, before), before, now });
    if (!this.#isChanging) this.change(() => {});
  }

  /** In one go: looking through a whole site for each of a thousand numbers takes minutes. */
  #rename() {
    const renumbered = this.#renumbered.splice(0);
    const numbers = new Map<unknown, string>(renumbered.map(({ before, now }) => [before, now]));
    const byLine = new Map(renumbered.map(({ line, now }) => [line, now]));
    for (const name of kindNames)
      for (const [field, named] of Object.entries(kinds[name].names ?? {}))
        for (const each of this.list(name).allRows as readonly PlantRecord[]) {
          const id = each.get(field) as string;
          if (!numbers.has(id)) continue;
          const kind = typeof named === 'string' ? named : named(each);
          const now = kind && byLine.get(lineFor(kind, id));
          if (now === undefined) continue;
          // What nobody knows any more takes its name along.
          each.setAny(now ? { [field]: now } : valuesWith(this, each, field, now));
        }
    for (const each of [...this.log.allRows, ...this.conflicts.allRows]) {
      const now = byLine.get(`${each.RECORD_TYPE}-${each.RECORD_ID}`);
      if (now !== undefined) each.RECORD_ID = now;
    }
    for (const line of this.log.allRows) {
      const { change } = line;
      const renamed = afterRenumbering(change, numbers);
      if (renamed !== change) line.set(ModifiedRecord.valuesOf(renamed));
    }
    for (const conflict of this.conflicts.allRows)
      for (const name of ['CLIENT_VALUE', 'ORIGINAL_VALUE', 'ACCEPTED_VALUE'] as const)
        if (numbers.has(conflict[name])) conflict.set(name, numbers.get(conflict[name]));
  }

  /** By what the server calls them, as soon as it does, records that were made here. */
  numberNow(id: string) {
    this.#reads.read('numbers');
    return this.#numbers.get(id) ?? id;
  }

  /** A form may have been open while the server numbered what it edits or names. */
  renumber(given: PlantRecord) {
    const { model, names = {} } = kinds[kindOf(given)];
    for (const field of [model.idProperty, ...Object.keys(names)]) {
      const number = this.#numbers.get(given.get(field));
      if (number) given.setAny(field, number);
    }
  }

  /** What a person has changed in a form's copy, with the values before: a number that it got since is no change. */
  editsOf(given: PlantRecord): ReadonlyMap<string, unknown> {
    const edits = [...given.modified].map(([name, before]) => {
      const number = this.#numbers.get(before as string);
      return { name, before: number ?? before, isEdit: number === undefined || given.get(name) !== number };
    });
    return new Map(edits.filter(({ isEdit }) => isEdit).map(({ name, before }) => [name, before]));
  }

  /** What the server doesn't know of a record. */
  changeOf(record: PlantRecord): Change | null {
    return this.#lineOf(record)?.change ?? null;
  }

  #lineOf(record: PlantRecord) {
    return this.log.getById(lineFor(kindOf(record), record.id as string));
  }

  setChange(record: PlantRecord, change: Change | null) {
    const line = this.#lineOf(record);
    if (change && line) line.set(ModifiedRecord.valuesOf(change));
    else if (change) this.log.add({ ...this.#about(record), ...ModifiedRecord.valuesOf(change) });
    else if (line) this.log.remove(line);
  }

  #about(record: PlantRecord) {
    return { RECORD_TYPE: typeOf(kindOf(record)), RECORD_ID: record.id, PARENT_SITE_ID: this.id };
  }

  /** The record that a line of the log or a conflict is about. */
  recordOf({ RECORD_TYPE, RECORD_ID }: ModifiedRecord | Conflict): PlantRecord | null {
    const name = kindNames.find((each) => typeOf(each) === RECORD_TYPE);
    return name ? this.find(name, RECORD_ID) : null;
  }

  /** The records of which the server doesn't know all, in the order in which they were first changed. */
  get waiting(): PlantRecord[] {
    return this.log.allRows.map((line) => this.recordOf(line)).filter((record) => !!record);
  }

  /** A record of the kind may be at the server under a number that isn't known here. */
  mayHaveTwin(name: KindName) {
    const isNumbered = kinds[name].model.idProperty !== 'id';
    return isNumbered && this.waiting.some((each) => kindOf(each) === name && this.changeOf(each)!.creation);
  }

  conflictsOf(record: PlantRecord): Conflict[] {
    const { RECORD_TYPE, RECORD_ID } = this.#about(record);
    return this.conflicts.allRows.filter(
      (each) => each.RECORD_TYPE === RECORD_TYPE && each.RECORD_ID === RECORD_ID,
    );
  }

  get openConflicts(): Conflict[] {
    return this.conflicts.allRows.filter(({ RESOLVED }) => !RESOLVED);
  }

  /** A person has to decide about a field. */
  openConflict(record: PlantRecord, name: string, values: Partial<Conflict['$values']>) {
    const known = this.conflictsOf(record).find(({ FIELD_NAME }) => FIELD_NAME === name);
    const open = { ...values, RESOLVED: false, RESOLVED_AT: null, ACCEPTED_VALUE: null };
    if (known) known.set(open);
    else this.conflicts.add({ ...this.#about(record), FIELD_NAME: name, ...open });
  }

  /** Takes a record out with all that belongs to it, and answers which of them the server didn't know fully. */
  remove(record: PlantRecord): PlantRecord[] {
    return this.#takeOut([record, ...this.owned(record)]);
  }

  /** The same with an inactive asset, which finds again what belongs to it when it is needed once more. */
  setAside(asset: Asset): PlantRecord[] {
    return this.#takeOut([asset, ...this.owned(asset).filter((each) => each instanceof AssetHistory)]);
  }

  #takeOut(gone: readonly PlantRecord[]): PlantRecord[] {
    const waiting = gone.filter((each) => this.changeOf(each));
    for (const each of gone) {
      this.setChange(each, null);
      this.conflicts.remove(this.conflictsOf(each));
      if (each instanceof Attachment) this.#filesToRemove.push(each.LOCAL_PATH, each.CACHE_PATH);
      (this.list(kindOf(each)) as SiteList<any>).remove(each);
    }
    return waiting;
  }

  /** The same with a record of which the server has never heard: nobody can name it any more. */
  forget(record: PlantRecord) {
    this.remove(record);
    this.#follow(kindOf(record), '', record.id as string);
  }

  /** Lets go of what is another site's by now: its rows and files on this device are that one's, too. */
  giveAway(isMoved: (record: PlantRecord) => boolean) {
    const moved = kindNames.flatMap((name) =>
      (this.list(name).allRows as readonly PlantRecord[]).filter(isMoved),
    );
    this.change(() => {
      for (const each of moved) {
        const [line, conflicts] = [this.#lineOf(each), this.conflictsOf(each)];
        // Whoever isn't stored yet takes no row along.
        for (const row of [each, line, ...conflicts]) if (row) row.phantom = true;
        this.setChange(each, null);
        this.conflicts.remove(conflicts);
        (this.list(kindOf(each)) as SiteList<any>).remove(each);
      }
    });
  }

  /** In a browser everything lives as long as the page. */
  async store() {
    this.#noteState();
    const changed = this.#all.filter((list) => list.hasChanged);
    const finish = changed.map((list) => list.beginSave());
    if (device.database) {
      const statements = await Promise.all(changed.map((list) => list.statements()));
      await sqlite.queryBatch(statements.flat(), false);
    }
    for (const each of finish) each();
    const files = this.#filesToRemove.splice(0).filter(Boolean);
    await Promise.allSettled(files.map(async (address) => device.files?.remove(address)));
  }

  /** What the list of sites tells of this one. */
  #noteState() {
    const open = this.openConflicts.length;
    // A picture may be at the server, and its record not know it yet.
    const isUnfinished = () =>
      this.list('attachments').rows.some((each) => each.REPLACES && this.ownerOf(each));
    this.site?.set({
      UNSAVED_CHANGES: device.isNative && (this.waiting.length > 0 || isUnfinished()),
      UNRESOLVED_CONFLICTS: open > 0,
      RESOLVED_CONFLICTS: open < this.conflicts.allRows.length,
    });
  }

  /** Reads what this device has of the site, once. */
  async load() {
    if (this.isLoaded) return;
    const lists = this.#all;
    const [itself, ...parts] = lists;
    const ofParts = await Promise.all(parts.map((list) => list.stored(this.id)));
    // It comes last: where the database was found damaged meanwhile, all of the site is to be asked for again.
    const found = [await itself!.stored(this.id), ...ofParts];
    for (const [index, list] of lists.entries()) {
      for (const each of found[index]!) each.within = this;
      list.loadData(found[index]!);
    }
    if (!this.site) this.add('sites', [new Site({ SITE_ID: this.id })]);
    this.isLoaded = true;
  }

  /** Its data have been taken off this device; whoever opens it again begins anew. */
  clear() {
    for (const list of this.#all) list.loadData([]);
    this.add('sites', [new Site({ SITE_ID: this.id })]);
    this.isLoaded = false;
    this.pulledAt = 0;
  }

  /** One thing after the other: whatever changes a record waits for what is under way with it. */
  inTurn<T>(step: () => Promise<T>): Promise<T> {
    this.#aside.abort();
    this.#aside = new AbortController();
    return this.#queue(step);
  }

  /** The same for what nobody waits for: it is given up as soon as somebody does something with the site. */
  aside<T>(step: (signal: AbortSignal) => Promise<T>): Promise<T> {
    const { signal } = this.#aside;
    return this.#queue(() => step(signal));
  }

  #queue<T>(step: () => Promise<T>): Promise<T> {
    const turn = this.#last.then(step);
    this.#last = turn.catch(() => {});
    return turn;
  }

  end() {
    for (const list of this.#all) list.end();
  }
}
