/*
 * Sends the writing operations it finds to a fake server, and compares what people are told with
 * what the reply proves. The operations are gathered from the service modules, so that a new one
 * there is tested without being listed here. Each test sets the shared `answer` before it sends,
 * and empties the recorded notices between operations.
 */
import { beforeEach, expect, test } from 'vitest';
import { sendNew } from './components/send-new';
import type { Operation } from './data/request/operation';
import type { Outcome } from './data/request/outcome';
import { requestQueue } from './data/request/request-queue';
import type { Method } from './data/request/service';
import { asNew, fakeServer, fakeSession, recordedNotices } from './data/request/testing';

/**
 * Loaded eagerly, because the lists below are built while this module loads.
 */
const modules = import.meta.glob<Record<string, object>>(
  ['./*/operations.ts', './plant-assets/single-operations.ts', './data/services/*.ts'],
  { eager: true },
);

/**
 * A service's method is a function that carries its operation; whatever else the modules export is
 * dropped by this.
 */
const isMethod = (value: unknown): value is Method<Operation> =>
  typeof value === 'function' && 'operation' in value;

/** Everything with which the application changes something at the server. */
const writes = Object.values(modules)
  .flatMap((module) => Object.values(module))
  .flatMap((service) => Object.entries(service ?? {}))
  .flatMap(([name, method]) =>
    isMethod(method) && !method.operation.shows ? [[name, method] as const] : [],
  );

/** Every field that could be required has a value. */
function paramsFor({ required = [] }: Operation) {
  // flat() opens groups of names within the list: ['a', ['b', 'c']] fills a, b and c.
  return Object.fromEntries(required.flat().map((name) => [name, '1']));
}

/**
 * The fake server calls this anew for each request, so a test can change the reply halfway.
 */
let answer: () => unknown;
let notices: ReturnType<typeof recordedNotices>;
let server: ReturnType<typeof fakeServer>;
beforeEach(() => {
  notices = recordedNotices();
  fakeSession();
  server = fakeServer(() => answer());
  requestQueue.clear();
});

const page = (text: string, status = 200) => new Response(text, { status });
/**
 * One reply serves all operations, so a yes carries whichever of these an operation looks for.
 */
const numbers = {
  ocn: '1',
  activityCtlNo: '1',
  orderCtlNo: '1',
  NEW_OCN: '1',
  VAS_CTL_NO: '1',
  userInfo: {},
};

/**
 * Only a readable no counts as refused. The same no with status 500 leaves open what has happened,
 * and is unknown.
 */
const answers: readonly (readonly [string, () => unknown, Outcome['fate']])[] = [
  ['nothing', () => new Error('network'), 'unknown'],
  ['an empty answer', () => page(''), 'unknown'],
  ['a page', () => page('<html>Welcome to the hotel</html>'), 'unknown'],
  ['half an answer', () => page('{"success":tr'), 'unknown'],
  ['trouble', () => page('{"success":false}', 500), 'unknown'],
  ['a gateway', () => page('<html>', 502), 'unknown'],
  ['a refusal', () => ({ success: false, errors: { reason: 'No' } }), 'refused'],
  ['a yes', () => ({ success: true, ...numbers }), 'done'],
];

// Should the search above find nothing, the loops below would pass without having tested anything.
test('all operations that write are known here', () => expect(writes.length).toBeGreaterThan(100));

test.each(answers)('after %s people read the truth about whatever they sent', async (_, reply, fate) => {
  answer = reply;
  const wrong: string[] = [];
  for (const [name, method] of writes) {
    notices.shown.length = 0;
    const outcome = await method(paramsFor(method.operation), asNew);
    // A place that may have changed is changed back at once.
    const { timeoutTitle = 'No Answer', timeoutMessage = '' } = method.operation.options ?? {};
    // An operation may word its own notice for a lost answer; without that, "No Answer: " is
    // enough. Any other notice counts as a refusal.
    const isTruth = (each: string) => each.startsWith(`${timeoutTitle}: ${timeoutMessage}`);
    const told = notices.shown.map((each) => (isTruth(each) ? 'unknown' : 'refused'));
    const expected = fate === 'done' ? [] : [fate];
    // A yes must stay silent. Telling the same thing twice is wrong too, as "unknown,unknown"
    // differs from "unknown".
    if (outcome.fate !== fate || told.join() !== expected.join())
      wrong.push(`${name} (${method.operation.name}): ${outcome.fate}, ${notices.shown.join()}`);
  }
  expect(wrong).toEqual([]);
});

test('whoever is refused reads why, so that they can mend it', async () => {
  const reason = "The period is closed.\nAsk Ann & O'Neill <Foods>.";
  // Known tags go, <br/> becomes a line break and entities become characters, but <Foods> is no
  // tag and has to survive.
  const markup = '<b>The period</b> is closed.<br/>Ask Ann &amp; O&#39;Neill <Foods>.';
  answer = () => ({ success: false, errors: { reason: markup } });
  const untold: string[] = [];
  for (const [, method] of writes) {
    notices.shown.length = 0;
    await method(paramsFor(method.operation), asNew);
    if (!notices.shown.join().endsWith(`\n${reason}`)) untold.push(method.operation.name);
  }
  // A contact's tell only of area codes.
  expect(untold).toEqual(['CustomerContact.Update']);
});

const adding = writes.filter(([, { operation }]) => operation.adds);
const unclear = answers.filter(([, , fate]) => fate === 'unknown');

test('much of it would be there twice', () => expect(adding.length).toBeGreaterThan(25));

test.each(unclear)(
  'after %s nobody makes a second one unasked, also of what they have changed since',
  async (_, reply) => {
    const wrong: string[] = [];
    for (const [name, method] of adding) {
      const params = paramsFor(method.operation);
      // All three attempts share one draft, as they are about the same new thing, even when a
      // comment has changed.
      const draft = {};
      const save = (more: object) =>
        sendNew(name, draft, (options) => method({ ...params, ...more }, options));
      notices.shown.length = server.sent.length = 0;
      answer = reply;
      await save({});
      // From here on the server would accept a second one, so only the question can prevent it.
      answer = () => ({ success: true, ...numbers });
      for (const more of [{}, { comment: 'changed' }]) await save(more);
      const told = notices.shown.map((each) => each.split(': ')[0]).join();
      // One request in all: the first save tells of no answer, and both later ones ask and, with
      // no consent, send nothing.
      if (server.sent.length !== 1 || told !== 'No Answer,Send Again?,Send Again?')
        wrong.push(`${name} (${method.operation.name}): sent ${server.sent.length} times, ${told}`);
    }
    expect(wrong).toEqual([]);
  },
);
