import { toQueryString } from '../foundation/query-string';
import { kindOf, kinds, type KindName } from './kinds';
import { idsOf } from './place';
import type { PlantRecord } from './records/fields';

const join = (record: PlantRecord, path: readonly string[], query: object = {}) => {
  const steps = ['qel/sites', encodeURIComponent(record.within!.id), ...path].filter(Boolean);
  const text = toQueryString(query);
  return steps.join('/') + (text && `?${text}`);
};

/**
 * A page about a site or one of its records, such as `addressOf(machine, 'notes')`; the detail page names the place
 * through which the person came.
 */
export function addressOf(record: PlantRecord, page = '', place?: PlantRecord) {
  const { address } = kinds[kindOf(record)];
  const path = address ? [address.list, encodeURIComponent(record.id as string)] : [];
  return join(record, [...path, page], place && idsOf(place));
}

/** The records of a kind in a place. */
export const addressOfList = (place: PlantRecord, name: KindName) =>
  join(place, [kinds[name].address!.list], idsOf(place));

/** Where a new one is created there. */
export const addressToCreate = (place: PlantRecord, name: KindName) =>
  join(place, ['create', kinds[name].address!.one], idsOf(place));
