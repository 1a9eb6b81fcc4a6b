/** What a record's field tells about its column. */
export interface Column {
  readonly name: string;
  readonly type: string;
  /** Holds dates without a time; see `dayText`. */
  readonly isDay?: boolean;
  /** A constraint such as "PRIMARY KEY". */
  readonly fieldOption?: string;
  /** An older column whose values this one takes over. */
  readonly legacyName?: string;
  /** Works out the taken-over value from the old table's columns; SQL of our own, never input. */
  readonly legacySelect?: string;
}

const sqliteTypes: Readonly<Record<string, string>> = {
  bool: 'BOOLEAN',
  boolean: 'BOOLEAN',
  flag: 'BOOLEAN',
  date: 'DATETIME',
  int: 'INTEGER',
  integer: 'INTEGER',
  float: 'NUMERIC',
  number: 'NUMERIC',
  string: 'TEXT',
  auto: 'BLOB',
  blob: 'BLOB',
  model: 'BLOB',
  model_array: 'BLOB',
  store: 'BLOB',
};

/** The column type for a field type; other types are taken as they are. */
export const getSQLiteType = (type: string) => sqliteTypes[type] ?? type;

export const columnOf = ({ name, type, fieldOption = '', legacyName, legacySelect }: Column) => ({
  name,
  sqlType: getSQLiteType(type),
  def: [name, getSQLiteType(type), fieldOption].filter(Boolean).join(' '),
  /** How the old table's value is read when the legacy column is still there. */
  rename: legacyName && `${legacySelect ?? legacyName} AS ${name}`,
});

const fieldTypes: Readonly<Record<string, readonly string[]>> = {
  integer: ['INTEGER', 'INT', 'TINYINT', 'SMALLINT', 'MEDIUMINT', 'BIGINT', 'INT2', 'INT8'],
  string: ['CHARACTER', 'VARCHAR', 'NCHAR', 'NVARCHAR', 'TEXT', 'CLOB'],
  number: ['REAL', 'DOUBLE', 'FLOAT', 'NUMERIC', 'DECIMAL'],
  boolean: ['BOOLEAN'],
  date: ['DATE', 'DATETIME'],
  auto: ['BLOB'],
};

/** The field type for a column type, whose size doesn't matter; other types are taken as they are. */
export function getExtType(type: string) {
  const plain = type.replace(/\(\d+(,\s*\d+)?\)/g, '').trim();
  return Object.entries(fieldTypes).find(([, types]) => types.includes(plain))?.[0] ?? plain;
}
