/*
 * Collects products by number and hands them to the order, in one layout for phones and one for
 * tablets. The shared base owns the footer and the way into the cart; each variant says what is
 * wanted and how to take out what was ordered. The phone variant has no list of its own: its entry
 * components are the list, and one unfinished entry stays at the end. The tablet variant has a
 * single entry that announces what it finds, and keeps the lines in a store. In both, lines leave
 * once the order answers that they were added.
 */
import { List } from '../../components/list/list';
import { order } from '../../components/order';
import { whenBack } from '../../components/when-back';
import { notice } from '../../data/request/notice';
import { Store } from '../../data/store';
import { bindings, Container, define, element } from '../../foundation/component';
import { Button, Footer } from '../../foundation/controls';
import { currentPlace } from '../../products/records/current-place';
import type { Product } from '../../products/records/product';
import { isAtBranch } from '../at-branch';
import { CartItem, lineFor, renewPrices } from '../customer/cart-item';
import { CartItemView } from '../common/cart-item-view';
import { areQuantitiesTaken } from '../common/taken-quantities';
import { ExpressOrderEntry } from './entry';

const removing = {
  title: 'Remove',
  message: 'Are you sure you want to remove this item from your express order?',
};
const clearing = {
  title: 'Clear Order',
  message: 'Are you sure you want to remove all items from your express order?',
};

/** Puts products into the cart by their numbers. */
abstract class ExpressOrder extends define(Container, {
  type: 'expressordercontainer',
  settings: { title: 'Express Order' },
  eConfig: {
    footer: element(Footer),
    btnClear: element(Button, { text: 'Clear' }),
    btnAddToCart: element(Button, { text: 'Add to Cart', kind: 'go' }),
  },
  eLayout: ['...', { name: 'footer', children: ['btnClear', 'btnAddToCart'] }],
}) {
  static bindings = bindings<ExpressOrder>({
    // What is found has the prices of this customer, and goes into their order.
    subTitle: () => order.orderedFor?.profile?.CUSTOMER_NAME,
    footer: { hidden: (me) => !me.hasItems },
    btnClear: { handler: (me) => async () => void ((await notice.confirm(clearing)) && me.clear()) },
    btnAddToCart: { handler: (me) => () => me.addToCart() },
  });

  protected abstract get lastEntry(): ExpressOrderEntry;
  protected abstract get hasItems(): boolean;
  protected abstract get wanted(): readonly Product[];
  protected abstract clear(): void;
  /** They are in the cart; what is still looked up, or wasn't found, stays. */
  protected abstract takeOut(ordered: readonly Product[]): void;

  /** The list is nowhere else until it is in the cart. */
  get isChanged() {
    return this.hasItems;
  }

  /**
   * The wanted products are read once, before waiting, so what was sent is also what is taken out
   * on success. After a failure only those reported as added go, and if none are reported
   * everything stays.
   */
  async addToCart() {
    const { wanted } = this;
    // Returns before the keyboard moves or anything is sent, so a refusal leaves the list as it
    // was.
    if (!isAtBranch('add items to the cart')) return;
    // The button goes with the list, and the next number is typed or scanned.
    this.lastEntry.getTxtItem()!.takeKeyboard();
    const { success, added = [] } = await order.addToCart(wanted);
    this.takeOut(success ? wanted : added);
  }
}

