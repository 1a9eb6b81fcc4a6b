/*
 * Mounts the detail page against a fake server and checks what it shows once it is told that
 * something has changed. The replies are built from variables at the time of each request, so a
 * test first alters the variable and then tells of the change. The tests cover a renewed phone
 * number, an address of which nothing old may remain, and a renewal that fails.
 */
import { expect, onTestFinished, test } from 'vitest';
import { page } from 'vitest/browser';
import { changes } from '../../data/changes';
import { fakeServer, fakeSession, recordedNotices } from '../../data/request/testing';
import { type Device, device, useDevice } from '../../device/device';
import { mount } from '../../foundation/testing/mount';
import { ActivityDetail } from './detail-page';

// The second entry is the subject that is told. Either one has to make the page load again.
test.each([
  ['the number under which its contact is reached by now', 'contacts'],
  ['what was planned in another tab since', 'plans'],
] as const)('a planned call has %s', async (_what, subject) => {
  let PHONE_NO = '2145550100';
  const { names } = fakeServer(() => ({
    ACTIVITY_CTL_NO: '810000',
    ACTV_TYPE_CD: '04',
    CONTACTS: [{ TQ_LOC: 'TX13', CUSTOMER_NO: '10000100', SEQUENCE_NO: '1', NAME: 'Ida', PHONE_NO }],
  }));
  fakeSession();
  const { el } = mount(ActivityDetail, { activityCtlNo: '810000', height: 600 });
  // The old number must be on the page first. Otherwise the first request could already bring the
  // new one, and nothing would be proved.
  await expect.poll(() => el.textContent).toContain('(214) 555-0100');
  PHONE_NO = '2145550199';
  changes.tell(subject);
  await expect.poll(() => el.textContent).toContain('(214) 555-0199');
  // One request opens the page and one renews it; a third would mean that a single change loads it
  // twice.
  expect(names().filter((name) => name === 'SalesPlan.Activity')).toHaveLength(2);
});

test('a call leads to where it takes place by now, and nothing is left of the address before', async () => {
  const place = { CITY: 'Dallas', STATE_CD: 'TX', ZIP: '75201', COUNTRY_CD: 'US' };
  let ADDRESS: object = {
    ...place,
    ADDRESS1: '1 Main St',
    ADDRESS2: 'Gate 5',
    PHONE: '2145550100',
    LATITUDE: 32.7,
    LONGITUDE: -96.8,
  };
  fakeServer(() => ({ ACTIVITY_CTL_NO: '810007', ACTV_TYPE_CD: '04', HAS_ADDRESS: 'Y', ADDRESS }));
  fakeSession();
  const opened: string[] = [];
  // Keeps only what follows the query mark of the map's address, decoded, in place of opening a
  // window.
  const open = (address: string) => void opened.push(decodeURIComponent(address).split('?q=')[1]!);
  onTestFinished(useDevice({ ...device, browser: { open } } as unknown as Device));
  const { el } = mount(ActivityDetail, { activityCtlNo: '810007', height: 600 });
  const directions = page.getByRole('button', { name: 'Directions' });
  await directions.click();
  // This address lacks the second line, the phone and the position, so whatever is still shown of
  // them comes from the old one.
  ADDRESS = { ...place, ADDRESS1: '9 Dock Rd' };
  changes.tell('plans');
  await expect.poll(() => el.textContent).toContain('9 Dock Rd');
  expect(el.textContent).not.toMatch(/Gate 5|555-0100/);
  await directions.click();
  // The first tap asks by position. The second has none to go by and asks with the street, city,
  // state, zip and country.
  expect(opened).toEqual(['32.7,+-96.8', '9+Dock+Rd,+Dallas,+TX,+75201,+US']);
});

test('whoever has changed something reads that the page may lack it when it could not be loaded again, not that the change failed', async () => {
  fakeSession();
  const notices = recordedNotices();
  // The replies are used up in order: the first opens the page, the second fails.
  const replies: unknown[] = [{ ACTIVITY_CTL_NO: '810000' }, new Response('', { status: 500 })];
  const { sent } = fakeServer(() => replies.shift());
  const shown = mount(ActivityDetail, { activityCtlNo: '810000', height: 600 });
  // The page renews only what it already has, so the change must not be told before the first
  // answer is in.
  await expect.poll(() => shown.getActivity()).not.toBe(null);
  changes.tell('plans');
  await expect
    .poll(() => notices.shown)
    .toEqual(['Error: The page could not be loaded again. It may lack what was saved last.']);
  expect(sent).toHaveLength(2);
});
