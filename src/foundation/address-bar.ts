import type { HashPlace } from './router';

/**
 * The hash in the address. Going back inside the application leaves several entries of the history that name
 * the same page: the browser's buttons pass over them.
 */
export function addressBar(): HashPlace {
  const read = () => location.hash.slice(1);
  let at = Number(history.state) || 0;
  let shown = read();
  history.replaceState(at, '');

  const write = (hash: string, replace: boolean) => {
    if (!replace) at++;
    history[replace ? 'replaceState' : 'pushState'](at, '', `#${hash}`);
    shown = read();
  };

  const listen = (changed: () => void) =>
    addEventListener('popstate', ({ state }) => {
      const step = typeof state === 'number' ? state - at : 0;
      const isSame = read() === shown;
      // A typed address or a followed link begins an entry that has no place yet.
      if (typeof state === 'number') at = state;
      else history.replaceState(++at, '');
      shown = read();
      if (isSame && step) history.go(Math.sign(step));
      else changed();
    });

  return { read, write, listen };
}
