/*
 * Finds a handler by the beginning of a request's path and gives it the rest of the path, the
 * query, a world and the session cookie; what matches no beginning gets a 404. One set of worlds
 * serves all requests to the function that practice() returns, and a header or cookie named
 * "practice" picks among them. Calls of operations go the longest way: they are checked, may meet
 * a fault that the world holds ready, run against a session and are answered as JSON or as a file.
 * The other handlers take no faults.
 */
import type { IncomingMessage, ServerResponse } from 'node:http';
import { carryOut, failure, tellsToken } from './carry-out.ts';
import { control } from './controls.ts';
import { delay, waitForTurn } from './faults.ts';
import { cookies, readForm, send, sendFile, sendJson } from './http.ts';
import { maps } from './maps.ts';
import { type Call, Download, GENERAL_ERROR } from './operation.ts';
import { findFile } from './operations/attachments.ts';
import { operations } from './operations/index.ts';
import { picture } from './pictures.ts';
import { Session } from './session.ts';
import { repeatsUnheardOf, widened } from './wide.ts';
import { type World, Worlds } from './world.ts';

const SESSION_COOKIE = 'JSESSIONID';

interface Visit {
  request: IncomingMessage;
  response: ServerResponse;
  /** What follows the beginning by which the address was recognised. */
  rest: string;
  query: URLSearchParams;
  world: World;
  sessionId?: string;
}

/**
 * The first match wins, but no beginning is the start of another, so their order is free. For
 * "/torvek3/maps/abc" the handler gets "abc" as the rest.
 */
const ADDRESSES: [string, (visit: Visit) => void | Promise<void>][] = [
  ['/torvek3/tqm/json/', answerCall],
  ['/torvek3/practice/', answerControl],
  ['/torvek3/DownloadAttachment/', answerDownload],
  ['/torvek3/fsdb/images/', answerPicture],
  ['/torvek3/maps/', answerMap],
];

/** Answers what begins with "/torvek3/". */
export function practice(): (request: IncomingMessage, response: ServerResponse) => Promise<void> {
  const worlds = new Worlds();
  return async (request, response) => {
    // request.url holds path and query without a host, and URL can't parse them without a base.
    const url = new URL(request.url ?? '/', 'http://localhost');
    const found = ADDRESSES.find(([beginning]) => url.pathname.startsWith(beginning));
    if (!found) return send(response, 404, 'text/plain', 'Not found');
    const [beginning, answer] = found;
    const cookie = cookies(request);
    await answer({
      request,
      response,
      rest: url.pathname.slice(beginning.length),
      query: url.searchParams,
      world: worlds.get(String(request.headers.practice ?? cookie.practice ?? '')),
      sessionId: cookie[SESSION_COOKIE],
    });
  };
}

async function answerCall({ request, response, rest: name, query, world, sessionId }: Visit): Promise<void> {
  const operation = operations[name];
  if (!operation) return sendJson(response, 404, failure(GENERAL_ERROR, `There is no operation ${name}.`));
  if (request.method !== 'POST' && !operation.byAddress) {
    return sendJson(response, 405, failure(GENERAL_ERROR, `${name} is called by POST.`));
  }

  const form = await readForm(request, query);
  // Stands before the fault is taken, so that a call refused here takes none.
  if (world.isWide && repeatsUnheardOf(form.params))
    return sendJson(response, 200, failure(GENERAL_ERROR, `${name} was sent members that it does not know.`));
  const fault = world.faults.take(name);
  // The response is neither written nor ended, so the caller goes on waiting, and the operation
  // isn't carried out.
  if (fault?.kind === 'silent') return;
  if (fault?.kind === 'slow') await delay(fault.ms);
  if (fault?.kind === 'fail') return sendJson(response, fault.status, failure(fault.code, fault.reason));

  // Cookie and token come in one reply, so that the calls with which a page starts can't mix those of two sessions.
  const opensSession = tellsToken(operation);
  // A session that the world knows is used again. Without one, an operation that tells the token
  // gets a session opened in the world, and any other gets one made without world.open().
  const call: Call = {
    ...form,
    session: world.session(sessionId) ?? (opensSession ? world.open() : new Session()),
    company: world.company,
    // Replaces the session on the call itself, so that the cookie check further down sees the new
    // id.
    renewSession() {
      world.close(call.session);
      return (call.session = world.open());
    },
  };
  const reply = await carryOut(name, operation, call);

  // The operation has been carried out by now, so what it changed stays, although the caller gets
  // a broken reply.
  if (fault?.kind === 'lost') return breakWithin(response);
  if (fault?.kind === 'reversed') await waitForTurn(fault);
  if (opensSession && call.session.id !== sessionId) {
    // To the device's page, which comes from a file address, every server is another site.
    const isOther = request.headers['sec-fetch-site'] === 'cross-site';
    const site = isOther ? 'SameSite=None; Secure' : 'SameSite=Lax';
    response.setHeader('Set-Cookie', `${SESSION_COOKIE}=${call.session.id}; Path=/; ${site}`);
  }
  if (reply instanceof Download) sendFile(response, reply);
  else sendJson(response, 200, world.isWide ? widened(reply, name) : reply);
}

/** Where nothing of a reply has come, Chromium sends the call again by itself. */
function breakWithin(response: ServerResponse) {
  // Promises 100 bytes and writes one. The connection is cut in the callback of that write, so
  // that the byte goes out first and the caller holds the start of a reply that can't be
  // completed.
  response.writeHead(200, { 'Content-Type': 'application/json', 'Content-Length': 100 });
  response.write('{', () => response.destroy());
}

function answerControl({ response, rest, query, world, sessionId = '' }: Visit): void {
  try {
    sendJson(response, 200, control(rest, query, world, world.sessions.get(sessionId)));
  } catch (error) {
    sendJson(response, 400, { success: false, error: String(error) });
  }
}

function answerDownload({ response, query, world, sessionId = '' }: Visit): void {
  // Without a signed-in user no file is looked for, and the answer is the same 404 as for a
  // missing file.
  const isSignedIn = world.sessions.get(sessionId)?.user !== undefined;
  const file = isSignedIn && findFile(world.company, query.get('FILE_PREFIX'), query.get('FILE_NAME'));
  if (file) sendFile(response, file);
  else send(response, 404, 'text/plain', 'Not found');
}

function answerPicture({ response, rest }: Visit): void {
  const drawing = picture(rest);
  if (drawing) send(response, 200, 'image/svg+xml', drawing);
  else send(response, 404, 'text/plain', 'Not found');
}

function answerMap({ response, rest, query }: Visit): void {
  const answer = maps[rest];
  if (answer) sendJson(response, 200, answer(query));
  else send(response, 404, 'text/plain', 'Not found');
}
