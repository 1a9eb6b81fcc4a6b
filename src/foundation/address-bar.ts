import type { HashPlace } from './router';

/** What an entry of the browser's history knows: its number, and whose page it is; of a guest's nothing. */
interface Mark {
  readonly entry: number;
  readonly owner?: string;
}

/** The hash in the address. */
export function addressBar(): HashPlace {
  // After a reload, or where the browser opens a tab again, somebody may have left their page here.
  let { entry = 0, owner: before } = (history.state ?? {}) as Partial<Mark>;
  /** The same, but where the browser really is, also while the application has it go elsewhere. */
  let here = entry;
  let owner: string | undefined;
  /** The entry that the browser goes to for the application. Other changes wait until it is there. */
  let target: number | null = null;
  let waiting: (() => void)[] = [];
  let changed: Parameters<HashPlace['listen']>[0] = () => {};
  /** Where somebody else has been, and what they looked for there, isn't for whoever comes now. */
  const mark = (isOthers?: boolean) =>
    history.replaceState({ entry: here, owner: owner ?? before }, '', isOthers ? '#' : undefined);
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
    read: () => location.hash.slice(1),
    write(hash, replace) {
      if (!replace) entry++;
      const state: Mark = { entry, owner };
      inTurn(() => {
        here = state.entry;
        history[replace ? 'replaceState' : 'pushState'](state, '', `#${hash}`);
      });
    },
    goTo(next) {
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
