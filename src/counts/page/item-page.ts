import { bindings, Container, create, define, element } from '../../foundation/component';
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
    keypad: element(Keypad, { docked: 'bottom' }),
    keepFillPad: element(KeepFillPad, { docked: 'bottom' }),
  },
}) {
  static bindings = bindings<ItemPage>({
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
    // The keyboard stays at "Next": only so does a screen reader say where that has led. How many items remain would
    // sound like a part of the figure that is entered.
    const { el } = this.getCards()!;
    el.ariaLive = 'polite';
    el.setAttribute('aria-relevant', 'additions');
    for (const event of ['action_next', 'action_prev', 'action_done'] as const) {
      this.getKeypad()?.on(event, () => void this.fire(event));
      this.getKeepFillPad()?.on(event, () => void this.fire(event));
    }
    this.#show();
  }

  updateItem() {
    if (this.isConfigured) this.#show();
  }

  /** A later item comes from the right. */
  #show() {
    const item = this.getItem();
    const items = this.getGroup()!.ITEMS;
    const cards = this.getCards()!;
    const shown = cards.activeItem as ItemInfo | null;
    const [before, now] = [this.#at, item ? items.indexOf(item) : 0];
    this.#at = now;
    const animation = !shown?.getItem() || now === before ? undefined : now > before ? 'left' : 'right';
    void cards.addItem(create(ItemInfo, { item, items }), { animation, destroyActive: true });
  }
}
