/*
 * Tests the supplier notebooks in a browser against a faked server: when a text is loaded again,
 * when it is left alone because somebody is writing, and which branch a save or a deletion
 * concerns. Each test sets up its server before it calls begin, because mounting already asks for
 * the text. Where the answer has to change midway, the fake reads it from a variable that the test
 * sets anew.
 */
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { changes } from '../../data/changes';
import { notice } from '../../data/request/notice';
import { fakeServer, fakeSession, recordedNotices } from '../../data/request/testing';
import { session, user } from '../../data/session/current';
import { temporary } from '../../device/temporary';
import { mount } from '../../foundation/testing/mount';
import { Supplier } from '../records/supplier';
import { SupplierNotebooks } from './supplier-notebooks';

/**
 * Signs ANN in at TX13, with TX14 as a place to go, and returns the text box of the first tab, the
 * one about the supplier. OP_INVOICE_UPD is what lets her write; without it the box would be
 * locked and the buttons absent.
 */
function begin() {
  fakeSession();
  const branch = (id: string) => ({ id, PERCEIVED_USER_ROLE: 'BRCH', hasRollupAccess: true });
  session.setUserFacade({
    sessionId: 'S',
    user: {
      accessControl: { USERID: 'ANN', OP_INVOICE_UPD: 'Y' },
      attribute: { ROZODAVA_VEZUZU: { PERCEIVED_ROLE: 'BRCH', BRANCH_CODE: 'TX13' } },
      rolluptree: [branch('TX13'), branch('TX14')],
    },
  });
  temporary(() => session.setUserFacade(null));
  mount(SupplierNotebooks, { supplier: new Supplier({ SUP_LOC_NO: '30414' }), height: 600 });
  return page.getByRole('textbox', { name: 'Notebook Text' }).first();
}

test('a text follows what is saved elsewhere, but not over what somebody is writing', async () => {
  let kept = 'Closed on Fridays.';
  const { names } = fakeServer(() => ({ rows: [{ LINE_TEXT: kept }] }));
  const text = begin();
  await expect.element(text).toHaveValue(kept);
  // Counted beforehand, so that the check below can show that one change leads to exactly one more
  // request.
  const before = names().length;

  kept = 'Closed on Mondays.';
  changes.tell('notes');
  await expect.element(text).toHaveValue(kept);
  expect(names()).toHaveLength(before + 1);

  kept = 'Always open.';
  changes.tell('notes');
  await userEvent.fill(text, 'Ask for Ida.');
  // The change was told before the box was filled, so its answer may arrive after the writing
  // began. The pause gives it time to do so; without it the check could pass before anything had a
  // chance to overwrite the text.
  await new Promise((resolve) => setTimeout(resolve, 100));
  await expect.element(text).toHaveValue('Ask for Ida.');
});

test('what was written for one branch is not saved for another whose text does not come', async () => {
  // Only loading the text of TX14 fails. Updates would succeed for either branch, so a save sent
  // to the wrong one would show up in the list of requests.
  const { sent } = fakeServer(({ name, fields }) =>
    name.endsWith('Update') || fields.tqLoc !== 'TX14'
      ? { success: true, rows: [{ LINE_TEXT: 'Closed on Fridays.' }] }
      : new Error('offline'),
  );
  const text = begin();
  await expect.element(text).toHaveValue('Closed on Fridays.');
  await userEvent.fill(text, 'Ask for Ida.');
  user.currentRollup = user.fetchRollupNode('TX14');
  await page.getByRole('button', { name: 'Save' }).first().click();
  // Once the text is saved for TX13, nothing keeps the box there: it turns to TX14, whose text
  // doesn't come, and must not go on showing what belongs to TX13.
  await expect.element(text).toHaveValue('');
  const saved = sent.filter(({ name }) => name.endsWith('Update'));
  expect(saved.map(({ fields }) => fields.tqLoc)).toEqual(['TX13']);
});

test('a text that didn’t come can be asked for again, and written', async () => {
  let answer: object = { success: false };
  fakeServer(() => answer);
  const text = begin();
  const retry = page.getByRole('button', { name: 'Retry' }).first();
  await expect.element(retry).toBeVisible();
  answer = { rows: [{ LINE_TEXT: 'Closed on Fridays.' }] };
  await retry.click();
  await expect.element(text).toHaveValue('Closed on Fridays.');
  // The box is locked until a text has come, so being able to fill it shows that the retry
  // unlocked it.
  await userEvent.fill(text, 'Ask for Ida.');
  await expect.element(text).toHaveValue('Ask for Ida.');
});

test('a text that was deleted is gone, also where it does not load again', async () => {
  let answer: object = { rows: [{ LINE_TEXT: 'Closed on Fridays.' }] };
  fakeServer(({ name }) => {
    if (!name.endsWith('Update')) return answer;
    // The load that comes before the deletion still gets the old text, while later ones fail. So
    // the box can't owe its emptiness to a fresh answer.
    answer = new Error('offline');
    return { success: true };
  });
  const text = begin();
  recordedNotices({ confirm: true });
  await expect.element(text).toHaveValue('Closed on Fridays.');
  await page.getByRole('button', { name: 'Delete' }).first().click();
  await expect.element(text).toHaveValue('');
});

test('nobody deletes the text of the branch to which another tab has led them while they were asked', async () => {
  const { sent } = fakeServer(({ fields }) => ({ rows: [{ LINE_TEXT: `Of ${fields.tqLoc}` }] }));
  const text = begin();
  await expect.element(text).toHaveValue('Of TX13');
  // Moves the user to TX14 while the question is open, and agrees only when the text of TX14
  // stands in the box. The deletion was meant for TX13.
  const asked = vi.spyOn(notice, 'confirm').mockImplementationOnce(async () => {
    user.currentRollup = user.fetchRollupNode('TX14');
    await expect.element(text).toHaveValue('Of TX14');
    return true;
  });
  await page.getByRole('button', { name: 'Delete' }).first().click();
  // Waits until the question has been answered, and then a little longer, since a request that
  // must not come can't be polled for. Checked at once, the empty list would prove nothing.
  await expect.poll(() => asked.mock.settledResults[0]?.type).toBe('fulfilled');
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(sent.filter(({ name }) => name.endsWith('Update'))).toEqual([]);
});

test('nobody deletes what a colleague has written while they were asked, though it stands there by now', async () => {
  let kept = 'Closed on Fridays.';
  const { sent } = fakeServer(() => ({ rows: [{ LINE_TEXT: kept }] }));
  const text = begin();
  const notices = recordedNotices();
  await expect.element(text).toHaveValue(kept);
  // The colleague's text reaches the box before the question is answered, so screen and server
  // agree again by then. Only a comparison with what stood there at the click reveals the change.
  vi.spyOn(notice, 'confirm').mockImplementationOnce(async () => {
    kept = 'Closed on Fridays. Ask for Ida.';
    changes.tell('notes');
    await expect.element(text).toHaveValue(kept);
    return true;
  });
  await page.getByRole('button', { name: 'Delete' }).first().click();
  await expect.poll(() => notices.shown).toEqual([expect.stringContaining('Notebook Changed')]);
  expect(sent.filter(({ name }) => name.endsWith('Update'))).toEqual([]);
});
