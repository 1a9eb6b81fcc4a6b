import { expect, test } from 'vitest';
import { attachmentAddress } from './attachments';
import { serverRoots } from './request/server-roots';

const download = 'torvek3/DownloadAttachment/';

test.each([
  [{ INTERNAL_PATH: 'file:///data/a%20b.pdf', FILE_NAME: '/docs/a.pdf' }, 'file:///data/a%20b.pdf'],
  [{ INTERNAL_PATH: ' ', FILE_NAME: '/docs/a b #1.pdf?x=1' }, 'docs/a%20b%20%231.pdf?x=1'],
  [
    { USER_FILE: 'a&b.pdf', FILE_PREFIX: 'p/1' },
    `${download}a%26b.pdf?FILE_PREFIX=p%2F1&FILE_NAME=a%26b.pdf`,
  ],
  [{ USER_FILE: 'a.pdf' }, null],
])('%o has its address', (attachment, address) => {
  const isOnDevice = address === null || address.startsWith('file:');
  expect(attachmentAddress(attachment)).toBe(isOnDevice ? address : serverRoots.appRoot + address);
});
