import { expect, inject, test } from 'vitest';
import type { SimulatedDevice } from '../src/device/simulated/simulated-device';
import { open } from './application';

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
