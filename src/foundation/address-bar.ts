import type { HashPlace } from './router';

/** The hash in the address; entries of the browser's history know their place. */
export function addressBar(): HashPlace {
  const read = () => location.hash.slice(1);
  let at = Number(history.state) || 0;
  history.replaceState(at, '');

  const write = (hash: string, replace: boolean) => {
    if (!replace) at++;
    history[replace ? 'replaceState' : 'pushState'](at, '', `#${hash}`);
  };

  const listen: HashPlace['listen'] = (changed) =>
    addEventListener('popstate', ({ state }) => {
      const isReturn = typeof state === 'number';
      const step = isReturn ? state - at : 1;
      at += step;
      // A typed address or a followed link begins an entry that has no place yet.
      if (isReturn) changed(() => history.go(step < 0 ? -1 : 1));
      else {
        history.replaceState(at, '');
        changed(null);
      }
    });

  return { read, write, listen };
}
