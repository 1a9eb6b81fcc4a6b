import { render, type TemplateResult } from 'lit-html';
import { Component, define } from '../../foundation/component';
import '../../foundation/list/list.css';
import { VirtualRows, type RowSource } from '../../foundation/list/virtual-rows';
import { peek } from '../../foundation/reactive';

/** What stands in a list: a record, or the name of the group that begins. */
export type Entry<R> = { readonly record: R; readonly index: number } | { readonly group: string };

export interface RowDrawer<R> {
  entries(): readonly Entry<R>[];
  draw(entry: Entry<R>): unknown;
  /** Its element is new or shows another entry. */
  prepare(el: HTMLElement, entry: Entry<R>): void;
}

/** The rows of a list, of which only those in view are drawn; they stand between whatever scrolls with them. */
export class ListRows extends define(Component, { type: 'list_rows' }) {
  #rows: VirtualRows | null = null;
  #drawer: RowDrawer<any> = { entries: () => [], draw: () => '', prepare: () => {} };
  #entryOf = new WeakMap<Element, Entry<any>>();
  #pinned = document.createElement('div');

  protected override ready() {
    super.ready();
    this.el.role = 'list';
    this.#pinned.className = 'group pinned';
    this.#pinned.ariaHidden = 'true';
    this.onSeen(() => this.#rows?.update());
  }

  /** Begins to draw in the element that scrolls. */
  attach(scroller: HTMLElement, drawer: RowDrawer<any>) {
    this.#drawer = drawer;
    const source: RowSource = {
      get count() {
        return drawer.entries().length;
      },
      kind: (index) => ('group' in drawer.entries()[index]! ? 'group' : 'row'),
      create: (kind) => {
        const el = document.createElement('div');
        el.className = kind;
        el.role = 'listitem';
        return el;
      },
      draw: (el, index) => this.#draw(el, index),
    };
    this.#rows = this.keep(new VirtualRows({ scroller, holder: this.el, source }));
    this.listen(scroller, 'scroll', () => this.#pin(), { passive: true });
  }

  #draw(el: HTMLElement, index: number) {
    const entry = this.#drawer.entries()[index]!;
    this.#entryOf.set(el, entry);
    peek(() => {
      this.#drawer.prepare(el, entry);
      render('group' in entry ? entry.group : (this.#drawer.draw(entry) as TemplateResult), el);
    });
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
    if (!entries.length || !('group' in entries[0]!)) return this.#pinned.remove();
    const top = (this.el.offsetParent ?? this.el).scrollTop - this.el.offsetTop;
    let index = this.#rows!.heights.at(Math.max(0, top));
    while (!('group' in entries[index]!)) index--;
    this.#pinned.textContent = (entries[index] as { group: string }).group;
    this.#pinned.hidden = top <= 0;
    if (!this.#pinned.isConnected) this.el.prepend(this.#pinned);
  }

  entryAt(target: EventTarget | null): { entry: Entry<any>; el: HTMLElement } | null {
    let el = target instanceof Element ? target : null;
    while (el && el.parentElement !== this.el) el = el.parentElement;
    const entry = el && this.#entryOf.get(el);
    return entry ? { entry, el: el as HTMLElement } : null;
  }

  elementAt(index: number) {
    return this.#rows?.elementAt(index) ?? null;
  }

  /** Brings a row into view, scrolling no further than it must. */
  reveal(index: number, scroller: HTMLElement) {
    if (!this.#rows) return;
    const top = this.#rows.heights.top(index) + this.el.offsetTop;
    const bottom = top + this.#rows.heights.get(index);
    if (top < scroller.scrollTop) scroller.scrollTop = top;
    else if (bottom > scroller.scrollTop + scroller.clientHeight)
      scroller.scrollTop = bottom - scroller.clientHeight;
  }
}
