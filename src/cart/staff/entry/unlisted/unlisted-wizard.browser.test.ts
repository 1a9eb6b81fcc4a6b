import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { pages, setPages } from '../../../../components/pages';
import { fakeServer, fakeSession } from '../../../../data/request/testing';
import { user } from '../../../../data/session/current';
import type { Wizard } from '../../../../components/navigation';
import { mount } from '../../../../foundation/testing/mount';
import { order } from '../../../current';
import { CustomerStep, InformationStep } from './steps';
import { UnlistedItem } from './unlisted-item';
import { addUnlistedItem } from './unlisted-wizard';

test('an item that has arrived with the try before leaves no wizard to add it once more', async () => {
  fakeSession();
  fakeServer(() => ({ rows: [] }));
  vi.spyOn(user, 'isUldaUser', 'get').mockReturnValue(true);
  vi.spyOn(user, 'isBranch', 'get').mockReturnValue(true);
  vi.spyOn(user, 'hasAccess').mockReturnValue(true);
  onTestFinished(() => void vi.restoreAllMocks());
  let wizard!: Wizard;
  setPages({ ...pages, addItemToTab: async (page) => void (wizard = (await page) as Wizard) });
  await addUnlistedItem();
  const close = vi.spyOn(wizard, 'closeWizard').mockResolvedValue();
  const adding = vi.spyOn(order, 'addToCart').mockResolvedValue({ success: false });
  await wizard['finish']();
  expect(close).not.toHaveBeenCalled();
  adding.mockImplementation(async (item) => ({ success: false, added: [item].flat() }));
  await wizard['finish']();
  expect(close).toHaveBeenCalledOnce();
  wizard.end();
});

test('whoever types faster than the maker is found fills in each field all the same', async () => {
  fakeSession();
  let find = (_reply: object) => {};
  const found = new Promise<object>((resolve) => (find = resolve));
  fakeServer(({ name }) => (name === 'Manufacturer.Search' ? found : { rows: [] }));
  const item = new UnlistedItem();
  mount(InformationStep, { item });
  await userEvent.click(page.getByRole('textbox', { name: 'Item Description' }));
  await userEvent.keyboard('Seal{Tab}10013{Enter}{Tab}{Tab}7{Tab}12.5{Tab}4{Tab}');
  find({ rows: [{ MFR_CTL_NO: '10013', MFR_NAME: 'HALVORN', MFR_DISPLAY_LIST: '10013 - HALVORN' }] });
  await expect.poll(() => item.mfrCtlNo).toBe('10013');
  expect([item.serialNo, item.unitCost, item.qty]).toEqual(['007', 12.5, 4]);
  for (const serial of ['123', '456']) {
    await userEvent.click(page.getByRole('textbox', { name: 'Serial No' }));
    await userEvent.keyboard(`${serial}{Tab}`);
  }
  expect(item.serialNo).toBe('456');
});

test('an item is found again by its numbers, though they were copied from a mail', async () => {
  fakeSession();
  fakeServer(() => ({ rows: [] }));
  const item = new UnlistedItem();
  mount(InformationStep, { item });
  await userEvent.fill(page.getByRole('textbox', { name: 'Item Description' }), 'HOSE\u00A01/2”');
  mount(CustomerStep, { item });
  await userEvent.fill(page.getByRole('textbox', { name: 'Customer Stock Number' }), '74\u20119999');
  expect([item.manufacturerPartNo, item.customerStockNo]).toEqual(['HOSE 1/2"', '74-9999']);
});
