/*
 * Runs the contact list and the contact page in a browser against a faked server, and checks whose
 * contacts are asked for, to which branch a new entry belongs, and what a save without an answer
 * leads to. Each test fakes the session and signs a user in at a branch or a region before it
 * mounts anything. Setting user.currentRollup midway plays a user who goes to another location,
 * which the mounted component has to notice by itself.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { fakeServer, fakeSession, recordedNotices } from '../../data/request/testing';
import { session, user } from '../../data/session/current';
import { temporary } from '../../device/temporary';
import { pages, setPages } from '../../components/pages';
import { type Component, Container } from '../../foundation/component';
import { mount } from '../../foundation/testing/mount';
import { contactsPage } from '../open-page';
import { SupplierContact } from '../records/supplier-contact';
import type { SupplierContactList } from './contact-list';
import { SupplierContactPage } from './contact-page';

const supLocNo = '30414';

/**
 * The rollup tree is the same for each role: the branches TX13 and TX14 and the region RG13, so a
 * test can move its user to any of them with fetchRollupNode.
 */
function signIn(PERCEIVED_ROLE: string, place: string) {
  const node = (id: string, PERCEIVED_USER_ROLE: string) => ({
    id,
    PERCEIVED_USER_ROLE,
    hasRollupAccess: true,
  });
  session.setUserFacade({
    sessionId: 'S',
    user: {
      accessControl: { USERID: 'ANN' },
      attribute: { ROZODAVA_VEZUZU: { PERCEIVED_ROLE, BRANCH_CODE: place } },
      rolluptree: [node('TX13', 'BRCH'), node('TX14', 'BRCH'), node('RG13', 'REG')],
    },
  });
  // The session is one object for the whole module, so a sign-in left standing would reach the
  // next test.
  temporary(() => session.setUserFacade(null));
}

test('the people whom one sees and adds are those of the current location, unless another one is named', async () => {
  fakeSession();
  signIn('BRCH', 'TX13');
  const { sent } = fakeServer(({ name }) =>
    name.endsWith('SupplierProfile') ? { results: [{ SUP_LOC_NO: supLocNo }] } : { rows: [] },
  );
  // The location in the latest request for contacts. It is undefined until one has been sent, so
  // the checks poll it.
  const asked = () => sent.filter(({ name }) => name === 'Supplier.Contacts').at(-1)?.fields.P_TQ_LOC;
  const tab = mount(Container, { height: 600 });
  tab.insert((await contactsPage({ supLocNo }))!);
  await expect.poll(asked).toBe('TX13');
  user.currentRollup = user.fetchRollupNode('TX14');
  await expect.poll(asked).toBe('TX14');
  // The user is at TX14 by now, so an answer of TX13 can only come from the location that was
  // named.
  tab.insert((await contactsPage({ supLocNo, tqLoc: 'TX13' }))!);
  await expect.poll(asked).toBe('TX13');
});

test('whoever goes to another branch while they add somebody reads and chooses whose entry it is', async () => {
  fakeSession();
  signIn('BRCH', 'TX13');
  fakeServer(() => ({ rows: [] }));
  const contact = new SupplierContact({ SUP_LOC_NO: supLocNo, TQ_LOC: 'TX13' });
  mount(SupplierContactPage, { contact, height: 600 });
  const location = page.getByLabelText('TQ Location');
  await expect.element(page.getByLabelText('Contact Name')).toBeVisible();
  // The entry's branch is still the current location, so the form leaves the field out. After the
  // move to TX14 it appears, and holds TX13, for which the entry was begun.
  expect(location.query()).toBeNull();
  user.currentRollup = user.fetchRollupNode('TX14');
  await expect.element(location).toHaveValue('TX13');
});

test('above the branches each person stands with the branch whose entry it is', async () => {
  fakeSession();
  signIn('REG', 'RG13');
  const rows = ['TX13', 'TX14'].map((TQ_LOC) => ({
    TQ_LOC,
    CONTACT_NAME: 'KIM HALE',
    DESCRIPTION: 'Returns',
  }));
  fakeServer(({ name }) =>
    name.endsWith('SupplierProfile') ? { results: [{ SUP_LOC_NO: supLocNo }] } : { rows, rows_total: 2 },
  );
  const tab = mount(Container, { height: 600 });
  tab.insert((await contactsPage({ supLocNo }))!);
  await expect.element(page.getByText('TX13 - Returns')).toBeVisible();
  await expect.element(page.getByText('TX14 - Returns')).toBeVisible();
  // At a branch the rows leave out the location: "TX13 - Returns" becomes "Returns". The exact
  // match keeps the longer text from passing, and first is needed because the fake still returns
  // both rows.
  user.currentRollup = user.fetchRollupNode('TX13');
  await expect.element(page.getByText('Returns', { exact: true }).first()).toBeVisible();
});

test('whoever looks for somebody in vain and adds them sees everybody again', async () => {
  fakeSession();
  signIn('BRCH', 'TX13');
  fakeServer(({ name }) =>
    name.endsWith('SupplierProfile')
      ? { results: [{ SUP_LOC_NO: supLocNo }] }
      : { rows: [{ TQ_LOC: 'TX13', CONTACT_NAME: 'KIM HALE' }], rows_total: 1 },
  );
  const tab = mount(Container, { height: 600 });
  const list = (await contactsPage({ supLocNo })) as SupplierContactList;
  tab.insert(list);
  const added: Component[] = [];
  // Takes the place of opening a tab: the page that addContact creates is only collected here, so
  // the test has to end it itself.
  setPages({ ...pages, addItemToTab: async (each) => void added.push((await each) as Component) });
  const store = list.getStore()!;
  await expect.poll(() => store.count).toBe(1);
  // The only row is KIM HALE, so this search empties the list. The count returns to 1 only if
  // addContact lifts the search.
  list.getRowSearch()!.setValue('Lee');
  await expect.poll(() => store.count).toBe(0);
  await list.addContact();
  await expect.poll(() => store.count).toBe(1);
  for (const each of added) each.end();
});

test('whoever has added somebody and got no answer reads that only where they aren’t among the others', async () => {
  fakeSession();
  signIn('BRCH', 'TX13');
  // rows is what the server lists, and hasArrived tells whether a new contact gets there before
  // its answer is lost.
  const rows: object[] = [];
  let hasArrived = true;
  fakeServer(({ name, fields }) => {
    if (name === 'Supplier.Contacts') return { rows };
    // The list gets ANN LEE although Ann Lee was entered, so a difference in case mustn't keep the
    // person from being found.
    if (hasArrived) rows.push({ CONTACT_NAME: 'ANN LEE', CONTACT_PHONE_NO: fields.phoneNo });
    return new Error('lost');
  });
  const contact = new SupplierContact({ SUP_LOC_NO: supLocNo, TQ_LOC: 'TX13', CONTACT_NAME: 'Ann Lee' });
  const add = mount(SupplierContactPage, { contact, height: 600 });
  const { shown } = recordedNotices();
  // The request failed, but the list has the person, so the save counts as done and no notice
  // appears.
  expect([await add.save(), shown]).toEqual([true, []]);
  hasArrived = false;
  // Without this the entry left by the first save would be found again and the second would pass
  // for a success as well.
  rows.length = 0;
  expect([await add.save(), shown]).toEqual([false, [expect.stringContaining('No Answer')]]);
});
