import { temporary } from '../../device/temporary';
import { peek } from '../../foundation/reactive';
import { commonCodeLists, makeStore, type CodeList } from './code-lists';
import { usedLists } from './last-updates';
import type { CodeStore, RefreshOptions } from './valid-codes-store';

const lists = new Map<string, CodeList>(Object.entries(commonCodeLists));
const stores = new Map<string, CodeStore>();

const lowerFirst = (name: string) => name.charAt(0).toLowerCase() + name.slice(1);

/** A list answers to its store's id, its own name, and its code type or service, with or without their endings. */
function find(name: string): CodeList | undefined {
  const all = [...lists.values()];
  const id = `valid_codes_${name}`;
  for (const storeId of [name, id, `${id}_codes`, `${id}_types`]) {
    const found = all.find((list) => list.storeId === storeId);
    if (found) return found;
  }
  const own = lowerFirst(name);
  return (
    lists.get(own) ??
    lists.get(`${own}Codes`) ??
    lists.get(`${own}Types`) ??
    all.find(
      (list) =>
        ('codeType' in list && list.codeType === name) ||
        ('serviceName' in list && list.serviceName === name),
    )
  );
}

/** The code lists of the whole application; each has one store, made when it is first asked for. */
export const validCodes = {
  /** The list's store, which is brought up to date if need be: `refreshCodes` of the store tells when it is ready. */
  getCodes(name: string, options: RefreshOptions = {}): CodeStore | null {
    const list = name.trim() ? find(name) : undefined;
    if (!list) return null;
    let store = stores.get(list.storeId);
    if (!store) {
      stores.set(list.storeId, (store = peek(() => makeStore(list))));
      // What a test's server has answered is nothing for the next one.
      temporary(() => void stores.delete(list.storeId));
    }
    void store.refreshCodes(options);
    return store;
  },

  /** Brings the lists that this device has used up to date, so that they are there when the connection goes. */
  async refreshUsed() {
    for (const storeId of await usedLists()) validCodes.getCodes(storeId);
  },

  /** Makes lists of a feature known by their names. */
  addStore(added: Readonly<Record<string, CodeList>>) {
    for (const [name, list] of Object.entries(added)) lists.set(name, list);
  },
};
