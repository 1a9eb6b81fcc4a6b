/*
 * Checks what makes an account local or national, when its people are fetched, and how contacts
 * are sent and told apart. The fake server keeps the requests it gets, so a test can also show
 * that none was made.
 */
import { expect, test } from 'vitest';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { Store } from '../../data/store';
import { Contact } from './contact';
import { Customer } from './customer';
import { CustomerResult, found } from './customer-result';

test('an account without a customer number is a national one, and has no people of its own', async () => {
  fakeSession();
  const server = fakeServer(() => ({ rows: [{ CONTACT_NAME: 'ANN HALL' }] }));
  // A blank customer number is as good as none, which makes this a national account.
  const national = Customer.read({ profile: { CUSTOMER_NO: ' ', NATL_ACCT_NO: '700', CORP_TQLOC: 'US00' } });
  expect([national.isNationalAccount, national.natlAcctLoc]).toEqual([true, 'US00']);
  await national.loadContacts();
  await Customer.read({}).loadContacts();
  // Neither the national account nor the one without a profile may have asked the server for
  // people.
  expect(server.sent).toEqual([]);

  const local = Customer.read({ profile: { CUSTOMER_NO: '100', NATL_ACCT_NO: '700', TQ_LOC: 'TX1' } });
  await local.loadContacts();
  expect(server.sent[0]!.fields).toMatchObject({ CUSTOMER_NO: '100', TQ_LOC: 'TX1' });
  expect([local.isLocalAccount, local.contacts.rows[0]!.CONTACT_NAME]).toEqual([true, 'Ann Hall']);
});

// The total may come under either name. One row of 60 has arrived, so there must be more.
test.each(['rows_count', 'total_rows'])('national accounts go on after a first page by %s', async (total) => {
  fakeSession();
  fakeServer(() => ({ rows: [{ NATL_ACCT_NO: '700' }], [total]: 60 }));
  const accounts = new found.NATIONAL({ params: { STARTS_WITH: 'mill' } });
  await accounts.load();
  expect(accounts.hasMore).toBe(true);
});

test('a contact is sent as a new one until the server has given it a number', () => {
  expect(
    new Contact({ CONTACT_NAME: 'ann', CONTACT_INTNET_ID: 'A@X.example' }).fetchServerData(),
  ).toMatchObject({
    action: 'Insert',
    seqNo: null,
    contactName: 'Ann',
    emailAddr: 'a@x.example',
    priSecCde: 'S',
    contactType: 'B',
    marketingMat: 'Y',
    emailInvoice: 'N',
    overridePhoneValidation: 'N',
  });
  // A sequence number makes it a known contact; it comes as the text `3` and is sent as the number
  // 3.
  const known = Contact.read({ SEQUENCE_NO: '3', TQ_LOC: 'TX1', CUSTOMER_NO: '100' });
  expect(known.fetchServerData()).toMatchObject({ action: 'Update', seqNo: 3 });
  expect([known.CONTACT_ID, Contact.read({ LEAD_ID: '7', SEQUENCE_NO: 1 }).CONTACT_ID]).toEqual([
    'TX1100-3',
    '7-1',
  ]);
});

test('a search shows a national account once for each of its agreements', () => {
  const store = new Store({ model: CustomerResult });
  // The rows are added one by one to those already there. The third has the same key values as the
  // first, so two remain, one for each agreement.
  for (const PA_CA_CTL_NO of ['1', '2', '1'])
    store.loadRawData([{ TQ_LOC: 'US00', NATL_ACCT_NO: '700', PA_CA_CTL_NO }], true);
  expect(store.count).toBe(2);
});
