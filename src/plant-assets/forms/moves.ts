import { kindOf, kinds, type KindName } from '../kinds';
import type { PlantSite } from '../plant-site';
import { Asset } from '../records/asset';
import type { PlantRecord } from '../records/fields';
import { valuesWith } from '../sync/carried-names';

const inPlant = ['DEPARTMENT_ID', 'PROD_LINE_ID', 'MACHINE_ID'];
const inStore = ['DEPARTMENT_ID', 'STORE_ID'];
const away = ['AL_SUP_LOC_NO', 'AL_TQ_LOC', 'TQ_STOREROOM_NO'];
/** An asset that was assigned to a machine keeps its status, by which nobody may see the machine. */
const assignedTo = ['PROD_LINE_ID', 'MACHINE_ID'];

/** By which fields an asset says where it is, as its location status tells. */
const placesOf: Readonly<Record<string, readonly string[]>> = {
  IS: inPlant,
  II: inStore,
  CI: inStore,
  OR: away,
  SI: away,
};

export const isInPlant = ({ LOC_STATUS_CD }: Asset) => placesOf[LOC_STATUS_CD] === inPlant;
export const isInStore = ({ LOC_STATUS_CD }: Asset) => placesOf[LOC_STATUS_CD] === inStore;
export const isAway = ({ LOC_STATUS_CD }: Asset) => placesOf[LOC_STATUS_CD] === away;

/** Where an edited asset was with the statuses that were chosen before, by the fields that say so. */
const former = new WeakMap<Asset, Map<readonly string[], Readonly<Record<string, string>>>>();

/**
 * Gives an asset another location status; what tells of a place like the one that it has left goes. Whoever had chosen
 * that by mistake finds the place again, unless the asset is in another department by then.
 */
export function changeStatus(asset: Asset, status: string) {
  const [before = [], now = []] = [placesOf[asset.LOC_STATUS_CD], placesOf[status]];
  const valuesOf = (names: readonly string[]) =>
    Object.fromEntries(names.map((name) => [name, asset.get(name) as string]));
  const places = former.get(asset) ?? new Map();
  const leaving = now === before || now === inPlant ? before : [...before, ...assignedTo];
  former.set(asset, places.set(before, valuesOf(leaving)));
  const left = leaving.filter((name) => !now.includes(name));
  const known = places.get(now) ?? {};
  const isElsewhere = before.some((name) => name in known && ![known[name], ''].includes(asset.get(name)));
  asset.set({
    ...Object.fromEntries(left.map((name) => [name, ''])),
    ...(!isElsewhere && known),
    LOC_STATUS_CD: status,
  });
}

/** Chooses the department, line or machine of a record; what stands in another one isn't where the record is. */
export function choosePlace(site: PlantSite, record: PlantRecord, field: string, id: string) {
  const { names = {} } = kinds[kindOf(record)];
  // The server may have numbered it since the form was opened.
  const named = (name: string, key: string) =>
    site.find(names[name] as KindName, site.numberNow(key)) as PlantRecord | null;
  record.set(valuesWith(site, record, field, id));
  if (!id) return;
  const shown = (record instanceof Asset ? placesOf[record.LOC_STATUS_CD] : inPlant) ?? [];
  const places = shown === inStore ? [...inStore, ...assignedTo] : shown;
  for (const narrower of places.slice(places.indexOf(field) + 1)) {
    const other = narrower in names && named(narrower, record.get(narrower));
    if (other && other.get(field) !== site.numberNow(id)) choosePlace(site, record, narrower, '');
  }
}
