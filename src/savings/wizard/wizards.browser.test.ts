/*
 * Runs the create wizard in a browser against a fake server and checks what the item holds after
 * each choice, failure or late reply. Each test installs its server and session before it mounts
 * the wizard, then drives the fields or `nextStep` and polls until replies have reached the item.
 * Between them the tests cover what a change of customer or code clears, what holds a step back
 * until its data is there, and how corporate accounts are found and kept.
 */
import { expect, onTestFinished, test } from 'vitest';
import { fakeServer, fakeSession, recordedNotices } from '../../data/request/testing';
import { session, user } from '../../data/session/current';
import { settle } from '../../foundation/reactive';
import { mount } from '../../foundation/testing/mount';
import { Item } from '../records/item';
import { CreateWizard } from './wizards';

const priced = (...names: string[]) => ({
  rows: names.map((COLUMN_NAME) => ({ COLUMN_NAME, DISPLAY_NAME: COLUMN_NAME, DATA_TYPE: 'DECIMAL' })),
});
/**
 * QTY stands in both templates on purpose: it shows whether a figure leaks from one code to
 * another that has a field of the same name.
 */
const templates: Record<string, object> = { '06': priced('OLD_PRICE', 'QTY'), '07': priced('QTY', 'HOURS') };
/**
 * A service date of 2019-03-05 lies within the first agreement, but before the second one starts
 * on 2019-06-01. Moving from customer 1 to customer 2 must therefore clear it.
 */
const agreements: Record<string, object> = {
  '1': { commitStartDate: '2019-01-01', commitEndDate: '2019-12-31' },
  '2': { commitStartDate: '2019-06-01' },
};

const mill = { CUSTOMER_NO: '1', TQ_LOC: 'TX13', CUSTOMER_NAME: 'Mill' };
const yard = { CUSTOMER_NO: '2', TQ_LOC: 'TX13', CUSTOMER_NAME: 'Yard' };
const atlas = { NATL_ACCT_NO: '77', PA_TQ_LOC: 'GA10', TQ_LOC: 'GA10', CUSTOMER_NAME: 'Atlas' };
const contact = { CUST_NAME: 'Kim', CUST_EMAIL_ADDRESS: 'kim@mill.example', CUST_TITLE: 'Buyer' };
const nobody = { CUST_NAME: '', CUST_EMAIL_ADDRESS: '', CUST_TITLE: '' };

test('another customer or code is asked for what belonged to the one before', async () => {
  fakeServer(({ name, fields }) => {
    if (name.endsWith('VASTemplateFields')) return templates[fields.VAS_CTL_NO!];
    if (name.endsWith('Codes')) return { rows: [{ VAS_CODE: '06' }, { VAS_CODE: '07' }] };
    if (!name.endsWith('CustomerDetail')) return { rows: [] };
    return { success: true, AGREEMENT_INFO: agreements[fields.CUSTOMER_NO!] };
  });
  fakeSession();
  recordedNotices();
  const item = new Item();
  const step = mount(CreateWizard, { item }).getCreateItem()!;
  const customer = step.getSelCustomer()!;
  // Wraps the plain object in the model of the field's own store, as a row picked from the list
  // would be. Every call makes a new record, so choosing the same customer twice passes two
  // different objects with equal values.
  const choose = (found: object) => {
    customer.setSelection(new (customer.getStore()!.model)(found));
    settle();
  };
  const chooseCode = (VAS_CODE: string) => {
    step.getSelCode()!.setValue(VAS_CODE);
    settle();
  };
  const asked = () => item.TEMPLATE.map(({ COLUMN_NAME }) => COLUMN_NAME);

  await expect.poll(() => step.getSelCode()!.list?.count).toBe(2);
  choose(mill);
  chooseCode('06');
  await expect.poll(() => [asked(), !!item.COMMIT_END_DATE]).toEqual([['OLD_PRICE', 'QTY'], true]);
  item.setAny({ ...contact, DATE_OF_SERVICE: '2019-03-05', OLD_PRICE: '12.50', QTY: '3' });
  // A copy with the same numbers is the same customer: contact, date and figures must all survive.
  // The month is expected as 2 because `getMonth` counts from zero, so March is 2.
  choose({ ...mill });
  await expect.poll(() => !!item.COMMIT_END_DATE).toBe(true);
  expect(item).toMatchObject(contact);
  expect([item.DATE_OF_SERVICE?.getMonth(), item.get('OLD_PRICE'), item.get('QTY')]).toEqual([
    2,
    '12.50',
    '3',
  ]);

  choose(yard);
  await expect.poll(() => item.DATE_OF_SERVICE).toBe(null);
  expect(item).toMatchObject(nobody);
  // The contact is filled in again, since the yard has just emptied it; otherwise the check after
  // choosing the corporate account would prove nothing.
  item.set(contact);
  choose(atlas);
  expect(item).toMatchObject(nobody);

  chooseCode('07');
  await expect.poll(asked).toEqual(['QTY', 'HOURS']);
  expect([item.get('OLD_PRICE'), item.get('QTY')]).toEqual(['', '']);
  expect(item.createBody().VAS_TEMPLATE_PARAMS).not.toContain('12.50');

  // Figures are remembered per code. The 8 belongs to 07, so going back to 06 brings its own 12.50
  // and 3.
  item.setAny({ QTY: '8' });
  chooseCode('06');
  await expect.poll(asked).toEqual(['OLD_PRICE', 'QTY']);
  expect([item.get('OLD_PRICE'), item.get('QTY')]).toEqual(['12.50', '3']);
});

