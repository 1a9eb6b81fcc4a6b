/*
 * Checks which address an attachment gets: a blank INTERNAL_PATH counts as none, and a file's path
 * is encoded while its query is kept.
 */
import { expect, test } from 'vitest';
import { attachmentAddress } from './attachments';
import { serverRoots } from './request/server-roots';

test.each([
  [{ INTERNAL_PATH: 'file:///data/a%20b.pdf', FILE_NAME: '/docs/a.pdf' }, 'file:///data/a%20b.pdf'],
  [{ INTERNAL_PATH: ' ', FILE_NAME: '/docs/a b #1.pdf?x=1' }, 'docs/a%20b%20%231.pdf?x=1'],
  [{ FILE_NAME: '' }, null],
])('%o has its address', (attachment, address) => {
  // The table lists server addresses without their root, which is added here.
  const isOnDevice = address === null || address.startsWith('file:');
  expect(attachmentAddress(attachment)).toBe(isOnDevice ? address : serverRoots.appRoot + address);
});
