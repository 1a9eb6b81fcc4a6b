/*
 * Checks that a late reply can't bring a deleted rule back into the list, and that beginning a new
 * rule drops the filter. The first test holds replies back and lets them out in an order of its
 * own; the second looks at the last request sent.
 */
import { expect, test } from 'vitest';
import { fakeServer, fakeSession, recordedNotices } from '../../data/request/testing';
import { mount } from '../../foundation/testing/mount';
import type { Action } from '../../components/actions';
import { noteOpened } from '../../foundation/testing/opened';
import { goToCreateRule } from '../links';
import { RuleList } from './rule-list';

test.each(['while it is being deleted', 'afterwards'])(
  'a deleted rule stays away, though an older list comes %s',
  async (when) => {
    fakeSession();
    recordedNotices({ confirm: true });
    const all = [1, 2].map((ID) => ({ ID, NAME: `Rule ${ID}` }));
    let rows = all;
    const held: (() => void)[] = [];
    const later = (reply: unknown) => new Promise((answer) => held.push(() => answer(reply)));
    let isHeld = false;
    // The rows are read when a request comes, not when its answer is let out. The renewal asked
    // before the deletion therefore still brings both rules.
    fakeServer(({ name }) => {
      if (isHeld) return later(name.endsWith('DeleteUserConfiguration') ? { success: true } : { rows });
      return { rows };
    });
    const list = mount(RuleList, { height: 600, tqLoc: 'TX1' });
    const store = list.getStore()!;
    await expect.poll(() => store.count).toBe(2);

    isHeld = true;
    void store.renew();
    await expect.poll(() => held.length).toBe(1);
    const deleting = list.getSwipeActions()![0]!.handler(store.rows[0]!);
    await expect.poll(() => held.length).toBe(2);
    // Whatever is asked from here on is answered at once, with rule 2 alone.
    isHeld = false;
    rows = all.slice(1);
    // The renewal was held first and the deletion second. Reversed, the deletion is answered first
    // and the outdated list comes afterwards.
    for (const answer of when === 'afterwards' ? held.toReversed() : held) {
      answer();
      await new Promise((resolve) => setTimeout(resolve, 50));
    }
    await deleting;
    // While the store loads this gives true, which never equals [2], so the poll can only end on
    // rows that are at rest.
    await expect.poll(() => store.isLoading || store.rows.map(({ ID }) => ID)).toEqual([2]);
  },
);

test('whoever makes a rule while they look at others sees those of the location again', async () => {
  fakeSession();
  noteOpened(goToCreateRule);
  const { sent } = fakeServer(() => ({ rows: [] }));
  const asked = () => [sent.at(-1)?.fields.TQ_LOC, sent.at(-1)?.fields.CONFIG_STATUS];
  const list = mount(RuleList, { height: 600, tqLoc: 'TX1' });
  list.getStore()!.filterModel!.setAny({ CONFIG_STATUS: 'I' });
  await expect.poll(asked).toEqual(['TX1', 'I']);
  void (list.getActions() as readonly Action<void>[])[0]!.handler();
  await expect.poll(asked).toEqual(['TX1', undefined]);
});
