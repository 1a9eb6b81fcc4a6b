import { expect, onTestFinished, test, vi } from 'vitest';
import { pages, setPages } from '../../../../components/pages';
import { fakeServer, fakeSession } from '../../../../data/request/testing';
import { user } from '../../../../data/session/current';
import type { Wizard } from '../../../../components/navigation';
import { order } from '../../../current';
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
