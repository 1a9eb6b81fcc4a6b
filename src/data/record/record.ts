/*
 * Builds a record class at run time: it extends a base, carries the merged table and settings as
 * statics, and gets an accessor pair on its prototype for each field of the given table. The
 * accessors hold no values; they go through the record's `stored` and `store`, or call the field's
 * `compute`.
 */
import { DataRecord, type RecordClass } from './data-record';
import type { Source } from '../store/source';
import type { Field, Fields, ValuesOf } from './field';
import { tablePrototypes } from './plan';

interface RecordSettings<Base extends RecordClass> {
  /** The record whose fields this one keeps. */
  readonly base?: Base;
  readonly idProperty?: string;
  readonly source?: Source;
  /** The id isn't sent with every change. */
  readonly ignoreIdForFormat?: boolean;
}

type Made<Base extends RecordClass, Table extends Fields> = InstanceType<Base> &
  ValuesOf<Table> & { readonly $values: ValuesOf<Table> };

/**
 * Makes a record class from a table of fields:
 *
 *     class Line extends record('cart line', { QTY: number(), PRICE: number() }) {
 *       get TOTAL() {
 *         return this.QTY * this.PRICE;
 *       }
 *     }
 */
export function record<const Table extends Fields, Base extends RecordClass = typeof DataRecord>(
  type: string,
  fields: Table,
  settings: RecordSettings<Base> = {},
): RecordClass<Made<Base, Table>> {
  const base = (settings.base ?? DataRecord) as typeof DataRecord;
  // Copies each field with its key as its name, so one field object can stand under several keys
  // without being altered.
  const named = Object.entries(fields).map(([name, field]): [string, Field] => [name, { ...field, name }]);
  const made = class extends base {
    static override readonly type = type;
    /**
     * Own fields are spread last, so one with the name of a base field replaces it.
     */
    static override readonly table: Fields = { ...base.table, ...Object.fromEntries(named) };
    static override readonly idProperty = settings.idProperty ?? base.idProperty;
    /**
     * With `??` an explicit false still overrides a base's true.
     */
    static override readonly ignoreIdForFormat = settings.ignoreIdForFormat ?? base.ignoreIdForFormat;
    static override readonly source = settings.source ?? base.source;
  };
  tablePrototypes.add(made.prototype);
  for (const [, field] of named) defineField(made.prototype, field);
  return made as unknown as RecordClass<Made<Base, Table>>;
}

function defineField(prototype: object, { name, compute }: Field) {
  if (name in DataRecord.prototype && name !== 'id')
    throw new Error(`A record has a member "${name}" of its own`);
  Object.defineProperty(prototype, name, {
    get(this: DataRecord) {
      return compute ? compute(this) : this.stored(name);
    },
    set(this: DataRecord, value: unknown) {
      // Assigning to a computed field is silently ignored; without any setter it would throw in
      // strict code.
      if (!compute) this.store(name, value);
    },
    configurable: true,
  });
}
