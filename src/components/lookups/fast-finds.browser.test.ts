/*
 * Drives the lookup fields in a real browser: a test mounts one, types, clicks or presses keys as
 * a person would, and compares the field's value, its text and the requests sent. Before each test
 * comes a fresh fake server, which answers from the shared table of replies by the name of the
 * request, and a signed-in user ANN whose own location is TX1. That table outlives a test, so an
 * entry that later tests read has to be put back. Searches are asynchronous: what depends on an
 * answer is polled, while `settle()` comes before checks of what needs no server.
 */
import { afterEach, beforeEach, expect, onTestFinished, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { Corporate, Local } from '../../data/common/customer-summary';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { session } from '../../data/session/current';
import { settle } from '../../foundation/reactive';
import { mount } from '../../foundation/testing/mount';
import {
  CountyGeocode,
  Customer,
  Employee,
  type FastFind,
  Location,
  Manufacturers,
  ValidCodes,
  ValidCodesTree,
} from './fast-finds';

/**
 * Keyed by the name of the request and read anew whenever one arrives, so a test can change the
 * answer between two requests of the same field. A name that isn't here is answered with an empty
 * object.
 */
const replies: Record<string, object> = {
  'TorvekMobileCustomer.Search': {
    rows: [{ CUSTOMER_NAME: 'LARKFIELD PAPER', TQ_LOC: 'TX1', CUSTOMER_NO: '4471820' }],
  },
  'TorvekMobileCustomer.CorporateCustomerSearch': {
    rows: [{ CUSTOMER_NAME: 'LARKFIELD GROUP', TQ_LOC: 'US00', NATL_ACCT_NO: '77' }],
  },
  'Manufacturer.List': {
    manufacturers: [
      { mfrCtlNo: '0', name: 'All' },
      { mfrCtlNo: '12', name: 'HALVORN' },
    ],
  },
  'ValidCodesList.ProductGroups': [
    { id: 'C1', text: 'BEARINGS', children: [{ id: '110', text: 'BALL BEARINGS', leaf: true }] },
    { id: 'C2', text: 'SEALS', children: [{ id: '210', text: 'SHAFT SEALS', leaf: true }] },
  ],
  'lists.geoCodesByCityState': {
    taidArray: [
      { COUNTY: 'FULTON', GEOCODE: '44', CITY: 'RIDGEPORT', STATE: 'GA', CONFIDENCE: '1200', TAID: 'A1' },
    ],
  },
};
/**
 * One node of the user's location tree, with the same id in its three naming fields. It grants
 * access to itself unless the caller spreads other values over it, as is done for US00 below.
 */
const place = (id: string, items: object[] = []) => ({
  id,
  tq_loc: id,
  SHORT_NAME: id,
  PERCEIVED_USER_ROLE: 'BRCH',
  hasRollupAccess: true,
  items,
});
let server: ReturnType<typeof fakeServer>;

beforeEach(() => {
  server = fakeServer(({ name }) => replies[name] ?? {});
  fakeSession();
  // TX2 stands before TX1 in the tree, so a field that took the first branch instead of the
  // person's own one would fail the tests that expect TX1. US00 is there as their parent, without
  // access to it.
  session.setUserFacade({
    sessionId: 'S',
    user: {
      accessControl: { USERID: 'ANN' },
      attribute: { ROZODAVA_VEZUZU: { PERCEIVED_ROLE: 'BRCH', BRANCH_CODE: 'TX1' } },
      rolluptree: [{ ...place('US00', [place('TX2'), place('TX1')]), hasRollupAccess: false }],
    },
  });
});
afterEach(() => session.setUserFacade(null));

const box = () => page.getByRole('combobox').first();
/**
 * Reads the rows of the store and not the page. They follow the filter and the open branches, so
 * the tests can compare them without looking for options.
 */
const shown = (field: FastFind) => field.getStore()!.rows.map((each) => each.get('DISPLAY') as string);

test('colleagues of the same name are told apart before one is invited', async () => {
  const sam = { EMP_DISPLAY_NAME: 'SAM HALL', EMP_EMAIL: 'SAM.HALL@TORVEK.EXAMPLE' };
  // The two rows share name and e-mail; the id and the location differ. That makes the location in
  // the option's second line the one thing by which a person can choose.
  replies['FastFind.Employees'] = {
    rows: [
      { ...sam, EMPLOYEE_ID: '1', EMP_TQ_LOC: 'TX1' },
      { ...sam, EMPLOYEE_ID: '2', EMP_TQ_LOC: 'GA07' },
    ],
  };
  // Zero replaces the 500 milliseconds that a remote search waits by default after the last key.
  const field = mount(Employee, { queryDelay: 0 });
  await userEvent.fill(box(), 'sam');
  await userEvent.click(page.getByRole('option', { name: 'GA07 - sam.hall@torvek.example' }));
  expect([field.getValue(), field.control.value]).toEqual(['2', 'Sam Hall']);

  // Whoever is faster than the list hasn't seen that there are two.
  field.setValue(null);
  await userEvent.fill(box(), 'sam hall');
  // Both events are dispatched in one go, without an await between them, so no answer can arrive
  // after the first Enter and before the second. The typed text equals both names apart from case,
  // yet neither Enter may choose one of them.
  for (let times = 0; times < 2; times++)
    box()
      .element()
      .dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }));
  const first = page.getByRole('option', { name: 'TX1 - sam.hall@torvek.example' });
  await expect.element(first).toHaveAttribute('aria-selected', 'true');
  // The list has to stay open with nothing chosen. One step down from the highlighted TX1 then
  // reaches GA07, whose id is 2.
  expect([field.getValue(), field.getExpanded()]).toEqual([null, true]);
  await userEvent.keyboard('{ArrowDown}{Enter}');
  expect(field.getValue()).toBe('2');
});

