import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { practice } from '../../../service/service.ts';
import { sendWith } from '../request/transport';

let worlds = 0;

/** Lets requests reach a practice service of their own, as from a browser that keeps its cookie. */
export async function startPractice() {
  const answer = practice();
  const server = createServer((request, response) => void answer(request, response));
  await new Promise<void>((ready) => server.listen(0, '127.0.0.1', ready));
  const origin = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
  const world = `requests-${++worlds}`;
  const sent: { name: string; fields: URLSearchParams }[] = [];
  const answers: Promise<unknown>[] = [];
  let cookie = '';

  async function carry(url: string, init: RequestInit) {
    const response = await fetch(origin + url, { ...init, headers: { practice: world, cookie } });
    cookie = response.headers.get('set-cookie')?.split(';')[0] ?? cookie;
    return response;
  }

  const page = globalThis as { document?: unknown };
  const before = page.document;
  page.document = {
    get cookie() {
      return cookie;
    },
    set cookie(text: string) {
      const [pair = ''] = text.split(';');
      if (pair.startsWith('JSESSIONID=')) cookie = pair.endsWith('=') ? '' : pair;
    },
  };
  const restore = sendWith((url, init, heard) => {
    sent.push({ name: url.split('/').at(-1)!, fields: init.body as URLSearchParams });
    // A busy machine may take longer to answer than people wait.
    const patience = setInterval(heard, 5000);
    const answer = carry(url, init).finally(() => clearInterval(patience));
    answers.push(answer);
    return answer;
  });
  return {
    /** For whoever comes between the page and the service. */
    carry,
    sent,
    names: () => sent.map(({ name }) => name),
    /** Once all that was sent until now has its answer: several need not come in the order in which they were asked. */
    answered: () => Promise.allSettled(answers),
    /** Slow, fail, expire and the like: see the service's controls. */
    hasCookie: () => cookie !== '',
    control: (name: string, fields: Record<string, string> = {}) =>
      carry(`/torvek3/practice/${name}?${new URLSearchParams(fields)}`, { method: 'POST' }),
    async stop() {
      restore();
      page.document = before;
      server.closeAllConnections();
      await new Promise((closed) => server.close(closed));
    },
  };
}
