/*
 * Wraps events that the shell or the browser raises on the page or its document into abilities
 * that can be watched. Each `watch` gives back a function that ends it, mostly by way of `listen`.
 * Links differ, because the shell calls a function on the page instead of raising an event, so
 * that function is exchanged and early links are queued.
 */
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
  // Removal works only with the very function that was added, which is why it is held here rather
  // than by the caller.
  return () => target.removeEventListener(event, listener);
}

export function networkOf({ navigator, document }: ShellPage): Network {
  // Read afresh on each use, since the connection changes and may be missing at first.
  const typeNow = () => navigator.connection?.type;
  return {
    get isKnown() {
      return typeNow() !== undefined;
    },
    // An unknown connection counts as online: undefined isn't 'none'. Callers who need to tell the
    // two apart ask `isKnown`.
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

/** Milliseconds: from one measurement to the next, in which a shaking hand turns round, and from shake to shake. */
const measured = 100;
const shakePause = 1000;

/** A shake is a change of acceleration by more than the sensitivity, in metres per square second. */
export const shakeOf = (page: ShellPage): Shake => ({
  watch(sensitivity, shaken) {
    let last: readonly number[] | null = null;
    let lastTime = -Infinity;
    let notBefore = 0;
    return listen<Pick<DeviceMotionEvent, 'accelerationIncludingGravity' | 'timeStamp'>>(
      page,
      'devicemotion',
      ({ accelerationIncludingGravity: now, timeStamp }) => {
        // Measurements less than 100 ms after the last one used are skipped, as neighbouring ones
        // differ too little to show a shake. The first passes because `lastTime` begins at minus
        // infinity.
        if (!now || timeStamp - lastTime < measured) return;
        const next = [now.x ?? 0, now.y ?? 0, now.z ?? 0];
        // Adds up the change along the three axes: from (0, 0, 10) to (6, -5, 10) it is 6 + 5 + 0
        // = 11, a shake at a sensitivity of 10 but not of 11. The first measurement has nothing to
        // compare with and counts as 0.
        const change = last ? next.reduce((sum, value, axis) => sum + Math.abs(value - last![axis]!), 0) : 0;
        last = next;
        lastTime = timeStamp;
        if (change <= sensitivity || timeStamp < notBefore) return;
        // One shaking lasts for several measurements but is reported once: after a shake at 5000
        // ms the next can count from 6000 ms. `last` goes on being updated meanwhile, so the
        // comparison stays with the latest measurement.
        notBefore = timeStamp + shakePause;
        shaken();
      },
    );
  },
});

export const keyboardOf = (page: ShellPage): Keyboard => ({
  watch(changed) {
    // Watchers get the keyboard's height, where 0 means hidden. If the shell tells no height, 1
    // stands for shown.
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
      // `splice(0)` empties the queue and returns it, so each waiting link is delivered once and
      // in the order of arrival. When the watcher stops, `keep` takes over again and later links
      // wait for the next one.
      waiting.splice(0).forEach(opened);
      return () => {
        page.handleOpenURL = keep;
      };
    },
  };
}