test('whoever presses Enter before the customers come sees which accounts a company has', async () => {
  const account = { CUSTOMER_NAME: 'LARKFIELD PAPER', TQ_LOC: 'TX1' };
  const rows = ['4471820', '4471821'].map((CUSTOMER_NO) => ({ ...account, CUSTOMER_NO }));
  let come = () => {};
  const coming = new Promise<void>((resolve) => (come = resolve));
  // This server holds its answer back until `come()` is called, which makes sure that Enter falls
  // before the customers arrive. It takes the place of the one from `beforeEach`, so the requests
  // are read from its own `sent`.
  const { sent } = fakeServer(async () => (await coming, { rows }));
  const field = mount(Customer);
  await userEvent.fill(box(), 'lark');
  await userEvent.keyboard('{Enter}');
  come();
  // The option's name is the location TX1 followed directly by the number 4471820.
  const first = page.getByRole('option', { name: 'TX14471820' });
  await expect.element(first).toHaveAttribute('aria-selected', 'true');
  // The early Enter opens the choice but takes nobody, because two accounts bear the same name.
  expect(field.getValue()).toBe(null);
  await userEvent.keyboard('{ArrowDown}{Enter}');
  expect(field.getValue()).toBe('4471821');
  // Whoever has them in view goes on at once.
  await userEvent.fill(box(), 'larkf');
  // The request has to be seen first. Before it goes out `isLoading` may be false as well, and
  // Enter would then meet the rows of the former search.
  await expect.poll(() => sent.at(-1)!.fields.query).toBe('larkf');
  await expect.poll(() => field.getStore()!.isLoading).toBe(false);
  await userEvent.keyboard('{Enter}');
  expect(field.getValue()).toBe('4471820');
});

test('customers are local or corporate, each searched with its own parameters', async () => {
  const field = mount(Customer, { tqLoc: 'TX2', queryDelay: 0 });
  await userEvent.fill(box(), 'lark');
  await userEvent.click(page.getByRole('option'));
  expect([field.getValue(), field.control.value]).toEqual(['4471820', 'Larkfield Paper - TX14471820']);
  // The location given to the field goes out as `tqLoc`, while `CLIENT_LOC` stays the person's
  // own, TX1.
  expect(server.sent[0]!.fields).toMatchObject({ query: 'lark', tqLoc: 'TX2', CLIENT_LOC: 'TX1' });

  field.expand();
  // Another type of customer empties the field, since a local number means nothing among corporate
  // ones. The old rows must not be offered either, hence the hidden list below.
  field.getSelType()!.setValue('corp');
  settle();
  expect([field.getValue(), field.control.value, field.control.placeholder]).toEqual([
    null,
    '',
    'Corporate Name',
  ]);
  // Nobody has searched for one yet.
  expect(field.getList()!.getHidden()).toBe(true);
  await userEvent.fill(box(), 'lark');
  await userEvent.click(page.getByRole('option'));
  expect(field.getValue()).toBe('77');
  // The corporate search has its own names: the text travels as `STARTS_WITH`, and `tqLoc` is the
  // person's TX1 although the field was given TX2.
  expect(server.sent[1]!.fields).toMatchObject({ STARTS_WITH: 'lark', tqLoc: 'TX1', pcvdRole: 'BRCH' });
});

