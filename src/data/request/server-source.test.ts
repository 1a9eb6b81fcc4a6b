/*
 * Checks how serverSource joins stores and records to the request layer, with a fake server,
 * session and notices in place of the real ones. A load travels from the store through the source
 * and request to the fake server, and its reply comes back as rows. Tests steer this by replacing
 * the answer or changing the session between loads, so the order of these steps matters.
 */
import { beforeEach, expect, test } from 'vitest';
import { useDevice } from '../../device/device';
import { simulatedDevice } from '../../device/simulated/simulated-device';
import { record, text } from '../record';
import { Store } from '../store/store';
import { requestQueue } from './request-queue';
import { serverSource } from './server-source';
import { fakeServer, fakeSession, recordedNotices, type Sent } from './testing';

class Part extends record('part', { NAME: text() }) {}

let notices: ReturnType<typeof recordedNotices>;
let session: ReturnType<typeof fakeSession>;
let server: ReturnType<typeof fakeServer>;
let answer: (sent: Sent) => unknown;

beforeEach(() => {
  notices = recordedNotices();
  session = fakeSession();
  answer = () => ({ rows: [{ NAME: 'Belt' }], rows_count: 51 });
  // The arrow looks up the answer at each request, so a test can replace it midway; passing the
  // function itself would fix the first one.
  server = fakeServer((sent) => answer(sent));
});

const parts = { name: 'Part.List', required: ['LOC'], token: true };

test('a store asks for the page, order and filters that it shows', async () => {
  const store = new Store({
    model: Part,
    source: serverSource(parts),
    params: { LOC: 'TX13', TYPES: ['12', '13'] },
    loadDefer: 0,
    paging: true,
    remoteFilter: true,
    remoteSort: true,
    filters: [{ property: 'NAME', value: 'b', operator: 'like' }],
    sorters: [{ property: 'NAME', direction: 'DESC' }],
  });
  session.csrfToken = 'T';
  await store.load({ page: 2 });
  // Page 2 with 25 rows a page starts at 25. TYPES arrives as one JSON text because the source
  // turns filled lists into text before they are sent, where a service would send a field for each
  // value.
  expect(server.sent[0]!.fields).toEqual({
    LOC: 'TX13',
    TYPES: '["12","13"]',
    CSRF_AUTH_TOKEN: 'T',
    page: '2',
    start: '25',
    limit: '25',
    filter: '[{"property":"NAME","value":"b","operator":"like"}]',
    sort: '[{"property":"NAME","direction":"DESC"}]',
  });
  expect([store.rows[0]!.NAME, notices.isMasked]).toEqual(['Belt', false]);
});

test('a list may stand elsewhere in the reply', async () => {
  // Calls the source without a store, so that the paths to rows and count are tested alone.
  const loaded = (row: object, reply: unknown) => {
    answer = () => reply;
    const source = serverSource({ name: 'Any.List', ...row });
    const { signal } = new AbortController();
    return source.load({ params: {}, filters: [], sorters: [], signal, texts: {} });
  };
  const rows = [{ NAME: 'a' }, { NAME: 'b' }];
  const addresses = { rows: 'addresses', count: 'addresses.length' };
  // The count's path is walked name by name: addresses gives the list, and its length gives 2.
  expect(await loaded(addresses, { addresses: rows })).toMatchObject({ rows, count: 2 });
  expect(await loaded({ rows: '' }, rows)).toMatchObject({ rows });
  expect(await loaded({}, { success: true })).toMatchObject({ success: true, rows: [] });
});

test('a record may be the whole reply, and is never asked for by an id that was made up here', async () => {
  const one = { name: 'Part.Detail' };
  class Detail extends record('part detail', { NAME: text() }, { source: serverSource(one) }) {}
  const detail = new Detail();
  const known = new Detail({ id: 7 });
  // The new record gets a made-up id, which must stay out of the request: PART_NO is the sole
  // field sent. The record created with id 7 does send its id.
  expect([detail.id, await detail.load({ PART_NO: '5' })]).toEqual(['part detail-1', true]);
  answer = () => ({ NAME: 'Seal', CSRF_AUTH_TOKEN: 'T', MORE: 1 });
  await known.load();
  expect(server.sent.map(({ fields }) => fields)).toEqual([{ PART_NO: '5' }, { id: '7' }]);
  // The token is taken out of the record before it is stored, but MORE stays although the model
  // doesn't declare it.
  expect(known.getData({ persist: true })).toEqual({ id: 7, NAME: 'Seal', MORE: 1 });
  // Neither reply holds a record: one has an empty list, the other has no member besides success.
  // The load then fails and the earlier values remain.
  for (const nothing of [{ rows: [] }, { success: true }]) {
    answer = () => nothing;
    expect([await known.load(), known.NAME]).toEqual([false, 'Seal']);
  }
});

