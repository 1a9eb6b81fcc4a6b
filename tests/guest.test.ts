import { expect, test } from 'vitest';
import { open } from './application';

test.each(['phone', 'tablet'] as const)(
  'a guest starts on the categories and looks around, on a %s',
  async (size) => {
    const page = await open(size);
    await page.getByRole('button', { name: 'Bearings' }).waitFor();
    expect(await page.locator('.tabbar').getByRole('tab').allInnerTexts()).toEqual([
      'Home',
      'Search',
      'More',
    ]);
    await page.getByRole('tab', { name: 'More' }).click();
    await page.getByRole('heading', { name: 'Information' }).waitFor();
    expect(page.url()).toContain('#more');
    await page.getByRole('tab', { name: 'Home' }).click();
    await page.getByRole('button', { name: 'Bearings' }).waitFor();
  },
);
