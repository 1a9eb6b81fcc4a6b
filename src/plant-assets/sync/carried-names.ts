import { kindOf, kinds, type KindName } from '../kinds';
import type { PlantSite } from '../plant-site';
import type { PlantRecord } from '../records/fields';

/** Some records carry the names of their department and line beside the numbers; whoever chooses a number chooses both. */
const carried: Readonly<Record<string, string>> = {
  DEPARTMENT_ID: 'DEPARTMENT_DESCR',
  PROD_LINE_ID: 'PROD_LINE_DESCR',
  // Only the device on which a supplier is chosen knows its name.
  AL_SUP_LOC_NO: 'SUPPLIER_NAME',
};

const carries = ({ kind }: PlantRecord, number: string) =>
  carried[number]! in kind.table && number !== kind.idProperty;

/** The field with whose number a carried name goes; null for what is no such name. */
export const numberBehind = (record: PlantRecord, name: string): string | null =>
  Object.keys(carried).find((number) => carried[number] === name && carries(record, number)) ?? null;

/** What a record says once a field has this value. */
export function valuesWith(site: PlantSite, record: PlantRecord, field: string, value: unknown) {
  const isOther = value !== record.get(field);
  if (!isOther || !(field in carried) || !carries(record, field)) return { [field]: value };
  const kind = kinds[kindOf(record)].names?.[field] as KindName | undefined;
  const place = kind && (site.find(kind, value as string) as PlantRecord | null);
  return { [field]: value, [carried[field]!]: place?.get(carried[field]!) ?? '' };
}

/** What a record says once it has the server's values, which may lack such names. */
export const withNames = (site: PlantSite, record: PlantRecord, values: Readonly<Record<string, unknown>>) =>
  Object.assign(
    {},
    ...Object.keys(carried)
      .filter((number) => number in values)
      .map((number) => valuesWith(site, record, number, values[number])),
    values,
  ) as Record<string, unknown>;
