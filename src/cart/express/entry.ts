import { facts } from '../../components/displays/labelled';
import { NumberField, PlainText } from '../../components/fields';
import { showInfoPanel } from '../../components/help';
import { photo } from '../../components/photo';
import { bindings, Container, define, Display, element, html } from '../../foundation/component';
import { Button } from '../../foundation/controls';
import { Deferred } from '../../foundation/deferred';
import { formatMoney } from '../../foundation/number';
import { currentPlace } from '../../products/records/current-place';
import type { Product } from '../../products/records/product';
import type { SolrResponse } from '../../products/records/solr-response';
import { getProducts } from '../../products/search';
import { areQuantitiesTaken } from '../common/taken-quantities';
import './entry.css';

/** Fewer characters than any number that names one product. */
const shortest = 5;

const explanation = () => html`
  <p>
    The part number used in these fields must be one of the following part identifiers (as an exact match):
  </p>
  ${facts([
    ['Customer Stock Number', 'This is your part number that we have on file'],
    ['Manufacturer Part Number', ''],
    ['Torvek Part Number(TQNO)', 'This is the Torvek Part(Ex. 00300B04960)'],
    ['Torvek Item Number(SKU)', 'This is an eight digit part number(Ex. 00214587)'],
  ])}
`;

class Instructions extends define(Display, { type: 'express_order_instructions' }) {
  static css = 'soft small';
  override template() {
    return explanation();
  }
}

/** Whoever took a box for one piece would order a hundred times too many. */
const unitOf = ({ uom }: Product) => (!uom || uom === 'each' ? 'ea' : uom);

/** The product that a number names, or that there is none. */
class Found extends define(Display, {
  type: 'express_order_found',
  settings: { isDetailed: false },
}) {
  override template(product: Product | null) {
    if (!product) return html`<strong class="bad">Item Not Found</strong>`;
    const { manufacturerName, manufacturerPartNo, price } = product;
    if (!this.getIsDetailed()) return html`<strong>${manufacturerName} ${manufacturerPartNo}</strong>`;
    return html`<div class="lead">
      ${photo(product.thumbNailImagePath, 'mid')}
      <div>
        <strong class="name">${manufacturerName}</strong>
        <div class="more">
          <span>MPN: <span class="code">${manufacturerPartNo}</span></span>
          <span>ITEM: <span class="code">${product.itemNo}</span></span>
        </div>
        <div><strong>${price ? `${formatMoney(price)} ${unitOf(product)}` : 'Quote Request'}</strong></div>
        <div class="small">${product.shortDescription}</div>
      </div>
    </div>`;
  }
}

/** Whoever types from a list reads them once they look up. Some name nothing, and others had no answer. */
class Missing extends define(Display, { type: 'express_order_missing' }) {
  override template(numbers: readonly string[]) {
    return html`<strong class="bad">Not added</strong>: <span class="code">${numbers.join(', ')}</span>`;
  }
}

/** The only product that was found. The customer's own number may be that of others in the catalogue. */
function namedBy(text: string, { itemList, csnList }: SolrResponse): Product | null {
  const isOwn = ({ customerStockNo }: Product) => customerStockNo.toLowerCase() === text.toLowerCase();
  const own = csnList?.rows ?? [];
  const lists = [itemList?.rows ?? own, own.filter(isOwn)];
  return lists.find((found) => found.length === 1)?.[0] ?? null;
}

