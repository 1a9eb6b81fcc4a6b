import { temporary } from '../../device/temporary';
import { ERROR_ABORTED, ERROR_TIMEOUT } from './error-codes';
import type { Values } from './operation';
import { sessionLink } from './session-link';

export interface HttpRequest {
  readonly url: string;
  readonly method: 'POST' | 'GET';
  readonly params: Values;
  /** A multipart body in place of form fields. */
  readonly formData?: FormData | Values;
  /** Milliseconds to wait for the answer, or while nothing more of a large request leaves or of a large answer comes. */
  readonly timeout: number;
  readonly signal?: AbortSignal;
  /** The answer serves whoever is signed in when it comes. */
  readonly isRead?: boolean;
  /** Keeps the reply as bytes. */
  readonly binary?: boolean;
}

export interface HttpReply {
  /** The status of the answer; 0 without one, -1 when aborted. */
  readonly status: number;
  readonly text: string;
  readonly headers: Headers;
  readonly bytes: Blob | null;
}

/** Calls `heard` whenever something shows that the line is alive, if it can tell. */
export type Transport = (url: string, init: RequestInit, heard: () => void) => Promise<Response>;

/**
 * Files travel in forms of several parts or as long texts, for which a slow line needs its time. To write photos as a body
 * only to measure them would stop the page for seconds.
 */
const isLarge = (body: unknown) =>
  body instanceof FormData ||
  (body instanceof URLSearchParams && [...body.values()].join('').length > 100_000);

const forSlowLines = () => import('./upload');

export let transport: Transport = async (url, init, heard) =>
  isLarge(init.body) ? (await forSlowLines()).upload(url, init, heard) : fetch(url, init);

/** Who carries requests from now on; answers how to go back to the one before. */
export function sendWith(next: Transport) {
  const before = transport;
  transport = next;
  return temporary(() => {
    transport = before;
  });
}

/** Texts as they are, nothing for null, everything else as JSON, which writes numbers and booleans plainly. */
export function fieldText(value: unknown): string {
  if (value === null) return '';
  return typeof value === 'string' ? value : JSON.stringify(value);
}

const isPlain = (value: unknown) => typeof value !== 'object' || value === null;

/** A list of plain values travels as a field for each; one of objects, or an empty one, as JSON. */
export const textsOf = (value: unknown) =>
  Array.isArray(value) && value.length && value.every(isPlain) ? value.map(fieldText) : [fieldText(value)];

function fieldsOf(params: Values) {
  const fields = new URLSearchParams();
  for (const [name, value] of Object.entries(params))
    if (value !== undefined) for (const text of textsOf(value)) fields.append(name, text);
  return fields;
}

const withFields = (url: string, fields: URLSearchParams) =>
  `${fields}` ? `${url}${url.includes('?') ? '&' : '?'}${fields}` : url;

const unanswered = (status: number): HttpReply => ({
  status,
  text: '',
  headers: new Headers(),
  bytes: null,
});

/**
 * Aborts after a time in which it isn't renewed, or together with one of the signals. The time has two halves: on a device
 * that has slept through it, an answer that came meanwhile is read in the second one.
 */
function limit(timeout: number, signals: readonly AbortSignal[]) {
  const controller = new AbortController();
  const abort = () => controller.abort();
  let timer: ReturnType<typeof setTimeout> | undefined;
  const renew = () => {
    clearTimeout(timer);
    timer = setTimeout(() => (timer = setTimeout(abort, timeout / 2)), timeout / 2);
  };
  renew();
  if (signals.some(({ aborted }) => aborted)) abort();
  for (const each of signals) each.addEventListener('abort', abort);
  const end = () => {
    clearTimeout(timer);
    for (const each of signals) each.removeEventListener('abort', abort);
  };
  return { signal: controller.signal, renew, end };
}

/** How many answers are still on their way. */
export let awaited = 0;

/** Answers also when nothing came; what prevented an answer is told by the status. Fails where its code can't be had. */
export async function send(request: HttpRequest): Promise<HttpReply> {
  const { params, formData } = request;
  const isPost = request.method === 'POST' || !!formData;
  const fields = fieldsOf(params);
  const isLarger = formData || request.binary || isLarge(fields);
  // A whole site or count takes its time, too, but comes also without that code.
  const mayBeLong = request.timeout > 30_000;
  // Whatever fails from here on may have arrived.
  const slow = isLarger ? await forSlowLines() : mayBeLong ? await forSlowLines().catch(() => null) : null;
  const signals = [request.signal, !request.isRead && sessionLink().ending].filter((each) => !!each);
  const limited = limit(request.timeout, signals);
  // A later test would read that it took too long.
  temporary(limited.end);
  sessionLink().noteRequest();
  awaited++;
  try {
    const url = isPost ? request.url : withFields(request.url, fields);
    const init: RequestInit = {
      method: isPost ? 'POST' : 'GET',
      credentials: 'include',
      signal: limited.signal,
      ...(isPost && { body: formData ? slow!.multipart(formData, params) : fields }),
    };
    const ask = async () => {
      const response = await transport(url, init, limited.renew);
      const { status, headers } = response;
      const reply = slow?.followed(response, limited.renew) ?? response;
      const bytes = request.binary && slow!.isFile(response) ? await reply.blob() : null;
      return { status, headers, text: bytes ? '' : await reply.text(), bytes };
    };
    // What was on its way when people left the page and came back never ends by itself in Firefox.
    const ended = new Promise<never>((_, fail) => {
      limited.signal.addEventListener('abort', fail);
    });
    return await Promise.race([ask(), ended]);
  } catch {
    return unanswered(signals.some(({ aborted }) => aborted) ? ERROR_ABORTED : ERROR_TIMEOUT);
  } finally {
    limited.end();
    awaited--;
  }
}
