/*
 * Turns an incoming request into named values and files, and writes replies back out. `readForm`
 * gathers the address fields first and the body fields after them, then offers them as single
 * values, as lists or as parsed JSON. Replies go through `send`, which ends the response, so extra
 * headers have to be set before it is called.
 */
import type { IncomingMessage, ServerResponse } from 'node:http';
import type { Call, Download } from './operation.ts';

const LARGEST_BODY = 64 * 1024 * 1024;

export function cookies(request: IncomingMessage): Record<string, string> {
  const pairs = (request.headers.cookie ?? '').split(';').map((pair) => pair.trim().split('='));
  // Only the first equals sign divides: `a=b=c` gives `a` the value `b=c`. Without a cookie header
  // the result is one empty name with an empty value.
  return Object.fromEntries(pairs.map(([name = '', ...value]) => [name, value.join('=')]));
}

type Form = Pick<Call, 'params' | 'list' | 'json' | 'files'>;

/** The fields of the address and of the body, form-encoded or multipart. */
export async function readForm(request: IncomingMessage, query: URLSearchParams): Promise<Form> {
  const fields = [...query] as [string, string][];
  const files: Form['files'] = [];
  const type = request.headers['content-type'];
  const body = await readBody(request);
  if (body.length && type) {
    const form = await new Response(new Uint8Array(body), { headers: { 'content-type': type } }).formData();
    for (const [name, value] of form) {
      if (typeof value === 'string') fields.push([name, value]);
      else files.push({ name: value.name, type: value.type, data: Buffer.from(await value.arrayBuffer()) });
    }
  }
  // The last of several equal names wins here, so a body field overrides the address; `list` still
  // returns both, address first.
  const params: Record<string, string> = Object.fromEntries(fields);
  return {
    params,
    files,
    list: (name) => fields.filter(([each]) => each === name).map(([, value]) => value),
    json: (name) => parsed(params[name]),
  };
}

async function readBody(request: IncomingMessage): Promise<Buffer> {
  const chunks: Buffer[] = [];
  let size = 0;
  for await (const chunk of request as AsyncIterable<Buffer>) {
    size += chunk.length;
    // Checked as the chunks arrive, so an oversized body is never collected whole.
    if (size > LARGEST_BODY) throw new Error('The request is too large');
    chunks.push(chunk);
  }
  return Buffer.concat(chunks);
}

export function parsed<T>(text: string | undefined): T | undefined {
  try {
    // Missing and malformed text both give undefined, whereas the text `null` gives null.
    return text === undefined ? undefined : (JSON.parse(text) as T);
  } catch {
    return undefined;
  }
}

export function send(response: ServerResponse, status: number, type: string, body: string | Buffer): void {
  if (response.destroyed) return;
  response.statusCode = status;
  response.setHeader('Content-Type', type);
  response.setHeader('Cache-Control', 'no-store');
  response.end(body);
}

export function sendJson(response: ServerResponse, status: number, reply: unknown): void {
  send(response, status, 'application/json; charset=utf-8', JSON.stringify(reply));
}

/** Types that a browser may show in place; others could run as a page of this address. */
const SHOWN = ['image/png', 'image/jpeg', 'image/gif', 'application/pdf'];

export function sendFile(response: ServerResponse, { name, type, data }: Download): void {
  const plain = name.replace(/[^\w .()-]/g, '_');
  // `encodeURIComponent` leaves these signs alone, but the apostrophe is a delimiter in
  // `filename*`: `it's` becomes `it%27s`.
  const encoded = encodeURIComponent(name).replace(
    /['()*]/g,
    (sign) => `%${sign.charCodeAt(0).toString(16)}`,
  );
  const disposition = SHOWN.includes(type) ? 'inline' : 'attachment';
  response.setHeader(
    'Content-Disposition',
    `${disposition}; filename="${plain}"; filename*=UTF-8''${encoded}`,
  );
  response.setHeader('X-Content-Type-Options', 'nosniff');
  send(response, 200, type || 'application/octet-stream', data);
}