test('customers stand above the keyboard also on a phone that lies on its side', async () => {
  const field = mount(Customer, { queryDelay: 0 });
  await page.viewport(700, 180);
  // Registered before the first expectation, so the usual size comes back even when the test
  // fails.
  onTestFinished(() => page.viewport(400, 800));
  await userEvent.fill(box(), 'lark');
  // A ratio of 1 asks for the whole option to be in view, not just its edge. The list's lower end
  // is then measured against the height of 180.
  await expect.element(page.getByRole('option')).toBeInViewport({ ratio: 1 });
  expect(field.getList()!.el.getBoundingClientRect().bottom).toBeLessThanOrEqual(180);
});

test('customers of a chosen location are found also by whoever has none of their own', async () => {
  session.user.currentRollup = null;
  mount(Customer, { tqLoc: 'TX2', queryDelay: 0 });
  await userEvent.fill(box(), 'lark');
  await expect.element(page.getByRole('option')).toBeVisible();
});

test('a branch’s staff find their customers also for what was planned above it', async () => {
  mount(Customer, { tqLoc: 'US00', queryDelay: 0 });
  await userEvent.fill(box(), 'lark');
  // The field stands at US00, to which the person has no access, so the search goes out for the
  // branch TX1 and with its role.
  await expect.poll(() => server.sent[0]?.fields).toMatchObject({ tqLoc: 'TX1', SEARCH_ROLE: 'BRCH' });
});

test('a further search takes nobody else for the chosen customer who has the same number elsewhere', async () => {
  const search = replies['TorvekMobileCustomer.Search'] as { rows: object[] };
  const twins = ['TX1', 'TX2'].map((TQ_LOC) => ({ ...search.rows[0], TQ_LOC }));
  server = fakeServer(() => ({ rows: twins }));
  const field = mount(Customer, { queryDelay: 0 });
  await userEvent.fill(box(), 'lark');
  await userEvent.click(page.getByText('TX24471820'));
  await userEvent.fill(box(), 'larkfield');
  // Waits for the second request and for the end of its loading; before that the rows of the first
  // search would still be there and the check would prove nothing.
  await expect.poll(() => [server.sent.length, field.getStore()!.isLoading]).toEqual([2, false]);
  // The value can't tell the twins apart, as both have the number 4471820. The location of the
  // selected record can.
  expect((field.getSelection() as Local).TQ_LOC).toBe('TX2');
});

test('whoever looks for another customer and leaves that keeps the one with whom the field began', async () => {
  const selection = new Local({ CUSTOMER_NAME: 'RIDGEPORT MILL', TQ_LOC: 'TX1', CUSTOMER_NO: '88' });
  const field = mount(Customer, { queryDelay: 0, selection });
  await userEvent.fill(box(), 'lark');
  await expect.element(page.getByRole('option')).toBeVisible();
  // Leaving without a choice drops the typed text and brings back the record that the field was
  // mounted with, though the list now holds another customer.
  await userEvent.keyboard('{Tab}');
  await expect.poll(() => field.control.value).toBe('Ridgeport Mill - TX188');
  expect(field.getValue()).toBe('88');
});

test('a customer that is known already is named without a search', () => {
  const initCustomer = { CUSTOMER_NAME: 'Ridgeport Mill', TQ_LOC: 'TX1', CUSTOMER_NO: '88' };
  const field = mount(Customer, { selType: null, initCustomer, value: '88' });
  settle();
  expect([field.control.value, server.sent.length]).toEqual(['Ridgeport Mill - TX188', 0]);
  // Somebody chooses another one, and then goes to a location with other customers.
  field.setSelection(new Local({ CUSTOMER_NAME: 'LARKFIELD GROUP', TQ_LOC: 'TX1', CUSTOMER_NO: '99' }));
  field.getStore()!.loadData([]);
  // The known customer now carries the number 99 but still the name Ridgeport Mill. The text has
  // to come from the record that was chosen, even though the store has been emptied.
  field.setInitCustomer({ ...initCustomer, CUSTOMER_NO: '99' });
  settle();
  expect(field.control.value).toBe('Larkfield Group - TX199');
});

