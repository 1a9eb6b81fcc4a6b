/** The last person who signed in online; the password only as a salted hash. */
const user = `CREATE TABLE IF NOT EXISTS USER (
  id INTEGER PRIMARY KEY ASC,
  USER_NAME TEXT,
  PASSWORD TEXT,
  USER_TYPE TEXT,
  ROLLUP TEXT,
  CONTACT_INFO TEXT,
  ACCESS_CONTROL TEXT
)`;

/** Who signs in with a finger (1) or doesn't want to (0); the password only as the device protects it. */
const touchIds = `CREATE TABLE IF NOT EXISTS TOUCHIDS (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  USER_NAME TEXT,
  PASSWORD TEXT,
  STATUS INTEGER
)`;

/** Made when the database is opened, where they are missing. */
export const firstTables = [user, touchIds];
