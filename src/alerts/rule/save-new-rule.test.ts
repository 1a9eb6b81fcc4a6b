/*
 * Enters the same rule twice, at 14:07 and 14:12, with the first attempt ending in a network
 * error. The second must ask before it sends, and the question is declined here.
 */
import { expect, test } from 'vitest';
import { fakeServer, fakeSession, recordedNotices } from '../../data/request/testing';
import { EditedRule } from './edited-rule';
import { newRule } from './rule';
import { saveNewRule } from './save-new-rule';

test('whoever enters a rule again minutes after its answer was lost is asked first', async () => {
  fakeSession();
  const notices = recordedNotices({ confirm: false });
  // The closure given to the server reads this variable when called, so assigning to it later
  // changes the answers.
  let reply: unknown = new Error('network');
  const { names } = fakeServer(() => reply);
  const enter = (minute: number) =>
    saveNewRule(new EditedRule({ ...newRule(null, new Date(2026, 2, 5, 14, minute)), NAME: 'Late' }));
  await enter(7);
  reply = { success: false };
  expect((await enter(12)).success).toBe(false);
  expect(notices.shown.map((text) => text.split(':')[0])).toEqual(['No Answer', 'Send Again?']);
  // One creation in all: the declined question ends the second attempt before it sends another.
  expect(names().filter((name) => name.endsWith('.CreateUserConfiguration'))).toHaveLength(1);
});
