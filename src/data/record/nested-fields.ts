import { Store, type StoreClass, type StoreSettings } from '../store/store';
import { DataRecord, type RecordClass } from './data-record';
import type { Field, FieldSettings } from './field';
import { toPlain } from './nested-data';
import { isEmpty, areEqual } from '../../foundation/values';

type Settings<T, AllowsNull extends boolean = boolean> = Omit<FieldSettings<T>, 'convert' | 'serialize'> & {
  /** An absent value is null; otherwise it is a store or record without data. */
  readonly allowNull?: AllowsNull;
  /** A store or record that is set becomes the value itself; otherwise its data is taken. */
  readonly usePassed?: boolean;
};

type Nested<T, AllowsNull extends boolean> = Field<AllowsNull extends true ? T | null : T>;

/** Servers may refuse members that nobody here knows, though they came from there. */
const sent = { stripData: true, persist: true, declaredOnly: true };

/** Text is read as JSON; null for what can't be read. */
function parsed(value: unknown): unknown {
  if (typeof value !== 'string') return value;
  try {
    return JSON.parse(value);
  } catch {
    return null;
  }
}

const isEqualData = (a: unknown, b: unknown) => areEqual(toPlain(a), toPlain(b));
const asText = (value: unknown) => JSON.stringify(value);

const rowsOf = (value: unknown) =>
  [value instanceof Store ? value.allRows : value]
    .flat()
    .filter((each) => typeof each === 'object' && each !== null)
    .map((each) => toPlain(each) as object);

/**
 * A store in a record, filled from a received list. The function lets classes name each other in circles; a class that
 * holds its own kind says `storeOf((): any => Nodes)` and declares the type: `declare below: Store<Node>`.
 */
export function storeOf<R extends DataRecord, AllowsNull extends boolean = false>(
  kind: () => StoreClass<R> | StoreSettings<R>,
  { usePassed, ...settings }: Settings<Store<R>, AllowsNull> = {},
): Nested<Store<R>, AllowsNull> {
  const make = () => {
    const given = kind();
    return typeof given === 'function' ? new given() : new Store<R>(given);
  };
  const read = (value: unknown, _record: DataRecord, held?: unknown) => {
    const given = parsed(value);
    if (given instanceof Store && usePassed) return given as Store<R>;
    if (isEmpty(given) && settings.allowNull) return null;
    const target = held instanceof Store ? (held as Store<R>) : make();
    target.loadRawData(isEmpty(given) ? [] : rowsOf(given));
    return target;
  };
  return {
    ...settings,
    name: '',
    type: 'store',
    isNested: true,
    isRefilled: true,
    read,
    serialize: (value) => asText(value && toPlain(value, { ...sent, serialize: true })),
    isEqual: isEqualData,
  } as Field;
}

/** A record in a record; its changes are changes of its owner. */
export function recordOf<R extends DataRecord, AllowsNull extends boolean = false>(
  kind: () => RecordClass<R>,
  { usePassed, ...settings }: Settings<R, AllowsNull> = {},
): Nested<R, AllowsNull> {
  const owned = (nested: R, owner: DataRecord) => {
    const note = () => owner.noteNested(nested);
    nested.join({ afterEdit: note, afterReject: note, afterLoad: note });
    return nested;
  };
  return {
    ...settings,
    name: '',
    type: 'model',
    isNested: true,
    read: (value, record, held) => {
      const given = parsed(value);
      if (isEmpty(given) && settings.allowNull) return null;
      if (given instanceof DataRecord && usePassed) return owned(given as R, record);
      const data = (toPlain(given) ?? {}) as object;
      if (!(held instanceof DataRecord)) return owned(kind().read(data), record);
      const values = isEmpty(given)
        ? Object.fromEntries(held.kind.fields.map(({ name }) => [name, null]))
        : data;
      held.set(values, { silent: true });
      return held as R;
    },
    serialize: (value) => asText(value && toPlain(value, { ...sent, serialize: true })),
    isEqual: isEqualData,
  } as Field;
}

/** A list of records in a record. */
export function recordsOf<R extends DataRecord, AllowsNull extends boolean = false>(
  kind: () => RecordClass<R>,
  settings: Settings<readonly R[], AllowsNull> = {},
): Nested<readonly R[], AllowsNull> {
  return {
    ...settings,
    name: '',
    type: 'model_array',
    isNested: true,
    read: (value) => {
      const given = parsed(value);
      if (given == null) return settings.allowNull ? null : [];
      return rowsOf(given).map((row) => kind().read(row));
    },
    serialize: (value) => toPlain(value, sent),
    isEqual: isEqualData,
  } as Field;
}
