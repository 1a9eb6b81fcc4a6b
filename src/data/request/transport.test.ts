import { expect, test } from 'vitest';
import { ERROR_TIMEOUT } from './error-codes';
import { send, sendWith } from './transport';

test('what is being sent may take as long as it goes on, and silence ends it', async () => {
  let parts = 0;
  sendWith(async (_url, { signal }, heard) => {
    for (let part = 0; part < parts; part++) {
      await new Promise((done) => setTimeout(done, 20));
      heard();
    }
    if (parts) return new Response('{}');
    return new Promise((_, fail) => signal!.addEventListener('abort', () => fail(new Error('aborted'))));
  });
  const request = { url: '/upload', method: 'POST', params: {}, timeout: 100 } as const;
  parts = 10;
  expect(await send(request)).toMatchObject({ status: 200 });
  parts = 0;
  expect(await send(request)).toMatchObject({ status: ERROR_TIMEOUT });
});
