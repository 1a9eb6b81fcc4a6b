/*
 * Checks in a browser that choosing a manufacturer or product group updates both number and name
 * in the opportunity's record, and that merely showing the form leaves the stored name alone.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { mount } from '../../foundation/testing/mount';
import { Opportunity } from '../records/opportunity';
import { GroupsForm, ManufacturersForm } from './association-forms';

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
  // The field shows the number before the name, but that text must not get into the record, or
  // looking at the form would count as a change.
  await expect.element(manufacturer).toHaveValue('12 - HALVORN');
  expect(value.isModified('ASSOCIATIONS_MFR')).toBe(false);
  await manufacturer.fill('Ostr');
  await page.getByRole('option', { name: 'OSTRAND' }).click();
  // The name is stored as 'OSTRAND', without the '13 - ' that the list would put before it.
  expect(value.ASSOCIATIONS_MFR.rows[0]).toMatchObject({ MFR_CTL_NO: '13', MFR_NAME: 'OSTRAND' });
});

test('a product group keeps the name that the server knows until another one is chosen', async () => {
  const children = [
    { id: '110', text: 'BALL BEARINGS', leaf: true },
    { id: '120', text: 'ROLLER BEARINGS', leaf: true },
  ];
  fakeServer(() => [{ id: '100', text: 'BEARINGS', children }]);
  fakeSession();
  const group = { PRODUCT_GROUP_NO: '110', PRODUCT_GROUP_DESC: 'BALL BEARINGS' };
  const value = Opportunity.read({ ASSOCIATIONS_GRP: [group] });
  mount(GroupsForm, { value });
  const field = page.getByRole('combobox', { name: 'Product Group' });
  // The field shows its own way of writing the name, while the record checked next still has the
  // capitals of the server.
  await expect.element(field).toHaveValue('Ball Bearings');
  expect(value.ASSOCIATIONS_GRP.rows[0]).toMatchObject(group);
  await field.fill('Roll');
  await page.getByRole('treeitem', { name: 'Roller Bearings' }).click();
  const { PRODUCT_GROUP_NO, PRODUCT_GROUP_DESC } = value.ASSOCIATIONS_GRP.rows[0]!;
  // After a choice the record takes the text of the chosen entry, in the writing that the tree
  // shows.
  expect([PRODUCT_GROUP_NO, PRODUCT_GROUP_DESC]).toEqual(['120', 'Roller Bearings']);
});
