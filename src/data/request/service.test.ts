/*
 * Runs service methods against a fake server, from the call's parameters to the fields sent, and
 * from the reply to the outcome and the messages shown. The small lookup table covers buffering,
 * alternative requirements, shortened replies and tokens, while the attachment and notebook
 * services show the same path with real operations. The reply is shared and read at each request,
 * so a test sets it before the call it is meant for.
 */
import { beforeEach, expect, test } from 'vitest';
import { attachment } from '../services/attachment';
import { notebook } from '../services/notebook';
import { service } from './service';
import { fakeServer, fakeSession, recordedNotices } from './testing';

let notices: ReturnType<typeof recordedNotices>;
let session: ReturnType<typeof fakeSession>;
let server: ReturnType<typeof fakeServer>;
let reply: unknown;

beforeEach(() => {
  notices = recordedNotices();
  session = fakeSession();
  reply = { success: true };
  server = fakeServer(() => reply);
});

const lookup = service({
  /** Answers less than what came, and has its own words for failures. */
  short: {
    name: 'Lookup.Short',
    complete: ({ name }) => ({ name }),
    options: { failureMessage: 'No names.' },
  },
  quick: { name: 'Lookup.Quick', buffer: 20 },
  other: { name: 'Lookup.Other', buffer: 20 },
  either: { name: 'Lookup.Either', required: [['id'], ['name', 'city'], []] },
  failing: { name: 'Lookup.Failing', token: true },
});

// The second quick call clears the first one's timer and ends it with -1 before request is
// reached, hence no message. The other operation has the same buffer time but waits under its own
// name, so it is left alone.
test('of calls in quick succession only the last is sent, and the earlier ones end quietly', async () => {
  const calls = [lookup.quick({ q: 'a' }), lookup.other({ q: 'b' }), lookup.quick({ q: 'c' })];
  const outcomes = await Promise.all(calls);
  expect(outcomes.map(({ code }) => code)).toEqual([-1, null, null]);
  expect(new Set(server.sent.map(({ fields }) => fields.q))).toEqual(new Set(['b', 'c']));
  expect(notices.shown).toEqual([]);
});

test('one of several alternatives must be complete, with the names that the caller adds', async () => {
  const added = { requiredParams: ['zip'], showMissingErrorPopup: true };
  // The added zip joins the alternatives and is present here, so id is missing from the first and
  // city from the second. The empty alternative doesn't count as met.
  expect(await lookup.either({ name: 'X', zip: 1 }, added)).toMatchObject({
    code: -3,
    missing: [['id'], ['city']],
  });
  expect(notices.shown).toEqual(['Missing Parameters: Missing required parameters. [(id), (city)]']);
  // An id completes the first alternative, but zip is still required with it; just the third call
  // is sent.
  expect(await lookup.either({ id: 7 }, added)).toMatchObject({ code: -3 });
  expect(await lookup.either({ id: 7, zip: 1 }, added)).toMatchObject({ success: true });
  expect(server.sent).toHaveLength(1);
});

test('nothing is sent without the right or without a connection', async () => {
  session.userHasAccess = () => false;
  // A missing right ends the request before sending and shows nothing, as isRefusedRight keeps it
  // out of showFailure.
  expect(await attachment.attachFile()).toMatchObject({ success: false, code: 90002 });
  expect(notices.shown).toEqual([]);
  session.isOnline = false;
  // This operation names no rights, so the refusal comes from the connection.
  expect(await lookup.other()).toMatchObject({ code: -2 });
  expect(notices.shown).toEqual([
    'Error: There was a problem communicating with the server. Please try again later.. ' +
      'No network connection available.',
  ]);
  expect(server.sent).toEqual([]);
});

