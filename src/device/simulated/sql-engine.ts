import initSqlJs from 'sql.js';
import engineAddress from 'sql.js/dist/sql-wasm-browser.wasm?url';

const isBrowser = typeof document !== 'undefined';

/** Outside a browser the engine finds its file itself. */
export const loadSqlEngine = () => initSqlJs(isBrowser ? { locateFile: () => engineAddress } : undefined);
