/*
 * Checks the totals above two kinds of list: that the sum is exact to the cent, and that it keeps
 * step with the pages as they come. The second test holds back the server's first answer to see
 * the state before any rows.
 */
import { expect, test } from 'vitest';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { mount } from '../../foundation/testing/mount';
import { CorporateAccounts } from '../records/account';
import { Items } from '../records/items';
import { CorporateAccountList } from './account-lists';
import { PendingList } from './item-lists';

/**
 * Together exactly 1000.00. A sum that came out a hair lower in binary arithmetic would read $999
 * once its cents were cut off.
 */
const amounts = [279.65, 138.42, 581.93];
const rowsOf = (key: string, name: string) =>
  amounts.map((amount, at) => ({ [key]: String(at), [name]: amount }));

test('totals come to the cent, so that no dollar is cut off a whole sum', () => {
  fakeSession();
  const lists = [
    mount(PendingList, { store: new Items({ data: rowsOf('VAS_CTL_NO', 'VAS_EXT_PRICE') }), height: 400 }),
    mount(CorporateAccountList, {
      store: new CorporateAccounts({ data: rowsOf('CORP_ACCT_NO', 'APPROVED') }),
      height: 400,
    }),
  ];
  for (const { el } of lists) expect(el.querySelector('.savings-totals')!.textContent).toContain('$1,000');
});

test('totals come with their rows, and go on with the pages that are left once somebody looks at them again', async () => {
  fakeSession();
  let answer: ((reply: object) => void) | null = null;
  const pageFrom = (first: number) => ({
    rows: Array.from({ length: 25 }, (_, at) => ({ CORP_ACCT_NO: String(first + at), APPROVED: 4 })),
    rows_count: 50,
  });
  // The first page waits until the test calls `answer`; any later one is answered at once with the
  // other 25 rows.
  fakeServer(({ fields }) =>
    fields.page === '1' ? new Promise((resolve) => (answer = resolve)) : pageFrom(25),
  );
  const list = mount(CorporateAccountList, { tqLoc: 'TX13', height: 200 });
  const totals = () => list.el.querySelector('.savings-totals')!.textContent?.trim();
  await expect.poll(() => answer).not.toBe(null);
  expect(list.el.querySelector('.savings-totals')!.checkVisibility()).toBe(false);
  // Hidden before the answer comes, so that the list stops after one page: 25 rows of 4 make $100.
  list.setHidden(true);
  answer!(pageFrom(0));
  await expect.poll(totals).toMatch(/^Totals so far.*\$100$/s);
  list.setHidden(false);
  // Shown again, it fetches the second page, and 50 rows of 4 make $200. The pattern also wants
  // "so far" gone from the title.
  await expect.poll(totals).toMatch(/^Totals[^s].*\$200$/s);
});
