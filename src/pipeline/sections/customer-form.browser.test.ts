/*
 * Mounts CustomerForm on an opportunity in the browser, picks or clears customers as a user would,
 * and reads the opportunity's fields back. Whether the opportunity is saved matters in these
 * tests: one with a PROJECT_CONTROL_NO must get its saved values back, and its updateBody() must
 * then hold that number alone. The tests about addresses answer the customer search themselves, so
 * that they decide whether it fails, comes late or comes after another choice. settle() follows
 * each pick, before the fields are read.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { Corporate, Local } from '../../data/common/customer-summary';
import { fakeServer, fakeSession, recordedNotices } from '../../data/request/testing';
import { session } from '../../data/session/current';
import { settle } from '../../foundation/reactive';
import { mount } from '../../foundation/testing/mount';
import { Opportunity } from '../records/opportunity';
import { CustomerForm } from './customer-form';

/**
 * Stands alone as the whole tree in most sign-ins, and below a region in the last test.
 */
const branch = { id: 'TX13', PERCEIVED_USER_ROLE: 'BRCH', hasRollupAccess: true };

const signIn = (place: object, rolluptree: readonly object[]) =>
  session.setUserFacade({
    sessionId: 'S',
    user: { accessControl: { USERID: 'ANN' }, attribute: { ROZODAVA_VEZUZU: place }, rolluptree },
  });

test('another account with the same number is another customer', () => {
  fakeServer(() => ({ rows: [] }));
  fakeSession();
  const after = (before: object, chosen: Local | Corporate) => {
    // The owner starts as Kim, so that a contact that was kept can be told from one that was
    // emptied.
    const value = new Opportunity({ ...before, CUSTOMER_OWNER: 'Kim' });
    const form = mount(CustomerForm, { value });
    settle();
    form.getSelCustomer()!.pick(chosen);
    settle();
    // A corporate customer leaves CUSTOMER_NUMBER empty, so the same line serves both kinds.
    return [value.CUSTOMER_NUMBER || value.CORPORATE_ACCOUNT, value.CUSTOMER_OWNER];
  };
  // The opportunity's number is location and customer number in one: 'TX13' and '10000100' make
  // 'TX1310000100', while the same number in GA10 makes 'GA1010000100', which is somebody else.
  const local = (TQ_LOC: string) => new Local({ TQ_LOC, CUSTOMER_NO: '10000100' });
  expect(after({ CUSTOMER_NUMBER: 'TX1310000100' }, local('TX13'))).toEqual(['TX1310000100', 'Kim']);
  expect(after({ CUSTOMER_NUMBER: 'TX1310000100' }, local('GA10'))).toEqual(['GA1010000100', '']);
  const corporate = (PA_TQ_LOC: string) => new Corporate({ PA_TQ_LOC, NATL_ACCT_NO: '000700' });
  expect(after({ CORPORATE_ACCOUNT: 'TX13000700' }, corporate('TX13'))).toEqual(['TX13000700', 'Kim']);
  expect(after({ CORPORATE_ACCOUNT: 'TX13000700' }, corporate('GA10'))).toEqual(['GA10000700', '']);
});

test('whoever taps another customer and comes back changes nothing of what was saved', () => {
  fakeServer(() => ({ rows: [] }));
  fakeSession();
  const saved = { CUSTOMER_NUMBER: 'TX1310000100', CUSTOMER_OWNER: 'Kim', CUSTOMER_ADDRESS_CITY: 'Dallas' };
  const value = Opportunity.read({ PROJECT_CONTROL_NO: '7', CUSTOMER_NAME: 'MILL', ...saved });
  const field = mount(CustomerForm, { value }).getSelCustomer()!;
  const customer = (CUSTOMER_NO: string) => new Local({ TQ_LOC: 'TX13', CUSTOMER_NO, CITY: 'DALLAS' });
  settle();
  // There are two ways to leave a customer: choosing another one and emptying the field. Both run
  // on the same opportunity, so the second round also shows that the first one left nothing
  // behind.
  for (const leave of [() => field.pick(customer('10000500')), () => field.setSelection(null)]) {
    leave();
    settle();
    expect(value.CUSTOMER_OWNER).toBe('');
    field.pick(customer('10000100'));
    settle();
    expect(value.getData()).toMatchObject(saved);
    // Equal values aren't enough: a field that still counted as modified would be sent along here.
    expect(value.updateBody()).toEqual({ PROJECT_CONTROL_NO: '7' });
  }
});

