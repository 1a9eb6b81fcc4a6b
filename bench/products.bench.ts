/*
 * Compares drawing 25 products through the app's records, store and list with building similar
 * rows straight from the DOM. The reply is fetched once as text, and both ways parse that text
 * anew, so reading JSON counts for each while the network counts for neither. Each way forces a
 * layout before it returns, and returns a function that empties the page for the next one.
 */
import '../src/resources/tokens.css';
import '../src/resources/components.css';
import '../src/foundation/component/container.css';
import { create } from '../src/foundation/component';
import { formatMoney } from '../src/foundation/number';
import { settle } from '../src/foundation/reactive';
import { toProperCase } from '../src/foundation/text';
import { SolrResponse } from '../src/products/records/solr-response';
import { ProductList } from '../src/products/results/product-list';
import { race, type Figure } from './bench';

/** As high as twenty-five rows: a phone shows eight of them. */
const screen = () => {
  // 2600 pixels leave 104 for each of 25 rows, so a list that draws just what is in view has to
  // draw them all.
  const el = document.createElement('div');
  el.style.cssText = 'display: grid; inline-size: 400px; block-size: 2600px';
  document.body.append(el);
  return el;
};

function ours(text: string) {
  const { itemList } = SolrResponse.answerTo({ searchTerm: 'bearing' }, JSON.parse(text));
  const list = create(ProductList, { store: itemList });
  screen().append(list.el);
  settle();
  // The list has to be in the page and settled first, since the rows that fit depend on its laid
  // out height.
  list.getRows()!.refresh(false);
  return list;
}

function element(tag: string, cls: string, ...children: (Node | string)[]) {
  const el = document.createElement(tag);
  el.className = cls;
  el.append(...children);
  return el;
}

/** The same rows, without records, lists or templates. */
function byHand(text: string) {
  const rows = JSON.parse(text).itemList.map((product: any) => {
    const picture = document.createElement('img');
    picture.alt = '';
    picture.loading = 'lazy';
    picture.src = product.thumbNailImagePath;
    // A unit price of 0 or none falls back to the default one; if that is empty too, the row says
    // to call instead.
    const price = product.unitPrice || product.defaultSalesUnitPrice;
    const row = element(
      'div',
      'row top',
      element('span', 'picture photo', picture),
      element(
        'span',
        'main',
        element('span', 'name', `${toProperCase(product.manufacturerName)} ${product.manufacturerPartNo}`),
        element('span', 'small', product.shortDescriptions.en),
        price
          ? element('span', 'amount', formatMoney(price), ' ', element('span', 'per', product.uomDescription))
          : element('span', 'amount per', 'Call for Price'),
      ),
    );
    row.tabIndex = 0;
    return row;
  });
  const el = screen();
  el.append(element('div', 'paper', ...rows));
  return el.querySelector('.paper')!;
}

export async function run(): Promise<Figure[]> {
  const body = new URLSearchParams({ searchTerm: 'bearing', page: '1', start: '0', limit: '25' });
  const reply = await fetch('/torvek3/tqm/json/TorvekMobileSOLRSearch.Products', { method: 'POST', body });
  const text = await reply.text();
  let shown = 0;
  const times = race(
    {
      // Both end with the rows laid out.
      ours: () => {
        const list = ours(text);
        // Reading the height makes the browser lay out at once; otherwise that work would fall
        // outside the measured step.
        void list.el.offsetHeight;
        shown = list.el.querySelectorAll('.row').length;
        return () => {
          list.end();
          document.body.replaceChildren();
        };
      },
      byHand: () => {
        void (byHand(text) as HTMLElement).offsetHeight;
        return () => document.body.replaceChildren();
      },
    },
    201,
  );
  // A list that drew fewer rows would look fast for the wrong reason, so 24 already fail the run.
  if (shown < 25) throw new Error(`Only ${shown} products were drawn`);
  return [
    { name: 'from the answer to 25 products', value: times.ours, limit: times.byHand * 2, unit: ' ms' },
  ];
}
