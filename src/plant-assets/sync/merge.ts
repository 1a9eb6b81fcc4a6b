import type { RecordClass } from '../../data/record';
import { isEmpty } from '../../foundation/values';
import { kinds, kindNames, type KindName } from '../kinds';
import type { PlantSite } from '../plant-site';
import { AssetAttribute } from '../records/asset-attribute';
import type { PlantRecord } from '../records/fields';
import { Notebook } from '../records/notebook';
import { type Change, judge } from './change-log';
import { plainValue, sameIn, valuesIn } from './values';

type Row = Record<string, unknown>;

/** An inactive asset is of no use in the plant any more. The site itself stays until a person removes it. */
const isGone = (name: KindName, { DELETED, ASSET_STATUS_CD }: Row) =>
  name !== 'sites' && (DELETED === 'Y' || DELETED === true || (name === 'assets' && ASSET_STATUS_CD === 'I'));

/** Says of a row what the server doesn't, and nothing that only this device knows. */
function ofSite(site: PlantSite, name: KindName, row: Row): Row {
  const { table } = kinds[name].model;
  const own: Row = { ...row, ['SITE_ID' in table ? 'SITE_ID' : 'PARENT_SITE_ID']: site.id };
  for (const field in row) if (table[field]?.internalOnly) own[field] = undefined;
  return own;
}

/** What is known by what it says: two people may begin the same. */
const namedAlike = [Notebook, AssetAttribute];

/** Whoever was second to begin something, such as the first note, has changed what the first one wrote. */
function followFirst(site: PlantSite, record: PlantRecord, values: Row): Change | null {
  const change = site.changeOf(record);
  const isNew = change?.action === 'create' && !change.creation;
  if (!isNew || !namedAlike.some((kind) => record instanceof kind)) return change;
  const same = sameIn(record.kind as never);
  const own = Object.entries(values).filter(([name, theirs]) => {
    const ours = record.get(name) as unknown;
    return !isEmpty(ours) && !same(name, theirs, ours);
  });
  const before = Object.fromEntries(own.map(([name]) => [name, '']));
  site.setChange(record, own.length ? { ...change, action: 'update', before } : null);
  return site.changeOf(record);
}

function mergeRow(site: PlantSite, record: PlantRecord, values: Row) {
  const change = followFirst(site, record, values);
  if (!change) return void record.set(values);
  const same = sameIn(record.kind as never);
  const taken: Row = {};
  for (const [name, theirs] of Object.entries(values)) {
    const verdict = judge(name, theirs, record.get(name), change, same);
    if (verdict === 'take') taken[name] = theirs;
    if (verdict === 'ask') {
      site.openConflict(record, name, {
        CLIENT_VALUE: plainValue(record, name),
        ORIGINAL_VALUE: change.before[name],
        SERVER_VALUE: plainValue(record, name, theirs),
      });
    } else {
      const open = site.conflictsOf(record).filter((each) => each.FIELD_NAME === name && !each.RESOLVED);
      site.conflicts.remove(open);
    }
  }
  record.set(taken);
}

function mergeRows(site: PlantSite, name: KindName, rows: readonly Row[]): PlantRecord[] {
  const model: RecordClass<any> = kinds[name].model;
  const added = new Map<unknown, PlantRecord>();
  const lost: PlantRecord[] = [];
  const read = (each: Row) => {
    const row = ofSite(site, name, each);
    const theirs = model.read(row) as PlantRecord;
    return { row, theirs, held: site.list(name).getById(theirs.id) as PlantRecord | null };
  };
  for (const each of rows.filter((row) => isGone(name, row))) {
    const { held } = read(each);
    // What has been made here since, such as another note, isn't what was deleted.
    if (held && site.changeOf(held)?.action !== 'create')
      lost.push(...site.remove(held).filter((gone) => !gone.DELETED));
  }
  for (const each of rows.filter((row) => !isGone(name, row))) {
    const { row, theirs, held } = read(each);
    if (held) mergeRow(site, held, valuesIn(row, theirs));
    else added.set(theirs.id, Object.assign(theirs, { phantom: true }));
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
