import { isTracking, peek } from '../reactive';
import { create, type Base } from './base';
import type { Given, Kind } from './configs';
import { Component, type Side } from './component';
import { define } from './define';
import { keepKeyboard, rememberKeyboard } from './keyboard-place';
import { nodesOf, type Layout, type LayoutNode } from './layout';
import { move } from './move';
import { seeAgain } from './seen';
import { isComing, keepPlace, slide, type Direction } from './slide';
import { gathered, type Validation } from './validation';

const sideRanks: Record<Side, number> = { left: 0, top: 1, right: 3, bottom: 4 };
const [bodyRank, floatedRank] = [2, 5];

const rankOf = (item: Component) => {
  if (item.isFloated) return floatedRank;
  const side = item.getDocked();
  return side ? sideRanks[side] : bodyRank;
};

/** Items of the layout come before those that are added later. */
const beforeAdded = -1000;

export interface AddOptions {
  /** The new page slides in. */
  animation?: Direction;
  /** Ends the page that was shown, once it is out of sight. */
  destroyActive?: boolean;
  before?: Component;
  after?: Component;
  /** Without this the new page waits behind the one that is shown. */
  setActive?: boolean;
}

export interface RemoveOptions {
  /** The page slides away. */
  animation?: Direction;
  /** Otherwise it can be added again. */
  destroy?: boolean;
}

/**
 * Shows components: one below the other, side by side, one filling it, or one card at a time; docked ones
 * stand at its sides. The elements of a class stand in the order of their declaration, or as its `eLayout` says.
 */
