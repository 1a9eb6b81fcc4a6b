/*
 * Plays the part of other packages that add to the catalogue, and checks that their additions
 * appear in the right place and follow the page. Small components defined here stand in for what
 * such a package would bring. The pages are mounted with replies built in memory; the last test
 * alone lets a fake server answer, as it is about prices that are loaded again.
 */
import { afterEach, expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { bindings, Container, define, Display, element, field, html } from '../foundation/component';
import { mount } from '../foundation/testing/mount';
import { NumberField } from '../components/fields';
import { fakeServer, fakeSession } from '../data/request/testing';
import { user } from '../data/session/current';
import { recordOf } from '../data/session/user-records';
import { temporary } from '../device/temporary';
import { catalogue } from './contributions';
import { ProductPage } from './detail/product-page';
import type { Product } from './records/product';
import { SolrResponse } from './records/solr-response';
import { ProductListPage } from './results/product-list-page';

// The first test ends in French, and its quantity field shows in English only.
afterEach(() => void (user.language = 'en'));

/**
 * One product with a feature to tell of, since the button for features is left out when there are
 * none.
 */
const reply = (itemNo: string) =>
  SolrResponse.answerTo(
    {},
    { itemCount: 1, itemList: [{ itemNo, groupSerial: 'A1', featuresAndBenefits: ['Quiet'] }] },
  );

/** What another package might bring: how many of the product are wanted. */
class Quantity extends define(Container, {
  type: 'test_quantity',
  settings: { product: null as Product | null },
  eConfig: { numQty: element(NumberField, { placeholder: 'Qty.' }) },
}) {
  /**
   * The field is tied to the product itself: what is typed becomes its qty, and another product
   * brings its own.
   */
  static bindings = bindings<Quantity>({
    numQty: { value: field((me: Quantity) => me.getProduct(), 'qty') },
  });
}

test('other packages add to the page of a product, which they follow', async () => {
  const opened: string[] = [];
  // The condition is looked at again when the language changes, so the field can go while the page
  // stays open.
  catalogue.besidePrice.add({ element: element(Quantity), when: () => user.language === 'en' });
  catalogue.productActions.add(
    {
      text: 'Related',
      order: 20,
      // Answers late, and with a function instead of a page, so opening it merely notes which
      // product it was given.
      page:
        async ({ itemNo }) =>
        () =>
          opened.push(itemNo),
    },
    { text: 'Never', order: 30, when: () => false, page: () => null },
  );
  const solrResponse = reply('1');
  const shown = mount(ProductPage, { solrResponse });
  await userEvent.fill(page.getByPlaceholder('Qty.'), '4');
  expect(solrResponse.itemList!.rows[0]!.qty).toBe(4);

  shown.setSolrResponse(reply('2'));
  // The 4 stayed with the first product; the second starts with its own quantity of 1.
  await expect.element(page.getByPlaceholder('Qty.')).toHaveValue('1');
  const actions = [...shown.getActions()!.el.querySelectorAll('button')];
  // The catalogue's own buttons have the orders 10 and 40, so 20 falls between them. The one with
  // 30 is missing because its condition is false.
  expect(actions.map((each) => each.innerText)).toEqual([
    'Product Substitution',
    'Related',
    'Product Features',
  ]);
  // The second half of a double tap opens nothing more.
  actions[1]!.click();
  // Comes while the page for the first click is still on its way.
  actions[1]!.click();
  await expect.poll(() => opened).toEqual(['2']);

  user.language = 'fr';
  await expect.poll(() => shown.el.querySelector('input')).toBeNull();
});

test('other packages help where nothing was found', async () => {
  class Ask extends define(Display, { type: 'test_ask', settings: { searchTerm: '' } }) {
    override template() {
      return html`Ask us for ${this.getSearchTerm()}`;
    }
  }
  catalogue.noResults.add({ element: element(Ask) });
  // The server echoes the term in capitals, but the person should read the word as they typed it.
  const params = { searchTerm: 'flux' };
  const echo = { searchParams: { searchTerm: 'FLUX' } };
  mount(ProductListPage, { solrResponse: SolrResponse.answerTo(params, echo) });
  await expect.element(page.getByText('Ask us for flux')).toBeVisible();
  // A screen reader says that, too.
  await expect.element(page.getByRole('status')).toHaveTextContent("We didn't recognize your search");
});

test('other packages put buttons behind the products of a list', async () => {
  const added: string[] = [];
  const add = { text: 'Add To Cart', handler: ({ itemNo }: Product) => added.push(itemNo) };
  catalogue.productSwipeActions.add(add);
  mount(ProductListPage, { solrResponse: reply('7'), height: 700 });
  const button = page.getByRole('button', { name: 'Add To Cart' });
  await expect.element(button).toBeInTheDocument();
  // The button lies behind a row that nobody has swiped aside, so the test clicks the element
  // itself instead of pointing at it.
  (button.element() as HTMLElement).click();
  expect(added).toEqual(['7']);
});

test('how many somebody wants stays while the prices of another account come', async () => {
  catalogue.besidePrice.add({ element: element(Quantity) });
  const account = { type: 'TQCOM', userID: 'ANN', branchNum: 'TX13' };
  user.setUserData(recordOf({ ...account, customerNum: '100' }));
  temporary(() => user.setUserData(recordOf({ type: 'GUEST' })));
  fakeSession();
  fakeServer(() => ({ itemCount: 1, itemList: [{ itemNo: '1', unitPrice: 3 }] }));
  mount(ProductPage, { solrResponse: reply('1') });
  await userEvent.fill(page.getByPlaceholder('Qty.'), '4');
  // Another customer number means another place to buy for, which makes the page load its prices
  // again.
  user.renewUserData(recordOf({ ...account, customerNum: '200' })!);
  // The first reply had no price, so $3.00 proves that the new one has come before the quantity is
  // checked.
  await expect.element(page.getByText('$3.00')).toBeVisible();
  await expect.element(page.getByPlaceholder('Qty.')).toHaveValue('4');
});
