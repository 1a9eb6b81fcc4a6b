import { expect, test } from 'vitest';
import { fakeServer, fakeSession, recordedNotices } from '../../data/request/testing';
import { mount } from '../../foundation/testing/mount';
import { Item } from '../records/item';
import { ItemInformation } from './item-information';

test('a file of a saving whose answer is lost is there once, and one that hasn’t arrived can be sent again', async () => {
  fakeSession();
  const notices = recordedNotices();
  const files: object[] = [];
  let arrives = true;
  const { sent } = fakeServer(({ name, fields }) => {
    if (name.endsWith('.ViewCostSavingsDetail')) return { ATTACHMENTS: files };
    if (!name.endsWith('.AddAttachments')) return { rows: [] };
    if (arrives) files.push(...JSON.parse(fields.ATTACHMENTS!));
    return new Response('', { status: 504 });
  });
  const item = new Item({ VAS_CTL_NO: '7', TQ_LOC: 'TX13', CUSTOMER_NO: '10000100' });
  const manager = mount(ItemInformation, { value: item }).getAttachmentManager()!;
  const choose = (name: string) =>
    manager.getFileAttachmentInput()!.fire('file_chosen', new File(['abc'], name));
  const names = () => manager.getValue().map(({ USER_FILE }) => USER_FILE);

  choose('Pump.jpg');
  await expect.poll(() => sent.filter(({ name }) => name.endsWith('Detail')).length).toBe(1);
  await expect.poll(names).toEqual(['Pump.jpg']);
  expect(notices.shown).toEqual([]);

  arrives = false;
  choose('Seal.jpg');
  await expect.poll(() => notices.shown).toEqual([expect.stringContaining('may have arrived')]);
  await expect.poll(names).toEqual(['Pump.jpg']);
  arrives = true;
  choose('Seal.jpg');
  await expect.poll(names).toEqual(['Pump.jpg', 'Seal.jpg']);
  expect(files).toHaveLength(2);
});
