/*
 * Checks how `send` limits time and what it makes of a reply. Each test gives `sendWith` a
 * transport that answers at once, in pieces, late or never, and compares the reply's status, text
 * or bytes. Waits are real and short, but for one test that moves a fake clock through minutes.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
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
  const request = { url: '/upload', method: 'POST', params: {}, timeout: 500 } as const;
  // Thirty waits of 20 ms come to about 600 ms, past the 500 allowed, yet each `heard` starts the
  // time anew.
  parts = 30;
  expect(await send(request)).toMatchObject({ status: 200 });
  parts = 0;
  expect(await send(request)).toMatchObject({ status: ERROR_TIMEOUT });
});

test('what is coming may take as long as it goes on, and silence within it ends it', async () => {
  const answer = (parts: number, isWhole: boolean) =>
    sendWith(async (_url, { signal }) => {
      const body = new ReadableStream<Uint8Array>({
        start: (stream) => signal!.addEventListener('abort', () => stream.error(new Error('aborted'))),
        async pull(stream) {
          await new Promise((done) => setTimeout(done, 20));
          // Thirty parts take thirty pulls, and one more closes the stream; with `isWhole` false
          // that last pull never settles.
          if (parts-- > 0) stream.enqueue(new Uint8Array(1));
          else if (isWhole) stream.close();
          else await new Promise(() => {});
        },
      });
      return new Response(body, { headers: { 'content-type': 'application/pdf' } });
    });
  const request = { url: '/drawing.pdf', method: 'GET', params: {}, timeout: 500, binary: true } as const;
  answer(30, true);
  const { status, bytes, headers } = await send(request);
  expect([status, bytes?.size, headers.get('content-type')]).toEqual([200, 30, 'application/pdf']);
  answer(2, false);
  expect(await send(request)).toMatchObject({ status: ERROR_TIMEOUT, bytes: null });
});

test('a file that is JSON is told from a refusal', async () => {
  const type = { 'content-type': 'application/json' };
  const request = { url: '/settings.json', method: 'GET', params: {}, timeout: 500, binary: true } as const;
  sendWith(async () => new Response('{}', { headers: type }));
  // JSON without an attachment header counts as a refusal even with status 200, and is read as
  // text.
  expect(await send(request)).toMatchObject({ text: '{}', bytes: null });
  const headers = { ...type, 'content-disposition': 'attachment; filename="settings.json"' };
  sendWith(async () => new Response('{}', { headers }));
  expect((await send(request)).bytes?.size).toBe(2);
});

test('a whole site may take minutes to come', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  let parts = 5;
  sendWith(async (_url, { signal }) => {
    const body = new ReadableStream<Uint8Array>({
      start: (stream) => signal!.addEventListener('abort', () => stream.error(new Error('aborted'))),
      async pull(stream) {
        await new Promise((done) => setTimeout(done, 40_000));
        if (parts-- > 0) stream.enqueue(new TextEncoder().encode('1'));
        else stream.close();
      },
    });
    return new Response(body);
  });
  // Not awaited yet, since the clock stands still until the next line. Five parts and the end come
  // 40 s apart, 240 s in all; a timeout above 30 s makes `send` renew its limit at each part.
  const reply = send({ url: '/site', method: 'POST', params: {}, timeout: 60_000 });
  await vi.advanceTimersByTimeAsync(300_000);
  expect(await reply).toMatchObject({ status: 200, text: '11111' });
});

test('a large list comes also where the code for slow lines was replaced by a newer build', async () => {
  vi.resetModules();
  vi.doMock('./upload', () => {
    throw new Error('gone');
  });
  onTestFinished(() => void vi.doUnmock('./upload'));
  // A fresh copy with its own `transport` variable, so the fake must go in through its own
  // `sendWith`.
  const outdated = await import('./transport');
  outdated.sendWith(async () => new Response('{}'));
  // Above 30 s `send` tries to load that code but goes on without it; with `binary` or `formData`
  // it would fail.
  const request = { url: '/list', method: 'POST', params: {}, timeout: 60_000 } as const;
  expect(await outdated.send(request)).toMatchObject({ status: 200, text: '{}' });
});

test('what the browser has forgotten ends with its time', async () => {
  // Ignores the signal, so only the race within `send` can end this.
  sendWith(() => new Promise(() => {}));
  const request = { url: '/', method: 'POST', params: {}, timeout: 10 } as const;
  expect(await send(request)).toMatchObject({ status: ERROR_TIMEOUT });
});

test('what came while the device slept is read, however long that was', async () => {
  sendWith(() => new Promise((come) => setTimeout(() => come(new Response('{}')), 110)));
  const reply = send({ url: '/order', method: 'POST', params: {}, timeout: 100 });
  const woken = performance.now() + 300;
  // Blocks the event loop for 300 ms, as sleep would. The first half of 50 ms and the answer due
  // at 110 ms are then both overdue, but the second half begins only now, which leaves time to
  // read the answer.
  while (performance.now() < woken);
  expect(await reply).toMatchObject({ status: 200 });
});
