import { expect, test } from 'vitest';
import { fakeSession } from '../../data/request/testing';
import { mount } from '../../foundation/testing/mount';
import { CorporateAccounts } from '../records/account';
import { Items } from '../records/items';
import { CorporateAccountList } from './account-lists';
import { PendingList } from './item-lists';

const amounts = [279.65, 138.42, 581.93];
const rowsOf = (key: string, name: string) =>
  amounts.map((amount, at) => ({ [key]: String(at), [name]: amount }));

test('totals come to the cent, so that no dollar is cut off a whole sum', () => {
  fakeSession();
  const lists = [
    mount(PendingList, { store: new Items({ data: rowsOf('VAS_CTL_NO', 'VAS_EXT_PRICE') }), height: 400 }),
    mount(CorporateAccountList, {
      store: new CorporateAccounts({ data: rowsOf('CORP_ACCT_NO', 'APPROVED') }),
      height: 400,
    }),
  ];
  for (const { el } of lists) expect(el.querySelector('.savings-totals')!.textContent).toContain('$1,000');
});
