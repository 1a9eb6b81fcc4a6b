import type { HashPlace } from './router';

/** The hash in the address; each entry of the browser's history knows its number. */
export function addressBar(): HashPlace {
  let entry = Number(history.state) || 0;
  /** The entry that the browser goes to for the application. Other changes wait until it is there. */
  let target: number | null = null;
  let waiting: (() => void)[] = [];
  let changed: Parameters<HashPlace['listen']>[0] = () => {};
  history.replaceState(entry, '');

  const inTurn = (change: () => void) => {
    if (target === null) change();
    else waiting.push(change);
  };

  addEventListener('popstate', ({ state }) => {
    const hasArrived = target !== null && state === target;
    target = null;
    if (hasArrived) {
      const changes = waiting;
      waiting = [];
      for (const change of changes) inTurn(change);
      return;
    }
    waiting = [];
    const left = entry;
    const isReturn = typeof state === 'number';
    // A typed address or a followed link begins an entry that has no number yet.
    entry = isReturn ? state : left + 1;
    if (!isReturn) history.replaceState(entry, '');
    changed(isReturn ? left : null);
  });

  return {
    get entry() {
      return entry;
    },
    read: () => location.hash.slice(1),
    write(hash, replace) {
      if (!replace) entry++;
      const number = entry;
      inTurn(() => history[replace ? 'replaceState' : 'pushState'](number, '', `#${hash}`));
    },
    goTo(next) {
      entry = next;
      inTurn(() => {
        if (history.state === next) return;
        target = next;
        history.go(next - history.state);
      });
    },
    goOn: (step) => history.go(step),
    listen: (listener) => void (changed = listener),
  };
}
