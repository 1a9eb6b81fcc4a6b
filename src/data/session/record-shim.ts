/*
 * Builds record classes from a table of fields. Each field brings its initial value and either a
 * reader that converts what comes in or a function that derives it from the row. Reads and changes
 * go through Reads by field name.
 */
import { Reads } from '../../foundation/reactive';

interface Field<T> {
  initial: T;
  read?: (v: any) => T;
  from?: (row: any) => T;
}
export function text(settings: { allowNull: true }): Field<string | null>;
export function text(): Field<string>;
export function text({ allowNull = false } = {}): Field<any> {
  return {
    initial: allowNull ? null : '',
    read: (v) => (v == null ? (allowNull ? null : '') : String(v).trim()),
  };
}
export const number = ({ allowNull }: { allowNull: true }): Field<number | null> => ({
  initial: null,
  // '' becomes null rather than the 0 that Number('') gives; '12' becomes 12.
  read: (v) => (v == null || v === '' ? null : Number(v)),
});
export const flag = (): Field<boolean> => ({
  initial: false,
  // 1, 'Y' and 'on' count as true; null, 0 and ' yes ' with its blanks don't.
  read: (v) => v === true || /^(true|yes|on|1|y)$/i.test(String(v)),
});
export const boolean = flag;
export const any = <T>({ default: initial = null as T, convert = (v: any) => v as T } = {}): Field<T> => ({
  initial,
  // Rows without a value share one default object, so it must not be altered in place.
  read: (v) => (v == null ? initial : convert(v)),
});
export const derived = <T>(from: (row: any) => T): Field<T> => ({ initial: undefined as T, from });

type Values<F> = { [K in keyof F]: F[K] extends Field<infer T> ? T : never };
export class Row {
  reads = new Reads();
  values: any = {};
  constructor(
    readonly fields: any,
    data: any = {},
  ) {
    // A null that is present passes through the reader; only a missing key takes the initial
    // value.
    for (const k in fields)
      this.values[k] = k in data ? (fields[k].read ?? ((v: any) => v))(data[k]) : fields[k].initial;
  }
  get(k: string): any {
    const f = this.fields[k];
    if (f?.from) return f.from(this);
    this.reads.read(k);
    return this.values[k];
  }
  /**
   * Derived fields are left out, and nothing is noted as read.
   */
  getData() {
    return Object.fromEntries(Object.entries(this.values).filter(([k]) => !this.fields[k].from));
  }
  set(changes: any) {
    for (const k in changes) {
      if (!(k in this.fields)) continue;
      this.values[k] = (this.fields[k].read ?? ((v: any) => v))(changes[k]);
      // Announced even when the value stays the same.
      this.reads.changed(k);
    }
  }
}
export function record<F extends Record<string, Field<any>>>(_: string, fields: F) {
  const made = class extends Row {
    constructor(data: any = {}) {
      super(fields, data);
    }
  };
  for (const k in fields)
    Object.defineProperty(made.prototype, k, {
      // There is no setter: changes have to go through set.
      get(this: Row) {
        return this.get(k);
      },
    });
  return made as unknown as new (data?: any) => Row & Values<F>;
}
