/*
 * Tests alerts and the rules that bring them, through the operations that the pages call. The
 * first test reads one alert and compares the unread counts of two users. The others send the rule
 * below, whole or with some fields replaced, to see it stored, shared, taken over or refused with
 * a given reason. That one valid rule is the base of all refusals, so a change to it can alter
 * which reason comes first.
 */
import { expect, test } from 'vitest';
import { visitor } from './testing.ts';

test('an alert is read once its page has read it, for whoever did so only', async () => {
  const { ask, signIn } = visitor();
  await signIn('SALES');
  const unread = { TQ_LOC: 'TX13', STATUS: 'U' };
  const { rows, total_count } = await ask('AlertsManagement.Alerts', unread);
  const [{ ID, PARTNER_ID: PARTNER }] = rows;
  // Unread alerts are counted in two ways, for the whole location and for the partner of the
  // chosen alert, and reading that alert has to lower both by one.
  const waiting = async () => [
    (await ask('AlertsManagement.AlertSummary', { TQ_LOC: 'TX13' })).COUNTS.UNREAD,
    (await ask('AlertsManagement.AlertCounts', { ...unread, PARTNER })).UNREAD,
  ];
  const [all, ofPartner] = await waiting();
  expect(all).toBe(total_count);
  expect(await ask('AlertsManagement.Alert', { ID })).toMatchObject({ ID, IS_READ: true });
  expect(await waiting()).toEqual([all - 1, ofPartner - 1]);
  await signIn('MANAGER');
  // The reading belongs to the user, not to the alert: the manager still has the numbers from
  // before the sales user opened it.
  expect(await waiting()).toEqual([all, ofPartner]);
});

const place = { ID: 1, OPERATOR: 1, VALUE: 'TX13', IS_AMOUNT: false, SELECTED: true };
const amount = { ID: 2, OPERATOR: 8, VALUE: 500, IS_AMOUNT: true, SELECTED: false };
const customers = { ID: 3, OPERATOR: 9, VALUE: '10000100,10000600', IS_AMOUNT: false, SELECTED: false };
const rule = {
  NAME: 'Two customers',
  TQ_LOC: 'TX13',
  BASE: { ID: 2, VERSION: 3, CATEGORY_CD: 1, IS_COPYABLE: true },
  SCHEDULE: { TYPE: 'R', START_DATE: '2026-03-05T14:07:00' },
  MEDIA: { SMS: false, EMAIL: true, MENU: true },
  SUBSCRIBERS: [{ ID: 'SALES', TYPE: 'E' }],
  CONDITIONS: [{ COMBINATOR: 'AND', CONDITIONS: [amount, customers] }],
  REQUIRED_CONDITIONS: [place],
  DISPLAY_FIELDS: [2, 3],
};
const where = { TQ_LOC: 'TX13' };

test('a rule is kept as it was sent, and reaches those with whom it is shared', async () => {
  const { ask, signIn } = visitor();
  await signIn('SALES');
  const rows = async () => (await ask('AlertsManagement.UserConfigurations', where)).rows;
  await ask('AlertsManagement.CreateUserConfiguration', { CONFIGURATION: rule });
  // The service gives the ID, so it is taken from the list, where the newest rule stands last.
  const { ID } = (await rows()).at(-1);
  const { CONDITIONS, DISPLAY_FIELDS, NAME } = rule;
  const read = await ask('AlertsManagement.UserConfiguration', { ID });
  // The media are sent as flags but read back as the names of those that are on: SMS is false and
  // so is missing here.
  expect(read).toMatchObject({
    CONDITIONS,
    DISPLAY_FIELDS,
    NAME,
    IS_EDITABLE: true,
    MEDIA: ['EMAIL', 'MENU'],
  });
  const SHARE_WITH = [{ ID: 'TX13MGT', TYPE: 'G' }];
  expect(await ask('AlertsManagement.ShareUserConfiguration', { ID, SHARE_WITH })).toEqual({ success: true });
  await signIn('MANAGER');
  const shared = (await rows()).at(-1);
  expect(shared).toMatchObject({ NAME, IS_SHARED: true, STATUS_CD: 'PR' });
  // The manager's update carries the ID from the manager's own list. Saving is what moves the
  // shared rule from PR to AC.
  const CONFIGURATION = { ...rule, ID: shared.ID };
  await ask('AlertsManagement.UpdateUserConfiguration', { ID: shared.ID, CONFIGURATION });
  expect((await rows()).at(-1)).toMatchObject({ NAME, STATUS_CD: 'AC' });
});

/**
 * Wraps conditions into the single AND group that a rule carries, so a case can replace the
 * criteria and leave the rest valid.
 */
const criteria = (...CONDITIONS: object[]) => ({ CONDITIONS: [{ COMBINATOR: 'AND', CONDITIONS }] });
const known = 'There is a criterion that the type does not have.';

test('a rule that its type cannot follow is refused', async () => {
  const { ask, signIn } = visitor();
  await signIn('SALES');
  // Each case is spread over the valid rule, and that spread is shallow: a case that changes one
  // field of SCHEDULE or BASE has to repeat the others from the rule.
  const cases: readonly [string, object][] = [
    ['The rule is not written as it should be: STATUS_CD', { STATUS_CD: 'AC' }],
    ['The rule is not written as it should be: SCHEDULE', { SCHEDULE: { ...rule.SCHEDULE, FREQUENCY: {} } }],
    ['There is no such type.', { BASE: { ...rule.BASE, VERSION: 2 } }],
    ['The type has no alerts in real time.', { BASE: { ...rule.BASE, ID: 1, VERSION: 1 } }],
    ['The type needs criteria.', { CONDITIONS: [] }],
    ['The location is not that of the criteria.', { TQ_LOC: 'TX14' }],
    [known, criteria({ ...amount, ID: 12, IS_AMOUNT: false })],
    [known, criteria({ ...amount, OPERATOR: 1 })],
    [known, criteria({ ...customers, VALUE: '10000100,' })],
  ];
  for (const [reason, wrong] of cases) {
    const CONFIGURATION = { ...rule, ...wrong };
    const { errors } = await ask('AlertsManagement.CreateUserConfiguration', { CONFIGURATION });
    // A rule that is accepted has no errors, so the optional access gives undefined and the
    // comparison fails with the expected reason shown.
    expect(errors?.reason).toBe(reason);
  }
});

test('teams are offered types of their own', async () => {
  const { ask, signIn } = visitor();
  const names = async (who: string) => {
    await signIn(who);
    return (await ask('AlertsManagement.BaseConfigurations')).rows.map(({ NAME }: { NAME: string }) => NAME);
  };
  expect(await names('SALES')).toContain('Purchase Orders');
  expect(await names('OUTSIDE')).toEqual(['Open Orders', 'Shippers', 'Quotes', 'Orders of the Team']);
});
