/*
 * Runs the wizard and its steps in a real browser against a fake server and session. One group of
 * tests opens the wizard through `addUnlistedItem` and drives its navigation and its last step,
 * with the cart and the notices replaced by spies. The other mounts single steps on an item of its
 * own, types as a user would and then reads the record.
 */
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { pages, setPages } from '../../../../components/pages';
import { notice } from '../../../../data/request/notice';
import { fakeServer, fakeSession } from '../../../../data/request/testing';
import { user } from '../../../../data/session/current';
import type { Wizard } from '../../../../components/navigation';
import { mount } from '../../../../foundation/testing/mount';
import { order } from '../../../current';
import { CustomerStep, InformationStep } from './steps';
import { UnlistedItem } from './unlisted-item';
import { addUnlistedItem } from './unlisted-wizard';

/**
 * Opens the wizard the way the button does, so all three user checks in `addUnlistedItem` have to
 * pass first. The item inside is still empty.
 */
async function openWizard() {
  fakeSession();
  fakeServer(() => ({ rows: [] }));
  vi.spyOn(user, 'isUldaUser', 'get').mockReturnValue(true);
  vi.spyOn(user, 'isBranch', 'get').mockReturnValue(true);
  vi.spyOn(user, 'hasAccess').mockReturnValue(true);
  let wizard!: Wizard;
  // Catches the wizard instead of showing it in a tab. `addUnlistedItem` waits for this call, so
  // `wizard` is set by the time it returns.
  setPages({ ...pages, addItemToTab: async (page) => void (wizard = (await page) as Wizard) });
  await addUnlistedItem();
  // Closing is only recorded, which leaves the wizard usable for a second try; each test therefore
  // ends it itself.
  return { wizard, close: vi.spyOn(wizard, 'closeWizard').mockResolvedValue() };
}

// "Back" from a step that was opened for editing leads to the review and doesn't close the wizard.
// "Next" on the review then finds the empty item and goes to the first step that lacks something.
test('whoever looks at an item once more returns to its review, and adds none that lacks something', async () => {
  const { wizard, close } = await openWizard();
  const alert = vi.spyOn(notice, 'alert').mockResolvedValue(undefined);
  const adding = vi.spyOn(order, 'addToCart');
  const [information, , review] = wizard.pages;
  await wizard.goToStep(review!);
  await wizard.editStep(information!);
  await wizard.btnBackTap();
  expect([wizard.activeItem, close.mock.calls]).toEqual([review, []]);
  await wizard.nextStep();
  expect(alert).toHaveBeenCalledWith(expect.objectContaining({ title: 'Required Fields' }));
  expect([wizard.activeItem, adding.mock.calls]).toEqual([information, []]);
  wizard.end();
});

test('an item that has arrived with the try before leaves no wizard to add it once more', async () => {
  const { wizard, close } = await openWizard();
  // The item is empty and would be held back before the cart is reached, so that check is made to
  // pass.
  const judged = wizard as unknown as { holdsStill(): Promise<boolean> };
  vi.spyOn(judged, 'holdsStill').mockResolvedValue(true);
  const adding = vi.spyOn(order, 'addToCart').mockResolvedValue({ success: false });
  await wizard['finish']();
  expect(close).not.toHaveBeenCalled();
  // The second try fails as well, but its reply lists the item as added, and that alone is enough
  // to close. `flat` copes with one item or a list of them.
  adding.mockImplementation(async (item) => ({ success: false, added: [item].flat() }));
  await wizard['finish']();
  expect(close).toHaveBeenCalledOnce();
  wizard.end();
});

test('whoever has gone to a region since reads that an order begins at a branch, and keeps the item', async () => {
  const { wizard, close } = await openWizard();
  vi.spyOn(wizard as unknown as { holdsStill(): Promise<boolean> }, 'holdsStill').mockResolvedValue(true);
  const alert = vi.spyOn(notice, 'alert').mockResolvedValue(undefined);
  const adding = vi.spyOn(order, 'addToCart').mockResolvedValue({ success: true });
  // This can change only after opening, because the wizard isn't offered away from a branch.
  vi.spyOn(user, 'isBranch', 'get').mockReturnValue(false);
  await wizard['finish']();
  expect(alert).toHaveBeenCalledWith(expect.objectContaining({ title: 'Branch Only' }));
  expect([adding.mock.calls, close.mock.calls]).toEqual([[], []]);
  // The branch of an open one is known.
  vi.spyOn(order, 'hasOpenOrder').mockReturnValue(true);
  // With an open order the branch check is skipped, so the same item now goes through although the
  // user is still not at a branch.
  await wizard['finish']();
  expect(close).toHaveBeenCalledOnce();
  wizard.end();
});

