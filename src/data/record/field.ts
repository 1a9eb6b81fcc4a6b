import type { ElementConfig } from '../../foundation/component';
import type { DataRecord } from './data-record';
import type { Validator } from './validators';

export type Action = 'C' | 'U' | 'D';

/** How a field of a filter record filters a list. */
export interface FilterConfig {
  /** What is filtered on; the field's own name unless given. */
  readonly property?: string;
  readonly operator?: string;
  readonly exactMatch?: boolean;
  readonly caseSensitive?: boolean;
  readonly id?: string;
  /** The value is a range, sent as two filters. */
  readonly isRange?: boolean;
  readonly lowProperty?: string;
  readonly highProperty?: string;
  /** Up to here means without an upper end: there may be more than can be chosen. */
  readonly highest?: number;
  /** How the server wants the days of a range, such as "m/d/Y". */
  readonly datePattern?: string;
}

/** What may be said of any field, whatever its type. */
export interface FieldSettings<T> {
  /** Where the value stands in a reply: a name, a path with dots, or a function of the row. */
  readonly mapping?: string | ((row: any) => unknown);
  /** The value when the data holds none. */
  readonly default?: T | (() => T);
  /** Changes a value once more after its type has converted it; null isn't passed. */
  readonly convert?: (value: NonNullable<T>, record: any) => T;
  /** Fields that the conversion looks at: it comes after theirs, and again when they change. */
  readonly depends?: readonly string[];
  /** The form in which the value is sent, where the type's own isn't meant. */
  readonly serialize?: (value: T) => unknown;
  /** False: no change mark, no column, not sent. */
  readonly persist?: boolean;
  readonly validators?: readonly Validator<T>[];
  /** The field whose input says what is wrong; what is worked out from others has no input of its own. */
  readonly shownAt?: string;

  /** In the body of create, update or delete requests, under its own name or the one given. */
  readonly forCreate?: true | string;
  readonly forUpdate?: true | string;
  readonly forDelete?: true | string;
  /** The same by letters: "CU" for create and update. */
  readonly forActions?: string;
  /** Sent with changes also while unchanged. */
  readonly alwaysInclude?: boolean;

  readonly isFilter?: boolean;
  readonly filterConfig?: FilterConfig;
  readonly isSort?: boolean;
  readonly direction?: 'ASC' | 'DESC';
  /** The input that edits the field in a filter or sort panel; they stand there in the order of the table. */
  readonly inputConfig?: ElementConfig<any>;

  /** For tables of the local database: a constraint, an older column and how its value is carried over. */
  readonly fieldOption?: string;
  readonly legacyName?: string;
  readonly legacySelect?: string;
  /** By which member rows of a list are the same that several people have written; without it the last list counts. */
  readonly rowKey?: string;
  /** Lives on the device only: data from outside never touches it. */
  readonly internalOnly?: boolean;
}

/** One row of a record's table of fields. */
export interface Field<T = any> extends Omit<FieldSettings<T>, 'convert' | 'serialize'> {
  /** The key in the table. */
  readonly name: string;
  readonly type: string;
  readonly allowNull?: boolean;
  /** Whether the value is a record, a list of records or a store, made when somebody first reads it. */
  readonly isNested?: boolean;
  /** A date without a time: the same day in every zone. */
  readonly isDay?: boolean;
  /** Setting it is a change even when the new data equals the old. */
  readonly isRefilled?: boolean;
  /** Works the value out; the record holds none. */
  readonly compute?: (record: DataRecord) => T;
  /** Makes a value of whatever is given; a nested value that is already held is brought up to date. */
  readonly read: (value: unknown, record: DataRecord, held?: unknown) => T;
  /** The form in which it is sent. */
  serialize(value: T): unknown;
  /** Compares two values; nested ones as plain data. */
  readonly isEqual: (before: unknown, after: unknown) => boolean;
}

export type Fields = Readonly<Record<string, Field>>;

export type ValuesOf<Table extends Fields> = {
  -readonly [Name in keyof Table]: Table[Name] extends Field<infer T> ? T : never;
};
