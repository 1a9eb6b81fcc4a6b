import type { IncomingMessage, ServerResponse } from 'node:http';
import { control } from './controls.ts';
import { delay, waitForTurn } from './faults.ts';
import { cookies, readForm, send, sendJson } from './http.ts';
import {
  BAD_SESSION,
  BAD_TOKEN,
  BAD_TOKEN_REASON,
  type Call,
  Download,
  GENERAL_ERROR,
  INSUFFICIENT_ACCESS,
  type Operation,
  Refusal,
} from './operation.ts';
import { operations } from './operations/index.ts';
import { Worlds } from './world.ts';

const SESSION_COOKIE = 'JSESSIONID';
const OPERATIONS = '/torvek3/tqm/json/';
const CONTROLS = '/torvek3/practice/';

/** Answers what begins with "/torvek3/". */
export function practice(): (request: IncomingMessage, response: ServerResponse) => Promise<void> {
  const worlds = new Worlds();

  return async (request, response) => {
    const url = new URL(request.url ?? '/', 'http://localhost');
    const path = decodeURIComponent(url.pathname);
    const cookie = cookies(request);
    const world = worlds.get(String(request.headers.practice ?? cookie.practice ?? ''));

    if (path.startsWith(CONTROLS)) {
      const session = world.sessions.get(cookie[SESSION_COOKIE] ?? '');
      try {
        control(path.slice(CONTROLS.length), url.searchParams, world, session);
        sendJson(response, 200, { success: true });
      } catch (error) {
        sendJson(response, 400, { success: false, error: String(error) });
      }
      return;
    }
    if (!path.startsWith(OPERATIONS)) return send(response, 404, 'text/plain', 'Not found');

    const name = path.slice(OPERATIONS.length);
    const operation = operations[name];
    if (!operation) return sendJson(response, 404, failure(GENERAL_ERROR, `There is no operation ${name}.`));
    if (request.method !== 'POST' && !operation.byAddress) {
      return sendJson(response, 405, failure(GENERAL_ERROR, `${name} is called by POST.`));
    }

    const fault = world.faults.take(name);
    if (fault?.kind === 'silent') return;
    if (fault?.kind === 'slow') await delay(fault.ms);
    if (fault?.kind === 'fail') return sendJson(response, fault.status, failure(fault.code, fault.reason));

    const form = await readForm(request, url.searchParams);
    const call: Call = {
      ...form,
      session: world.session(cookie[SESSION_COOKIE]),
      company: world.company,
      renewSession() {
        world.close(call.session);
        return (call.session = world.open());
      },
    };
    const reply = await carryOut(name, operation, call);

    if (fault?.kind === 'lost') return void response.destroy();
    if (fault?.kind === 'reversed') await waitForTurn(fault);
    if (call.session.id !== cookie[SESSION_COOKIE]) {
      response.setHeader('Set-Cookie', `${SESSION_COOKIE}=${call.session.id}; Path=/; SameSite=Lax`);
    }
    if (reply instanceof Download) {
      response.setHeader(
        'Content-Disposition',
        `attachment; filename="${reply.name.replace(/["\r\n]/g, '')}"`,
      );
      return send(response, 200, reply.type, reply.data);
    }
    sendJson(response, 200, reply);
  };
}

async function carryOut(name: string, operation: Operation, call: Call): Promise<unknown> {
  let reply: unknown;
  try {
    check(operation, call);
    reply = (await operation.answer(call)) ?? { success: true };
  } catch (error) {
    if (!(error instanceof Refusal)) console.error(`${name}:`, error);
    reply =
      error instanceof Refusal
        ? failure(error.code, error.reason)
        : failure(GENERAL_ERROR, 'A general application error has occurred.');
  }
  const carriesToken = operation.token || operation.signedIn === false;
  return carriesToken && isPlain(reply) ? { ...reply, CSRF_AUTH_TOKEN: call.session.token } : reply;
}

function check({ signedIn, rights, token, required }: Operation, { session, params }: Call): void {
  if (session.hasEnded && signedIn !== false) throw new Refusal(BAD_SESSION, 'The session has ended.');
  if ((signedIn || rights) && !session.user) throw new Refusal(BAD_SESSION, 'Nobody is signed in.');
  const isOtherKind = typeof signedIn === 'string' && session.user?.type !== signedIn;
  if (isOtherKind || (rights && !session.hasRight(rights))) {
    throw new Refusal(INSUFFICIENT_ACCESS, 'Insufficient access.');
  }
  if (token && params.CSRF_AUTH_TOKEN !== session.token) throw new Refusal(BAD_TOKEN, BAD_TOKEN_REASON);

  const missing = missingParams(required ?? [], params);
  if (missing.length) throw new Refusal(GENERAL_ERROR, `Missing parameters: ${missing.join(', ')}`);
}

function missingParams(required: NonNullable<Operation['required']>, params: Call['params']): string[] {
  const alternatives = required.some(Array.isArray) ? required : [required];
  const missing = (alternatives as string[][]).map((names) => names.filter((name) => !params[name]));
  return missing.some((names) => !names.length) ? [] : (missing[0] ?? []);
}

let failures = 0;

function failure(code: number, reason: string) {
  failures += 1;
  const reference = `P${String(failures).padStart(6, '0')}`;
  return { success: false, errors: { reason_code: code, reason, reference_code: reference } };
}

function isPlain(reply: unknown): reply is object {
  return typeof reply === 'object' && reply !== null && !Array.isArray(reply) && !(reply instanceof Download);
}