test('an opportunity begun for a customer gets their address, also where that is slow or fails at first', async () => {
  // Holds one resolver for each customer search, in the order in which they were sent, so that the
  // test can answer them when it likes.
  const answers: ((reply: object) => void)[] = [];
  fakeServer(({ name }) =>
    name.endsWith('Customer.Search') ? new Promise((resolve) => answers.push(resolve)) : { rows: [] },
  );
  fakeSession();
  signIn({ PERCEIVED_ROLE: 'BRCH', BRANCH_CODE: 'TX13' }, [branch]);
  recordedNotices();
  const value = new Opportunity({ CUSTOMER_NUMBER: 'TX1310000100' });
  const form = mount(CustomerForm, { value });
  // Mounting has already begun the first search. findAddress() waits for that one, still finds no
  // address after the 502, and asks again, which is where the second entry in the answers comes
  // from.
  const found = form.findAddress();
  await expect.poll(() => answers).toHaveLength(1);
  answers[0]!(new Response('', { status: 502 }));
  await expect.poll(() => answers).toHaveLength(2);
  answers[1]!({ rows: [{ TQ_LOC: 'TX13', CUSTOMER_NO: '10000100', ADDR_LINE_1: '1 Mill Rd' }] });
  await found;
  settle();
  expect(value.CUSTOMER_ADDRESS_TEXT_1).toBe('1 Mill Rd');
  const field = form.getSelCustomer()!;
  const mill = field.getSelection()!;
  // This opportunity isn't saved, so there is nothing to restore: on the way back the address has
  // to come from the chosen record itself.
  field.pick(new Local({ TQ_LOC: 'TX13', CUSTOMER_NO: '10000500', ADDR_LINE_1: '5 Dock St' }));
  settle();
  field.pick(mill);
  settle();
  expect(value.CUSTOMER_ADDRESS_TEXT_1).toBe('1 Mill Rd');
});

test('whoever only looks at a customer whose address was missing changes nothing', async () => {
  const NATL_ACCT_NO = '000700';
  // The answer also brings a corporate account that the saved opportunity lacks. It must not get
  // into the update just because somebody looked.
  fakeServer(() => ({
    rows: [{ TQ_LOC: 'TX13', CUSTOMER_NO: '10000100', ADDR_LINE_1: '1 Mill Rd', NATL_ACCT_NO }],
  }));
  fakeSession();
  signIn({ PERCEIVED_ROLE: 'BRCH', BRANCH_CODE: 'TX13' }, [branch]);
  const original = Opportunity.read({ PROJECT_CONTROL_NO: '7', CUSTOMER_NUMBER: 'TX1310000100' });
  // The form is given an original here instead of a value. The address shows up in getValue(), and
  // takeOver() must still leave the original without changes.
  const form = mount(CustomerForm, { original });
  await expect.poll(() => form.getValue().CUSTOMER_ADDRESS_TEXT_1).toBe('1 Mill Rd');
  form.takeOver();
  expect([original.isDirty, original.updateBody()]).toEqual([false, { PROJECT_CONTROL_NO: '7' }]);
  const field = form.getSelCustomer()!;
  const mill = field.getSelection()!;
  // takeOver() runs after each pick, so the original has already received the other customer when
  // the first one is chosen again.
  for (const chosen of [
    new Local({ TQ_LOC: 'TX13', CUSTOMER_NO: '10000500', ADDR_LINE_1: '5 Dock St' }),
    mill,
  ]) {
    field.pick(chosen);
    settle();
    form.takeOver();
  }
  expect(original.updateBody()).toEqual({ PROJECT_CONTROL_NO: '7' });
});

test('who has chosen another branch’s customer of the same number keeps them, when the first one comes late', async () => {
  const answers: ((reply: object) => void)[] = [];
  fakeServer(({ name }) =>
    name.endsWith('Customer.Search') ? new Promise((resolve) => answers.push(resolve)) : { rows: [] },
  );
  fakeSession();
  signIn({ PERCEIVED_ROLE: 'BRCH', BRANCH_CODE: 'TX13' }, [branch]);
  const value = new Opportunity({ CUSTOMER_NUMBER: 'TX1310000100' });
  const form = mount(CustomerForm, { value });
  await expect.poll(() => answers).toHaveLength(1);
  form
    .getSelCustomer()!
    .pick(new Local({ TQ_LOC: 'GA10', CUSTOMER_NO: '10000100', ADDR_LINE_1: '5 Dock St' }));
  settle();
  // Both customers have the number 10000100, so nothing but the location in front tells the form
  // that this answer is no longer wanted.
  answers[0]!({ rows: [{ TQ_LOC: 'TX13', CUSTOMER_NO: '10000100', ADDR_LINE_1: '1 Mill Rd' }] });
  // Nothing is meant to change, so there is no state to poll for. The late answer gets 100 ms in
  // which it could do harm.
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect([value.CUSTOMER_NUMBER, value.CUSTOMER_ADDRESS_TEXT_1]).toEqual(['GA1010000100', '5 Dock St']);
});

test('whoever is above a branch finds its customers as the branch does', async () => {
  const { sent } = fakeServer(() => ({ rows: [] }));
  fakeSession();
  const region = { id: 'RG13', PERCEIVED_USER_ROLE: 'REG', hasRollupAccess: true, items: [branch] };
  signIn({ PERCEIVED_ROLE: 'REG', REGION_CODE: 'RG13' }, [region]);
  mount(CustomerForm, { value: new Opportunity({ TQ_LOC: 'TX13' }) });
  await page.getByRole('combobox', { name: 'Customer' }).fill('Blue');
  // The user's role is REG, yet the search has to go out for the opportunity's own location and
  // with the role of a branch.
  await expect.poll(() => sent.at(-1)?.fields).toMatchObject({ tqLoc: 'TX13', SEARCH_ROLE: 'BRCH' });
});
