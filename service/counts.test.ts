/*
 * Runs the counting operations directly, without HTTP, against a new company for each caller.
 * caller() signs a sample user in by setting the session's fields, and a test then goes the way of
 * a client: list the groups, take a group's key, download its items, send them back changed.
 * Effects are read from the company's own data, such as activities, documents and mail.
 */
import { expect, test } from 'vitest';
import { activities } from './company/activities.ts';
import { book } from './company/book/book.ts';
import { Company } from './company/company.ts';
import { mail } from './company/mail.ts';
import { users } from './company/users.ts';
import type { Call } from './operation.ts';
import { counts } from './operations/counts.ts';
import { Session } from './session.ts';

/** Asks as one of the sample users at a place. */
function caller(name: string, rollup = 'TX13') {
  const company = new Company();
  const session = new Session();
  // A misspelt name gives undefined here and fails at the check of the type below.
  session.user = users.find((each) => each.name === name)!;
  session.rollup = rollup;
  if (session.user.type === 'TQCOM') session.customer = session.user.customers[0];
  const call = (operation: string, params: Record<string, string> = {}): any => {
    // A missing parameter is read as null and handed on as undefined.
    const json = (field: string) => JSON.parse(params[field] ?? 'null') ?? undefined;
    // Only a part of a real Call, hence the cast below; an operation that reads further fields
    // needs them added here.
    const asked = { params, json, session, company, list: () => [], files: [], renewSession: () => session };
    return counts[`TorvekMobileInventory.${operation}`]!.answer(asked as Call);
  };
  return { company, call };
}

/**
 * Rows carry their columns in capitals, while the parameters of later calls have names of their
 * own; this goes from one to the other.
 */
const keyOf = (group: any) => ({
  tqLoc: group.TQ_LOC,
  groupId: group.GROUP_ID,
  planId: group.COUNT_PLAN_ID,
  storeroomNo: group.STOREROOM_NO,
});

test('a count is taken once: each line must be as it was downloaded', () => {
  const { call } = caller('WAREHOUSE');
  const { rows } = call('InventoryCountGroups', { tqLoc: 'TX13', countTypes: '["3"]', COUNT_COMPLETED: 'N' });
  const key = keyOf(rows[0]);
  const [first] = call('mobileInventoryCountItems', key).rows;
  const send = (item: object) =>
    call('UpdateMobileGroupItemsArray', { ...key, itemsArray: JSON.stringify([item]) });
  const counted = { ...first, ACTUAL_COUNT: 12 };
  const lastDigit = Number(first.LAST_UPD_TMSTMP.at(-1));
  // Changes the last digit alone, with 9 going round to 0, so the stamp keeps its length and is
  // sure to differ.
  const other = first.LAST_UPD_TMSTMP.slice(0, -1) + ((lastDigit + 1) % 10);
  expect(() => send({ ...counted, LAST_UPD_TMSTMP: other })).toThrow('changed meanwhile');
  expect(() => send({ TYPE: 'M', PAGE_NO: '0', LINE_NO: '1', MFR_CTL_NO: '99999' })).toThrow('Unknown item');
  expect(send(counted).groupData[0]).toMatchObject({ ACTUAL_COUNT: 12, USER_UPDATED: 'Y' });
  // The accepted count gave the line a new stamp, so the same message is now out of date.
  expect(() => send(counted)).toThrow('changed meanwhile');
});

test('whoever has picked all that they were asked for has done their activity', () => {
  const { call, company } = caller('WAREHOUSE');
  const picking = company.get(activities).find(({ kind }) => kind === '13')!;
  const { rows } = call('InventoryCountGroups', { tqLoc: 'TX13' });
  const key = keyOf(rows.find(({ PLAN_TYPE }: any) => PLAN_TYPE === 'BRANCH RETURN'));
  const picked = call('mobileInventoryCountItems', key).rows.map((each: object) => ({
    ...each,
    ACTUAL_COUNT: 1,
  }));
  expect(picking.status).toBe('01');
  call('UpdateMobileGroupItemsArray', { ...key, itemsArray: JSON.stringify(picked) });
  expect(picking.status).toBe('03');
});

test('a customer counts their own stock; its order closes the group, and its mail can follow', () => {
  const { call, company } = caller('buyer@lonestar.example');
  const open = () => call('InventoryCountGroups', { COUNT_COMPLETED: 'N' }).rows;
  const cabinet = open().find((each: any) => each.NAME === 'Press Room Cabinet');
  const [first] = call('mobileInventoryCountItems', keyOf(cabinet)).rows;
  const itemsArray = JSON.stringify([{ ...first, ACTUAL_COUNT: 3, ORDER_QTY: 3 }]);
  // Cuts off whatever was there before, so that the order is looked for among the new documents
  // alone.
  const before = company.get(book).documents.length;
  expect(call('UpdateMobileGroupItemsArray', { ...keyOf(cabinet), createOrder: 'Y', itemsArray })).toEqual({
    success: true,
  });
  expect(open()).not.toContain(cabinet);
  const orders = company.get(book).documents.slice(before);
  expect(orders).toMatchObject([{ customerNo: '10000100', lines: [{ quantity: 3 }] }]);
  call('QuarnCountGroupPassThrough', {
    programId: cabinet.COUNT_PLAN_ID,
    location: cabinet.TQ_LOC,
    storeroom: cabinet.STOREROOM_NO,
    groupId: cabinet.GROUP_ID,
    emailTo: 'a@b.example',
  });
  expect(company.get(mail)).toHaveLength(1);
});

test('a team may count for the customers of the branches around it', () => {
  const { call } = caller('OUTSIDE', 'OSV13');
  const { rows } = call('QuarnCustomers', { tqLoc: 'OSV13' }).quarn_customers;
  // A set counts each branch once, so many customers of a single branch would not pass.
  expect(new Set(rows.map(({ TQ_LOC }: any) => TQ_LOC)).size).toBeGreaterThan(1);
});
