/*
 * Mounts lists of customers and plans against a fake server and checks whose plans they ask for
 * when the location, a contact or the rights of the person change. Two tests read the fields of
 * the latest request, the other reads the page. The session is shared, so tests that set their own
 * user empty it afterwards.
 */
import { expect, onTestFinished, test } from 'vitest';
import { page } from 'vitest/browser';
import { changes } from '../../data/changes';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { session, user } from '../../data/session/current';
import { mount } from '../../foundation/testing/mount';
import { AccountCallPlanList, CallPlanCustomerList, CallPlanList } from './customer-lists';

test('sellers come back from an order to all customers whom they are to call, not to those of its branch', async () => {
  const server = fakeServer(() => ({ rows: [], rows_count: 0 }));
  const rolluptree = ['RG13', 'TX13', 'TX14'].map((id) => ({ id, hasRollupAccess: true }));
  const accessControl = { SP_SALES_PLAN_INQ: 'Y' };
  session.setUserFacade({ sessionId: 'S', user: { accessControl, rolluptree, currentRollup: 'RG13' } });
  onTestFinished(() => void session.setUserFacade(null));
  const list = mount(CallPlanList, { height: 500 });
  // `ledFrom` is the place that was left for an order. While it is RG13 the list keeps asking for
  // RG13, although TX13 is the current location; once it is empty the current one counts, here
  // TX14.
  const goTo = async (id: string, ledFrom: string) => {
    user.set({ ledFrom });
    user.currentRollup = user.fetchRollupNode(id);
    await list.getStore()!.reload();
    // A list of codes may be asked for meanwhile.
    return server.sent.findLast(({ fields }) => 'TQ_LOC' in fields)!.fields.TQ_LOC;
  };
  expect([await goTo('TX13', 'RG13'), await goTo('TX14', '')]).toEqual(['RG13', 'TX14']);
});

test('the call plans of an account name whom to call as somebody has corrected them meanwhile', async () => {
  let CONTACT_NAME = 'Kim';
  fakeSession();
  fakeServer(() => ({ rows: [{ CONTACT_NAME }], rows_count: 1 }));
  mount(AccountCallPlanList, { tqLoc: 'TX13', customerNo: '100', height: 500 });
  await expect.element(page.getByText('Kim')).toBeVisible();
  CONTACT_NAME = 'Zelda';
  // Nothing here reloads the list, so the new name can come only from a request that this message
  // sets off.
  changes.tell('contacts');
  await expect.element(page.getByText('Zelda')).toBeVisible();
});

test('only where people are managers do they choose whose plans they see', async () => {
  const { sent } = fakeServer(() => ({ rows: [], rows_count: 0 }));
  session.setUserFacade({ sessionId: 'S', user: { contactInfo: { employeenumber: '7' } } });
  onTestFinished(() => void session.setUserFacade(null));
  const list = mount(CallPlanCustomerList, { tqLoc: 'TX13', height: 500 });
  const asked = () => sent.at(-1)?.fields.employeeId;
  const may = (SP_SALES_PLAN_MGR: string) =>
    user.set({ accessControl: { SP_SALES_PLAN_INQ: 'Y', SP_SALES_PLAN_MGR } });
  // Without the right the list asks for the person's own number, 7. With it and nobody chosen the
  // field is left out, which means everyone, and a choice of 9 is sent as it is. When the right
  // goes, the choice must go too, and 7 is asked for again.
  may('N');
  await expect.poll(asked).toBe('7');
  may('Y');
  await expect.poll(asked).toBe(undefined);
  list.getStore()!.filterModel!.setAny({ employeeId: '9' });
  await expect.poll(asked).toBe('9');
  may('N');
  await expect.poll(asked).toBe('7');
});
