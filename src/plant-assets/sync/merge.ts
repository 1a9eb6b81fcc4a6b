import type { RecordClass } from '../../data/record';
import { isEmpty } from '../../foundation/values';
import { kinds, kindNames, type KindName } from '../kinds';
import type { PlantSite } from '../plant-site';
import { Asset } from '../records/asset';
import { AssetAttribute } from '../records/asset-attribute';
import { Attachment } from '../records/attachment';
import type { PlantRecord } from '../records/fields';
import { Notebook } from '../records/notebook';
import { numberBehind, withNames } from './carried-names';
import { afterTaking, type Change, judge } from './change-log';
import { freeName } from './files';
import { plainValue, sameIn, valuesIn, valuesOf } from './values';

type Row = Record<string, unknown>;

/** The site itself stays until a person removes it. */
const isDeleted = (name: KindName, { DELETED }: Row) =>
  name !== 'sites' && (DELETED === 'Y' || DELETED === true);

const INACTIVE = 'I';
export const isInactive = (record: PlantRecord): record is Asset =>
  record instanceof Asset && record.ASSET_STATUS_CD === INACTIVE;

/** Whoever has set an asset inactive on this device may still take that back. */
const isOwnDecision = (site: PlantSite, asset: PlantRecord) =>
  isInactive(asset) || site.changeOf(asset)?.before.ASSET_STATUS_CD === INACTIVE;

/** An inactive asset is of no use in the plant any more: it goes once nobody is at its pages. */
export function dropInactive(site: PlantSite) {
  for (const asset of site.list('assets').getWhere('ASSET_STATUS_CD', INACTIVE))
    if (!site.isSeen(asset) && !site.changeOf(asset)) site.setAside(asset);
}

/** Says of a row what the server doesn't, and nothing that only this device knows. */
function ofSite(site: PlantSite, name: KindName, row: Row): Row {
  const { table } = kinds[name].model;
  const own: Row = { ...row, ['SITE_ID' in table ? 'SITE_ID' : 'PARENT_SITE_ID']: site.id };
  for (const field in row) if (table[field]?.internalOnly) own[field] = undefined;
  return own;
}

/** What a row means for a file that is called the same here: it tells of that file, of another one, or nobody knows yet. */
function meetFile(
  site: PlantSite,
  held: Attachment,
  theirs: Attachment,
  coming: readonly Attachment[],
): 'merge' | 'add' | 'wait' {
  const change = site.changeOf(held);
  if (change?.action === 'create') {
    if (change.sent.length) return 'wait';
    held.USER_FILE = freeName(site, held, [], coming);
    return 'add';
  }
  if (!held.FILE_PREFIX || held.FILE_PREFIX === theirs.FILE_PREFIX) return 'merge';
  // A colleague has deleted it, and given its name to another one.
  site.remove(held);
  return 'add';
}

/** What is known by what it says: two people may begin the same. */
const isNamedAlike = (record: PlantRecord): boolean =>
  record instanceof Notebook || record instanceof AssetAttribute;

/** It is new here, and others may begin the same. */
export const isBegunAlike = (site: PlantSite, record: PlantRecord) =>
  isNamedAlike(record) && site.changeOf(record)?.action === 'create';

/** Whoever was second to begin something, such as the first note, has changed what the first one wrote. */
function followFirst(site: PlantSite, record: PlantRecord, values: Row): Change | null {
  const change = site.changeOf(record);
  const isNew = change?.action === 'create' && !change.creation;
  if (!isNew || !isNamedAlike(record)) return change;
  const same = sameIn(record.kind as never);
  const own = Object.entries(values).filter(([name, theirs]) => {
    const ours = record.get(name) as unknown;
    const { forCreate, forActions } = record.kind.table[name]!;
    // What only the server says, such as the stamp of a note, is nobody's to decide.
    return (forCreate || forActions?.includes('C')) && !isEmpty(ours) && !same(name, theirs, ours);
  });
  const before = Object.fromEntries(own.map(([name]) => [name, '']));
  site.setChange(record, own.length ? { ...change, action: 'update', before } : null);
  return site.changeOf(record);
}

/** To the server it is another one from now on. */
const asNew = (change: Change): Change => ({ ...change, action: 'create', before: {}, sent: [] });

/** Somebody has deleted it here, and written it anew before an answer came: to the server that is another one. */
export function beginAgain(site: PlantSite, record: PlantRecord) {
  const change = site.changeOf(record);
  if (change?.action === 'update' && isNamedAlike(record) && change.sent.some(({ DELETED }) => DELETED))
    site.setChange(record, asNew(change));
}

/** A colleague has deleted what stood in a note: what somebody has written there since is a new one. */
function keepWritten(site: PlantSite, note: Notebook) {
  const change = site.changeOf(note);
  if (change?.action !== 'update' || !note.NOTEBOOK_TEXT) return;
  site.conflicts.remove(site.conflictsOf(note));
  site.setChange(note, asNew(change));
}

