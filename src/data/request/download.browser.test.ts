/*
 * Checks that the address of a downloaded file can still be read after the click is over.
 */
import { expect, test } from 'vitest';
import { downloadFromResponse } from './download';

test('a browser that asks the person first still finds the file afterwards', async () => {
  let address = '';
  const take = (event: Event) => {
    // Holds back the browser's own download, leaving just the address to fetch later.
    event.preventDefault();
    address = (event.target as HTMLAnchorElement).href;
  };
  addEventListener('click', take, { once: true });
  const headers = new Headers({ 'content-disposition': 'attachment; filename="Attendees.xls"' });
  await downloadFromResponse({ status: 200, headers, text: '', bytes: new Blob(['Ida']) });
  await new Promise((asked) => setTimeout(asked, 100));
  expect(await (await fetch(address)).text()).toBe('Ida');
});
