/*
 * Drives followZone through focus events with a faked time zone and counts reloads and questions
 * as a pair. The steps share one view and build on each other: the faked zone stays, and so does
 * the memory of having asked.
 */
import { expect, test, vi } from 'vitest';
import { fakeSession, recordedNotices } from '../data/request/testing';
import { session } from '../data/session/current';
import { formsInTrays } from '../components/fields/forms-in-trays';
import { Container, create, Panel } from '../foundation/component';
import { mount } from '../foundation/testing/mount';
import { followZone } from './new-zone';

test('a page is read anew in another time zone, but not unasked where somebody has typed', async () => {
  fakeSession();
  const notices = recordedNotices({ confirm: false });
  const view = Object.assign(mount(Container), { isChanged: false });
  const reload = vi.fn<() => void>();
  followZone(view, reload);
  const comeBack = async () => {
    dispatchEvent(new Event('focus'));
    // The handler is asynchronous; this lets it get past its question before the counts are read.
    await new Promise((resolve) => setTimeout(resolve));
    return [reload.mock.calls.length, notices.shown.length];
  };
  expect(await comeBack()).toEqual([0, 0]);
  // Read before the spy takes over, so everything but the zone stays real.
  const options = { ...Intl.DateTimeFormat().resolvedOptions(), timeZone: 'Pacific/Honolulu' };
  vi.spyOn(Intl.DateTimeFormat.prototype, 'resolvedOptions').mockReturnValue(options);
  view.isChanged = true;
  // The first return asks and is refused; the second finds the zone already told and doesn't ask.
  expect([await comeBack(), await comeBack()]).toEqual([
    [0, 1],
    [0, 1],
  ]);
  // It takes the focus, by which the page looks at the zone, too.
  const tray = create(Panel, { open: true });
  const stopNoting = formsInTrays.note(Object.assign(tray.add(Container), { isChanged: true }));
  view.isChanged = false;
  expect(await comeBack()).toEqual([0, 1]);
  stopNoting();
  tray.end();
  // Holds back the reload although nothing is changed now.
  session.deferModeTransition = true;
  expect(await comeBack()).toEqual([0, 1]);
  session.deferModeTransition = false;
  expect(await comeBack()).toEqual([1, 1]);
});