test('a customer that was chosen before stands beside the type of its search', () => {
  // Without a value field the value is the record itself, and its class, `Corporate` or `Local`,
  // decides which type is shown beside it.
  const field = mount(Customer, { valueField: null });
  // Asks for the type field on each call, because switching the choice off and on may leave
  // another one in its place.
  const type = () => [field.getSelType()!.control.value, field.control.value];
  expect(field.getSelType()!.el.isConnected).toBe(true);
  field.setValue(new Corporate({ CUSTOMER_NAME: 'LARKFIELD GROUP', TQ_LOC: 'US00', NATL_ACCT_NO: '77' }));
  settle();
  expect(type()).toEqual(['Corp.', 'Larkfield Group - US0077']);
  field.setValue(new Local({ CUSTOMER_NAME: 'RIDGEPORT MILL', TQ_LOC: 'TX1', CUSTOMER_NO: '88' }));
  settle();
  expect(type()).toEqual(['Local', 'Ridgeport Mill - TX188']);
  field.expand();
  settle();
  // Nobody has searched for another one yet.
  expect(field.getList()!.getHidden()).toBe(true);
  // Where the person has fewer rights there is no choice, until they are back.
  for (const isOffered of [false, true]) field.setSelType(isOffered);
  settle();
  expect(type()[0]).toBe('Local');
  expect(field.getSelType()!.el.isConnected).toBe(true);
});

test('a location begins with the current one', () => {
  // With no value given, `ready` sets `true`, which `applyValue` turns into the id of the person's
  // own place, TX1. A given TX2 is left alone.
  const field = mount(Location);
  settle();
  expect([field.getValue(), field.control.value]).toEqual(['TX1', 'TX1 - Tx1']);
  expect(mount(Location, { value: 'TX2' }).getValue()).toBe('TX2');
});

test('the county comes with a complete address', async () => {
  const field = mount(CountyGeocode, {
    autoSelect: true,
    required: true,
    addr: '7 Quarry Lane',
    city: 'Ridgeport',
    state: 'GA',
  });
  // The address still lacks its zip code. The pause is there to show that nothing is sent, which
  // can't be polled for.
  await new Promise((later) => setTimeout(later, 300));
  expect(server.sent).toEqual([]);
  // After a failure it is looked up again.
  const counties = replies['lists.geoCodesByCityState']!;
  replies['lists.geoCodesByCityState'] = { success: false };
  field.setZip('30318');
  settle();
  expect(field.validate().errors).toEqual([expect.stringContaining('still being looked up')]);
  await expect.poll(() => field.getStore()!.hasFailed).toBe(true);
  // The good answer has to be back before `validate()` runs, because after a failure it is
  // `validate()` itself that starts the second request.
  replies['lists.geoCodesByCityState'] = counties;
  expect(field.validate().valid).toBe(false);
  await expect.poll(() => field.getValue()).toBe('44');
  field.expand();
  await expect.element(page.getByRole('option')).toHaveTextContent('Fulton (1,200) Ridgeport, Ga A1');
  // Whoever saves at once would keep the county of the address before.
  field.setCity('Larkfield');
  // The field still holds 44, but that was found for Ridgeport. The place now reads GA, Larkfield,
  // 30318, which differs from the remembered one, so validation refuses.
  settle();
  expect(field.validate().valid).toBe(false);
  // A filter refreshes the list while the answer is still awaited. Were that refresh taken for the
  // answer, the old counties would pass as those of the new city.
  field.getStore()!.filter({ id: 'COUNTY', property: 'COUNTY', value: 'Ful' });
  expect(field.validate().errors).toEqual([expect.stringContaining('still being looked up')]);
  field.getStore()!.removeFilter('COUNTY');
  await expect.poll(() => field.validate().valid).toBe(true);
  replies['lists.geoCodesByCityState'] = { success: false };
  field.setZip('30319');
  await expect.poll(() => field.getStore()!.hasFailed).toBe(true);
  replies['lists.geoCodesByCityState'] = counties;
  expect(field.validate().valid).toBe(false);
  await expect.poll(() => field.validate().valid).toBe(true);
  // Nobody waits for a service that is down.
  replies['lists.geoCodesByCityState'] = { success: false };
  field.setZip('30320');
  // Polling calls `validate()` again and again. The first call after the failure asks once more
  // and refuses; when that fails too, the place has been tried twice, and the field, which still
  // has its 44, counts as valid.
  await expect.poll(() => field.validate().valid).toBe(false);
  await expect.poll(() => field.validate().valid).toBe(true);
  expect(field.getValue()).toBe('44');
  // A slip in the zip code leaves nothing to choose.
  replies['lists.geoCodesByCityState'] = { taidArray: [] };
  // Here the server does answer, but with no counties. The remembered place equals the present one
  // and the list is empty, so the message blames the address instead of asking for patience.
  field.setZip('99999');
  await expect
    .poll(() => field.validate().errors)
    .toEqual(['No county was found for this address. Please check its city, state and zip code.']);
  replies['lists.geoCodesByCityState'] = counties;
});

