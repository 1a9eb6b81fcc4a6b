import type { Store } from '../../data/store';
import { isEmpty } from '../../foundation/values';
import { kindOf } from '../kinds';
import type { PlantSite } from '../plant-site';
import { Asset } from '../records/asset';
import { AssetHistory } from '../records/asset-history';
import { historyFields } from '../records/asset-history-fields';
import { Attachment } from '../records/attachment';
import type { Conflict } from '../records/conflict';
import type { PlantRecord } from '../records/fields';
import { Notebook } from '../records/notebook';
import { numberBehind, valuesWith } from './carried-names';
import { afterEdit, type Change, type SaveAction, type Values } from './change-log';
import { plainValue, sameIn, sharedFields } from './values';

/** Why an asset has changed. */
export interface Transaction {
  readonly transactionNo?: string | null;
  readonly transactionType?: string | null;
}

/** What was done here, and is still to be told to the server. */
export interface Applied {
  /** The record as the site holds it, then the rows of its history. */
  readonly records: readonly PlantRecord[];
  /** As if nothing had been done. */
  readonly takeBack: () => void;
}

function log(site: PlantSite, record: PlantRecord, action: SaveAction, before: Values): Change | null {
  const now = (name: string) => record.get(name) as unknown;
  // A file in the list is one that the server has, whatever became of another try to send one of that name.
  const unanswered = record instanceof Attachment ? null : site.unanswered.get(record.id as string);
  const known = site.changeOf(record) ?? unanswered ?? null;
  const change = afterEdit(known, { action, before, now, at: Date.now() }, sameIn(record.kind as never));
  site.setChange(record, change);
  return change;
}

/** Answers how to make the records that are found in a list what they are now. */
function remembered<R extends PlantRecord>(list: Store<R>, find: () => readonly R[]) {
  const before = new Map(find().map((each) => [each, each.getData(true)]));
  return () => {
    const now = find();
    list.remove(now.filter((each) => !before.has(each)));
    list.add([...before.keys()].filter((each) => !now.includes(each)));
    for (const [each, values] of before) each.set(values);
  };
}

/** The same with what is known here of a record beside its values: its change, its history and its conflicts. */
function remember(site: PlantSite, record: PlantRecord) {
  const list = site.list('assetHistory');
  const history = () => list.allRows.filter((row) => site.ownerOf(row) === record);
  const changes = [record, ...history()].map((each) => [each, site.changeOf(each)] as const);
  const steps = [remembered(list, history), remembered(site.conflicts, () => site.conflictsOf(record))];
  return () => {
    for (const row of history()) {
      const change = site.changeOf(row);
      if (change?.creation) site.unanswered.set(row.id, change);
      site.setChange(row, null);
    }
    for (const step of steps) step();
    for (const [each, change] of changes) site.setChange(each, change);
  };
}

function create(site: PlantSite, given: PlantRecord): Applied {
  const record = new given.kind(given.getData(true)) as PlantRecord;
  site.add(kindOf(given), [record]);
  log(site, record, 'create', {});
  const takeBack = () => {
    const change = site.changeOf(record);
    // Somebody else was first: theirs stays.
    if (change?.action === 'update') {
      const asked = site.conflictsOf(record);
      const theirs = asked.map(({ FIELD_NAME, SERVER_VALUE }) => [FIELD_NAME, SERVER_VALUE]);
      record.set({ ...change.before, ...Object.fromEntries(theirs) });
      site.conflicts.remove(asked);
      return site.setChange(record, null);
    }
    // Without an answer it may have arrived, also where it counts as failed.
    if (change?.creation) site.unanswered.set(record.id as string, change);
    else site.unanswered.delete(record.id as string);
    site.remove(record);
  };
  return { records: [record], takeBack };
}

function remove(site: PlantSite, record: PlantRecord): Applied {
  const restore = remember(site, record);
  site.conflicts.remove(site.conflictsOf(record));
  if (!log(site, record, 'delete', {})) {
    site.forget(record);
    return { records: [], takeBack() {} };
  }
  record.set({ DELETED: true });
  const takeBack = () => {
    record.set({ DELETED: false });
    restore();
  };
  return { records: [record], takeBack };
}

/** A row for each changed field that people follow; the first change before the server hears of it gives the reason. */
function tellHistory(site: PlantSite, asset: Asset, before: Values, why: Transaction): AssetHistory[] {
  const { ASSET_NO } = asset;
  const rows = Object.keys(before).filter((name) => historyFields.has(name));
  return rows.flatMap((FIELD_NAME) => {
    const known = site.find('assetHistory', `${ASSET_NO}-${FIELD_NAME}`);
    const made = {
      ASSET_NO,
      FIELD_NAME,
      BEFORE_VALUE: before[FIELD_NAME],
      UPDATE_TRAN_NO: why.transactionNo,
      UPDATE_TRAN_TYPE: why.transactionType,
      PARENT_SITE_ID: site.id,
    };
    const row = known ?? new AssetHistory(made);
    const earlier = known ? { AFTER_VALUE: known.AFTER_VALUE as unknown } : {};
    row.set({ AFTER_VALUE: plainValue(asset, FIELD_NAME) });
    // Whoever saves the same again, as no answer came, tells it once.
    if (site.unanswered.get(row.id)?.sent.at(-1)?.AFTER_VALUE !== row.AFTER_VALUE)
      site.unanswered.delete(row.id);
    if (!known) site.add('assetHistory', [row]);
    const change = log(site, row, 'create', earlier);
    const isUndone = sameIn(asset.kind as never)(FIELD_NAME, row.BEFORE_VALUE, row.AFTER_VALUE);
    if (!isUndone || change?.creation) return [row];
    site.remove(row);
    return [];
  });
}

