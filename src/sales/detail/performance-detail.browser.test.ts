/*
 * Opens a representative's page from a branch's detail page and then changes the branch's period,
 * as a card would. A replaced `addItemToTab` catches the opened page, so that its question can be
 * read next to the level chosen in the branch.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { today } from '../../components/dates/today';
import { pages, setPages } from '../../components/pages';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { writeDate } from '../../foundation/date-pattern';
import { settle } from '../../foundation/reactive';
import { mount } from '../../foundation/testing/mount';
import { temporary } from '../../device/temporary';
import type { FigurePage } from '../figure-page';
import { SalesPerformanceDetail } from './performance-detail';

test('representatives stay listed, and their figures follow the card’s period, but not to today, of which they aren’t known', async () => {
  fakeServer(() => ({ rows: [{ repNo: '12', repName: 'Amy Hall', tqLoc: 'TX13', amount: 70 }] }));
  fakeSession();
  let opened: FigurePage | null = null;
  // What is added may be a promise, so it is awaited before it is kept.
  const addItemToTab = async (added: unknown) => void (opened = (await added) as FigurePage);
  temporary(setPages({ ...pages, addItemToTab }));
  const of = (REQUEST_TYPE: string, day: Date) => ({
    DATA_TYPE: 'S',
    TQ_LOC: 'TX13',
    VIEW_AS_ROLE: 'BRCH',
    REQUEST_TYPE,
    BUS_PERIOD: writeDate(day, 'm/d/Y'),
  });
  const branch = mount(SalesPerformanceDetail, { height: 400, params: of('MTD', today()) });
  await page.getByRole('tab', { name: 'Rep' }).click();
  await page.getByText('Amy Hall').click();
  await expect.poll(() => opened?.asked.TERRITORY).toBe('12');
  const followed = [of('YTD', today()), of('DAILY', new Date(2026, 0, 5)), of('DAILY', today())].map(
    (asked) => {
      branch.setParams(asked);
      // The pending reactions have to run before the next line reads the opened page, as the steps
      // follow each other without a pause.
      settle();
      return `${branch.getSelectedLevel()} ${opened!.asked.REQUEST_TYPE} ${opened!.asked.BUS_PERIOD}`;
    },
  );
  // In the last step the list falls back from REP to CUST, and the representative's page asks for
  // the month to date where the branch asks for today.
  expect(followed).toEqual([
    `REP YTD ${writeDate(today(), 'm/d/Y')}`,
    'REP DAILY 01/05/2026',
    `CUST MTD ${writeDate(today(), 'm/d/Y')}`,
  ]);
  // The opened page was never mounted, so the test ends it by hand.
  opened!.end();
});
