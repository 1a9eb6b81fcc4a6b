/*
 * Lets tests run requests with no network, no dialogs and no real sign-in. Each fake takes the
 * place of the real server, person or session and returns an object that goes on filling while
 * requests run, so a test calls these helpers first, then sends, and then reads what was sent,
 * shown or expired.
 */
import { temporary } from '../../device/temporary';
import { showNoticesWith, type Message, type Notice, plainText } from './notice';
import { requestQueue } from './request-queue';
import type { NewOptions } from './service';
import { linkSession, type SessionLink } from './session-link';
import { sendWith } from './transport';

/** Something new that was never sent before. */
export const asNew: NewOptions = { instead: async () => null };

/** A request as it left. */
export interface Sent {
  readonly name: string;
  readonly fields: Record<string, string>;
  readonly url: string;
  readonly init: RequestInit;
}

/**
 * Of a name that occurs several times, as a list does, the last value wins: `a=1&a=2` gives `{ a:
 * '2' }`. A GET request has no body and so gives no fields.
 */
const fieldsOf = (body: unknown) =>
  body instanceof URLSearchParams || body instanceof FormData
    ? Object.fromEntries([...body.entries()].map(([name, value]) => [name, value as string]))
    : {};

/** Plays the server: `answer` gives the reply's members, a response of its own, or an error for no answer. */
export function fakeServer(answer: (sent: Sent) => unknown) {
  const sent: Sent[] = [];
  sendWith(async (url, init) => {
    const each: Sent = { name: url.split('/').at(-1)!, fields: fieldsOf(init.body), url, init };
    sent.push(each);
    // Lets the transport fail on abort even while `answer` never settles, as `fetch` does.
    const aborted = new Promise<never>((_, reject) =>
      init.signal?.addEventListener('abort', () => reject(new Error('aborted'))),
    );
    const reply = await Promise.race([Promise.resolve(answer(each)), aborted]);
    if (reply instanceof Error) throw reply;
    if (reply instanceof Response) return reply;
    // Text goes out untouched, so a test can also send what isn't JSON.
    return new Response(typeof reply === 'string' ? reply : JSON.stringify(reply));
  });
  return { sent, names: () => sent.map(({ name }) => name) };
}

/** Notes what the person is shown; `answer` stands for the person. */
export function recordedNotices(answer: { confirm?: boolean; prompt?: string | null } = {}) {
  const shown: string[] = [];
  const note = ({ title, message }: Message) => shown.push(`${title}: ${plainText(message)}`);
  // This same object is handed out, so `isMasked` must be read from it each time; a copy taken
  // early stays as it was.
  const recorded = { shown, isMasked: false };
  const notice: Notice = {
    mask: () => void (recorded.isMasked = true),
    unmask: () => void (recorded.isMasked = false),
    alert: async (message) => void note(message),
    confirm: async (message) => (note(message), answer.confirm ?? false),
    prompt: async (question) => (note(question), answer.prompt ?? null),
  };
  showNoticesWith(notice);
  return recorded;
}

/** A session whose facts the test sets. */
export function fakeSession(facts: Partial<SessionLink> = {}) {
  const expiries: string[] = [];
  const session = {
    csrfToken: 'first' as string | null,
    number: 1,
    person: 1 as number | null,
    actsFor: null as string | null,
    isOnline: true,
    ending: new AbortController().signal,
    changing: null as Promise<unknown> | null,
    userHasAccess: () => true,
    noteRequest() {},
    invalidSession: ({ title }: { title: string }) => void expiries.push(title),
    ...facts,
    expiries,
  };
  // Linked as it is, not copied: a test may change a fact later and requests see it.
  linkSession(session);
  temporary(() => requestQueue.clear());
  return session;
}
