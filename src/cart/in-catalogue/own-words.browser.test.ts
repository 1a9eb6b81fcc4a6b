import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { bringOrderBy, type OrderFacade } from '../../components/order';
import { mount } from '../../foundation/testing/mount';
import type { Product } from '../../products/records/product';
import { OwnWords } from './own-words';

test('half a yard of what nobody finds is no five yards', async () => {
  const added: (number | null)[] = [];
  const addToCart: OrderFacade['addToCart'] = async (product) => {
    added.push((product as Product).qty);
    return { success: false };
  };
  bringOrderBy(async () => ({ addToCart }) as OrderFacade);
  mount(OwnWords, { searchTerm: 'Red felt' });
  await userEvent.type(page.getByPlaceholder('QTY'), '0.5');
  await page.getByRole('button', { name: 'Add to Cart' }).click();
  await expect.poll(() => added).toEqual([0.5]);
});
