/*
 * Loads rules and types from a fake server, to see what becomes of a rule that two people change
 * at once and of a type that comes without a description.
 */
import { expect, test } from 'vitest';
import { fakeServer, fakeSession, recordedNotices } from '../../data/request/testing';
import { catchUpRule, loadRule, loadType } from './load-rule';
import { configurationOf, withRequired } from './rule';

test('a rule stays at one place where a colleague has chosen another one while its supplier was changed', async () => {
  fakeSession();
  const BASE = {
    ID: 1,
    CATEGORY_CD: 1,
    FIELDS: [
      { ID: 1, NAME: 'TQ Location', TYPE: 'TQ_LOC', VALID_OPS: [1], REQUIRED: true },
      { ID: 2, NAME: 'Supplier', TYPE: 'TEXT', VALID_OPS: [1], REQUIRED: true },
    ],
  };
  const rule = (TQ_LOC: string, supplier: string) => ({
    success: true,
    ID: 7,
    NAME: 'Late',
    BASE,
    TQ_LOC,
    IS_EDITABLE: true,
    REQUIRED_CONDITIONS: [
      { ID: 1, OPERATOR: 1, VALUE: TQ_LOC },
      { ID: 2, OPERATOR: 1, VALUE: supplier },
    ],
  });
  // The fake server answers with whatever this holds, so a later assignment plays the colleague
  // who saves in between.
  let held = rule('TX13', '100');
  fakeServer(() => held);
  const edited = (await loadRule('7'))!;
  const [place, supplier] = edited.REQUIRED_CONDITIONS;
  edited.set(withRequired(edited.asRule(), [place!, { ...supplier!, VALUE: '200' }]));
  held = rule('GA10', '100');
  await catchUpRule(edited);
  const sent = JSON.parse(configurationOf(edited.asRule()));
  // Only the supplier was changed here, yet GA10 isn't taken: EditedRule lists TQ_LOC and
  // REQUIRED_CONDITIONS as together, so a change to one keeps both. Otherwise the rule would name
  // one place and test another.
  expect([sent.TQ_LOC, ...sent.REQUIRED_CONDITIONS.map(({ VALUE }: { VALUE: string }) => VALUE)]).toEqual([
    'TX13',
    'TX13',
    '200',
  ]);
});

test('a type of which the server says nothing can’t be chosen', async () => {
  fakeSession();
  const { shown } = recordedNotices();
  fakeServer(() => ({ success: true }));
  expect(await loadType(1)).toBe(undefined);
  expect(shown).toHaveLength(1);
});
