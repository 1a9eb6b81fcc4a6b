import type { HashPlace } from './router';

/**
 * What an entry of the browser's history knows: its number, whose page it is (of a guest's nothing), and the address of the
 * list that opened the page by itself.
 */
interface Mark {
  readonly entry: number;
  readonly owner?: string;
  readonly list?: string;
}

const current = (): Partial<Mark> => history.state ?? {};

const read = () => location.hash.slice(1);

/** The hash in the address. */
export function addressBar(): HashPlace {
  // After a reload, or where the browser opens a tab again, somebody may have left their page here.
  let { entry = 0, owner: before } = current();
  /** The same, but where the browser really is, also while the application has it go elsewhere. */
  let here = entry;
  /** The last one that was begun. */
  let newest = here;
  /**
   * The browser keeps some fifty, and goes nowhere when it is to go further back. In Firefox, the one that a new entry
   * pushes out counts until a moment later.
   */
  const oldest = () => Math.max(0, newest - history.length + 1);
  let owner: string | undefined;
  /** The entry that the browser goes to for the application. Other changes wait until it is there. */
  let target: number | null = null;
  let waiting: (() => void)[] = [];
  let changed: Parameters<HashPlace['listen']>[0] = () => {};
  /** Where somebody else has been, and what they looked for there, isn't for whoever comes now. */
  const mark = (isOthers?: boolean) => {
    const list = isOthers ? undefined : current().list;
    history.replaceState({ entry: here, owner: owner ?? before, list }, '', isOthers ? '#' : undefined);
  };
  mark();

  const inTurn = (change: () => void) => {
    if (target === null) change();
    else waiting.push(change);
  };

  addEventListener('popstate', ({ state }: { readonly state: Mark | null }) => {
    const hasArrived = target !== null && state?.entry === target;
    target = null;
    // A typed address or a followed link begins an entry that has no number yet.
    here = state?.entry ?? here + 1;
    if (!state) newest = here;
    if (hasArrived) {
      mark();
      const changes = waiting;
      waiting = [];
      for (const change of changes) inTurn(change);
      return;
    }
    waiting = [];
    // Whose page somebody goes to while the application starts is looked at once it is known who they are.
    if (owner === undefined) before = state?.owner;
    const left = entry;
    entry = here;
    mark(owner !== undefined && !!state?.owner && state.owner !== owner);
    changed(state ? left : null);
  });

  return {
    get entry() {
      return entry;
    },
    get isFirst() {
      return entry === oldest();
    },
    get list() {
      return current().list;
    },
    read,
    write(hash, replace, list) {
      if (!replace) entry++;
      const state: Mark = { entry, owner };
      inTurn(() => {
        here = state.entry;
        // What it has opened may get its own address only then.
        const { list: before } = current();
        const kept = replace && [hash, before].includes(read()) ? before : undefined;
        history[replace ? 'replaceState' : 'pushState']({ ...state, list: list ?? kept }, '', `#${hash}`);
        if (!replace) newest = here;
      });
    },
    goTo(wanted) {
      const next = Math.max(wanted, oldest());
      entry = next;
      inTurn(() => {
        if (here === next) return;
        target = next;
        history.go(next - here);
      });
    },
    goOn: (step) => history.go(step),
    belongTo(person) {
      const isFirst = owner === undefined;
      owner = person;
      if (!person) return false;
      const isOthers = person !== (before || person);
      before = '';
      // The page that is open now was so before anybody knew who is there.
      if (isFirst) inTurn(() => mark(isOthers));
      return isOthers;
    },
    listen: (listener) => void (changed = listener),
  };
}
