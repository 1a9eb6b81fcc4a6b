import { expect, inject, test } from 'vitest';
import type { SimulatedDevice } from '../src/device/simulated/simulated-device';
import { continueAs, open } from './application';

test('a browser that plays a device keeps its local database', async () => {
  const page = await open('phone');
  const query = (sql: string) =>
    page.evaluate(async (text) => {
      const { database } = (globalThis as unknown as { simulatedDevice: SimulatedDevice }).simulatedDevice;
      return (await (await database!.open('trial.db', 'default')).query(text)).rows;
    }, sql);
  await page.goto(`${inject('address')}?device=simulated`);
  await query("CREATE TABLE T AS SELECT 'kept' AS A");
  await page.goto(inject('address'));
  expect(await query('SELECT A FROM T')).toEqual([{ A: 'kept' }]);
});

test('the back button closes what is on top and then goes back, and a link opens its page', async () => {
  const page = await open('tablet');
  await page.goto(`${inject('address')}?device=simulated`);
  await continueAs(page, 'SALES');
  /** Opens a link, or presses the back button. */
  const hand = (link?: string) =>
    page.evaluate((text) => {
      const { simulatedDevice } = globalThis as unknown as { simulatedDevice: SimulatedDevice };
      if (text) simulatedDevice.hand.openLink(text);
      else simulatedDevice.hand.pressBack();
    }, link);
  const heading = (name: string) => page.getByRole('heading', { name, exact: true });
  await heading('Performance Dashboard').waitFor();
  await hand('torvek://locations');
  await heading('Locations').waitFor();
  // It has a button TX13 too.
  await heading('Performance Dashboard').waitFor({ state: 'hidden' });
  await page.getByRole('button', { name: 'TX13', exact: true }).click();
  await heading('Lone Star').waitFor();
  await hand();
  await heading('Lone Star').waitFor({ state: 'detached' });
  await heading('Locations').waitFor();
  await hand();
  await heading('Performance Dashboard').waitFor();
  await hand();
  await heading('Performance Dashboard').waitFor();
});

test('a link asks whoever would lose what they have typed above the tabs', async () => {
  const page = await open('phone');
  await page.goto(`${inject('address')}?device=simulated`);
  const tap = (name: string) => page.getByRole('button', { name, exact: true }).click();
  const openLink = () =>
    page.evaluate(() =>
      (globalThis as unknown as { simulatedDevice: SimulatedDevice }).simulatedDevice.hand.openLink(
        'torvek://products',
      ),
    );
  await tap('SIGN IN');
  await tap('Register Now');
  const name = page.getByRole('textbox', { name: 'Contact Name' });
  await name.fill('Ada Byron');
  await openLink();
  await tap('No');
  expect(await name.inputValue()).toBe('Ada Byron');
  await openLink();
  await tap('Yes');
  await page.getByRole('heading', { name: 'Products' }).waitFor();
});