/** The history tells what a person has decided; where that is the server's value, nothing has changed here. */
export function correctHistory(site: PlantSite, record: PlantRecord, { FIELD_NAME, SERVER_VALUE }: Conflict) {
  if (!(record instanceof Asset)) return;
  const row = site.find('assetHistory', `${record.ASSET_NO}-${FIELD_NAME}`);
  const isTheirs = sameIn(record.kind as never)(FIELD_NAME, record.get(FIELD_NAME), SERVER_VALUE);
  if (!isTheirs) tellHistory(site, record, { [FIELD_NAME]: SERVER_VALUE }, {});
  else if (row) site.remove(row);
}

/** Somebody goes on with what was deleted here, and is still at the server. */
function revive(site: PlantSite, record: PlantRecord) {
  const change = site.changeOf(record);
  record.set({ DELETED: false });
  if (change) site.setChange(record, { ...change, action: change.creation ? 'create' : 'update' });
}

/**
 * What else a form says of the place or owner that was edited in it, where a colleague has changed that since: the record
 * is where one of them has it, and not in between.
 */
function groupsAround(
  site: PlantSite,
  record: PlantRecord,
  given: PlantRecord,
  edited: ReadonlyMap<string, unknown>,
): ReadonlyMap<string, unknown> {
  const same = sameIn(record.kind as never);
  const own = site.changeOf(record)?.before ?? {};
  const changed = sharedFields(record.kind as never)
    .map(({ name }) => name)
    .filter((name) => !same(name, record.get(name), given.get(name)));
  const fromBoth = record.groups
    .map((group) => changed.filter((name) => group.includes(numberBehind(record, name) ?? name)))
    .filter(
      (names) =>
        names.some((name) => edited.has(name)) && names.some((name) => !edited.has(name) && !(name in own)),
    );
  return new Map(fromBoth.flat().map((name) => [name, given.get(name)]));
}

/** Takes the edited fields only: the others may have changed since the person began. */
function update(
  site: PlantSite,
  record: PlantRecord,
  given: PlantRecord,
  edited: ReadonlyMap<string, unknown>,
  why: Transaction,
): Applied | null {
  const restore = remember(site, record);
  const asked = site.conflictsOf(record);
  const { DELETED } = record;
  if (DELETED) revive(site, record);
  const same = sameIn(record.kind as never);
  const known = site.changeOf(record);
  const shared = new Set(sharedFields(record.kind as never).map(({ name }) => name));
  const old: Record<string, unknown> = {};
  const before: Record<string, unknown> = {};
  const questions: { readonly name: string; readonly theirs: unknown }[] = [];
  const around = groupsAround(site, record, given, edited);
  for (const [name, original] of new Map([...around, ...edited])) {
    if (!shared.has(name)) continue;
    const [theirs, ours] = [record.get(name) as unknown, given.get(name) as unknown];
    if (same(name, theirs, ours)) continue;
    old[name] = theirs;
    before[name] = plainValue(record, name);
    const isOther = !same(name, theirs, original) && !same(name, ours, original);
    const isNews = !(known && name in known.before) && (isOther || around.has(name));
    if (isNews && record !== given && !numberBehind(record, name))
      questions.push({ name, theirs: before[name] });
    if (isNews) before[name] = plainValue(record, name, original);
  }
  const names = Object.keys(old);
  if (!names.length) return known && { records: [record], takeBack() {} };
  record.set(Object.fromEntries(names.map((name) => [name, given.get(name)])));
  log(site, record, 'update', before);
  for (const { name, theirs } of questions)
    site.openConflict(record, name, {
      CLIENT_VALUE: plainValue(record, name),
      ORIGINAL_VALUE: before[name],
      SERVER_VALUE: theirs,
    });
  for (const each of site.conflictsOf(record))
    if (names.includes(each.FIELD_NAME)) each.set({ CLIENT_VALUE: plainValue(record, each.FIELD_NAME) });
  const history = record instanceof Asset ? tellHistory(site, record, before, why) : [];
  const takeBack = () => {
    const own = names.filter((name) => same(name, record.get(name), given.get(name)));
    record.set({ ...Object.fromEntries(own.map((name) => [name, old[name]])), DELETED });
    // What the server has told since is newer than that.
    for (const each of site.conflictsOf(record))
      if (!asked.includes(each)) record.setAny(valuesWith(site, record, each.FIELD_NAME, each.SERVER_VALUE));
    restore();
  };
  return { records: [record, ...history], takeBack };
}

/** A colleague has written into the note since the person was asked. */
const isWrittenSince = (held: PlantRecord, given: PlantRecord) =>
  held instanceof Notebook && held.NOTEBOOK_TEXT !== (given as Notebook).NOTEBOOK_TEXT;

/** Does here what a person has saved, so that the server can be told; null when there is nothing to save. */
export function apply(
  site: PlantSite,
  given: PlantRecord,
  action: SaveAction,
  why: Transaction = {},
): Applied | null {
  const held = site.find(kindOf(given), given.id as string) as PlantRecord | null;
  if (!held) return action === 'create' ? create(site, given) : null;
  if (action === 'delete')
    return isWrittenSince(held, given) ? { records: [held], takeBack() {} } : remove(site, held);
  // What is known by what it says, such as an attribute, may be there already.
  const filled = sharedFields(held.kind as never).filter(({ name }) => !isEmpty(given.get(name)));
  const all = new Map(filled.map(({ name }) => [name, held.get(name)]));
  return update(site, held, given, action === 'create' ? all : site.editsOf(given), why);
}