// Two rows are called FULTON, and the first, 44, is expected. "cob" begins COBB and gives 46,
// while "fultn" fits none of the names and still ends with the first row.
test.each([
  ['fulton', 'before it comes', '44'],
  ['fulton', 'as it comes', '44'],
  ['cob', 'as it comes', '46'],
  ['fultn', 'as it comes', '44'],
])('whoever types the county by themselves has one, too: “%s”, left %s', async (typed, left, found) => {
  const name = 'lists.geoCodesByCityState';
  const counties = replies[name]!;
  onTestFinished(() => void (replies[name] = counties));
  const place = { CITY: 'RIDGEPORT', STATE: 'GA' };
  const rows = [
    { ...place, COUNTY: 'FULTON', GEOCODE: '44', TAID: 'A1' },
    { ...place, COUNTY: 'FULTON', GEOCODE: '45', TAID: 'A2' },
    { ...place, COUNTY: 'COBB', GEOCODE: '46', TAID: 'A3' },
  ];
  replies[name] = { taidArray: rows };
  const address = { addr: '7 Quarry Lane', city: 'Ridgeport', state: 'GA' };
  const field = mount(CountyGeocode, { ...address, autoSelect: true, required: true });
  await userEvent.fill(box(), typed);
  field.setZip('30318');
  // In the first case this passes at once, so Tab is pressed without waiting for the counties. In
  // the others the list has loaded before the field is left.
  await expect.poll(() => left === 'before it comes' || field.getStore()!.hasLoaded).toBe(true);
  await userEvent.keyboard('{Tab}');
  await expect.poll(() => field.getValue()).toBe(found);
});

test('"All Manufacturers" stands in the lists that want it, once', async () => {
  const withAll = mount(Manufacturers, { includeAll: true });
  const other = mount(Manufacturers);
  // The server's own row 0, "All", is shown under the longer name where it is wanted and left out
  // elsewhere, so it never stands beside a second one.
  await expect.poll(() => shown(withAll)).toEqual(['All Manufacturers', '12 - HALVORN']);
  expect(shown(other)).toEqual(['12 - HALVORN']);
  withAll.setIncludeAll(false);
  expect(shown(withAll)).toEqual(['12 - HALVORN']);
});

test('a manufacturer is not taken for withdrawn before the list has come', async () => {
  const makers = replies['Manufacturer.List']!;
  replies['Manufacturer.List'] = new Error('no answer');
  const fields = ['0', '12', '13'].map((value) =>
    mount(Manufacturers, { includeAll: true, required: true, value }),
  );
  const valid = () => fields.map((field) => field.validate().valid);
  await expect.poll(() => fields[1]!.getStore()!.hasFailed).toBe(true);
  // While no list has come, 13 can't be told from a code that exists, so it counts as valid like
  // the others. The value 0 even has its name without the server.
  expect(valid()).toEqual([true, true, true]);
  expect(fields[0]!.control.value).toBe('All Manufacturers');
  replies['Manufacturer.List'] = makers;
  fields[1]!.expand();
  // Once the list is here, 13 is missing from it and fails, whereas 0 and 12 stay valid.
  await expect.poll(valid).toEqual([true, true, false]);
});