/** One number below the other. */
export class ExpressOrderPhone extends define(ExpressOrder, {
  type: 'expressordercontainerphone',
  settings: { scrollable: true },
}) {
  protected override ready() {
    super.ready();
    // The first entry has to exist before anything asks for the last one.
    this.#begin();
  }

  get #entries() {
    return this.innerItems.filter((each) => each instanceof ExpressOrderEntry);
  }

  /**
   * Relies on there being at least one entry; starting, clearing and taking out each begin a new
   * one where needed.
   */
  protected get lastEntry() {
    return this.#entries.at(-1)!;
  }

  /**
   * An entry that asks for the next one begins another only if it is the last. With three entries,
   * the first one's request just moves the focus to the third.
   */
  #begin() {
    const entry = this.add(ExpressOrderEntry);
    entry.on('next', () => {
      const last = this.lastEntry;
      (last === entry ? this.#begin() : last).getTxtItem()!.focus();
    });
    entry.on('removeentry', async () => {
      if (await notice.confirm(removing)) entry.end();
    });
    return entry;
  }

  /**
   * Stricter than what is wanted: a product found in an entry that hasn't been added yet doesn't
   * show the footer.
   */
  protected get hasItems() {
    return this.#entries.some((entry) => entry.getIsAdded() && entry.getFound());
  }

  /** Also the last one, whether it has been added to the list or not. */
  protected get wanted() {
    return this.#entries.flatMap((entry) => entry.wanted ?? []);
  }

  override async addToCart() {
    if (areQuantitiesTaken(this)) await super.addToCart();
  }

  protected clear() {
    for (const entry of this.#entries) entry.end();
    this.#begin();
  }

  /**
   * Entries are matched by the identity of the found product, not by its number. Afterwards a new
   * entry is begun if all that remain are added, which also holds when none remain; an unfinished
   * one that stays makes another unnecessary.
   */
  protected takeOut(ordered: readonly Product[]) {
    for (const entry of this.#entries) if (ordered.includes(entry.getFound()!)) entry.end();
    if (this.#entries.every((entry) => entry.getIsAdded())) this.#begin();
  }
}

/**
 * Has to stand before the list, whose definition uses it at once. The reverse reference to the
 * list is only followed on a tap, when both classes exist.
 */
class Row extends define(CartItemView, { type: 'express_order_row', settings: { readOnly: true } }) {
  static bindings = bindings<Row>({ btnRemove: { when: () => true } });

  protected override ready() {
    super.ready();
    this.on('btn_remove_tap', async (_me, line) => {
      if (await notice.confirm(removing))
        this.up(ItemList)
          ?.getStore()!
          .remove(line as CartItem);
    });
  }
}

class ItemList extends define(List<CartItem>, {
  type: 'express_order_list',
  settings: { disableTap: true, emptyText: '', rowComponent: element(Row) },
  eConfig: {
    columnHeader: {
      headers: [{ text: 'Quantity' }, { text: 'Item Description' }, { text: 'Total Price', isEnd: true }],
    },
  },
}) {}

/** One number after the other, beside what they have brought. */
export class ExpressOrderTablet extends define(ExpressOrder, {
  type: 'expressordercontainertablet',
  eConfig: {
    entry: element(ExpressOrderEntry, { isOnly: true }),
    chosen: element(Container, { docked: 'right', width: '55%', layout: 'fit' }),
    items: element(ItemList),
  },
  eLayout: [
    'entry',
    { name: 'chosen', children: ['items', { name: 'footer', children: ['btnClear', 'btnAddToCart'] }] },
  ],
}) {
  readonly #items = this.keep(new Store({ model: CartItem }));
  /**
   * Keeps the time of typing beside the lines rather than on them; a weak map doesn't hold on to
   * lines that have been removed.
   */
  readonly #typedAt = new WeakMap<CartItem, number>();

  protected override ready() {
    super.ready();
    this.getItems()!.setStore(this.#items);
    const renew = () => void renewPrices(this.#items);
    this.followChange(currentPlace, renew);
    whenBack(this, renew);
    this.getEntry()!.on('addentry', (_entry, found, typedAt) => this.#add(lineFor(found), typedAt));
  }

  /** The list is in the order of what people type from, whichever answer comes first. */
  #add(line: CartItem, typedAt: number) {
    // Noted before the line is placed, because later lines are compared with it.
    this.#typedAt.set(line, typedAt);
    // Finds the first row typed later. With rows typed at 10 and 30, an answer for 20 gets index 1
    // and lands between them; one for 40 finds none, and the -1 becomes undefined instead of a
    // position. Equal times keep the order of arrival.
    const next = this.#items.allRows.findIndex((each) => this.#typedAt.get(each)! > typedAt);
    this.#items.add(line, next < 0 ? undefined : next);
  }

  protected get lastEntry() {
    return this.getEntry()!;
  }

  protected get hasItems() {
    return this.#items.allRows.length > 0;
  }

  protected get wanted() {
    return this.#items.allRows;
  }

  protected clear() {
    this.#items.removeAll();
    // Numbers that weren't found are held by the entry, not by the store, so they are emptied
    // separately.
    this.getEntry()!.setMissing([]);
  }

  /**
   * The cast holds because the wanted products are the store's own lines; the order has to report
   * those same objects back.
   */
  protected takeOut(ordered: readonly Product[]) {
    this.#items.remove(ordered as readonly CartItem[]);
  }
}
