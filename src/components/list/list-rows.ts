import { render } from 'lit-html';
import { Component, create, define, type ElementConfig, type Kind } from '../../foundation/component';
import '../../foundation/list/list.css';
import { VirtualRows, type RowSource } from '../../foundation/list/virtual-rows';
import type { DataRecord } from '../../data/record';
import { typedField } from '../../foundation/keyboard';
import { peek } from '../../foundation/reactive';
import type { Action } from '../actions';
import { swiped, Swipes } from './swipes';

/** What stands in a list: a record, or the name of the group that begins. */
export type Entry<R> = { readonly record: R; readonly index: number } | { readonly group: string };

export interface RowDrawer<R> {
  entries(): readonly Entry<R>[];
  draw(record: R, index: number): unknown;
  /** Sets up the element of a row, which is new or shows another record. */
  prepare(el: HTMLElement, record: R, index: number): void;
  /** The buttons behind the rows, if any. */
  actions(): readonly Action<R>[] | null;
  /** What shows the records, in place of `draw`. */
  component(): ElementConfig<RowComponent<R>> | null;
}

/** Shows the record of a row; the next record may be another one. */
export type RowComponent<R> = Component & { setRecord(record: R | null): void };

/** The height of a row before any has been seen. */
const smallest = 52;

export interface Found {
  readonly entry: Entry<any>;
  /** The entry's place among all of them, names of groups included. */
  readonly at: number;
  readonly el: HTMLElement;
  readonly rows: ListRows;
}

const shownBy = new WeakMap<Element, Found>();

/** What the innermost row around an element shows. */
function foundAt(target: EventTarget | null): Found | null {
  let el = target instanceof Element ? target : null;
  while (el && !shownBy.has(el)) el = el.parentElement;
  return (el && shownBy.get(el)) ?? null;
}

/** What an event is meant for: a record, by its row in this list or by one of the buttons behind that. */
function meantBy({ target }: Event) {
  const found = foundAt(target);
  if (!found || !('record' in found.entry)) return null;
  const { entry, el, rows } = found;
  // "Close" becomes "Re-Open" once a colleague has closed it.
  const action = el.contains(target as Element) ? null : (target as Element).closest('button')?.textContent;
  return { record: entry.record as DataRecord, rows, action };
}

type Meant = ReturnType<typeof meantBy>;

const isSame = (one: Meant, other: Meant) =>
  one?.rows === other?.rows && one?.action === other?.action && !!one?.record.isSameAs(other?.record);

/** What stood there when a finger or the mouse was pressed last. */
let pressed: Meant = null;
/** What the last two clicks met, the latest first. */
let clicked: readonly Meant[] = [];
/** The Tab key is just moving the keyboard's focus. */
let isTabbing = false;
let followPresses = () => {
  followPresses = () => {};
  const isEarly = { capture: true };
  document.addEventListener('pointerdown', (event) => (pressed = meantBy(event)), isEarly);
  document.addEventListener('click', (event) => (clicked = [meantBy(event), clicked[0] ?? null]), isEarly);
  document.addEventListener(
    'keydown',
    ({ key }) => {
      isTabbing = key === 'Tab';
      if (isTabbing) setTimeout(() => (isTabbing = false));
    },
    isEarly,
  );
};

const nothingToDraw: RowDrawer<any> = {
  entries: () => [],
  draw: () => '',
  prepare: () => {},
  actions: () => null,
  component: () => null,
};

/** A list item says its place in the list; what stands in it can be opened. */
function item(face: HTMLElement): HTMLElement {
  const holder = document.createElement('div');
  holder.append(face);
  return holder;
}

/** What shows the entry: the element itself, or the first one in it. */
const faceOf = (el: HTMLElement) => (el.matches('.row, .group') ? el : (el.firstElementChild as HTMLElement));

/** What the rows are to a screen reader, and what holds them. */
const holders = { listitem: 'list', option: 'listbox', treeitem: 'tree', checkbox: 'group' } as const;

