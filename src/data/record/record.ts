import { DataRecord, type RecordClass } from './data-record';
import type { Field, Fields, ValuesOf } from './field';
import { tablePrototypes } from './plan';

interface RecordSettings<Base extends RecordClass> {
  /** The record whose fields this one keeps. */
  readonly base?: Base;
  readonly idProperty?: string;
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
  const named = Object.entries(fields).map(([name, field]): [string, Field] => [name, { ...field, name }]);
  const made = class extends base {
    static override readonly type = type;
    static override readonly table: Fields = { ...base.table, ...Object.fromEntries(named) };
    static override readonly idProperty = settings.idProperty ?? base.idProperty;
  };
  tablePrototypes.add(made.prototype);
  for (const [name] of named) defineField(made.prototype, name);
  return made as unknown as RecordClass<Made<Base, Table>>;
}

function defineField(prototype: object, name: string) {
  Object.defineProperty(prototype, name, {
    get(this: DataRecord) {
      return this.stored(name);
    },
    set(this: DataRecord, value: unknown) {
      this.store(name, value);
    },
    configurable: true,
  });
}
