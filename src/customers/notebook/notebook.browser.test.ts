/*
 * Tests that CustomerNotebook loses and doubles no words when a save fails, an answer is lost or a
 * colleague writes meanwhile. Each test sets up a fake session and server before it mounts the
 * page, as load already asks that server. Changing the variable from which the server answers
 * plays the colleague. What counts is the text in the field or on the server, the notices shown
 * and the requests sent.
 */
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { notice } from '../../data/request/notice';
import { fakeServer, fakeSession, recordedNotices, type Sent } from '../../data/request/testing';
import { mount } from '../../foundation/testing/mount';
import { CustomerNotebook } from './customer-notebook';

test('a text is saved over the one that was read, and stays when that fails', async () => {
  fakeSession();
  const notices = recordedNotices();
  const stamp = '2025-03-12 09:45:00.000017';
  // The rows are joined with nothing between them, so their own blanks count, and the stamp comes
  // from the last row. Every other request fails, the save among them.
  const server = fakeServer(({ name }: Sent) =>
    name === 'Notebook.CustomerNotebook'
      ? { rows: [{ LINE_TEXT: 'Gate closes ' }, { LINE_TEXT: 'at 3. ', LAST_UPD_TMSTMP: stamp }] }
      : { success: false },
  );
  const notebook = mount(CustomerNotebook, { tqLoc: 'TX1', custNo: '100', height: 500 });
  expect(await notebook.load()).toBe(true);
  const text = page.getByRole('textbox', { name: 'Notebook Text' });
  await expect.element(text).toHaveValue('Gate closes at 3. ');
  await userEvent.type(text, 'Ring.');
  await userEvent.click(page.getByRole('button', { name: 'Save' }));
  // The notice marks the end of the failed save; without waiting for it, the text might be looked
  // at too early to prove anything.
  await expect.poll(() => notices.shown).toHaveLength(1);
  await expect.element(text).toHaveValue('Gate closes at 3. Ring.');
  expect(server.sent.at(-1)!.fields).toEqual({
    tqLoc: 'TX1',
    customerNo: '100',
    customerNotebook_Action: 'Save',
    customerNotebook_Text: 'Gate closes at 3. Ring.',
    customerNotebook_LastUpdTmstmp: stamp,
  });
});

test('a colleague’s words join one’s own, which people see before they save them', async () => {
  fakeSession();
  const notices = recordedNotices({ confirm: true });
  // The server reads both variables anew for each request, so assigning them later changes what
  // the next read finds.
  let [text, stamp] = ['Gate 3.', '2025-03-12 09:45:00.000017'];
  const server = fakeServer(({ name }: Sent) =>
    name === 'Notebook.CustomerNotebook' ? { rows: [{ LINE_TEXT: text, LAST_UPD_TMSTMP: stamp }] } : {},
  );
  const notebook = mount(CustomerNotebook, { tqLoc: 'TX1', custNo: '100', height: 500 });
  await notebook.load();
  const input = page.getByRole('textbox', { name: 'Notebook Text' });
  const save = () => userEvent.click(page.getByRole('button', { name: 'Save' }));
  const sent = () => server.sent.filter(({ name }) => name === 'Notebook.CustomerNotebookUpdate');
  await userEvent.type(input, ' Ring.');
  // From here on the server has a line that the page hasn't read.
  [text, stamp] = ['Gate 3.\nAsk for Ida.', '2025-03-12 10:00:00.000018'];
  await save();
  await expect.poll(() => notices.shown).toEqual([expect.stringContaining('Notebook Changed')]);
  // Only one's own addition moves: Gate 3. Ring. was typed over Gate 3., so Ring. lands on a line
  // of its own below the colleague's text.
  const both = 'Gate 3.\nAsk for Ida.\nRing.';
  await expect.element(input).toHaveValue(both);
  // No update has gone out, and the joined text still counts as changed, so it can be saved next.
  expect([sent(), notebook.getForm()!.isChanged]).toEqual([[], true]);
  // Nor does anybody delete what they haven't seen.
  text += '\nGate 4.';
  // The deletion finds Gate 4. on the server, sends nothing and joins the texts once more, with
  // Ring. still last.
  await notebook.delete();
  const all = `${text}\nRing.`;
  await expect.element(input).toHaveValue(all);
  expect(sent()).toEqual([]);
  // Nothing new has come in since, so this save goes out, with the stamp of the colleague's text
  // and not that of the first load.
  await save();
  await expect.poll(sent).toHaveLength(1);
  expect(sent()[0]!.fields).toMatchObject({
    customerNotebook_Text: all,
    customerNotebook_LastUpdTmstmp: stamp,
  });
});

test('whoever writes on after each save on a bad line has every word in the notebook once', async () => {
  fakeSession();
  const notices = recordedNotices();
  let [text, answers] = ['Gate 3.', false];
  // The text is stored before the answer is chosen, so a 504 here stands for a save that did
  // happen although the page hears of a failure.
  fakeServer(({ name, fields }: Sent) => {
    if (name === 'Notebook.CustomerNotebook') return { rows: [{ LINE_TEXT: text }] };
    text = fields.customerNotebook_Text!;
    return answers ? {} : new Response('', { status: 504 });
  });
  const notebook = mount(CustomerNotebook, { tqLoc: 'TX1', custNo: '100', height: 500 });
  await notebook.load();
  const input = page.getByRole('textbox', { name: 'Notebook Text' });
  // The first two saves end in a 504 and only the third is answered properly.
  for (const line of ['Ring.', 'Ask for Ida.', 'Not on Mondays.']) {
    answers = line.startsWith('Not');
    await userEvent.type(input, `\n${line}`);
    await notebook.save();
  }
  // If the page took its own stored lines for a colleague's, Ring. would turn up twice.
  expect(text).toBe('Gate 3.\nRing.\nAsk for Ida.\nNot on Mondays.');
  expect(notices.shown.filter((each) => each.includes('Somebody else'))).toEqual([]);
});

test('nobody deletes what a colleague has written while they were asked, though it stands there by now', async () => {
  fakeSession();
  let text = 'Gate 3.';
  // Every request gets the same rows, an update too, so the names of the requests have to show
  // whether one was sent.
  const server = fakeServer(() => ({ rows: [{ LINE_TEXT: text }] }));
  const notices = recordedNotices();
  const notebook = mount(CustomerNotebook, { tqLoc: 'TX1', custNo: '100', height: 500 });
  await notebook.load();
  // While the question is open, the text becomes Gate 4. and is loaded into the page; the result
  // of load then serves as the answer. The question was about Gate 3., so a comparison with what
  // the page holds afterwards would find no difference.
  vi.spyOn(notice, 'confirm').mockImplementationOnce(async () => {
    text = 'Gate 4.';
    return notebook.load();
  });
  await notebook.delete();
  expect(notices.shown).toEqual([expect.stringContaining('Notebook Changed')]);
  expect(server.names()).not.toContain('Notebook.CustomerNotebookUpdate');
});
