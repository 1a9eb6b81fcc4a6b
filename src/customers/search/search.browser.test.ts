/*
 * Runs the customer search lists and the bookmark list in a browser against a fake server, and
 * checks which requests go out and what people then see. The tests share the server, the rows it
 * finds and the answer it gives to actions. A test changes rows or answer midway to play a change
 * at the server, then checks that the list catches up. The requests recorded in server.sent show
 * which search was used, for which text and for which location.
 */
import { beforeEach, expect, onTestFinished, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { fakeServer, fakeSession, recordedNotices } from '../../data/request/testing';
import { session, user } from '../../data/session/current';
import { mount } from '../../foundation/testing/mount';
import { sendNew } from '../../components/send-new';
import { leadsManagement } from '../../leads/operations';
import { BookmarkList } from './bookmark-list';
import { CustomerSearchList, CustomerSearchResults } from './search-list';

/**
 * The name is in capitals as the server sends it, while the tests look for "Larkfield Paper", the
 * form in which the lists show it.
 */
const mill = { TQ_LOC: 'TX1', CUSTOMER_NO: '100', CUSTOMER_NAME: 'LARKFIELD PAPER', IS_BOOKMARKED: 'Y' };
let server: ReturnType<typeof fakeServer>;
/**
 * Unlike rows, this isn't set anew before a test, so a test that sends an action and relies on the
 * reply assigns it first.
 */
let answer: object;
let rows: object[];

beforeEach(() => {
  fakeSession();
  rows = [mill];
  // The callback reads rows and answer at each request, not once here, so assigning either in a
  // test changes the next reply. A request with an action gets the answer, others get the rows and
  // their count.
  server = fakeServer(({ fields }) => (fields.action ? answer : { rows, rows_count: rows.length }));
});

/**
 * Gives the part of the operation's name after its first dot and the text looked for, which is in
 * query or, where that is absent, in STARTS_WITH.
 */
const searches = () =>
  server.sent.map(({ name, fields }) => [name.split('.')[1], fields.query ?? fields.STARTS_WITH]);

test('what is typed is searched for once it is long enough and nobody types, as the kind of account wants', async () => {
  const list = mount(CustomerSearchList, { height: 500 });
  const input = page.getByRole('textbox', { name: 'Search Customers' });
  // At once, as a busy machine could pause between two letters for too long.
  const field = input.element() as HTMLInputElement;
  // The four events are sent in one go, so no timer can fire between them. Only "lark" may be
  // searched for, which shows that each letter replaces the search that was waiting.
  for (const typed of ['l', 'la', 'lar', 'lark']) {
    field.value = typed;
    field.dispatchEvent(new Event('input', { bubbles: true }));
  }
  await expect.element(page.getByText('Larkfield Paper')).toBeVisible();
  expect(searches()).toEqual([['Search', 'lark']]);
  // The text stays as it is: the change of type alone has to search for "lark" again, by the other
  // operation.
  list.setCustomerType('NATIONAL');
  // The second search has to be out before the text changes, or "lark" might never be asked for by
  // the new operation and the list expected below would lack it.
  await expect.poll(() => searches().length).toBe(2);
  // One letter is too short and leaves no search behind, while two are enough for this type. The
  // first search, made before the change of type, is cut off by slice(1).
  await userEvent.fill(input, 'l');
  await userEvent.fill(input, 'la');
  await expect
    .poll(() => searches().slice(1))
    .toEqual([
      ['CorporateCustomerSearch', 'lark'],
      ['CorporateCustomerSearch', 'la'],
    ]);
});

test('whoever has looked for a lead in vain finds it once it is a customer', async () => {
  rows = [];
  mount(CustomerSearchList, { height: 500, query: 'lark' });
  await expect.element(page.getByText('No data available')).toBeVisible();
  // The customer has to be there before the conversion is sent, as the list loads again because of
  // it. Nothing here tells the list to reload.
  rows = [mill];
  await sendNew('customer', {}, (options) => leadsManagement.convertLead({ LEAD_ID: '1' }, options));
  await expect.element(page.getByText('Larkfield Paper')).toBeVisible();
});

/** Acts for a first location, and can change to the others. */
function actFor(roles: Record<string, string>) {
  // Object.entries keeps the order in which names such as TX1 are written, so the first one
  // written is the location acted for.
  const places = Object.entries(roles);
  const rolluptree = places.map(([id, role]) => ({ id, PERCEIVED_USER_ROLE: role, hasRollupAccess: true }));
  session.setUserFacade({ sessionId: 'S', user: { accessControl: {}, rolluptree } });
  // The session is shared by the tests, so the user is taken away again even when the test fails.
  onTestFinished(() => void session.setUserFacade(null));
  // Needs at least one role: with an empty record there is no first place and this line throws.
  user.currentRollup = user.fetchRollupNode(places[0]![0]);
}

test('whoever has looked in vain at one branch finds the customer once they act for another', async () => {
  actFor({ TX1: 'BRCH', TX2: 'BRCH' });
  rows = [];
  mount(CustomerSearchList, { height: 500, query: 'lark' });
  await expect.element(page.getByText('No data available')).toBeVisible();
  rows = [mill];
  // The change of location is all that happens to the list. It has to search again for the same
  // text by itself.
  user.currentRollup = user.fetchRollupNode('TX2');
  await expect.element(page.getByText('Larkfield Paper')).toBeVisible();
});

test('the customers of a region are all still found after an order at one of its branches, until people choose another', async () => {
  actFor({ RG1: 'REG', TX1: 'BRCH', TX2: 'BRCH' });
  const list = mount(CustomerSearchResults, { height: 500, query: 'lark' });
  await expect.element(page.getByText('Larkfield Paper')).toBeVisible();
  // Set before the branch is chosen, so that the change to TX1 counts as led from the region. That
  // change causes no load of its own: the explicit reload below is the second request, and it
  // names both RG1 and TX1.
  user.set({ ledFrom: 'RG1' });
  user.currentRollup = user.fetchRollupNode('TX1');
  await list.getStore()!.reload();
  const places = () => server.sent.map(({ fields }) => [fields.tqLoc, fields.CLIENT_LOC]);
  expect(places()).toEqual([
    [undefined, undefined],
    ['RG1', 'TX1'],
  ]);
  // With ledFrom emptied, choosing TX2 is a change made by the person. The list then loads without
  // being told, and names neither location.
  user.set({ ledFrom: '' });
  user.currentRollup = user.fetchRollupNode('TX2');
  await expect.poll(() => places().slice(2)).toEqual([[undefined, undefined]]);
});

test('a bookmark that the server keeps stays in the list, and one that is gone leaves it', async () => {
  const notices = recordedNotices();
  mount(BookmarkList, { height: 500 });
  const customer = page.getByText('Larkfield Paper');
  await expect.element(customer).toBeVisible();
  // Works the button by keyboard, and looks it up anew on each call, as the list may have been
  // drawn again since.
  const remove = async () => {
    (page.getByRole('button', { name: 'Remove Bookmark' }).element() as HTMLElement).focus();
    await userEvent.keyboard('{Enter}');
  };
  answer = { success: false };
  await remove();
  await expect.poll(() => notices.shown).toEqual(['Error: There was a problem updating the bookmark.']);
  await expect.element(customer).toBeVisible();
  // The rows are emptied along with the new answer, so that a list which loads again after the
  // removal doesn't get the customer back.
  answer = { success: true };
  rows = [];
  await remove();
  await expect.element(customer).not.toBeVisible();
  // Loads of the list carry no action and are left out. The last one left is the second removal,
  // whose fields come from CUSTOMER_NO and TQ_LOC of the row.
  const removals = server.sent.filter(({ fields }) => fields.action);
  expect(removals.at(-1)!.fields).toEqual({ customerNo: '100', tqLoc: 'TX1', action: 'remove' });
});
