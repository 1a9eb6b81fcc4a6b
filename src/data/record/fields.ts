import { parseDate, readDate, writeDate } from '../../foundation/date-pattern';
import type { Field, FieldSettings } from './field';
import { areEqual, isValidDate } from '../../foundation/values';

interface Type<T> {
  readonly type: string;
  /** What an absent value becomes unless the field may be null. */
  readonly empty: T;
  /** Null for what can't be read. */
  readonly read: (value: unknown) => T | null;
  readonly serialize?: (value: T) => unknown;
}

/** Makes fields of one type; with `allowNull` an absent value is null. */
export interface FieldMaker<T, More = {}> {
  (settings: FieldSettings<T | null> & More & { readonly allowNull: true }): Field<T | null>;
  (settings?: FieldSettings<T> & More & { readonly allowNull?: false }): Field<T>;
}

type AnySettings = FieldSettings<any> & { readonly allowNull?: boolean };

function make<T>(type: Type<T>, { convert, ...settings }: AnySettings = {}): Field<T> {
  const serialize = settings.serialize ?? type.serialize;
  const empty = settings.allowNull ? (null as T) : type.empty;
  const read = (value: unknown): T => (value == null ? empty : (type.read(value) ?? empty));
  return {
    ...settings,
    name: '',
    type: type.type,
    read: convert
      ? (value, record) => {
          const converted = read(value);
          return converted == null ? converted : convert(converted, record);
        }
      : read,
    serialize: (value) => (value == null || !serialize ? value : serialize(value)),
    isEqual: areEqual,
  };
}

const maker = <T>(type: Type<T>) => ((settings?: AnySettings) => make(type, settings)) as FieldMaker<T>;

type Trim = { readonly trim?: boolean };

/** Text without blanks around it, unless `trim` is false. */
export const text = (({ trim = true, ...settings }: AnySettings & Trim = {}) => {
  const read = (value: unknown) => (trim && typeof value === 'string' ? value.trim() : String(value));
  return make({ type: 'string', empty: '', read }, settings);
}) as FieldMaker<string, Trim>;

function readNumber(value: unknown): number | null {
  if (typeof value === 'number') return Number.isNaN(value) ? null : value;
  if (typeof value === 'boolean') return Number(value);
  if (typeof value !== 'string') return null;
  const plain = value.replace(/[$,%\s]/g, '');
  const read = plain ? Number(plain) : NaN;
  return Number.isNaN(read) ? null : read;
}

/** A number, also from text such as "$1,250.00". */
export const number = maker<number>({ type: 'number', empty: 0, read: readNumber });

export const integer = maker<number>({
  type: 'integer',
  empty: 0,
  read: (value) => {
    const read = readNumber(value);
    return read === null ? null : Math.trunc(read);
  },
});

const truths = new Set(['true', 'yes', 'on', '1']);

const readBoolean = (value: unknown): boolean =>
  typeof value === 'boolean' ? value : truths.has(String(value).trim().toLowerCase());

function readFlag(value: unknown): boolean {
  if (value === 'Y' || value === 'N') return value === 'Y';
  return readBoolean(value) || String(value).trim().toLowerCase() === 'y';
}

/** True and false; "Y" is false here and true for a `flag`. */
export const boolean = maker<boolean>({ type: 'boolean', empty: false, read: readBoolean });

/** True and false, which travel as "Y" and "N"; for the box of a filter see `ticked`. */
export const flag = maker<boolean>({
  type: 'flag',
  empty: false,
  read: readFlag,
  serialize: (value) => (value ? 'Y' : 'N'),
});

/** A box of a filter that counts only while it is ticked: otherwise it filters nothing, and nothing is sent. */
export const ticked = (settings: FieldSettings<boolean | null> = {}) =>
  flag({ isFilter: true, ...settings, allowNull: true, convert: (isTicked) => isTicked || null });

/** A date read and sent in a letter pattern such as "m/d/Y"; without one, whatever date text is understood. */
export function date(pattern?: string, settings?: FieldSettings<Date | null>): Field<Date | null> {
  const read = (value: unknown) => {
    if (value instanceof Date || typeof value === 'number') return validDate(new Date(value));
    if (typeof value !== 'string') return null;
    return pattern ? parseDate(value, pattern) : readDate(value);
  };
  const serialize = (value: Date | null) => (value && pattern ? writeDate(value, pattern) : value);
  const isDay = !!pattern && !/[GgHhis]/.test(pattern);
  return { ...make<Date | null>({ type: 'date', empty: null, read, serialize }, settings), isDay };
}

const validDate = (value: Date) => (isValidDate(value) ? value : null);

/** Whatever is given, unchanged; what begins as a list stays one where nothing is given. */
export const any = <T = any>(settings?: FieldSettings<T>): Field<T> => {
  const empty = (Array.isArray(settings?.default) ? [] : null) as T;
  return make<T>({ type: 'auto', empty, read: (value) => value as T }, settings);
};

/** Whether any of the fields has an unsaved change. */
export const modified = (
  names: readonly string[],
  { asFlag = false, ...settings }: FieldSettings<boolean> & { readonly asFlag?: boolean } = {},
): Field<boolean> => ({
  ...make<boolean>({ type: 'boolean', empty: false, read: readBoolean }, settings),
  persist: false,
  compute: (record) => names.some((name) => record.isModified(name)),
  serialize: (value) => (asFlag ? (value ? 'Y' : 'N') : value),
});

/** Several fields of one kind: `...each(text(), ['CITY', 'STATE'])`, or by a function of the name. */
export const each = <T, const Name extends string>(
  field: Field<T> | ((name: Name) => Field<T>),
  names: readonly Name[],
): { readonly [Each in Name]: Field<T> } =>
  Object.fromEntries(names.map((name) => [name, typeof field === 'function' ? field(name) : field])) as {
    readonly [Each in Name]: Field<T>;
  };
