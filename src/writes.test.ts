import { beforeEach, expect, test } from 'vitest';
import type { Operation } from './data/request/operation';
import type { Outcome } from './data/request/outcome';
import { requestQueue } from './data/request/request-queue';
import type { Method } from './data/request/service';
import { fakeServer, fakeSession, recordedNotices } from './data/request/testing';

const modules = import.meta.glob<Record<string, object>>(
  ['./*/operations.ts', './plant-assets/single-operations.ts', './data/services/*.ts'],
  { eager: true },
);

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
  return Object.fromEntries(required.flat().map((name) => [name, '1']));
}

let answer: () => unknown;
let notices: ReturnType<typeof recordedNotices>;
beforeEach(() => {
  notices = recordedNotices();
  fakeSession();
  fakeServer(() => answer());
  requestQueue.clear();
});

const page = (text: string, status = 200) => new Response(text, { status });
const numbers = { ocn: '1', activityCtlNo: '1', orderCtlNo: '1' };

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

test('all operations that write are known here', () => expect(writes.length).toBeGreaterThan(100));

test.each(answers)('after %s people read the truth about whatever they sent', async (_, reply, fate) => {
  answer = reply;
  const wrong: string[] = [];
  for (const [name, method] of writes) {
    notices.shown.length = 0;
    const outcome = await method(paramsFor(method.operation));
    // A place that may have changed is changed back at once.
    const { timeoutTitle = 'No Answer', timeoutMessage = '' } = method.operation.options ?? {};
    const isTruth = (each: string) => each.startsWith(`${timeoutTitle}: ${timeoutMessage}`);
    const told = notices.shown.map((each) => (isTruth(each) ? 'unknown' : 'refused'));
    const expected = fate === 'done' ? [] : [fate];
    if (outcome.fate !== fate || told.join() !== expected.join())
      wrong.push(`${name} (${method.operation.name}): ${outcome.fate}, ${notices.shown.join()}`);
  }
  expect(wrong).toEqual([]);
});
