import { isAnyChanged } from '../components/navigation/unsaved';
import { notice } from '../data/request/notice';
import { session } from '../data/session/current';
import type { Component } from '../foundation/component';
import { isMasked } from '../foundation/controls';

const zoneNow = () => Intl.DateTimeFormat().resolvedOptions().timeZone;

const reloading = {
  title: 'Time Zone Changed',
  message:
    'You are in another time zone now. Reload this page? What you have not saved will be lost. Otherwise, please choose dates and times again before you save.',
};

/**
 * The days and times of a page are moments in the zone where it was opened. Whoever has travelled since gets it anew,
 * after a question where they would lose what they have typed.
 */
export function followZone(view: Component, reload = () => location.reload()) {
  const begun = zoneNow();
  let told = begun;
  const look = async () => {
    const zone = zoneNow();
    if (zone === begun || document.hidden || !session.isOnline || isMasked()) return;
    // Of a count, a device has yet to keep the figure that is being typed.
    if (session.deferModeTransition) return;
    if (isAnyChanged(view)) {
      if (zone === told) return;
      told = zone;
      if (!(await notice.confirm(reloading))) return;
    }
    reload();
  };
  document.addEventListener('visibilitychange', look);
  for (const each of ['focus', 'online']) addEventListener(each, look);
}
