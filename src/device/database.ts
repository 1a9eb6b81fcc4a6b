export type SqlValue = string | number | boolean | null;
export type SqlRow = Record<string, string | number | null>;

/** A statement alone or with the values of its question marks. */
export type Statement = string | readonly [sql: string, args?: readonly SqlValue[]];

export interface SqlResult {
  readonly rows: readonly SqlRow[];
  readonly rowsAffected?: number;
  readonly insertId?: number;
}

/** An open database. Booleans are kept as the texts "true" and "false". */
export interface Database {
  readonly isOpen: boolean;
  query(sql: string, args?: readonly SqlValue[]): Promise<SqlResult>;
  /** All statements take effect, or none. */
  batch(statements: readonly Statement[]): Promise<void>;
}

export interface Databases {
  open(name: string, location: string): Promise<Database>;
  /** Deletes its file, also while it is open. */
  remove(name: string, location: string): Promise<void>;
}