test.each([
  [
    'manufacturer',
    (value: string) => mount(Manufacturers, { required: true, value }),
    'Manufacturer.List',
    ['12', '14'],
    { manufacturers: [{ mfrCtlNo: '14', name: 'OSTRIN' }] },
    '14 - OSTRIN',
  ],
  [
    'product group',
    (value: string) =>
      mount(ValidCodesTree, { required: true, store: 'valid_codes_product_group_codes', value }),
    'ValidCodesList.ProductGroups',
    ['110', '310'],
    [{ id: 'C3', text: 'BELTS', children: [{ id: '310', text: 'V-BELTS', leaf: true }] }],
    'V-Belts',
  ],
] as const)(
  'a %s that is newer than the list here counts, and is named',
  async (_kind, make, name, codes, newer, text) => {
    const before = replies[name]!;
    onTestFinished(() => void (replies[name] = before));
    // The first code is in the usual reply, the second in the newer one alone. A field with the
    // second therefore meets a list that lacks it.
    const [known, added] = codes;
    const first = make(known);
    await expect.poll(() => first.getSelection()).not.toBeNull();
    await new Promise((later) => setTimeout(later, 5));
    // Nobody can tell whether it was withdrawn.
    replies[name] = new Error('no answer');
    const unanswered = make(added);
    // One request came from the first field. The second shows that an unknown code makes the field
    // ask again before it is judged.
    await expect.poll(() => server.sent.filter((each) => each.name === name).length).toBe(2);
    expect(unanswered.validate().valid).toBe(true);
    replies[name] = newer;
    const field = make(added);
    await expect.poll(() => field.control.value).toBe(text);
    expect(field.validate().valid).toBe(true);
  },
);

test('codes that did not come are asked for again when somebody opens the field', async () => {
  const groups = replies['ValidCodesList.ProductGroups']!;
  replies['ValidCodesList.ProductGroups'] = new Error('no answer');
  const tree = mount(ValidCodesTree, { store: 'valid_codes_product_group_codes' });
  await expect.poll(() => tree.getStore()!.hasFailed).toBe(true);
  replies['ValidCodesList.ProductGroups'] = groups;
  tree.expand();
  await expect.poll(() => shown(tree)).toEqual(['All Product Groups', 'Bearings', 'Seals']);
  tree.end();
  // Empties the record of requests in place, so that the next check sees those of the state field
  // alone.
  server.sent.length = 0;

  replies['Lists.AuStates'] = new Error('no answer');
  const field = mount(ValidCodes, { store: 'valid_codes_au_state_codes', value: 'NT' });
  await expect.poll(() => server.names()).toEqual(['Lists.AuStates']);
  await expect.poll(() => field.getStore()!.isLoading).toBe(false);
  // What has a state doesn't look as if it had none.
  await expect.element(box()).toHaveValue('NT');
  replies['Lists.AuStates'] = { list: [{ code: 'WA', name: 'Westland' }] };
  await userEvent.click(page.getByRole('button', { name: 'Open the list' }));
  await userEvent.click(page.getByRole('option', { name: 'Westland' }));
  expect(field.getValue()).toBe('WA');
  // Nor does it look like the one before.
  field.setValue('NT');
  await expect.element(box()).toHaveValue('NT');
});

test('a tree opens one branch at a time and is searched at any depth', async () => {
  const field = mount(ValidCodesTree, { store: 'valid_codes_product_group_codes', value: '210' });
  await expect.element(box()).toHaveValue('Shaft Seals');
  field.expand();
  // The branch of the value 210 is open from the start. Opening Bearings next closes Seals, as the
  // following rows show.
  expect(shown(field)).toEqual(['All Product Groups', 'Bearings', 'Seals', 'Shaft Seals']);
  await userEvent.click(page.getByRole('button', { name: 'Open Bearings' }));
  expect(shown(field)).toEqual(['All Product Groups', 'Bearings', 'Ball Bearings', 'Seals']);
  await userEvent.keyboard('{ArrowDown}{ArrowDown}{ArrowLeft}');
  expect(shown(field)).toEqual(['All Product Groups', 'Bearings', 'Seals']);
  // From Bearings the keys go down to Seals, open it, go down to Shaft Seals and take it.
  await userEvent.keyboard('{ArrowDown}{ArrowRight}{ArrowDown}{Enter}');
  expect(field.getValue()).toBe('210');
  await expect.element(box()).toHaveFocus();
  await userEvent.fill(box(), 'ball');
  // Bearings is listed because a match lies beneath it, though the branch was closed before. Enter
  // then takes the leaf 110, and neither the branch nor the row for all groups above it.
  await expect.poll(() => shown(field)).toEqual(['All Product Groups', 'Bearings', 'Ball Bearings']);
  await userEvent.keyboard('{Enter}');
  await expect.poll(() => field.getValue()).toBe('110');
});