test('nobody records a saving without its figures, because what its code asks for didn’t come', async () => {
  let isUp = false;
  fakeServer(({ name }) => {
    if (name.endsWith('VASTemplateFields')) return isUp ? templates['06'] : new Response('', { status: 502 });
    return name.endsWith('Codes') ? { rows: [{ VAS_CODE: '06' }] } : { rows: [] };
  });
  fakeSession();
  const { shown } = recordedNotices();
  const wizard = mount(CreateWizard, { item: new Item(mill), isFixed: true });
  const [first, second] = [wizard.getCreateItem()!, wizard.getItemInformation()!];
  await expect.poll(() => first.getSelCode()!.list?.count).toBe(1);
  first.getSelCode()!.setValue('06');
  // The first notice comes from choosing the code. `nextStep` then asks again, fails again and
  // gives the second, and the wizard stays where it is.
  await expect.poll(() => shown).toHaveLength(1);
  await wizard.nextStep();
  expect([wizard.activeItem, shown.length]).toEqual([first, 2]);

  isUp = true;
  await wizard.nextStep();
  expect(wizard.activeItem).toBe(second);
  expect(wizard.getItem()!.TEMPLATE).toHaveLength(2);
});

test('a saving waits for what its code asks for, also where that comes later than everything else', async () => {
  let answer = (_reply: object) => {};
  // A promise runs its executor at once, so `answer` is already the real resolver when the server
  // first hands out `reply`.
  const reply = new Promise<object>((resolve) => (answer = resolve));
  fakeServer(({ name }) => {
    if (name.endsWith('VASTemplateFields')) return reply;
    return name.endsWith('Codes') ? { rows: [{ VAS_CODE: '06' }] } : { rows: [] };
  });
  fakeSession();
  recordedNotices();
  const wizard = mount(CreateWizard, { item: new Item(mill), isFixed: true });
  const [first, second] = [wizard.getCreateItem()!, wizard.getItemInformation()!];
  await expect.poll(() => first.getSelCode()!.list?.count).toBe(1);
  first.getSelCode()!.setValue('06');
  settle();
  await wizard.nextStep();
  expect(wizard.activeItem).toBe(second);
  const item = wizard.getItem()!;
  item.set({ TORVEK_CONTACT: 'Bo Li' });
  // Not awaited here, because leaving the step waits for the reply that the next line gives. The
  // wizard then stays on the second step, where two fields have just appeared, and the name typed
  // meanwhile wins over the template's Ann Hall.
  const leaving = wizard.nextStep();
  answer({ ...templates['06'], singles: { EMP_DISPLAY_NAME: 'Ann Hall' } });
  await leaving;
  expect([wizard.activeItem, item.TEMPLATE.length, item.TORVEK_CONTACT]).toEqual([second, 2, 'Bo Li']);
  await wizard.nextStep();
  expect(wizard.activeItem).toBe(wizard.getReviewItem());
});

