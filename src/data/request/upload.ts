import type { Values } from './operation';
import { textsOf } from './transport';

/** The browser writes the header, which names the line between the parts. */
export function multipart(data: FormData | Values, params: Values) {
  const form = data instanceof FormData ? data : new FormData();
  const fields = data instanceof FormData ? params : { ...params, ...data };
  for (const [name, value] of Object.entries(fields)) {
    if (value instanceof Blob) form.set(name, value);
    else if (value !== undefined) {
      form.delete(name);
      for (const text of textsOf(value)) form.append(name, text);
    }
  }
  return form;
}

/** Carries what takes long to leave: calls `heard` whenever some of it has left, which `fetch` can't tell. */
export const upload = (url: string, { method, body, signal }: RequestInit, heard: () => void) =>
  new Promise<Response>((answer, fail) => {
    signal?.throwIfAborted();
    const request = new XMLHttpRequest();
    request.open(method!, url);
    request.withCredentials = true;
    request.responseType = 'blob';
    request.upload.onprogress = heard;
    request.onprogress = heard;
    request.onload = () => {
      const reply = request.response as Blob;
      // Some statuses allow no body.
      answer(new Response(reply.size ? reply : null, { status: request.status }));
    };
    request.onerror = request.onabort = () => fail(new Error(`No answer from ${url}`));
    signal?.addEventListener('abort', () => request.abort());
    request.send(body as XMLHttpRequestBodyInit);
  });

/** A refusal comes as JSON, also where a file was asked for; of files that are JSON the server says so. */
export const isFile = ({ ok, headers }: Response) =>
  ok &&
  (!headers.get('content-type')?.includes('json') ||
    !!headers.get('content-disposition')?.startsWith('attachment'));

/** The same answer; calls `heard` whenever more of it comes. */
export function followed({ body, headers }: Response, heard: () => void): Response {
  const follow = new TransformStream<Uint8Array, Uint8Array>({
    transform(part, rest) {
      heard();
      rest.enqueue(part);
    },
  });
  return new Response(body?.pipeThrough(follow), { headers });
}
