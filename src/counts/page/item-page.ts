import { bindings, Container, define, element } from '../../foundation/component';
import { KeepFillPad } from '../keypad/keep-fill-pad';
import { Keypad, type PadEvents } from '../keypad/keypad';
import { beltSize, pieces } from '../keypad/entries';
import type { Group } from '../records/group';
import type { Item } from '../records/item';
import { ItemInfo } from './item-info';

/** One item above the pad on which it is counted, in the way of its group. */
export class ItemPage extends define(Container, {
  type: 'count_page_item_detail',
  settings: { layout: 'fit' as const, group: null as Group | null, item: null as Item | null },
  events: {} as PadEvents,
  eConfig: {
    cards: element(Container, { layout: 'card', cls: 'paper' }),
    info: element(ItemInfo),
    /** Takes turns with the other: one leaves while the next item comes. */
    nextInfo: element(ItemInfo),
    keypad: element(Keypad, { docked: 'bottom' }),
    keepFillPad: element(KeepFillPad, { docked: 'bottom' }),
  },
  eLayout: [{ name: 'cards', children: ['info', 'nextInfo'] }, 'keypad', 'keepFillPad'],
}) {
  static bindings = bindings<ItemPage>({
    info: { items: (me) => me.getGroup()?.ITEMS },
    nextInfo: { items: (me) => me.getGroup()?.ITEMS },
    keypad: {
      when: (me) => !me.getGroup()?.IS_KEEP_FILL,
      entries: (me) => (me.getGroup()?.IS_PI_BELTING ? beltSize : pieces),
      item: (me) => me.getItem(),
      readOnly: (me) => !!me.getGroup()?.LOCAL_UPLOADED,
    },
    keepFillPad: {
      when: (me) => !!me.getGroup()?.IS_KEEP_FILL,
      item: (me) => me.getItem(),
      readOnly: (me) => !!me.getGroup()?.LOCAL_UPLOADED,
    },
  });

  /** The place of the item that is shown. */
  #at = -1;

  protected override ready() {
    super.ready();
    for (const event of ['action_next', 'action_prev', 'action_done'] as const) {
      this.getKeypad()?.on(event, () => void this.fire(event));
      this.getKeepFillPad()?.on(event, () => void this.fire(event));
    }
    this.#show();
  }

  updateItem() {
    if (this.isConfigured) this.#show();
  }

  #show() {
    const item = this.getItem();
    const cards = this.getCards()!;
    const [shown, next] = [this.getInfo()!, this.getNextInfo()!];
    const [left, coming] = cards.activeItem === shown ? [shown, next] : [next, shown];
    const at = item ? this.getGroup()!.ITEMS.indexOf(item) : 0;
    const way = at === this.#at || !left.getItem() ? undefined : at > this.#at ? 'left' : 'right';
    this.#at = at;
    coming.setItem(item);
    void cards.activate(coming, way).then(() => {
      // It would be drawn with each key.
      if (cards.activeItem === coming) left.setItem(null);
    });
  }
}
