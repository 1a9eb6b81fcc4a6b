/*
 * Follows fingerprint sign-in from the offer after a password sign-in to the account that a finger
 * opens. `checkIfCached` fills or renews the TOUCHIDS table, `requestFingerprint` reveals a stored
 * password, and `getActiveUser` hands it over once. The prompts are replaced by fixed answers that
 * note what was asked, so the tests can check both the outcome and the number and order of
 * questions.
 */
import { expect, test } from 'vitest';
import { useDevice } from '../../device/device';
import type { Answers } from '../../device/simulated/answers';
import { simulatedDevice } from '../../device/simulated/simulated-device';
import { askFingerprintsWith, type OfferAnswer } from './fingerprint-prompts';
import { sqlite } from './sqlite';
import { touchId } from './touch-id';

/** A device with a person who answers offers and says whose account it is. */
function given(answers: Partial<Answers> = {}, offers: OfferAnswer = 'accept', chosen: string | null = null) {
  const device = simulatedDevice(answers);
  const asked: string[] = [];
  useDevice(device);
  askFingerprintsWith({
    // The comma expression notes the question first and then gives the prepared answer.
    offer: async (name) => (asked.push(`offer ${name}`), offers),
    chooseUser: async (names) => (asked.push(`choose ${names.join()}`), chosen),
  });
  return { device, asked };
}

test('who accepts signs in with a finger, with the newest password', async () => {
  const { asked } = given();
  await touchId.checkIfCached('ann', 'old password');
  // The lookup ignores case, so ANN finds the row of ann: its password is renewed without another
  // offer, and the name keeps its first spelling.
  await touchId.checkIfCached('ANN', 'new password');
  expect(asked).toEqual(['offer ann']);
  const { rows } = await sqlite.query('SELECT PASSWORD FROM TOUCHIDS');
  expect(JSON.stringify(rows)).not.toContain('new password');
  expect(await touchId.requestFingerprint()).toBe(true);
  expect(await touchId.getActiveUser()).toEqual({ USER_NAME: 'ann', PASSWORD: 'new password' });
  // The first reading emptied the held account.
  expect(await touchId.getActiveUser()).toBe(null);
});

// Declining stores a row with status 0 and no password, so the second sign-in finds the person
// known and stays quiet. "later" stores nothing, so the offer comes again.
test.each([
  ['decline', 1],
  ['later', 2],
] as const)('after "%s" two sign-ins ask %i times', async (answer, times) => {
  const { asked } = given({}, answer);
  await touchId.checkIfCached('ann', 'a');
  await touchId.checkIfCached('ann', 'a');
  expect(asked).toHaveLength(times);
  expect(await touchId.requestFingerprint()).toBe(false);
});

test('with several people the finger opens the chosen or the named account', async () => {
  const { device, asked } = given({}, 'accept', 'bob');
  await touchId.checkIfCached('ann', 'a');
  await touchId.checkIfCached('bob', 'b');
  await touchId.requestFingerprint();
  expect(await touchId.getActiveUser()).toEqual({ USER_NAME: 'bob', PASSWORD: 'b' });
  // A name narrows the list to one account, which needs no choice; hence a single "choose" in the
  // list below.
  await touchId.requestFingerprint('ANN');
  expect(await touchId.getActiveUser()).toEqual({ USER_NAME: 'ann', PASSWORD: 'a' });
  expect(asked).toEqual(['offer ann', 'offer bob', 'choose ann,bob']);
  expect(await touchId.requestFingerprint('eve')).toBe(false);
  device.hand.answer({ fingerprint: 'cancel' });
  await expect(touchId.requestFingerprint('ann')).rejects.toThrow('Unauthorized');
  // Each request drops the previously opened account before asking, so a cancelled finger leaves
  // none behind.
  expect(await touchId.getActiveUser()).toBe(null);
});

test('a cleared cache knows nobody', async () => {
  given();
  await touchId.checkIfCached('ann', 'a');
  await touchId.clearCache();
  expect([await touchId.hasActiveUsers(), await touchId.requestFingerprint()]).toEqual([false, false]);
});

// `checkIfCached` returns before it looks anybody up, so no prompt appears and no row is written.
test.each(['not enrolled', 'missing'] as const)('a sensor that is %s offers nothing', async (fingerprint) => {
  const { asked } = given({ fingerprint });
  await touchId.checkIfCached('ann', 'a');
  expect([asked, await touchId.requestFingerprint()]).toEqual([[], false]);
});
