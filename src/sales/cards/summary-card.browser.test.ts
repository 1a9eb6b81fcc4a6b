/*
 * Mounts a card of figures and its detail page on a fake server and reads both from the rendered
 * page. The first test shares one `amount` between the server and the checks, raises it step by
 * step, and expects the card and what stands beside it to agree after a refresh and after being
 * left and seen again. The second changes the page's params one at a time and watches the card's
 * mark go and come back.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { create } from '../../foundation/component';
import { leave } from '../../foundation/testing/leave';
import { mount } from '../../foundation/testing/mount';
import { NavContainer } from '../../components/navigation';
import { SalesPerformanceDetail } from '../detail/performance-detail';
import { SalesPerformanceSummary } from './performance-card';

test('what a figure is made up of is as new as the figure beside it', async () => {
  let amount = 100;
  // The reply is built at each request, so it carries whatever `amount` holds by then. The name of
  // the request decides between a detail row and a card row.
  const { sent } = fakeServer(({ name }) => ({
    rows: [name.endsWith('drilldown') ? { tqLoc: 'TX13', amount } : { Name: 'Sales', amount }],
  }));
  fakeSession();
  const params = { DATA_TYPE: 'S', REQUEST_TYPE: 'DAILY', BUS_PERIOD: '12/24/2025', TQ_LOC: 'RG13' };
  const pages = mount(NavContainer, { height: 300 });
  const shown = create(SalesPerformanceDetail, { params: { ...params, VIEW_AS_ROLE: 'DIV' } });
  await pages.addItem(shown);
  const card = mount(SalesPerformanceSummary, { subject: { TQ_LOC: 'RG13' }, shown });
  // Takes the first dollar figure from each of the two, giving for instance ['$100', '$100']. It
  // yields undefined while none is drawn, which is why it is polled.
  const read = () => [card, pages].map(({ el }) => /\$\d+/.exec(el.innerText)?.[0]);
  await expect.poll(read).toEqual(['$100', '$100']);
  amount = 200;
  await page.getByRole('button', { name: 'Refresh' }).click();
  await expect.poll(read).toEqual(['$200', '$200']);
  // Somebody looks at something else meanwhile.
  const lookAway = async () => (await leave(card, pages))();
  amount = 300;
  await lookAway();
  await expect.poll(read).toEqual(['$300', '$300']);
  // A branch of the figure has been opened there.
  await pages.addItem(create(SalesPerformanceDetail, { params: { ...params, VIEW_AS_ROLE: 'BRCH' } }));
  await expect.poll(read).toEqual(['$300', '$300']);
  amount = 400;
  await lookAway();
  await expect.poll(read).toEqual(['$400', '$400']);
  // The first page lay beneath the branch's while 400 was loaded, so going back shows whether it
  // was renewed along with the one on top.
  await pages.goBack();
  await expect.poll(read).toEqual(['$400', '$400']);
  // On a phone, where people come back from one customer after another, it stands alone.
  card.setShown(null);
  const before = sent.length;
  await lookAway();
  await expect.poll(() => sent.length).toBe(before + 1);
  // The wait gives a second request time to turn up. Without it the check below could pass before
  // a late one was sent.
  await new Promise((resolve) => setTimeout(resolve, 200));
  expect(sent.slice(before).map(({ name }) => name)).toEqual(['salesDB.summary']);
});

test('a figure is marked only while what it is made up of stands beside it', async () => {
  fakeServer(({ name }) => ({ rows: name.endsWith('drilldown') ? [] : [{ Name: 'Sales', amount: 100 }] }));
  fakeSession();
  const card = mount(SalesPerformanceSummary, { subject: { TQ_LOC: 'RG13' } });
  const asked = card.getList()!.askedAbout('S', 'DIV');
  const shown = mount(SalesPerformanceDetail, { params: asked, height: 200 });
  card.setShown(shown);
  const marked = () => card.el.querySelectorAll('[aria-current=true]').length;
  await expect.poll(marked).toBe(1);
  shown.setParams({ ...asked, REQUEST_TYPE: 'MTD' });
  await expect.poll(marked).toBe(0);
  shown.setParams(asked);
  await expect.poll(marked).toBe(1);
  // The address of a page names its day, and opens that one again on the next.
  shown.setParams({ ...asked, BUS_PERIOD: '12/24/2025' });
  await expect.poll(marked).toBe(0);
  shown.setParams(asked);
  await expect.poll(marked).toBe(1);
  // That of an account opens beside the cards, too.
  shown.setParams({ ...asked, NATL_ACCT_NO: '000806' });
  // The card's own params hold no account number, so the page no longer equals what the card would
  // ask, whatever its period.
  await expect.poll(marked).toBe(0);
});
