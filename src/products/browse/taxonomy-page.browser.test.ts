/*
 * Checks when the page of categories asks the server, and which answer it keeps when its question
 * changes. Fake servers put the parameters they receive into category names, so the text on the
 * screen tells which request was answered. The list of requests sent shows that none was made
 * needlessly. The last test mounts the list alone and watches the router instead.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { router } from '../../foundation/router';
import { leave } from '../../foundation/testing/leave';
import { mount } from '../../foundation/testing/mount';
import { fakeServer, fakeSession } from '../../data/request/testing';
import { catalogue } from '../contributions';
import { Taxonomies } from '../records/taxonomy';
import { TaxonomyList } from './taxonomy-list';
import { TaxonomyPage } from './taxonomy-page';

test('whoever only searched sees the categories once they may walk through them', async () => {
  const server = fakeServer(() => ({
    taxonomyList: [{ nodeNames: { en: 'Bearings' } }],
    manufacturerList: [{ mfrName: 'Halden' }],
  }));
  fakeSession();
  const shown = mount(TaxonomyPage, { height: 600, searchOnly: true });
  await new Promise(requestAnimationFrame);
  // Nothing was typed.
  shown.getSearchBox()!.search();
  // A page for searching only doesn't count its reply as missing, so it loads nothing, and a
  // search for an empty text sends nothing either.
  expect(server.sent).toEqual([]);
  // From here on the reply counts as missing, and the waiting display comes with the means to load
  // it.
  shown.setSearchOnly(false);
  await expect.element(page.getByText('Bearings')).toBeVisible();
});

test('the first categories are those for the customer of the order, who may change meanwhile', async () => {
  let customerNo = '1';
  const server = fakeServer(({ fields }) => ({
    taxonomyList: [{ nodeNames: { en: `Customer ${fields.customerNo}, ${fields.taxonomyId ?? 'all'}` } }],
  }));
  fakeSession();
  catalogue.searchParams.add(() => ({ customerNo }));
  const shown = mount(TaxonomyPage, { height: 600 });
  const comeBack = async () => (await leave(shown))();
  await expect.element(page.getByText('Customer 1, all')).toBeVisible();
  // The reply on the screen was asked for with customer 1 alone; now category 7 is wanted too, so
  // the two sets of parameters differ and the page loads again.
  shown.setAsked({ taxonomyId: '7' });
  await expect.element(page.getByText('Customer 1, 7')).toBeVisible();
  // A plain variable that nothing follows: the page compares its parameters anew when it is seen
  // again.
  customerNo = '2';
  await comeBack();
  await expect.element(page.getByText('Customer 2, 7')).toBeVisible();
  await comeBack();
  await expect.element(page.getByText('Customer 2, 7')).toBeVisible();
  // Two returns, but one request: at the second, customer 2 and category 7 are what the page has
  // already asked for.
  expect(server.sent.map(({ fields }) => fields)).toEqual([
    { customerNo: '1' },
    { customerNo: '1', taxonomyId: '7' },
    { customerNo: '2', taxonomyId: '7' },
  ]);
});

test('people can search before the categories have come; a late answer to what was asked for first leaves the chosen one alone', async () => {
  let arrive = () => {};
  const first = new Promise<void>((done) => (arrive = done));
  fakeServer(async ({ fields: { taxonomyId = 'none' } }) => {
    // Holds back the answer to the first question until the test lets it arrive.
    if (taxonomyId === 'none') await first;
    return { taxonomyList: [{ nodeNames: { en: `Category ${taxonomyId}` } }] };
  });
  fakeSession();
  onTestFinished(catalogue.searchParams.add(() => ({ customerNo: '1' })));
  const shown = mount(TaxonomyPage, { height: 600 });
  await expect.element(page.getByText('Loading...')).toBeVisible();
  await page.getByRole('textbox').click();
  shown.setAsked({ taxonomyId: '7' });
  // The first answer comes after category 7 was chosen. Its parameters no longer match what is
  // wanted, so the page drops it and asks again.
  arrive();
  await expect.element(page.getByText('Category 7')).toBeVisible();
});

test('the second half of a double tap opens none of the categories to which the first has led', async () => {
  const opened = vi.spyOn(router, 'redirectTo').mockResolvedValue(true);
  const names = ['Bearings', 'Belts'].map((en) => ({ nodeNames: { en }, nodePaths: { en } }));
  mount(TaxonomyList, { store: new Taxonomies({ data: names }), height: 600 });
  // The detail of a click is its count within a quick series: 1 for a single tap, 2 for the second
  // half of a double one.
  const tap = (name: string, detail: number) =>
    page.getByRole('button', { name }).element().dispatchEvent(new MouseEvent('click', { detail }));
  await expect.element(page.getByText('Belts')).toBeVisible();
  tap('Bearings', 1);
  tap('Belts', 2);
  expect(opened.mock.calls.map(([hash]) => hash)).toEqual([expect.stringContaining('Bearings')]);
});