test('a failed load tells the person unless the store says otherwise, and keeps the token', async () => {
  answer = () => ({ CSRF_AUTH_TOKEN: 'other', errors: { reason: 'Closed' } });
  session.csrfToken = 'mine';
  const load = (texts: object) =>
    new Store({
      model: Part,
      source: serverSource(parts),
      params: { LOC: 'X' },
      loadDefer: 0,
      ...texts,
    }).load();
  await load({ errorMsg: 'No parts.', showServerError: true });
  await load({ errorMsg: '' });
  // From here no reply arrives at all. The first of these two loads keeps that silent through
  // showConnectionError, the second shows the timeout message.
  answer = () => new Error('no answer');
  await load({ showConnectionError: false });
  await load({});
  expect(notices.shown).toEqual([
    'Error: No parts.\nClosed',
    'Request Timeout: The request timed out. Please try again later.',
  ]);
  // The source marks its requests as serving anybody, and sendOnce takes no token from such
  // replies. The token in the failed reply therefore leaves the session's own in place.
  expect(session.csrfToken).toBe('mine');
});

test('a guest whose token is refused finds what they look for at the next try', async () => {
  session.person = null;
  const reason = 'For your security, we have timed-out your session.';
  // The first refusal makes sendOnce clear the guest's token. The next load finds none, fetches
  // one through checkStatus and is accepted with it.
  answer = ({ name, fields }) => {
    if (name.endsWith('checkStatus')) return { CSRF_AUTH_TOKEN: 'next' };
    return fields.CSRF_AUTH_TOKEN === 'next' ? { rows: [] } : { errors: { reason_code: -1, reason } };
  };
  const load = () => new Store({ model: Part, source: serverSource(parts), params: { LOC: 'X' } }).load();
  expect([(await load()).success, (await load()).success]).toEqual([false, true]);
});

test('a load that met an expired session ends with the rows that come after the new sign-in', async () => {
  answer = () => ({ errors: { reason_code: 90001 } });
  const store = new Store({ model: Part, source: serverSource(parts), params: { LOC: 'X' }, loadDefer: 0 });
  const loading = store.load();
  // The expiry must be noted before the session number changes: carry asks for a new sign-in only
  // while the number is still the one it sent with.
  await expect.poll(() => session.expiries).toHaveLength(1);
  session.number++;
  // The new answer has to be in place before the queue runs, or the repeated request would meet
  // the expired session again.
  answer = () => ({ rows: [{ NAME: 'Belt' }] });
  await requestQueue.process();
  expect(await loading).toMatchObject({ success: true });
  expect(store.rows).toHaveLength(1);
});

// The last column counts the messages after the first failure: none for a list that loaded by
// itself, one where somebody called load.
test.each([
  ['by itself', {}, 0],
  ['for somebody', { autoLoad: false }, 1],
])('a list that loads %s without a connection says so to them only', async (_how, settings, told) => {
  const device = simulatedDevice({ network: 'offline' });
  useDevice(device);
  session.isOnline = false;
  const given = { params: { LOC: 'TX13' }, loadDefer: 0, autoLoad: true, ...settings };
  const store = new Store({ model: Part, source: serverSource(parts), ...given });
  if (!given.autoLoad) await store.load();
  await expect.poll(() => store.hasFailed).toBe(true);
  expect(notices.shown).toHaveLength(told);

  // A load that is called for speaks up even on a list that loads by itself, so both cases gain
  // one message.
  store.setAutoLoad(true, true);
  await store.load({ page: 1 });
  expect(notices.shown).toHaveLength(told + 1);
  // The session must be online before the device reports it, since the reload this sets off is
  // refused while the session says otherwise.
  session.isOnline = true;
  device.hand.answer({ network: 'online' });
  await expect.poll(() => store.count).toBe(1);
  device.hand.answer({ network: 'offline' });
  device.hand.answer({ network: 'online' });
  // Gives a needless second reload time to show itself. The total stays at one request, as the
  // offline attempts never reached the server.
  await new Promise((done) => setTimeout(done, 20));
  expect(server.sent).toHaveLength(1);
  store.end();
});
