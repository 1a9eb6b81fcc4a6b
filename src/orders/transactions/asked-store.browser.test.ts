/*
 * Checks which request each kind of query leads to, and how the range of dates moves with the
 * clock. Each test builds a store with `storeOf`, sets the tab as the list on screen would, loads
 * it against a fake server and reads the fields that were sent. The clock is faked before the
 * store is made, since the dates sent depend on the current day.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { fakeServer, fakeSession } from '../../data/request/testing';
import type { TransactionsQuery } from '../links';
import { storeOf } from './asked-store';

afterEach(() => void vi.useRealTimers());

/**
 * Seen from 1 March 2026, the range begins 45 days earlier, on 15 January, and ends on the
 * following day.
 */
const lately = { OM_OTHER_DATE_LO: '01/15/2026', OM_OTHER_DATE_HI: '03/02/2026' };
/**
 * What requests for a location's orders share; a case for shippers spreads it first and then
 * replaces `omType`.
 */
const orders = { OTW_currLoc: 'TX13', EMULATION_LOC: 'TX13', omType: 'OCN', ...lately };

// Each case holds the query, the name of the request, fields it must have and fields it must not
// have.
test.each<[TransactionsQuery, string, Record<string, string>, string[]]>([
  [
    { tqLoc: 'TX13', orderTypeCd: 'Q', orderStatus: '!CL' },
    'OrderManagementOrderList',
    {
      ...orders,
      OM_ORDER_SRCH_ORDERS_OR_QUOTES: 'Q',
      OM_ORDER_SRCH_STATUS: 'CL',
      OM_ORDER_SRCH_STATUS_EXCLUDE: 'Y',
    },
    ['OM_ORDER_SRCH_CUSTOMER', 'OM_ORDER_SUBTASK'],
  ],
  [
    { tqLoc: 'TX13', orderTypeCd: 'SH', customerNo: '7' },
    'OrderManagementOrderList',
    { ...orders, omType: 'Shipper', OM_ORDER_SRCH_CUSTOMER: '7', OM_ORDER_SRCH_STATUS_EXCLUDE: 'N' },
    ['OM_ORDER_SRCH_ORDERS_OR_QUOTES', 'OM_ORDER_SRCH_STATUS'],
  ],
  [
    { tqLoc: 'US00', orderTypeCd: 'O', natlAcctNo: '44' },
    'TransactionsCorpAccount',
    { acct: '44', type: 'O', dateFrom: '2026-01-15', dateTo: '2026-03-02' },
    ['page'],
  ],
  [
    { teamId: 'OSV13', orderTypeCd: 'O', orderStatus: 'CL' },
    'TorvekMobileTransactionList',
    { teamId: 'OSV13', type: 'CO', tqLoc: 'EX00', userRole: 'TEAM', srtCol: 'Dt', limit: '25' },
    [],
  ],
  [
    { tqLoc: 'TX14', orderTypeCd: 'PO' },
    'PurchaseOrderMgmtList',
    { EMULATION_LOC: 'TX14', LS_SCH_CREATION_DATE_FROM: '01/15/2026' },
    [],
  ],
])('%j asks %s', async (asked, name, given, missing) => {
  // Only `Date` is faked, so real timers still run while the store loads. Months count from 0:
  // this is 1 March, 22:00.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 2, 1, 22) });
  const server = fakeServer(() => ({}));
  fakeSession();
  const store = storeOf(asked, () => 'TX13');
  store.setParams({ tabType: 'lines' });
  await store.load();
  const [sent] = server.sent;
  // The name has parts joined by dots, and the second one tells the requests apart.
  expect(sent!.name.split('.')[1]).toBe(name);
  expect(sent!.fields).toMatchObject(given);
  // `toMatchObject` ignores surplus fields, so those that must be missing are looked for
  // separately.
  expect(Object.keys(sent!.fields).filter((each) => missing.includes(each))).toEqual([]);
});

test('a list that stays open over days asks for the latest orders, until somebody chooses others', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 11, 31) });
  const server = fakeServer(() => ({}));
  fakeSession();
  const store = storeOf({ tqLoc: 'TX13', orderTypeCd: 'O' }, () => 'TX13');
  store.setParams({ tabType: 'lines' });
  // Moves the clock, loads the same store again and returns the end of the range just sent.
  const latestOn = async (day: number) => {
    vi.setSystemTime(new Date(2027, 0, day));
    await store.load();
    return server.sent.at(-1)!.fields.OM_OTHER_DATE_HI;
  };
  // The store dates from 31 December, so an end fixed at its creation would stay at 1 January in
  // both loads.
  expect([await latestOn(1), await latestOn(4)]).toEqual(['01/02/2027', '01/05/2027']);
  const chosen = new Date(2026, 11, 24);
  // A chosen end is sent as it is, without the day added to the latest orders, and no longer moves
  // with the clock.
  store.setFilterModel({ dateRange: { start: chosen, end: chosen } });
  expect(await latestOn(5)).toBe('12/24/2026');
});

test('a list of another day stays where the latest orders do not come', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 11, 31) });
  let isThere = true;
  fakeServer(() =>
    isThere ? { success: true, orders: [{ ORDER_CTL_NO: '1' }], orders_count: 1 } : { success: false },
  );
  fakeSession();
  const store = storeOf({ tqLoc: 'TX13', orderTypeCd: 'O' }, () => 'TX13');
  store.setParams({ tabType: 'lines' });
  await store.load();
  // From here on loading fails, and the next day also brings a new range of dates.
  isThere = false;
  vi.setSystemTime(new Date(2027, 0, 1));
  await store.load();
  // Leaves time for anything that might still empty the list after the failed load.
  await new Promise((wait) => setTimeout(wait, 50));
  // The one row of the first day is kept although the store reports the failure.
  expect([store.hasFailed, store.count]).toEqual([true, 1]);
});