/** Finds one product by its number while that is typed, and takes how many of it are wanted. */
export class ExpressOrderEntry extends define(Container, {
  type: 'expressorderentryscreen',
  settings: {
    /** Whether the number has been looked up. */
    isKnown: false,
    /** What it names: nothing also where there are several. */
    found: null as Product | null,
    /** Somebody went on from the number by the Tab key, as scanners do, whether it has been found or not. */
    isAwaited: false,
    /** It is on the list, or will be once it is found, and can only be removed. */
    isAdded: false,
    /** The next number takes the place of the one before; there is room for more about what is found. */
    isOnly: false,
    /** Numbers for which no product was found, behind which somebody has gone on. */
    missing: [] as readonly string[],
  },
  events: {} as { next: []; addentry: [found: Product, typedAt: number]; removeentry: [] },
  eConfig: {
    row: element(Container, { cls: 'pair' }),
    txtItem: element(PlainText, {
      name: 'item',
      placeholder: 'Item#, MFP#, TQNO or SKU',
      help: () => showInfoPanel('Explanation', explanation()),
    }),
    numQty: element(NumberField, { name: 'qty', placeholder: 'Qty', value: 1 }),
    btnOperation: element(Button, { kind: 'steel' }),
    instructions: element(Instructions),
    itemSummary: element(Found),
    missingItems: element(Missing),
  },
  eLayout: [
    { name: 'row', children: ['txtItem', 'numQty', 'btnOperation'] },
    'missingItems',
    'instructions',
    'itemSummary',
  ],
}) {
  static css = 'form';
  static bindings = bindings<ExpressOrderEntry>({
    txtItem: { disabled: (me) => me.getIsAdded(), cls: (me) => (me.getFound() ? 'valid' : '') },
    // What was typed stays while the number is corrected.
    numQty: {
      hidden: (me) => !me.getFound() && !me.getIsAwaited(),
      disabled: (me) => me.getIsAdded(),
    },
    btnOperation: {
      when: (me) => !!me.getFound() || me.getIsAwaited(),
      icon: (me) => (me.getIsAdded() ? ('minus' as const) : ('plus' as const)),
      label: (me) => (me.getIsAdded() ? 'Remove' : 'Add'),
      handler: (me) => () => (me.getIsAdded() ? void me.fire('removeentry') : me.#add()),
    },
    instructions: (me) => !me.getIsKnown() && !me.getIsAdded(),
    itemSummary: {
      when: (me) => me.getIsKnown() && !me.getIsAdded(),
      data: (me) => me.getFound(),
      isDetailed: (me) => me.getIsOnly(),
    },
    missingItems: { when: (me) => me.getMissing().length > 0, data: (me) => me.getMissing() },
  });

  readonly #search = this.keep(new Deferred());
  #answer: Promise<Product | null> | null = null;

  protected override ready() {
    super.ready();
    this.follow(
      () => this.getTxtItem()!.getValue(),
      () => this.#typed(),
    );
    this.listen(this.getTxtItem()!.control, 'keydown', ({ key, shiftKey }) => {
      if (key !== 'Tab' || shiftKey) return;
      this.setIsAwaited(!!this.#text);
      void this.#lookUp();
    });
    // Another account pays other prices.
    this.followChange(currentPlace, () => {
      this.setMissing([]);
      if (!this.getIsKnown() || this.getIsAdded()) return;
      this.#answer = null;
      void this.#lookUp();
    });
  }

  /** Enter behind the quantity adds like the button: the next number would become part of it. */
  updateNumQty(field: NumberField | null) {
    field?.on('action', () => void this.#add());
  }

  get #text() {
    return this.getTxtItem()!.getValue().trim();
  }

  /** What was found counts only for the text that was looked up. */
  #typed() {
    this.setFound(null);
    this.setIsKnown(false);
    this.setIsAwaited(false);
    this.getTxtItem()!.mark(false);
    this.getTxtItem()!.setBusy(false);
    this.getNumQty()!.showErrors([]);
    this.#answer = null;
    this.#search.run(() => this.#lookUp(), 300);
  }

  /** Once, unless no answer has come. */
  #lookUp(): Promise<Product | null> | null {
    this.#search.end();
    if (this.#text.length >= shortest) this.#answer ??= this.#ask(this.#text);
    return this.#answer;
  }

  async #ask(text: string): Promise<Product | null> {
    const field = this.getTxtItem()!;
    field.setBusy(true);
    // Neither what is looked up nor a product that was found gives way to the next scan without a word.
    field.control.dataset.keeps = '';
    const reply = await getProducts({ searchTerm: text }, { mask: false });
    const found = reply && namedBy(text, reply);
    if (this.isEnded || this.#text !== text) return found;
    field.setBusy(false);
    if (!found) delete field.control.dataset.keeps;
    if (!reply) return (this.#answer = null);
    this.setFound(found);
    this.setIsKnown(true);
    field.mark(!found);
    return found;
  }

  /** Whoever types from a list neither waits for the answer nor looks: the next number has its place at once. */
  async #add() {
    if (!areQuantitiesTaken(this)) return;
    const typedAt = performance.now();
    const [text, quantity, answer] = [this.#text, this.#quantity, this.#lookUp()];
    // That it took no scanned code is no fault of what is added.
    this.getNumQty()!.showErrors([]);
    if (this.getIsOnly()) this.reset();
    else {
      this.getNumQty()!.setValue(quantity);
      this.setIsAdded(true);
      this.fire('next');
    }
    const found = await answer;
    if (this.isEnded) return;
    if (found) {
      found.set('qty', quantity);
      this.setMissing(this.getMissing().filter((each) => each !== text));
      this.fire('addentry', found, typedAt);
    } else if (!this.getIsOnly()) {
      this.setIsAdded(false);
      this.getTxtItem()!.mark(true);
    } else if (text) this.setMissing([...this.getMissing(), text]);
  }

  /** One unless somebody says more than nothing. */
  get #quantity() {
    const quantity = this.getNumQty()?.getValue() ?? 0;
    return quantity > 0 ? quantity : 1;
  }

  /** The product with the quantity that is wanted; null while none is found. */
  get wanted(): Product | null {
    const found = this.getFound();
    found?.set('qty', this.#quantity);
    return found;
  }

  /** Ready for the next number. */
  reset() {
    this.getNumQty()!.setValue(1);
    this.getTxtItem()!.setValue('');
    this.getTxtItem()!.focus();
  }
}
