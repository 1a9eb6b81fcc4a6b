import { Form, type Input } from '../../components/fields';
import { Bound } from '../../foundation/component';
import { peek } from '../../foundation/reactive';
import { keeps } from '../choices';
import { wordFor, type KindName } from '../kinds';
import type { PlantSite } from '../plant-site';
import type { PlantRecord } from '../records/fields';
import { siteOf } from '../save';
import { choosePlace } from './moves';

/** The record that a form edits with its site; null before there is one. */
export function editedIn<R extends PlantRecord>(form: Form<R> | null) {
  const record = form?.getValue();
  const site = record && (siteOf(record) as PlantSite | undefined);
  return site ? { record, site } : null;
}

/** The same for a setting of one of its inputs, also the other way. */
export const ofRecord = <R extends PlantRecord, T>(
  get: (record: R, site: PlantSite) => T,
  set?: (value: T, record: R, site: PlantSite) => void,
) => {
  const around = (input: Input) => editedIn(peek(() => input.up(Form)) as Form<R> | null);
  const read = (input: Input) => {
    const found = around(input);
    return found ? get(found.record, found.site) : undefined;
  };
  const write = (value: T, input: Input) => {
    const found = around(input);
    if (found) set!(value, found.record, found.site);
  };
  return new Bound<T, Input>(read, set && write) as unknown as Bound<T>;
};

/** What the empty field asks for, in the site's own words: "Press ID". */
export const inWords = (name: KindName, ending: string) =>
  ofRecord((_record, { site }) => `${wordFor(site, name)} ${ending}`);

/** For a look-up of one of the site's records. */
export const among = (kind: KindName) => ({ kind, site: ofRecord((_record, site) => site) });

/** For a look-up of the place where the record stands. */
export const placeIn = (kind: KindName, field: string) => ({
  ...among(kind),
  value: ofRecord(
    (record) => record.get(field) as unknown,
    (id, record, site) => choosePlace(site, record, field, (id as string | null) ?? ''),
  ),
});

/** Whether the site of the edited record keeps places of a kind. */
export const keepsAround = (form: Form, name: KindName) => {
  const found = editedIn(form);
  return !!found && keeps(found.site, name);
};