/** The rows of a list, of which only those in view are drawn; they stand between whatever scrolls with them. */
export class ListRows extends define(Component, {
  type: 'list_rows',
  settings: {
    rowRole: 'listitem' as keyof typeof holders,
    label: null as string | null,
    /** About how high a row is: a good guess spares drawing some for nothing. */
    rowHeight: smallest,
  },
}) {
  #rows: VirtualRows | null = null;
  #drawer = nothingToDraw;
  #components = new WeakMap<Element, RowComponent<any>>();
  readonly #holder = document.createElement('div');
  #pinned = document.createElement('div');
  readonly #swipes = new Swipes(this.el);
  /** The record at which the Tab key comes back to the list, and those behind and before it, for when it is gone. */
  #stops: readonly (DataRecord | undefined)[] = [];
  /** The field in which somebody has typed since they came to it; Enter leaves them there. */
  #typedIn: EventTarget | null = null;

  protected override ready() {
    super.ready();
    this.el.role = holders[this.getRowRole()];
    this.#pinned.hidden = true;
    this.el.append(this.#pinned, this.#holder);
    this.#pinned.className = 'group pinned';
    this.#pinned.ariaHidden = 'true';
    this.keep(this.#swipes);
    followPresses();
    this.listen(this.el, 'click', (event) => this.#refuseOthers(event), { capture: true });
    this.listen(this.#holder, 'keydown', (event) => event.key === 'Tab' && this.#skipOthers(event));
    this.listen(this.#holder, 'focusin', (event) => this.#entered(event));
    this.listen(this.#holder, 'input', ({ target }) => void (this.#typedIn = target));
    this.onSeen(() => this.#rows?.update());
  }

  updateLabel(label: string | null) {
    this.el.ariaLabel = label;
  }

  /** Begins to draw in the element that scrolls. */
  attach(scroller: HTMLElement, drawer: RowDrawer<any>) {
    this.#drawer = drawer;
    const source: RowSource = {
      get count() {
        return drawer.entries().length;
      },
      kind: (index) => {
        if ('group' in drawer.entries()[index]!) return 'group';
        return drawer.actions()?.length ? 'swiped' : 'row';
      },
      key: (index) => {
        const entry = drawer.entries()[index]!;
        return 'group' in entry ? entry.group : (entry.record.rowKey ?? entry.record);
      },
      create: (kind) => this.#create(kind),
      draw: (el, index) => this.#draw(el, index),
    };
    this.#rows = this.keep(
      new VirtualRows({ scroller, holder: this.#holder, source, guessedHeight: this.getRowHeight() }),
    );
    this.listen(scroller, 'scroll', () => this.#scrolled(), { passive: true });
  }

  #create(kind: string): HTMLElement {
    const made = kind === 'group' ? null : this.#drawer.component();
    const component = made && create(made.kind as Kind<RowComponent<any>>, made.given, this);
    const el = component?.el ?? document.createElement('div');
    el.classList.add(kind === 'group' ? 'group' : 'row');
    if (component) this.#components.set(el, this.keep(component));
    const role = this.getRowRole();
    const isItem = kind === 'row' && role === 'listitem';
    const holder = kind === 'swiped' ? swiped(el) : isItem ? item(el) : el;
    holder.role = kind === 'group' && role !== 'listitem' ? 'presentation' : role;
    return holder;
  }

  #draw(holder: HTMLElement, at: number) {
    const entry = this.#drawer.entries()[at]!;
    const el = faceOf(holder);
    shownBy.set(holder, { entry, at, el, rows: this });
    peek(() => {
      if ('group' in entry) return render(entry.group, el);
      const { record, index } = entry;
      this.#drawer.prepare(el, record, index);
      const component = this.#components.get(el);
      if (component) component.setRecord(record);
      else render(this.#drawer.draw(record, index), el);
      if (holder.matches('.swiped')) this.#swipes.draw(holder, record, this.#drawer.actions() ?? []);
    });
  }

  #scrolled() {
    this.#swipes.scrolled();
    this.#pin();
  }

  /** The rows are others; those in view stay where they are when the first ones are the same. */
  refresh(isSameStart: boolean) {
    if (isSameStart) {
      this.#rows?.redraw();
      this.#rows?.update();
    } else this.#rows?.reset();
    this.#pin();
  }

  /** The group whose rows are in view stays named above them. */
  #pin() {
    const entries = this.#drawer.entries();
    if (!entries.length || !('group' in entries[0]!)) {
      if (!this.#pinned.hidden) this.#pinned.hidden = true;
      return;
    }
    const top = this.#rows!.scrolled;
    let index = this.#rows!.heights.at(Math.max(0, top));
    while (!('group' in entries[index]!)) index--;
    this.#pinned.textContent = (entries[index] as { group: string }).group;
    this.#pinned.hidden = top <= 0;
  }

  foundAt(target: EventTarget | null): Found | null {
    let el = target instanceof Element ? target : null;
    while (el && el.parentElement !== this.#holder) el = el.parentElement;
    return (el && shownBy.get(el)) ?? null;
  }

  /**
   * A tap is meant for what stood there when it began: records come and go while a finger is down, and between the
   * halves of a double tap.
   */
  #refuseOthers(event: MouseEvent) {
    const meant = meantBy(event);
    // Keys and screen readers press nothing.
    if (!event.detail || !meant) return;
    const isSecondHalf = event.detail > 1;
    if (isSame(meant, pressed) && (!isSecondHalf || isSame(meant, clicked[1]!))) return;
    event.preventDefault();
    event.stopPropagation();
  }

  /**
   * The Tab key goes from a row to its own buttons, then on behind the list; arrows lead to the other rows. People go from
   * field to field through rows that they fill in, and back to correct one: what they type next is no button's.
   */
  #skipOthers({ target, shiftKey }: KeyboardEvent) {
    const found = this.foundAt(target);
    const isFilledIn = (target as HTMLInputElement).type === 'text';
    const isPassed = isFilledIn ? shiftKey || this.#typedIn === target : found?.el.tabIndex === 0;
    if (!found || !isPassed) return;
    const others = isFilledIn
      ? this.#buttonsBeside(target as HTMLElement, shiftKey)
      : [...this.#holder.children].filter((each) => !each.contains(target as Node));
    for (const each of others) (each as HTMLElement).inert = true;
    setTimeout(() => {
      for (const each of others) (each as HTMLElement).inert = false;
    });
  }

  /**
   * Those between a field and the next one, or the one before, with texts that are only read; none where only they lead
   * on to rows that aren't drawn yet.
   */
  #buttonsBeside(field: HTMLElement, isBack: boolean): readonly HTMLElement[] {
    // The mark of a chosen row is an input, and no field.
    const all = [...this.#holder.querySelectorAll<HTMLElement>('input:enabled:not([tabindex="-1"]), button')];
    if (isBack) all.reverse();
    const behind = all.slice(all.indexOf(field) + 1);
    const next = behind.findIndex((each) => each.matches('input:not([readonly])') && each.offsetParent);
    return behind.slice(0, Math.max(0, next));
  }

  #entered({ target, relatedTarget }: FocusEvent) {
    if (target !== this.#typedIn) this.#typedIn = null;
    const found = this.foundAt(target);
    if (!found || !('record' in found.entry) || found.el.tabIndex < 0) return;
    const isNew = isTabbing && !this.#holder.contains(relatedTarget as Node | null) && !typedField();
    const stop = isNew ? this.#stopNow() : null;
    // The browser may have scrolled to another row already.
    if (stop && stop !== target) stop.focus();
    else this.#stops = [0, 1, -1].map((by) => this.#recordAt(found.at + by));
  }

  #recordAt(index: number): DataRecord | undefined {
    const entry = this.#drawer.entries()[index];
    return entry && 'record' in entry ? entry.record : undefined;
  }

  /** Where somebody was, else the chosen row, else the first in view. */
  #stopNow(): HTMLElement | null {
    const shown = (this.#rows?.shown ?? []).filter(({ index }) => this.#recordAt(index));
    const [last] = this.#stops.flatMap((stop) =>
      shown.filter(({ index }) => stop?.isSameAs(this.#recordAt(index)!)),
    );
    const isMarked = ({ el }: { el: HTMLElement }) =>
      faceOf(el).matches('[aria-current="true"], [aria-selected="true"]');
    const top = this.#rows!.heights.at(Math.max(0, this.#rows!.scrolled));
    const next = last ?? shown.find(isMarked) ?? shown.find(({ index }) => index >= top);
    return next ? faceOf(next.el) : null;
  }

  elementAt(index: number) {
    const el = this.#rows?.elementAt(index);
    return el ? faceOf(el) : null;
  }

  /** Covers the buttons behind a row again; false when they were covered. */
  cover(row: HTMLElement): boolean {
    const isOpen = this.#swipes.isOpen(row);
    if (isOpen) this.#swipes.close();
    return isOpen;
  }

  /** The height of the first rows; missing ones count like the first. */
  heightOf(count: number): number {
    const { heights } = this.#rows!;
    const missing = Math.max(0, count - heights.count);
    return heights.top(Math.min(count, heights.count)) + missing * (heights.get(0) || smallest);
  }

  /** The entry that stands about one view further down, or up with -1. */
  beyond(index: number, by: 1 | -1): number {
    const { heights, viewed } = this.#rows!;
    return heights.at(Math.max(0, heights.top(index) + by * viewed));
  }

  /** Brings a row into view, scrolling no further than it must. */
  reveal(index: number) {
    const hasGroups = 'group' in (this.#drawer.entries()[0] ?? {});
    this.#rows?.reveal(index, hasGroups ? this.#rows.heights.get(0) : 0);
  }

  /** Draws what is in view: the rows may stand at another place. */
  update() {
    if (this.isEnded) return;
    this.#rows?.update();
    this.#pin();
  }
}
