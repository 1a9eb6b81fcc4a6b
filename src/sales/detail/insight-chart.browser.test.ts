/*
 * Mounts the chart of one figure on a fake server and checks what it writes and what it asks for.
 * Some tests keep the reply in a variable or leave it pending, to look at the page between two
 * states. Others change the params from outside, as a card does, and read the last request or the
 * mark on the card.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import type { Action } from '../../components/actions';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { mount } from '../../foundation/testing/mount';
import { SalesInsightSummaryList } from '../cards/insight-card';
import { chartOf, SalesInsightChart } from './insight-chart';

// The same day, 5 August 2025, is named in three ways. For the quarter, August has month index 7,
// and floor(7 / 3) + 1 is 3.
test.each([
  ['DAILY', '5'],
  ['MTD', 'August'],
  ['YTD', 'Q3'],
])('a row of a %s chart is named %s, by what it sums', async (REQUEST_TYPE, name) => {
  fakeServer(() => ({ rows: [{ DATE: '2025-08-05', AMT: 70 }] }));
  fakeSession();
  const params = { DATA_TYPE: 'OO', REQUEST_TYPE, BUS_PERIOD: '12/24/2025', TQ_LOC: 'TX13' };
  mount(SalesInsightChart, { height: 600, params });
  await expect.element(page.getByRole('listitem').getByText(name, { exact: true })).toBeVisible();
});

test('a total that didn’t come is no zero', async () => {
  let reply: object = { success: false };
  // The function reads `reply` at each request, so the answer assigned further down is what Retry
  // receives.
  fakeServer(() => reply);
  fakeSession();
  const params = { DATA_TYPE: 'OO', REQUEST_TYPE: 'MTD', BUS_PERIOD: '12/24/2025', TQ_LOC: 'TX13' };
  const chart = mount(SalesInsightChart, { height: 600, params });
  await expect.element(page.getByText('N/A')).toBeVisible();
  expect(chart.el.textContent).not.toContain('$0');
  // A zero that the server did send must be shown as $0, unlike the failure before it, which is
  // N/A.
  reply = { rows: [], totals: { AMT: 0 } };
  await page.getByRole('button', { name: 'Retry' }).click();
  await expect.element(page.getByText('$0')).toBeVisible();
});

test('a trend that the server doesn’t tell isn’t drawn as zero', async () => {
  // The row has a trend for the quantity but none for the dollars, with which the chart begins.
  fakeServer(() => ({ rows: [{ DATE: '2025-08-05', AMT: 70, QTY_TREND: 3 }] }));
  fakeSession();
  const params = { DATA_TYPE: 'OO', REQUEST_TYPE: 'MTD', BUS_PERIOD: '12/24/2025', TQ_LOC: 'TX13' };
  const chart = mount(SalesInsightChart, { height: 600, params });
  const trend = () => chart.el.querySelector('.chart .trend')?.getAttribute('d');
  await expect.poll(trend).toBe('');
  await page.getByText('Quantity', { exact: true }).click();
  await expect.poll(trend).toMatch(/^M/);
});

test('no figure stands under the name or day of another that is still to come', async () => {
  const reply = { rows: [{ DATE: '2025-12-05', AMT: 70 }], totals: { AMT: '1,070.50' } };
  // Any figure but OO gets a promise that never settles, which holds the page in its loading state
  // for the checks.
  fakeServer(({ fields }) => (fields.DATA_TYPE === 'OO' ? reply : new Promise<never>(() => {})));
  fakeSession();
  const params = { DATA_TYPE: 'OO', REQUEST_TYPE: 'MTD', BUS_PERIOD: '12/24/2025', TQ_LOC: 'TX13' };
  const chart = mount(SalesInsightChart, { height: 600, params });
  await expect.poll(() => chart.el.innerText).toContain('$1,070');
  chart.setParams({ ...params, DATA_TYPE: 'QO' });
  await expect.element(page.getByText('Total Dollars in Quotes Open')).toBeVisible();
  // The pattern matches both $70, the row's amount, and $1,070, the total, so neither may linger
  // under the new title.
  await expect.poll(() => chart.el.innerText).not.toMatch(/\$(1,0)?70/);
});

test('the figure that was chosen stays when its card asks for another period', async () => {
  const { sent } = fakeServer(() => ({ rows: [] }));
  fakeSession();
  const params = { DATA_TYPE: 'OO', REQUEST_TYPE: 'MTD', BUS_PERIOD: '12/24/2025', TQ_LOC: 'TX13' };
  const chart = mount(SalesInsightChart, { height: 600, params });
  const actions = chart.getActions() as readonly Action<void>[];
  actions.find(({ text }) => text === 'Quotes Open')!.handler();
  await expect.poll(() => sent.at(-1)?.fields.DATA_TYPE).toBe('QO');
  // These params still say OO. The request must nevertheless ask for QO, which was chosen in the
  // chart, and take only the new day from them.
  chart.setParams({ ...params, BUS_PERIOD: '11/03/2025' });
  await expect.poll(() => sent.at(-1)?.fields).toMatchObject({ DATA_TYPE: 'QO', BUS_PERIOD: '11/03/2025' });
});

test('its card marks the figure that is chosen in it', async () => {
  fakeServer(() => ({ rows: ['OO', 'QO'].map((DATA_TYPE) => ({ DATA_TYPE, AMT: '70' })) }));
  fakeSession();
  const card = mount(SalesInsightSummaryList, { subject: { TQ_LOC: 'TX13' } });
  const { el } = card;
  const params = chartOf(card.askedAbout('OO'));
  const shown = mount(SalesInsightChart, { height: 600, params });
  card.setShown(shown);
  const marked = () => el.querySelector('[aria-current=true]')?.textContent;
  await expect.poll(marked).toContain('Orders');
  // The params change on the page alone; the card has to notice and move its mark from one row to
  // the other.
  shown.setParams({ ...params, DATA_TYPE: 'QO' });
  await expect.poll(marked).toContain('Quotes');
});

test('its address names what it asks for and nothing else', () => {
  fakeServer(() => ({ rows: [] }));
  fakeSession();
  const params = { DATA_TYPE: 'OO', REQUEST_TYPE: 'MTD', BUS_PERIOD: '12/24/2025', TQ_LOC: 'TX13' };
  const chart = mount(SalesInsightChart, { height: 600, params });
  // Both ends of the pattern are anchored, so a further part in the address, such as a role, would
  // fail here.
  expect(chart.address).toMatch(/^sales\/insight\/chart\/oo\/mtd_\d+\/tx13$/);
});
