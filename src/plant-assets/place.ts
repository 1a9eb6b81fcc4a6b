import { kindOf, kinds, wordFor, type KindName, type RecordOf } from './kinds';
import type { PlantSite } from './plant-site';
import { Attachment } from './records/attachment';
import type { PlantRecord } from './records/fields';
import { Machine } from './records/machine';
import { Site } from './records/site';

// Where in a site something stands. A place is the site itself, or a store, machine, line or department in it.

/** The narrowest first. */
const placeKinds = ['storerooms', 'machines', 'productionLines', 'departments'] as const;

/** What people call a record, and read of it in lists. */
export const nameOf = (record: PlantRecord) => record.get('FULL_DISPLAY') as string;

/** With the word for its kind, after what it belongs to: "Press M1 - Winder: Notebook". */
export const titleIn = (site: PlantSite, record: PlantRecord): string =>
  [site.ownerOf(record), record]
    .filter((each) => !!each)
    .map((each) => [wordFor(site.site, kindOf(each)), nameOf(each)].filter(Boolean).join(' '))
    .join(': ');

/** A record of a site, unless it was deleted. */
export function recordIn<Name extends KindName>(site: PlantSite, name: Name, id = ''): RecordOf<Name> | null {
  const found = site.find(name, id);
  return found && !found.DELETED ? found : null;
}

/** Through which place somebody came, by the numbers in an address; those that the site doesn't hold say nothing. */
export function placeNamed(site: PlantSite, ids: Readonly<Record<string, string | undefined>>): PlantRecord {
  for (const name of placeKinds) {
    const found = recordIn(site, name, ids[kinds[name].address!.id]);
    if (found) return found;
  }
  return site.site;
}

/** What an address says of a place; nothing of the site, which it names anyway. */
export const idsOf = (place: PlantRecord): Readonly<Record<string, string>> => {
  const { address } = kinds[kindOf(place)];
  return address ? { [address.id]: place.id as string } : {};
};

/** The kinds of record that stand in a place of this kind, as far as the site keeps them. */
export const kindsIn = (place: PlantRecord): KindName[] =>
  (['departments', 'productionLines', 'machines', 'assets', 'storerooms'] as const).filter(
    (name) =>
      place.within!.site[kinds[name].keptFlag!] &&
      (place instanceof Site || Object.values(kinds[name].names ?? {}).includes(kindOf(place))),
  );

/** Tells of the records of a kind which stand in a place, or belong to another record. */
export function isIn(place: PlantRecord, name: KindName): (record: PlantRecord) => boolean {
  const { names = {}, owner } = kinds[name];
  if (place instanceof Site && !owner) return () => true;
  const around = kindOf(place);
  const fields = Object.entries(names);
  return (record) =>
    fields.some(
      ([field, kind]) =>
        record.get(field) === place.id && (typeof kind === 'string' ? kind : kind(record)) === around,
    );
}

export const recordsIn = <Name extends KindName>(place: PlantRecord, name: Name): RecordOf<Name>[] =>
  (place.within!.list(name).rows as readonly RecordOf<Name>[]).filter(isIn(place, name));

/** Tells of the documents of a record, among which its picture isn't. */
export function isFileOf(record: PlantRecord) {
  const { files } = kinds[kindOf(record)];
  const isOwn = isIn(record, 'attachments');
  return (each: PlantRecord) =>
    each instanceof Attachment && each.ENTITY === files && !each.IS_ASSET_IMAGE && isOwn(each);
}

/** The pictures of a record, the newest first: the old one goes only when the new one is at the server. */
export function picturesIn(site: PlantSite, record: PlantRecord): Attachment[] {
  const { image, files } = kinds[kindOf(record)];
  const isPicture = (each: Attachment) => each.ENTITY === image && (image !== files || each.IS_ASSET_IMAGE);
  const rank = (each: Attachment) => each.CREATION_TMSTMP || 'later than any';
  return site
    .below(record, 'attachments')
    .filter(isPicture)
    .toSorted((a, b) => rank(b).localeCompare(rank(a)));
}

/** With what a new record of a kind begins in a place: it stands there, and in what is around that. */
export function beginningIn(place: PlantRecord, name: KindName): Readonly<Record<string, string>> {
  const kind = kindOf(place);
  if (kind === 'sites') return {};
  // A server may tell of a line with other places, too.
  const lineId = place instanceof Machine ? place.PROD_LINE_ID : kind === 'productionLines' && place.id;
  const line = place.within!.find('productionLines', (lineId || '') as string);
  const numbers: { readonly [Name in KindName]?: string } = {
    productionLines: line?.id as string,
    departments: line?.get('DEPARTMENT_ID') || place.get('DEPARTMENT_ID'),
    [kind]: place.id as string,
  };
  const values = Object.entries(kinds[name].names ?? {}).map(([field, named]) => [
    field,
    numbers[named as KindName],
  ]);
  const status = kind === 'storerooms' ? 'II' : 'IS';
  return {
    ...Object.fromEntries(values.filter(([, number]) => number)),
    ...(name === 'assets' && { LOC_STATUS_CD: status }),
  };
}

/** Nobody has deleted it, here or at the server. */
export const isThere = (record: PlantRecord) =>
  recordIn(record.within!, kindOf(record), record.id as string) === record;