test('a reply brings the next token also when it reports an error', async () => {
  reply = {
    CSRF_AUTH_TOKEN: 'next',
    errors: { reason_code: 7, reason: '<b>Too many</b>', reference_code: 'R1' },
  };
  // The text '7' matches the numeric reason code 7, so the server's reason is shown, without its
  // tags. The next call lists 8 and keeps its own message alone.
  await lookup.failing({}, { failureMessage: 'No.', showServerError: ['7'], showRefCode: true });
  await lookup.failing({}, { failureMessage: 'No.', showServerError: [8] });
  expect(notices.shown).toEqual(['Error: No.\nToo many\nRef #: R1', 'Error: No.']);
  expect(server.sent.map(({ fields }) => fields.CSRF_AUTH_TOKEN)).toEqual(['first', 'next']);
});

test('a reply that is shortened brings its token all the same', async () => {
  reply = { name: 'a', more: 1, CSRF_AUTH_TOKEN: 'next' };
  // The token is taken from the reply before the outcome is made, so cutting the data down to the
  // name doesn't lose it.
  expect((await lookup.short()).data).toEqual({ name: 'a' });
  expect(session.csrfToken).toBe('next');
  // A token in an error page is ignored: the session keeps the one from the last good reply.
  reply = new Response('{"CSRF_AUTH_TOKEN":"of an error page"}', { status: 502 });
  await lookup.short();
  expect(session.csrfToken).toBe('next');
  // The call brings no message of its own, so the operation's wording is used before the general
  // one.
  reply = { success: false };
  await lookup.short();
  expect(notices.shown.at(-1)).toBe('Error: No names.');
});

test('files and structured values arrive as the server expects them', async () => {
  const given = {
    IDS: [1, 'a'],
    rows: [{ a: 1 }],
    noRows: [],
    when: new Date(0),
    none: null,
    left: undefined,
  };
  await lookup.other({ ...given, yes: true });
  // A list of plain values becomes a repeated field, which is why getAll is needed; a list of
  // objects travels as one JSON text.
  expect((server.sent[0]!.init.body as URLSearchParams).getAll('IDS')).toEqual(['1', 'a']);
  expect(server.sent[0]!.fields).toMatchObject({
    rows: '[{"a":1}]',
    noRows: '[]',
    when: '"1970-01-01T00:00:00.000Z"',
    none: '',
    yes: 'true',
  });
  const file = new File(['x'], 'x.txt');
  await attachment.attachFile({}, { formData: { file, ctlNo: 5 } });
  const { init, fields } = server.sent[1]!;
  expect(fields).toMatchObject({ file: { name: 'x.txt' }, ctlNo: '5' });
  // No headers may be set with a multipart body, because fetch adds the content type with its
  // boundary itself.
  expect(init.headers).toBeUndefined();
});

test('notebook lines make one text, which goes back without carriage returns', async () => {
  // Lines are joined with the breaks they bring, and the null row is skipped. The time stamp comes
  // from the one row that has it.
  reply = { rows: [{ LINE_TEXT: 'One\n' }, null, { LINE_TEXT: 'Two', LAST_UPD_TMSTMP: 'T' }] };
  const place = { tqLoc: 'EB10', customerNo: '1' };
  const read = await notebook.getCustomerNotebook(place);
  expect(read.data).toMatchObject({ NOTEBOOK_TEXT: 'One\nTwo', LAST_UPD_TMSTMP: 'T' });
  reply = { rows: [] };
  expect((await notebook.getCustomerNotebook(place)).data).toMatchObject({
    NOTEBOOK_TEXT: '',
    LAST_UPD_TMSTMP: null,
  });
  // Unlike an empty list, which gives an empty notebook, a reply without rows counts as a failure
  // even though it reports success.
  reply = { success: true };
  expect(await notebook.getCustomerNotebook(place)).toMatchObject({ success: false });
  await notebook.updateCustomerNotebook({
    ...place,
    customerNotebook_Action: 'Save',
    customerNotebook_Text: 'a\r\nb',
  });
  expect(server.sent.at(-1)!.fields.customerNotebook_Text).toBe('a\nb');
});
