import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { mount } from '../../foundation/testing/mount';
import { Opportunity } from '../records/opportunity';
import { ManufacturersForm } from './association-forms';

test('a manufacturer keeps its name without the number of the list, also when people only look', async () => {
  const manufacturers = [
    { mfrCtlNo: '12', name: 'HALVORN' },
    { mfrCtlNo: '13', name: 'OSTRAND' },
  ];
  fakeServer(() => ({ manufacturers }));
  fakeSession();
  const value = Opportunity.read({ ASSOCIATIONS_MFR: [{ MFR_CTL_NO: '12', MFR_NAME: 'HALVORN' }] });
  mount(ManufacturersForm, { value });
  const manufacturer = page.getByRole('combobox', { name: 'Manufacturer' });
  await expect.element(manufacturer).toHaveValue('12 - HALVORN');
  expect(value.isModified('ASSOCIATIONS_MFR')).toBe(false);
  await manufacturer.fill('Ostr');
  await page.getByRole('option', { name: 'OSTRAND' }).click();
  expect(value.ASSOCIATIONS_MFR.rows[0]).toMatchObject({ MFR_CTL_NO: '13', MFR_NAME: 'OSTRAND' });
});
