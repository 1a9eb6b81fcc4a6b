import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { changes } from '../../data/changes';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { session } from '../../data/session/current';
import { temporary } from '../../device/temporary';
import { mount } from '../../foundation/testing/mount';
import { Supplier } from '../records/supplier';
import { SupplierNotebooks } from './supplier-notebooks';

test('a text follows what is saved elsewhere, but not over what somebody is writing', async () => {
  let kept = 'Closed on Fridays.';
  const { names } = fakeServer(() => ({ rows: [{ LINE_TEXT: kept }] }));
  fakeSession();
  session.setUserFacade({ sessionId: 'S', user: { accessControl: { USERID: 'ANN', OP_INVOICE_UPD: 'Y' } } });
  temporary(() => session.setUserFacade(null));
  mount(SupplierNotebooks, { supplier: new Supplier({ SUP_LOC_NO: '30414' }), height: 600 });
  const text = page.getByRole('textbox', { name: 'Notebook Text' }).first();
  await expect.element(text).toHaveValue(kept);
  const before = names().length;

  kept = 'Closed on Mondays.';
  changes.tell('notes');
  await expect.element(text).toHaveValue(kept);
  expect(names()).toHaveLength(before + 1);

  kept = 'Always open.';
  changes.tell('notes');
  await userEvent.fill(text, 'Ask for Ida.');
  await new Promise((resolve) => setTimeout(resolve, 100));
  await expect.element(text).toHaveValue('Ask for Ida.');
});