test('a saving is kept with its customer’s agreement and its employee’s number, also where these fail at first', async () => {
  const isUp = { CustomerDetail: false, Employees: false };
  fakeServer(({ name }) => {
    const [, operation = ''] = name.split('.');
    // Compares with false because operations that aren't listed give undefined, and those must be
    // answered normally.
    if (isUp[operation as keyof typeof isUp] === false) return new Response('', { status: 502 });
    if (operation === 'CustomerDetail') return { CUSTOMER_NAME: 'Mill', AGREEMENT_INFO: agreements['1'] };
    // The list spells the name in capitals, the template doesn't; the employee's number must be
    // found all the same.
    if (operation === 'Employees') return { rows: [{ EMPLOYEE_ID: '10017', EMP_DISPLAY_NAME: 'ANN HALL' }] };
    if (operation === 'VASTemplateFields') return { rows: [], singles: { EMP_DISPLAY_NAME: 'Ann Hall' } };
    return { rows: operation === 'Codes' ? [{ VAS_CODE: '06' }] : [] };
  });
  fakeSession();
  const { shown } = recordedNotices();
  const item = new Item({ CUSTOMER_NO: '1', TQ_LOC: 'TX13' });
  const wizard = mount(CreateWizard, { item, isFixed: true });
  const first = wizard.getCreateItem()!;
  await expect.poll(() => first.getSelCode()!.list?.count).toBe(1);
  first.getSelCode()!.setValue('06');
  await expect.poll(() => [item.TORVEK_CONTACT, shown.length]).toEqual(['Ann Hall', 2]);
  isUp.CustomerDetail = true;
  await wizard.nextStep();
  expect([item.CUSTOMER_NAME, item.COMMIT_END_DATE?.getFullYear()]).toEqual(['Mill', 2019]);

  const second = wizard.activeItem;
  // The employee list is still down, so its reload fails and the second step isn't left. Once it
  // answers, the same call brings 10017 and reaches the review.
  await wizard.nextStep();
  expect(wizard.activeItem).toBe(second);
  isUp.Employees = true;
  await wizard.nextStep();
  expect([wizard.activeItem, item.EMPLOYEE_ID]).toEqual([wizard.getReviewItem(), '10017']);
});

test.each([
  ['found by a search', {}, { ...mill, NATL_ACCT_NO: '000785' }],
  ['from their own page', mill, null],
])('a customer’s saving counts for their corporation, too: %s', async (_how, given, found) => {
  fakeServer(({ name }) =>
    name.endsWith('CustomerDetail') ? { success: true, CORP_ACCT_NO: 'FL18000785' } : { rows: [] },
  );
  fakeSession();
  const item = new Item(given);
  const customer = mount(CreateWizard, { item, isFixed: !found }).getCreateItem()!.getSelCustomer()!;
  if (found) customer.setSelection(new (customer.getStore()!.model)(found));
  // Both ways expect the number from the customer's details, not the shorter 000785 that the
  // search row carries.
  await expect.poll(() => item.createBody()).toMatchObject({ CURR_NATL_ACCT_NO: 'FL18000785' });
});

test('whoever looked for a corporate account finds customers at a location where they can’t choose between both', async () => {
  fakeServer(() => ({ rows: [] }));
  fakeSession();
  recordedNotices();
  const accessControl = { CM_COST_SAVINGS_ADD: 'Y' };
  session.setUserFacade({ sessionId: 'S', user: { accessControl, rolluptree: [] } });
  // The session is shared by the tests of this module, so the user is removed again even when an
  // expectation fails.
  onTestFinished(() => void session.setUserFacade(null));
  const fields = [new Item(), new Item({ CURR_NATL_ACCT_NO: 'FL18000785' })].map((item) =>
    mount(CreateWizard, { item, isFixed: item.isCorporate }).getCreateItem()!.getSelCustomer()!,
  );
  fields[0]!.setCorpSearch(true);
  settle();
  // Each pair tells whether the choice of search type is shown, and whether the field looks for
  // corporate accounts.
  const searches = () => fields.map((field) => [!!field.getSelType(), field.getCorpSearch()]);
  expect(searches()).toEqual([
    [true, true],
    [true, true],
  ]);
  // Without the right the choice disappears. The first field, switched by hand, falls back to
  // customers; the second keeps its corporate search because its item came with an account.
  user.set({ accessControl: {} });
  settle();
  // One that was given stays.
  expect(searches()).toEqual([
    [false, false],
    [false, true],
  ]);
});