export class Container extends define(Component, {
  type: 'container',
  settings: {
    eLayout: [] as Layout,
    layout: 'flow' as 'flow' | 'column' | 'row' | 'fit' | 'card',
    scrollable: false,
  },
  events: {} as { active_item_changed: [item: Component | null, before: Component | null] },
}) {
  /** By side, then by position: left, top, what isn't docked, right, bottom, floated. */
  readonly placedItems: Component[] = [];
  #nextPosition = 0;
  #active: Component | null = null;
  #sliding: AbortController | null = null;
  /** The card of an element that is being replaced; the next one shows it too. */
  #kept: Component | null = null;
  /** Where what isn't docked stands; an element of its own once something is docked. */
  #inner: HTMLElement = this.el;
  #middle: HTMLElement | null = null;

  get inner(): HTMLElement {
    return this.#inner;
  }

  /** What is neither docked nor floated. */
  get innerItems(): readonly Component[] {
    this.reads.read('items');
    return this.placedItems.filter((each) => !each.isFloated && !peek(() => each.getDocked()));
  }

  updateLayout(layout: string, old?: string) {
    if (old) this.#inner.classList.remove(`layout-${old}`);
    this.#inner.classList.add(`layout-${layout}`);
    if (!this.isConfigured) return;
    if (layout !== 'card') this.#setActive(null);
    this.#showCards();
  }

  updateScrollable(scrollable: boolean) {
    this.#inner.classList.toggle('scrollable', scrollable);
  }

  // --- elements and their places

  protected override parentForElement(name: string): Container | null {
    const node = nodesOf(this.getELayout()).get(name);
    if (!node) return null;
    return node.parent ? (this.readSetting(node.parent.name) as Container | null) : this;
  }

  updateELayout(layout: Layout, old?: Layout) {
    const now = nodesOf(layout);
    for (const { name } of old ? nodesOf(old).values() : [])
      if (!now.has(name)) this.#release(this.readSetting(name) as Component | null);
    for (const node of now.values()) this.#put(node);
  }

  protected override placeElement(name: string, it: Base | null) {
    const node = nodesOf(this.getELayout()).get(name);
    if (!node) return;
    this.#put(node);
    for (const child of node.children) this.#put(child);
    const card = this.#kept;
    this.#kept = null;
    if (card && it instanceof Container && it.contains(card)) void it.activate(card);
  }

  protected override vacateElement(name: string, it: Base) {
    this.#kept = it instanceof Container && it.getLayout() === 'card' ? it.activeItem : null;
    for (const child of nodesOf(this.getELayout()).get(name)?.children ?? [])
      this.#release(this.readSetting(child.name) as Component | null);
  }

  #put(node: LayoutNode) {
    const item = this.readSetting(node.name) as Component | null;
    if (!item) return;
    const into = this.parentForElement(node.name);
    if (into) into.insert(item, node.position + beforeAdded);
    else this.#release(item);
  }

  #release(item: Component | null) {
    if (item) (peek(() => item.parent) as Container | null)?.releaseItem(item);
  }

  // --- items

  /** A direct item: inner, docked or floated. */
  contains(item: Component): boolean {
    return this.placedItems.includes(item);
  }

  /** Puts an item where it belongs among the others: by its side, then by its position, else last. */
  insert<T extends Component>(item: T, position = this.#nextPosition): T {
    if (isTracking()) return peek(() => this.insert(item, position));
    this.#leave(item);
    const rank = rankOf(item);
    let index = this.placedItems.length;
    while (index > 0 && isBehind(this.placedItems[index - 1]!, rank, position)) index--;
    this.#putAt(index, item, position);
    return item;
  }

  add<T extends Component>(kind: Kind<T>, given: Given<T['$settings']> = {}): T {
    return this.insert(create(kind, given, this));
  }

  /** Takes an item out without ending it. */
  override releaseItem(item: Component) {
    if (this.#forget(item) && !item.isFloated) item.el.remove();
  }

  /** An item now stands at another side. */
  arrangeItem(item: Component) {
    if (!this.contains(item)) return;
    this.insert(item, item.itemPosition);
    if (item !== this.#active || !item.getDocked()) return;
    this.#setActive(null);
    void this.activate(this.innerItems[0] ?? null);
  }

  /** Before it stands here, in its new place. */
  #leave(item: Component) {
    const { parent } = item;
    if (parent instanceof Container && parent !== this) parent.#forget(item);
    // A new element knows its place before it stands there.
    else if (parent && this.contains(item)) this.placedItems.splice(this.placedItems.lastIndexOf(item), 1);
  }

  #forget(item: Component): boolean {
    const index = this.placedItems.lastIndexOf(item);
    if (index < 0) return false;
    this.placedItems.splice(index, 1);
    this.reads.changed('items');
    item.parent = null;
    if (this.getLayout() !== 'card') return true;
    item.el.classList.remove('card-below', 'card-upper');
    if (this.#active === item) {
      this.#setActive(null);
      void this.activate(this.innerItems.at(-1) ?? null);
    }
    return true;
  }

  #putAt(index: number, item: Component, position: number) {
    if (!item.isElement) item.owner = this;
    item.parent = this;
    item.itemPosition = position;
    this.#nextPosition = Math.max(this.#nextPosition, position + 1);
    this.placedItems.splice(index, 0, item);
    if (!item.isFloated) this.#show(item, this.placedItems[index + 1]);
    this.reads.changed('items');
  }

  #show(item: Component, next: Component | undefined) {
    const side = item.getDocked();
    const into = side ? this.#dock(side) : this.#inner;
    const end = side === 'left' ? this.#middle : side === 'top' ? this.#inner : null;
    move(item.el, into, next && rankOf(next) === rankOf(item) ? next.el : end);
    if (this.getLayout() !== 'card') return;
    // The first page is seen first, whichever was built first.
    const isFirst = !this.#active || (!this.isConfigured && item === this.innerItems[0]);
    if (isFirst && !side) this.#showFirst(item);
    item.el.classList.toggle('card-below', !side && item !== this.#active);
  }

  #showFirst(item: Component) {
    this.#active?.el.classList.add('card-below');
    this.#setActive(item);
  }

  /** The element that holds what is docked at a side. */
  #dock(side: Side): HTMLElement {
    if (!this.#middle) {
      const layout = `layout-${this.getLayout()}`;
      const inner = document.createElement('div');
      inner.className = `inner ${layout}`;
      inner.classList.toggle('scrollable', this.getScrollable());
      const { scrollTop } = this.el;
      this.el.classList.remove(layout, 'scrollable');
      this.#middle = document.createElement('div');
      this.#middle.className = 'middle';
      this.#middle.append(inner);
      const shown = [...this.el.children];
      this.el.append(this.#middle);
      for (const each of shown) move(each, inner, null);
      this.#inner = inner;
      this.el.classList.add('docking');
      // Somebody may have scrolled before what is docked has come.
      if (scrollTop) inner.scrollTop = scrollTop;
    }
    return side === 'left' || side === 'right' ? this.el : this.#middle;
  }

  // --- cards

  get activeItem(): Component | null {
    this.reads.read('activeItem');
    return this.#active;
  }

  #setActive(item: Component | null) {
    this.#active = item;
    this.reads.changed('activeItem');
  }

  get activeIndex(): number {
    const { activeItem } = this;
    return activeItem ? this.innerItems.indexOf(activeItem) : -1;
  }

  /** A card is still on its way. */
  get isSliding(): boolean {
    return !!this.#sliding;
  }

  /** Shows a card, sliding when a direction is given; settles when it stands. */
  async activate(item: Component | null, direction?: Direction): Promise<void> {
    const left = this.#active;
    if (item === left) return;
    this.#sliding?.abort();
    this.#sliding = null;
    if (left) rememberKeyboard(left.el);
    const led = document.activeElement;
    if (direction && item && left && this.isShown) {
      const sliding = (this.#sliding = new AbortController());
      const { signal } = sliding;
      const drawn = keepPlace(left.el, signal);
      this.#setActive(item);
      // The second half of a double tap.
      left.el.addEventListener('click', ignore, { capture: true, signal });
      // Whoever knows the way goes on before the page stands: what they type next is meant for its first field.
      document.addEventListener('keydown', ({ key }) => key === 'Tab' && sliding.abort(), { signal });
      const upper = isComing(direction) ? item : left;
      this.#showCards(left, upper);
      this.fire('active_item_changed', item, left);
      await slide(upper.el, direction, signal, drawn);
      if (this.#sliding !== sliding) return;
      sliding.abort();
      this.#sliding = null;
      this.#showCards();
    } else {
      this.#setActive(item);
      this.#showCards();
      this.fire('active_item_changed', item, left);
    }
    if (item && left) keepKeyboard(item.el, led);
  }

  /** Only the active card is seen, and while cards slide the one that leaves. */
  #showCards(leaving?: Component, upper?: Component) {
    const isCard = this.getLayout() === 'card';
    if (isCard && !this.#active) this.#setActive(this.innerItems[0] ?? null);
    const back = this.#active?.el.matches('.card-below, .card-leaving') ? this.#active.el : null;
    for (const each of this.innerItems) {
      each.el.classList.toggle('card-below', isCard && each !== this.#active && each !== leaving);
      each.el.classList.toggle('card-upper', each === upper);
      each.el.classList.toggle('card-leaving', each === leaving);
    }
    if (back) seeAgain(back);
  }

  /** Adds a page and shows it; settles when it stands. False when it is here already. */
  async addItem(item: Component, options: AddOptions = {}): Promise<boolean> {
    const { animation, destroyActive = false, before, after, setActive = true } = options;
    const beside = before ?? after;
    const shown = peek(() => this.activeItem);
    if (item.isEnded || this.contains(item)) return false;
    if (beside && this.contains(beside) && rankOf(beside) === rankOf(item)) {
      this.#leave(item);
      this.#putAt(this.placedItems.indexOf(beside) + (after ? 1 : 0), item, beside.itemPosition);
    } else this.insert(item);
    if (!setActive || rankOf(item) !== bodyRank) return true;
    if (this.getLayout() === 'card') await this.activate(item, animation);
    if (destroyActive && shown !== item) shown?.end();
    return true;
  }

  /** Takes a page out and shows the one below it; settles when that stands. */
  async removeItem(item: Component, options: RemoveOptions = {}): Promise<Component | null> {
    const { animation, destroy = true } = options;
    if (!this.contains(item)) return null;
    const isActive = item === peek(() => this.activeItem);
    const next = isActive ? (this.innerItems.findLast((each) => each !== item) ?? null) : null;
    if (next) await this.activate(next, animation);
    else if (animation && item.isShown) await slide(item.el, animation);
    if (destroy) item.end();
    else this.releaseItem(item);
    return next;
  }

  // --- what the items say

  /** The first item with a name, or the one at an index among those that share it. */
  getRef(name: string, index = 0): Component | null {
    return this.placedItems.filter((each) => each.getName() === name)[index] ?? null;
  }

  getItemsOfType<T extends Component>(kind: abstract new () => T, isDeep = false): T[] {
    return this.#find((each) => each instanceof kind, isDeep) as T[];
  }

  getItemsWithClass(cls: string, isDeep = false): Component[] {
    return this.#find((each) => each.el.classList.contains(cls), isDeep);
  }

  #find(isWanted: (item: Component) => boolean, isDeep: boolean): Component[] {
    const found = this.placedItems.filter(isWanted);
    if (!isDeep) return found;
    return found.concat(
      this.placedItems.flatMap((each) => (each instanceof Container ? each.#find(isWanted, true) : [])),
    );
  }

  /** What the items answer, as one. */
  override validate(): Validation {
    return gathered(this.placedItems.map((each) => each.validate()));
  }

  /** The values of the named items that have one. */
  getValues(): Record<string, unknown> {
    const values: Record<string, unknown> = {};
    for (const each of this.placedItems)
      if (each.getName() && 'getValue' in each) values[each.getName()] = (each as HasValue).getValue();
    return values;
  }

  override end() {
    if (this.isEnded) return;
    this.#sliding?.abort();
    this.#sliding = null;
    this.#active = null;
    for (const item of this.placedItems.toReversed()) {
      if (peek(() => item.owner) === this) item.end();
      else this.releaseItem(item);
    }
    super.end();
  }
}

const ignore = (tap: Event) => {
  tap.preventDefault();
  tap.stopPropagation();
};

type HasValue = Component & { getValue(): unknown };

const isBehind = (item: Component, rank: number, position: number) => {
  const itsRank = rankOf(item);
  return itsRank > rank || (itsRank === rank && item.itemPosition > position);
};
