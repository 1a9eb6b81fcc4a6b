import { peek } from '../reactive';
import { create } from './base';
import type { Given, Kind } from './configs';
import { Component, type Side } from './component';
import { define, type Tree } from './define';
import { slide, type Direction } from './slide';

type Layout = readonly Tree[];

interface Node {
  readonly name: string;
  readonly position: number;
  readonly parent: Node | null;
  readonly children: Node[];
}

const nodesOfLayout = new WeakMap<Layout, Map<string, Node>>();

/** The nodes of a layout by name; the first of two with one name counts. */
function nodesOf(layout: Layout): Map<string, Node> {
  const known = nodesOfLayout.get(layout);
  if (known) return known;
  const nodes = new Map<string, Node>();
  const grow = (tree: Tree, position: number, parent: Node | null) => {
    const { name, children = [] } = typeof tree === 'string' ? { name: tree } : tree;
    if (nodes.has(name)) return;
    const node: Node = { name, position, parent, children: [] };
    nodes.set(name, node);
    parent?.children.push(node);
    children.forEach((child, index) => grow(child, index, node));
  };
  layout.forEach((tree, index) => grow(tree, index, null));
  nodesOfLayout.set(layout, nodes);
  return nodes;
}

const sideOrder: Record<Side, number> = { left: 0, top: 1, right: 3, bottom: 4 };
const body = 2;
/** Items of the layout come before those that are added later. */
const beforeAdded = -1000;

/**
 * Shows components: one below the other, side by side, one filling it, or one card at a time; docked ones
 * stand at its sides. The elements of a class stand as its layout says.
 */
export class Container extends define(Component, {
  type: 'container',
  settings: {
    eLayout: [] as Layout,
    layout: 'flow' as 'flow' | 'column' | 'row' | 'fit' | 'card',
    scrollable: false,
  },
}) {
  readonly items: Component[] = [];
  #active: Component | null = null;
  #sliding: AbortController | null = null;
  /** Where what isn't docked stands; an element of its own once something is docked. */
  #inner: HTMLElement = this.el;
  #middle: HTMLElement | null = null;

  get inner(): HTMLElement {
    return this.#inner;
  }

  /** What is neither docked nor floated. */
  get innerItems(): readonly Component[] {
    this.reads.read('items');
    return this.items.filter((each) => !each.isFloated && !peek(() => each.getDocked()));
  }

  updateLayout(layout: string, old?: string) {
    if (old) this.#inner.classList.remove(`layout-${old}`);
    this.#inner.classList.add(`layout-${layout}`);
  }

  updateScrollable(scrollable: boolean) {
    this.#inner.classList.toggle('scrollable', scrollable);
  }

  // --- elements and their places

  protected override parentFor(name: string): Container | null {
    const node = nodesOf(this.getELayout()).get(name);
    if (!node) return null;
    return node.parent ? (this.read(node.parent.name) as Container | null) : this;
  }

  updateELayout(layout: Layout, old?: Layout) {
    const now = nodesOf(layout);
    for (const { name } of old ? nodesOf(old).values() : [])
      if (!now.has(name)) this.#release(this.read(name) as Component | null);
    for (const node of now.values()) this.#put(node);
  }

  protected override place(name: string) {
    const node = nodesOf(this.getELayout()).get(name);
    if (!node) return;
    this.#put(node);
    for (const child of node.children) this.#put(child);
  }

  protected override clear(name: string) {
    for (const child of nodesOf(this.getELayout()).get(name)?.children ?? [])
      this.#release(this.read(child.name) as Component | null);
  }

  #put(node: Node) {
    const item = this.read(node.name) as Component | null;
    const into = this.parentFor(node.name);
    if (item && into) into.insert(item, node.position + beforeAdded);
  }

  #release(item: Component | null) {
    if (item) (peek(() => item.parent) as Container | null)?.take(item);
  }

  // --- items

  /** A direct item, docked or not. */
  contains(item: Component): boolean {
    return this.items.includes(item);
  }

  /** Puts an item where it belongs among the others: by its side, then by its position. */
  insert<T extends Component>(item: T, position = this.items.length): T {
    if (!peek(() => item.owner)) item.owner = this;
    (peek(() => item.parent) as Container | null)?.take(item);
    item.parent = this;
    item.position = position;
    const rank = (each: Component) => {
      const side = peek(() => each.getDocked());
      return (side ? sideOrder[side] : body) * 1e6 + each.position;
    };
    const own = rank(item);
    let index = this.items.length;
    while (index > 0 && rank(this.items[index - 1]!) > own) index--;
    this.items.splice(index, 0, item);
    this.reads.changed('items');
    this.#show(item, index);
    return item;
  }

  add<T extends Component>(kind: Kind<T>, given: Given<T['$settings']> = {}): T {
    return this.insert(create(kind, given, this));
  }

  /** Takes an item out without ending it. */
  override take(item: Component) {
    const index = this.items.lastIndexOf(item);
    if (index < 0) return;
    this.items.splice(index, 1);
    this.reads.changed('items');
    if (!item.isFloated) item.el.remove();
    item.parent = null;
    if (this.#active !== item) return;
    this.#setActive(null);
    void this.activate(this.innerItems.at(-1) ?? null);
  }

  #show(item: Component, index: number) {
    if (item.isFloated) return;
    const side = peek(() => item.getDocked());
    const into = side ? this.#dock(side) : this.#inner;
    const next = this.items.slice(index + 1).find((each) => peek(() => each.getDocked()) === side);
    const end = side === 'left' ? this.#middle : side === 'top' ? this.#inner : null;
    into.insertBefore(item.el, next?.el ?? end);
    if (side || this.getLayout() !== 'card') return;
    if (this.#active && this.#active !== item) item.el.classList.add('card-below');
    else this.#setActive(item);
  }

  /** The element that holds what is docked at a side. */
  #dock(side: Side): HTMLElement {
    if (!this.#middle) {
      const inner = document.createElement('div');
      inner.className = `inner layout-${this.getLayout()}`;
      inner.classList.toggle('scrollable', this.getScrollable());
      this.el.classList.remove(`layout-${this.getLayout()}`, 'scrollable');
      inner.append(...this.el.childNodes);
      this.#middle = document.createElement('div');
      this.#middle.className = 'middle';
      this.#middle.append(inner);
      this.#inner = inner;
      this.el.classList.add('docking');
      this.el.append(this.#middle);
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

  /** Shows a card, sliding when a direction is given; settles when it stands. */
  async activate(item: Component | null, direction?: Direction): Promise<void> {
    const left = this.#active;
    if (item === left) return;
    this.#sliding?.abort();
    this.#setActive(item);
    item?.el.classList.remove('card-below');
    this.fire('active_item_changed', this, item, left);
    if (direction && item && left && this.isShown) {
      const isComing = direction === 'left' || direction === 'up';
      const sliding = (this.#sliding = new AbortController());
      const upper = isComing ? item.el : left.el;
      upper.classList.add('card-upper');
      await slide(upper, direction, sliding.signal);
      upper.classList.remove('card-upper');
      if (this.#sliding === sliding) this.#sliding = null;
    }
    if (left && left !== this.#active) left.el.classList.add('card-below');
  }

  override end() {
    if (this.isEnded) return;
    this.#sliding?.abort();
    this.#active = null;
    for (const item of [...this.items].reverse()) if (peek(() => item.owner) === this) item.end();
    super.end();
  }
}
