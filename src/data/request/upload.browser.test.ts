/*
 * Sends 3 MB forms from a real browser, directly with `upload` and by way of `send`, to see that
 * progress is told and failures get their status.
 */
import { expect, test } from 'vitest';
import { send } from './transport';
import { upload } from './upload';

const large = () => new File([new Uint8Array(3_000_000)], 'Video.mp4');

test('a large file is carried like any other request, and says how it goes', async () => {
  const body = new FormData();
  body.set('file', large());
  let heard = 0;
  const { href } = location;
  const [sent, fetched] = await Promise.all([
    upload(href, { method: 'POST', body }, () => heard++),
    fetch(href, { method: 'POST', body: new FormData() }),
  ]);
  // The large form must be answered just as an empty one sent with `fetch`.
  expect([sent.status, (await sent.text()).length]).toEqual([fetched.status, (await fetched.text()).length]);
  expect(heard).toBeGreaterThan(1);
});

test('a large file that nobody takes, or wants to send any more, has no answer', async () => {
  const leaving = new AbortController();
  const request = { method: 'POST', params: {}, formData: { file: large() }, timeout: 60_000 } as const;
  expect(await send({ ...request, url: 'http://127.0.0.1:1/' })).toMatchObject({ status: 0 });
  // Aborted before sending: `upload` fails at once, and `send` tells the caller's abort (-1) from
  // a lost connection (0).
  leaving.abort();
  expect(await send({ ...request, url: location.href, signal: leaving.signal })).toMatchObject({
    status: -1,
  });
});
