import type { Keyboard, Links, Network, Shake } from '../abilities';
import type { ShellPage } from './shell-page';

/** Listens until the answer is called. */
export function listen<Event>(
  target: {
    addEventListener(event: string, listener: (event: any) => void): void;
    removeEventListener(event: string, listener: (event: any) => void): void;
  },
  event: string,
  listener: (event: Event) => void,
) {
  target.addEventListener(event, listener);
  return () => target.removeEventListener(event, listener);
}

export function networkOf({ navigator, document }: ShellPage): Network {
  const typeNow = () => navigator.connection?.type;
  return {
    get isKnown() {
      return typeNow() !== undefined;
    },
    get isOnline() {
      return typeNow() !== 'none';
    },
    get type() {
      return typeNow() ?? 'Unknown connection';
    },
    watch(changed) {
      const stops = ['online', 'offline'].map((event) => listen(document, event, changed));
      return () => stops.forEach((stop) => stop());
    },
  };
}

export const shakeOf = (plugin: NonNullable<ShellPage['shake']>): Shake => ({
  watch(sensitivity, shaken) {
    plugin.startWatch(shaken, sensitivity, () => {});
    return () => plugin.stopWatch();
  },
});

export const keyboardOf = (page: ShellPage): Keyboard => ({
  watch(changed) {
    const stops = [
      listen<{ keyboardHeight?: number }>(page, 'native.keyboardshow', ({ keyboardHeight }) =>
        changed(keyboardHeight ?? 1),
      ),
      listen(page, 'native.keyboardhide', () => changed(0)),
    ];
    return () => stops.forEach((stop) => stop());
  },
});

/** Links may arrive before somebody listens. */
export function linksOf(page: ShellPage): Links {
  const waiting: string[] = [];
  const keep = (link: string) => void waiting.push(link);
  page.handleOpenURL = keep;
  return {
    watch(opened) {
      page.handleOpenURL = opened;
      waiting.splice(0).forEach(opened);
      return () => {
        page.handleOpenURL = keep;
      };
    },
  };
}
