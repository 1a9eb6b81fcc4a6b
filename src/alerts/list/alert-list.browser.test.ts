/*
 * Runs the alert list in a browser against a fake server and checks which alerts it marks and what
 * it asks for. Each test mounts a list at TX1, works it through its tabs, buttons and rows or
 * through the filter model, and then reads the recorded requests in sent. Requests go out some
 * time after a click, so the checks poll until the expected one is there.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { addDays } from '../../components/dates/calendar';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { mount } from '../../foundation/testing/mount';
import { alertList } from '../operations';
import { AlertList } from './alert-list';

test('alerts that were chosen before the list is filtered stay unread', async () => {
  // The index serves as ID, so Late is 0 and Large is 1, and the IDS of a request tell which rows
  // were marked.
  const rows = ['Late', 'Large'].map((NAME, ID) => ({ ID, NAME }));
  const { sent } = fakeServer(({ fields: { NAME } }) => ({
    rows: rows.filter((row) => !NAME || row.NAME === NAME),
  }));
  fakeSession();
  const list = mount(AlertList, { height: 600, tqLoc: 'TX1' });
  await expect.element(page.getByText('Late')).toBeVisible();
  list.setEditMode(true);
  await userEvent.click(page.getByRole('button', { name: 'Select All' }));
  list.getStore()!.setFilterModel({ NAME: 'Large' });
  await expect.poll(() => list.getStore()!.rows.map(({ NAME }) => NAME)).toEqual(['Large']);
  // Both rows were chosen before the filter came, and filtering has cleared that. Had Large kept
  // its mark, this click would take it away; had Late kept its own, it would be sent along. Only
  // '1' is right.
  await userEvent.click(page.getByRole('checkbox', { name: 'Large' }));
  await userEvent.click(page.getByRole('button', { name: 'Mark as Read' }));
  await expect.poll(() => sent.find(({ fields }) => fields.NEW_STATUS)?.fields).toMatchObject({ IDS: '1' });
});

test('all alerts are chosen among those of the tab, not among those that still stand there', async () => {
  const rows = ['Late', 'Large'].map((NAME, ID) => ({ ID, NAME }));
  let come = () => {};
  // The reply to Last 7 waits for this promise, so the rows of the first tab stand there until
  // come is called.
  const coming = new Promise<void>((resolve) => (come = resolve));
  const { sent } = fakeServer(async ({ fields }) => {
    // The tab Unread, with which the list opens, sends no START_DATE and is answered at once with
    // both rows.
    if (!fields.START_DATE) return { rows };
    await coming;
    return { rows: rows.slice(0, 1) };
  });
  fakeSession();
  const list = mount(AlertList, { height: 600, tqLoc: 'TX1' });
  await expect.element(page.getByText('Large')).toBeVisible();
  await userEvent.click(page.getByText('Last 7'));
  list.setEditMode(true);
  const choose = page.getByRole('button', { name: 'Select All' });
  await expect.element(choose).toBeVisible();
  // The button is disabled while rows are awaited. A click on the element itself is tried at once
  // and does nothing then, whereas userEvent could wait until the button is enabled and so miss
  // the case.
  (choose.element() as HTMLElement).click();
  come();
  await expect.poll(() => list.getStore()!.count).toBe(1);
  await userEvent.click(choose);
  await userEvent.click(page.getByRole('button', { name: 'Mark as Read' }));
  // After the reply only Late is left, and the second click chooses it: '0', without the 1 of
  // Large.
  await expect.poll(() => sent.find(({ fields }) => fields.NEW_STATUS)?.fields).toMatchObject({ IDS: '0' });
});

test('the last days are those before whichever it is, also where the list stays open', async () => {
  // Only Date is faked, so the timers behind polling still run. Month 11 is December, which makes
  // the range cross into another year.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 11, 31) });
  onTestFinished(() => void vi.useRealTimers());
  const { sent } = fakeServer(() => ({ rows: [] }));
  fakeSession();
  const list = mount(AlertList, { height: 600, tqLoc: 'TX1' });
  await userEvent.click(page.getByText('Last 7'));
  const asked = () => {
    const { START_DATE, END_DATE } = sent.findLast(({ fields }) => fields.START_DATE)?.fields ?? {};
    return [START_DATE, END_DATE];
  };
  // Seven days before 31 December is the 24th, and the end is one day after today, 1 January.
  await expect.poll(asked).toEqual(['2026-12-24', '2027-01-01']);
  vi.setSystemTime(new Date(2027, 0, 4));
  // The tab is not touched again. 4 January less seven days is 28 December, so the dates must be
  // worked out at each load; dates fixed at the click would still begin on the 24th.
  await list.getStore()!.load();
  expect(asked()).toEqual(['2026-12-28', '2027-01-05']);
});

test('a tab takes the place of what was chosen in the filter about the same', async () => {
  const { sent } = fakeServer(() => ({ rows: [] }));
  fakeSession();
  const list = mount(AlertList, { height: 600, tqLoc: 'TX1' });
  const asked = () => {
    // What another test has left may still ask for something, too.
    const { NAME, STATUS, START_DATE } = sent.findLast(({ name }) => name === alertList.name)?.fields ?? {};
    // The year is enough to tell the day chosen in the filter, in 2020, from the days of a tab.
    return [NAME, STATUS, START_DATE?.slice(0, 4)];
  };
  const day = new Date(2020, 1, 1);
  const choose = (STATUS: string) =>
    list.getStore()!.filterModel!.setAny({ NAME: 'Late', STATUS, CREATION_TMSTMP: { start: day, end: day } });
  choose('R');
  await expect.poll(asked).toEqual(['Late', 'R', '2020']);
  // All limits nothing itself, but leaving Unread drops the status from the filter. The day in
  // 2020 stays.
  await userEvent.click(page.getByRole('tab', { name: 'All' }));
  await expect.poll(asked).toEqual(['Late', undefined, '2020']);
  choose('R');
  // Last 7 takes the place of the chosen day and leaves the status R alone.
  await userEvent.click(page.getByText('Last 7'));
  await expect.poll(asked).toEqual(['Late', 'R', String(addDays(new Date(), -7).getFullYear())]);
  await userEvent.click(page.getByText('Unread'));
  await expect.poll(asked).toEqual(['Late', 'U', undefined]);
  // Now the filter is the later choice, so its R counts although the tab still says Unread.
  choose('R');
  await expect.poll(asked).toEqual(['Late', 'R', '2020']);
  // Unread is already the tab, so its value doesn't change and the click alone has to bring U
  // back. The day stays, as this tab says nothing about it.
  await userEvent.click(page.getByText('Unread'));
  await expect.poll(asked).toEqual(['Late', 'U', '2020']);
});
