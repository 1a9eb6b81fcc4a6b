/*
 * Checks in a real browser that the inputs of OrdersFilter look things up for the location being
 * filtered, not for the user's own. `beginAs` sets up a fake server and session for a role, then
 * each test mounts the filter for TX9 and inspects the requests sent.
 */
import { afterEach, expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { ModelInput } from '../../components/panels/model-input';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { session } from '../../data/session/current';
import { mount } from '../../foundation/testing/mount';
import { OrdersFilter } from './filters';

// The session is shared by the tests, so the user of one must not remain for the next.
afterEach(() => session.setUserFacade(null));

/** Somebody who works for a region or a team; both see the branch TX9. */
function beginAs(PERCEIVED_ROLE: 'REG' | 'TEAM') {
  // Every request gets this same row, which has to serve as both a representative and a customer.
  const server = fakeServer(() => ({ rows: [{ NAME: 'IDA MARLOWE', USERID: 'IDA' }] }));
  fakeSession();
  const node = (id: string, PERCEIVED_USER_ROLE: string, items: object[] = []) => ({
    id,
    tq_loc: id,
    SHORT_NAME: id,
    PERCEIVED_USER_ROLE,
    items,
    hasRollupAccess: true,
  });
  // TX9 and T1 are siblings below RG1, and the tree stays the same for both roles; only the user's
  // own role differs.
  session.setUserFacade({
    sessionId: 'S',
    user: {
      accessControl: { USERID: 'ANN' },
      attribute: { ROZODAVA_VEZUZU: { PERCEIVED_ROLE, REGION_TQ_LOC: 'RG1', TEAM_ID: 'T1' } },
      rolluptree: [node('RG1', 'REG', [node('TX9', 'BRCH'), node('T1', 'TEAM')])],
    },
  });
  return server;
}

const findCustomer = () =>
  userEvent.fill(page.getByRole('combobox', { name: 'Customer', exact: true }), 'lark');

test('orders of another location are filtered by its customers and representatives', async () => {
  const server = beginAs('REG');
  mount(ModelInput, { model: new OrdersFilter({ tqLoc: 'TX9' }), open: true });
  await userEvent.click(page.getByRole('combobox', { name: 'Account Rep' }));
  await userEvent.click(page.getByRole('option'));
  await findCustomer();
  await expect.poll(() => server.sent.length).toBe(2);
  // The order relies on the representatives being opened before the customer is typed.
  const [reps, customers] = server.sent.map(({ fields }) => fields);
  expect(reps!.TQ_LOC).toBe('TX9');
  expect(customers).toMatchObject({ tqLoc: 'TX9', pcvdRole: 'BRCH' });
});

test('teams, who choose no representative, load none', async () => {
  const server = beginAs('TEAM');
  mount(ModelInput, { model: new OrdersFilter({ tqLoc: 'TX9' }), open: true });
  await findCustomer();
  await expect.poll(() => server.names()).toContain('TorvekMobileCustomer.Search');
  // Waiting for the customer search first gives a request for representatives the time to show up
  // as a second name.
  expect(server.names()).toHaveLength(1);
});