/** What becomes of each field. */
function judgeAll(site: PlantSite, record: PlantRecord, values: Row, change: Change | null) {
  const same = sameIn(record.kind as never);
  const theirs = (name: string) => (name in values ? values[name] : record.get(name));
  const judged = (name: string) => judge(name, theirs(name), record.get(name), change, same);
  const differs = (name: string) => !same(name, theirs(name), record.get(name));
  const isFromBoth = (group: readonly string[]) => {
    const verdicts = group.filter(differs).map(judged);
    return verdicts.some((each) => each !== 'take') && verdicts.some((each) => each !== 'keep');
  };
  const fromBoth = change?.action === 'delete' ? [] : record.groups.filter(isFromBoth).flat();
  const conflicts = new Map(site.conflictsOf(record).map((each) => [each.FIELD_NAME, each]));
  const isAsked = (name: string) => {
    const conflict = conflicts.get(name);
    if (!differs(name) || conflict?.RESOLVED) return false;
    // Who has put back what they had changed here is still asked about what the server says.
    const isPutBack = !!conflict && !(change && name in change.before);
    return isPutBack || fromBoth.includes(name);
  };
  return (name: string) => (isAsked(name) ? 'ask' : judged(name));
}

/** Nobody deletes what a colleague has written into a note since they have seen it. */
function isWrittenSince(record: PlantRecord, { NOTEBOOK_TEXT: theirs }: Row, change: Change | null) {
  if (!(record instanceof Notebook) || change?.action !== 'delete' || !theirs) return false;
  const same = sameIn(record.kind as never);
  const known = [record, change.before, ...change.sent] as readonly Partial<Notebook>[];
  return !known.some(({ NOTEBOOK_TEXT }) => same('NOTEBOOK_TEXT', NOTEBOOK_TEXT, theirs));
}

function mergeRow(site: PlantSite, record: PlantRecord, values: Row) {
  const change = followFirst(site, record, values);
  if (isWrittenSince(record, values, change)) {
    site.setChange(record, null);
    return void record.set({ ...values, DELETED: false });
  }
  if (!change && !site.conflictsOf(record).length) return void record.set(values);
  const taken: Row = {};
  const verdictOf = judgeAll(site, record, values, change);
  for (const [name, theirs] of Object.entries(values)) {
    const number = numberBehind(record, name);
    const verdict = verdictOf(number ?? name);
    if (verdict === 'take') taken[name] = theirs;
    if (verdict === 'ask' && !number) {
      const ours = plainValue(record, name);
      site.openConflict(record, name, {
        CLIENT_VALUE: ours,
        ORIGINAL_VALUE: change && name in change.before ? change.before[name] : ours,
        SERVER_VALUE: plainValue(record, name, theirs),
      });
    } else {
      const open = site.conflictsOf(record).filter((each) => each.FIELD_NAME === name && !each.RESOLVED);
      site.conflicts.remove(open);
    }
  }
  record.set(taken);
  if (change) site.setChange(record, afterTaking(change, valuesOf(record, Object.keys(taken))));
}

function mergeRows(site: PlantSite, name: KindName, rows: readonly Row[]): PlantRecord[] {
  const model: RecordClass<any> = kinds[name].model;
  const added = new Map<unknown, PlantRecord>();
  const lost: PlantRecord[] = [];
  const given = rows.map((each) => {
    const row = ofSite(site, name, each);
    return { row, theirs: model.read(row) as PlantRecord, isGone: isDeleted(name, each) };
  });
  const mayBeTwins = site.mayHaveTwin(name);
  // A name may have been given again since.
  const coming = given.filter(({ isGone }) => !isGone).map(({ theirs }) => theirs);
  const stays = new Set(coming.map(({ id }) => id));
  for (const { row, theirs, isGone } of given) {
    const held = site.list(name).getById(theirs.id) as PlantRecord | null;
    if (isGone) {
      if (held) beginAgain(site, held);
      if (held instanceof Notebook && !stays.has(held.id)) keepWritten(site, held);
      // What has been made here since, such as another note, isn't what was deleted.
      if (held && !stays.has(held.id) && site.changeOf(held)?.action !== 'create')
        lost.push(...site.remove(held).filter((gone) => !gone.DELETED));
    } else if (isInactive(theirs) && !(held && isOwnDecision(site, held))) {
      if (held) lost.push(...site.setAside(held as Asset));
    } else {
      if (!held && mayBeTwins) continue;
      const meeting =
        held instanceof Attachment
          ? meetFile(site, held, theirs as Attachment, coming as Attachment[])
          : 'merge';
      if (!held || meeting === 'add') added.set(theirs.id, Object.assign(theirs, { phantom: true }));
      else if (meeting === 'merge') mergeRow(site, held, withNames(site, held, valuesIn(row, theirs)));
    }
  }
  site.add(name, [...added.values()]);
  return lost;
}

/**
 * Brings a site up to date with what the server has changed, by kind of record. What was changed here stays; where the
 * server has changed it too, a conflict is opened. Answers the records that are gone with changes from here.
 */
export function merge(site: PlantSite, reply: Readonly<Record<string, unknown>>): PlantRecord[] {
  return kindNames.flatMap((name) => {
    const rows = reply[name];
    if (!Array.isArray(rows) || !rows.length) return [];
    return site.list(name).change(() => mergeRows(site, name, rows as Row[]));
  });
}
