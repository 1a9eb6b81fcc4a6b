import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { mount } from '../../foundation/testing/mount';
import { SalesPerformanceDetail } from '../detail/performance-detail';
import { SalesPerformanceSummary } from './performance-card';

test('what a figure is made up of is as new as the figure beside it', async () => {
  let amount = 100;
  const { sent } = fakeServer(({ name }) => ({
    rows: [name.endsWith('drilldown') ? { tqLoc: 'TX13', amount } : { Name: 'Sales', amount }],
  }));
  fakeSession();
  const params = { DATA_TYPE: 'S', REQUEST_TYPE: 'DAILY', BUS_PERIOD: '12/24/2025', TQ_LOC: 'RG13' };
  const shown = mount(SalesPerformanceDetail, { height: 300, params: { ...params, VIEW_AS_ROLE: 'DIV' } });
  const card = mount(SalesPerformanceSummary, { subject: { TQ_LOC: 'RG13' }, shown });
  const read = () => [card, shown].map(({ el }) => /\$\d+/.exec(el.innerText)?.[0]);
  await expect.poll(read).toEqual(['$100', '$100']);
  amount = 200;
  await page.getByRole('button', { name: 'Refresh' }).click();
  await expect.poll(read).toEqual(['$200', '$200']);
  // Somebody looks at something else meanwhile.
  const lookAway = async () => {
    const hide = (isHidden: boolean) => [card, shown].forEach((each) => each.setHidden(isHidden));
    hide(true);
    await expect.poll(() => card.isShown || shown.isShown).toBe(false);
    await new Promise(requestAnimationFrame);
    await new Promise(requestAnimationFrame);
    hide(false);
  };
  amount = 300;
  await lookAway();
  await expect.poll(read).toEqual(['$300', '$300']);
  // On a phone, where people come back from one customer after another, it stands alone.
  card.setShown(null);
  const before = sent.length;
  await lookAway();
  await expect.poll(() => sent.length).toBe(before + 1);
  await new Promise((resolve) => setTimeout(resolve, 200));
  expect(sent.slice(before).map(({ name }) => name)).toEqual(['salesDB.summary']);
});