// No branch is faked here: the access check comes before the branch check and returns first.
test('whoever may only look reads why nothing can be added', async () => {
  fakeSession();
  const alert = vi.spyOn(notice, 'alert').mockResolvedValue(undefined);
  vi.spyOn(user, 'isUldaUser', 'get').mockReturnValue(true);
  vi.spyOn(user, 'hasAccess').mockReturnValue(false);
  await addUnlistedItem();
  expect(alert).toHaveBeenCalledWith(expect.objectContaining({ title: 'Insufficient Access' }));
});

test('whoever types faster than the maker is found fills in each field all the same', async () => {
  fakeSession();
  // The promise hands over its resolver at once, so `find` is the real one before the server is
  // asked. The reply stays back until the test calls it.
  let find = (_reply: object) => {};
  const found = new Promise<object>((resolve) => (find = resolve));
  fakeServer(({ name }) => (name === 'Manufacturer.Search' ? found : { rows: [] }));
  const item = new UnlistedItem();
  mount(InformationStep, { item });
  await userEvent.click(page.getByRole('textbox', { name: 'Item Description' }));
  // Two tabs lead from the maker over the group to the serial number. Were the group still
  // disabled, the first tab would skip it, and the 7 would land in the cost instead.
  await userEvent.keyboard('Seal{Tab}10013{Enter}{Tab}{Tab}7{Tab}12.5{Tab}4{Tab}');
  find({ rows: [{ MFR_CTL_NO: '10013', MFR_NAME: 'HALVORN', MFR_DISPLAY_LIST: '10013 - HALVORN' }] });
  await expect.poll(() => item.mfrCtlNo).toBe('10013');
  // The serial number was typed as 7 and is padded to three digits.
  expect([item.serialNo, item.unitCost, item.qty]).toEqual(['007', 12.5, 4]);
});

test('whoever goes on from a part of the maker’s name reads that it is to be chosen', async () => {
  fakeSession();
  const halvorn = { MFR_CTL_NO: '10013', MFR_NAME: 'HALVORN', MFR_DISPLAY_LIST: '10013 - HALVORN' };
  fakeServer(({ name }) => ({ rows: name === 'Manufacturer.Search' ? [halvorn] : [] }));
  const step = mount(InformationStep, { item: new UnlistedItem() });
  await userEvent.click(page.getByRole('combobox', { name: 'Manufacturer' }));
  await userEvent.keyboard('halv{Tab}');
  // Before "Next": there are no product groups to choose from until then.
  const told = page.getByText('Please choose “halv” from its list.');
  await expect.element(told).toBeVisible();
  // Validation must report the maker as missing without wiping out the message that is already
  // there.
  expect(step.validate().required).toContain('Manufacturer');
  await expect.element(told).toBeVisible();
  // Whoever empties the field has read it.
  await userEvent.clear(page.getByRole('combobox', { name: 'Manufacturer' }));
  await expect.element(told).not.toBeInTheDocument();
});

test('an item is found again by its numbers, though they were copied from a mail', async () => {
  fakeSession();
  fakeServer(() => ({ rows: [] }));
  const item = new UnlistedItem();
  mount(InformationStep, { item });
  // A no-break space and a curly quote go in here, and a non-breaking hyphen below; the record has
  // to end up with the plain characters.
  await userEvent.fill(page.getByRole('textbox', { name: 'Item Description' }), 'HOSE\u00A01/2”');
  mount(CustomerStep, { item });
  await userEvent.fill(page.getByRole('textbox', { name: 'Customer Stock Number' }), '74\u20119999');
  expect([item.manufacturerPartNo, item.customerStockNo]).toEqual(['HOSE 1/2"', '74-9999']);
});

// The old number fills all three places, so 42 fits only if it replaces the old text.
test.each(['754', '075'])('a serial number that is typed after %s takes its place', async (before) => {
  fakeSession();
  const item = new UnlistedItem({ serialNo: before });
  mount(InformationStep, { item });
  const serial = page.getByRole('textbox', { name: 'Serial No' });
  await userEvent.click(serial);
  await userEvent.keyboard('42{Tab}');
  expect(item.serialNo).toBe('042');
  item.serialNo = before;
  // The first round reached the field by click and left it by tab; this one comes back to it by
  // keyboard, which must replace the text just the same.
  await userEvent.keyboard('{Shift>}{Tab}{/Shift}42{Tab}');
  expect(item.serialNo).toBe('042');
});
