import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { fakeServer, fakeSession, recordedNotices, type Sent } from '../../data/request/testing';
import { mount } from '../../foundation/testing/mount';
import { CustomerNotebook } from './customer-notebook';

test('a text is saved over the one that was read, and stays when that fails', async () => {
  fakeSession();
  const notices = recordedNotices();
  const stamp = '2025-03-12 09:45:00.000017';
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
