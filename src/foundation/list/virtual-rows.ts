import { move } from '../component/move';
import { whenSeen } from '../component/seen';
import { Heights } from './heights';

/** What is shown of each row; rows that leave the view lend their element to others of the same kind. */
export interface RowSource {
  readonly count: number;
  /** Rows of one kind have the same markup, so an element can pass from one to another. */
  kind?(index: number): string;
  /** What a row stands for: when the rows are others, it keeps its element as long as that is in view. */
  key?(index: number): unknown;
  create(kind: string): HTMLElement;
  draw(el: HTMLElement, index: number): void;
  /** The element no longer shows a row. */
  release?(el: HTMLElement, index: number): void;
}

export interface VirtualRowsOptions {
  /** The element that scrolls. */
  scroller: HTMLElement;
  /** Holds the rows and nothing else; it may stand below others that scroll with it. */
  holder: HTMLElement;
  source: RowSource;
  /** The height of a row before any has been measured. */
  guessedHeight?: number;
  /** How far rows are drawn beyond each edge of the view, in pixels. */
  margin?: number;
}

interface Shown {
  readonly el: HTMLElement;
  readonly kind: string;
  key: unknown;
  index: number;
  /** Its row has left the view; the next one takes the element. */
  isFree: boolean;
}

/** The exact height of a row, since those below stand on it; not as it is rounded for scripts. */
const heightOf = (el: HTMLElement) => Math.round(el.getBoundingClientRect().height * 64) / 64;

/** A moving list is drawn further on, as far as it moves in this many frames: it moves on while rows are drawn. */
const framesAhead = 2;

/** More rounds than measuring new rows ever takes. */
const mostRounds = 8;

/**
 * Draws the rows that are in view and a little beyond, one below the other; room is left for those above and below.
 * A row's height is known once it has been drawn; what stands in view keeps its place when rows above it turn out
 * higher or lower than guessed.
 */
export class VirtualRows {
  readonly heights: Heights;
  #options: Required<VirtualRowsOptions>;
  #shown = new Map<number, Shown>();
  #free = new Map<string, Shown[]>();
  #made = new WeakMap<Element, Shown>();
  #first = 0;
  #end = 0;
  #room = '';
  #forget: () => void;
  /** A row can change its height by itself, such as when a picture comes. */
  #rowsResized = new ResizeObserver(() => this.#lookAgain());
  /** While somebody saw them last. */
  #width = 0;
  /** How far the rows were scrolled out of view then. */
  #from = 0;
  /** Rows were drawn again while nobody saw them. */
  #isStale = false;
  #scrollTop = 0;
  /** How much further than the margin rows are drawn, upwards below 0. */
  #ahead = 0;
  #onScroll = () => {
    const { scrollTop, clientHeight } = this.#options.scroller;
    const ahead = (scrollTop - this.#scrollTop) * framesAhead;
    this.#scrollTop = scrollTop;
    this.#ahead = Math.max(-clientHeight, Math.min(ahead, clientHeight));
    this.update();
  };

  constructor(options: VirtualRowsOptions) {
    this.#options = { guessedHeight: 52, margin: 240, ...options };
    this.heights = new Heights(this.#options.guessedHeight);
    this.#options.holder.classList.add('rows');
    this.#options.scroller.addEventListener('scroll', this.#onScroll, { passive: true });
    this.#forget = whenSeen(this.#options.scroller, () => this.#resize());
  }

  end() {
    this.#options.scroller.removeEventListener('scroll', this.#onScroll);
    this.#forget();
    this.#rowsResized.disconnect();
    for (const row of this.#shown.values()) this.#options.source.release?.(row.el, row.index);
    this.#shown.clear();
    this.#free.clear();
  }

  /** The rows in view, first to last, and what each stands in. */
  get shown(): readonly { readonly index: number; readonly el: HTMLElement }[] {
    return [...this.#shown.values()].sort((a, b) => a.index - b.index);
  }

  elementAt(index: number): HTMLElement | null {
    return this.#shown.get(index)?.el ?? null;
  }

  /**
   * Other rows: everything is drawn again. The first one in view that still has the same one behind it stays where it is,
   * whatever has come or gone between them, such as the rows of a branch that was opened. One that is removed
   * leaves its place to the next, where people go on.
   */
  reset() {
    const { source } = this.#options;
    const before = this.#places();
    this.#drawAnew();
    if (!before.length) return;
    const keys = Array.from({ length: source.count }, (_, index) => source.key!(index));
    const [known, there] = [new Set(before.map(({ key }) => key)), new Set(keys)];
    const left = before.filter(({ key }) => there.has(key));
    const now = keys.filter((key) => known.has(key));
    const first = left.find(
      ({ key, isInView }, each) => isInView && now[now.indexOf(key) + 1] === left[each + 1]?.key,
    );
    if (!first) return;
    const index = keys[first.at] === first.key ? first.at : keys.indexOf(first.key);
    const removed = index === first.at - 1 && before.find(({ at, isInView }) => isInView && at === index);
    const { place } = removed || first;
    this.#scrollBy(() => this.heights.top(index) - this.scrolled - place);
  }

  /** Where the rows stand below the upper edge, first to last, once some have been scrolled away. */
  #places() {
    const { heights, scrolled } = this;
    if (scrolled <= 0 || !this.#options.source.key) return [];
    const rows = [...this.#shown.values()].sort((a, b) => a.index - b.index);
    return rows.map(({ key, index }) => {
      const place = heights.top(index) - scrolled;
      return { key, at: index, place, isInView: place + heights.get(index) > 0 };
    });
  }

  #drawAnew() {
    for (const row of this.#shown.values()) this.#hide(row);
    this.heights.reset(this.#options.source.count);
    this.#measureFrame();
    this.update();
  }

  /** Draws one row again, or all that are in view. */
  redraw(index?: number) {
    const rows = index === undefined ? [...this.#shown.values()] : [this.#shown.get(index)];
    for (const row of rows) if (row) this.#options.source.draw(row.el, row.index);
    this.#isStale = !this.#isSeen;
    if (this.#isStale) return;
    this.#measure(rows.filter((row) => !!row));
    this.update();
  }

  /** Rows have heights only while somebody sees them. */
  get #isSeen(): boolean {
    return this.#options.scroller.clientWidth > 0;
  }

  #resize() {
    const before = this.#width;
    if (!this.#isSeen) return;
    this.#measureFrame();
    if (before && before !== this.#width) this.#breakAnew();
    else if (this.#isStale) this.redraw();
    else this.update();
  }

  /** Texts break elsewhere: every height is a guess again, and the row at the top of the view stays there. */
  #breakAnew() {
    const { heights } = this;
    const first = this.#from > 0 ? heights.at(this.#from) : -1;
    const part = (this.#from - heights.top(first)) / heights.get(first);
    this.#drawAnew();
    if (first < 0) return;
    this.#options.scroller.scrollTop += heights.top(first) + part * heights.get(first) - this.scrolled;
    this.update();
  }

  #measureFrame() {
    this.#width = this.#options.scroller.clientWidth;
  }

  /** How far the rows have been scrolled out of view; below 0 while something else stands above them. */
  get scrolled(): number {
    const { scroller, holder } = this.#options;
    return scroller.getBoundingClientRect().top + scroller.clientTop - holder.getBoundingClientRect().top;
  }

  /** How much of the rows there is room for. */
  get viewed(): number {
    return this.#options.scroller.clientHeight;
  }

  /** The part of the rows that is in view. */
  #view(): { from: number; to: number } {
    const from = this.scrolled;
    return { from, to: from + this.viewed };
  }

  /** Brings a row into view, below what covers the top of it, and scrolls no further than it must. */
  reveal(index: number, covered = 0) {
    this.#scrollBy(() => {
      const above = this.heights.top(index) - this.scrolled - covered;
      const below = above + covered + this.heights.get(index) - this.#options.scroller.clientHeight;
      return above < 0 ? above : Math.max(0, Math.min(below, above));
    });
  }

  /** Scrolls by what is left to a place: on the way, heights turn out to be other than guessed. */
  #scrollBy(left: () => number) {
    const { scroller } = this.#options;
    for (let round = 0; round < mostRounds; round++) {
      const before = scroller.scrollTop;
      scroller.scrollTop += left();
      if (scroller.scrollTop === before) return;
      this.update();
    }
  }

  update() {
    const { source, margin } = this.#options;
    if (this.heights.count !== source.count) this.heights.resize(source.count);
    if (!this.#isSeen) return this.#hideFree();
    if (!this.#width) this.#measureFrame();
    for (let round = 0; round < mostRounds; round++) {
      const { from, to } = this.#view();
      if (this.#options.scroller.clientWidth === this.#width) this.#from = from;
      const top = from - margin + Math.min(0, this.#ahead);
      const first = source.count ? this.heights.at(Math.max(0, top)) : 0;
      const end = source.count ? this.heights.at(to + margin + Math.max(0, this.#ahead)) + 1 : 0;
      const isSame = first === this.#first && end === this.#end && this.#shown.size === end - first;
      if (isSame) break;
      this.#first = first;
      this.#end = end;
      for (const row of this.#shown.values()) if (row.index < first || row.index >= end) this.#hide(row);
      const anchor = source.count ? this.#anchor(from, to) : 0;
      const fresh: Shown[] = [];
      for (const index of this.#missing(first, end))
        // Drawing a row may leave fewer of them.
        if (index < source.count && !this.#shown.has(index)) fresh.push(this.#show(index));
      this.#line(fresh.sort((a, b) => a.index - b.index));
      this.#stretch();
      this.#keepPlace(anchor, this.#measure(fresh));
    }
    this.#stretch();
  }

  /** Those to be drawn; first the ones whose element is still there, before another row takes it. */
  #missing(first: number, end: number): number[] {
    const { source } = this.#options;
    const missing: number[] = [];
    for (let index = first; index < Math.min(end, source.count); index++)
      if (!this.#shown.has(index)) missing.push(index);
    if (!source.key || missing.length < 2) return missing;
    const keys = new Set([...this.#free.values()].flatMap((rows) => rows.map(({ key }) => key)));
    const isKept = (index: number) => keys.has(source.key!(index));
    return [...missing.filter(isKept), ...missing.filter((index) => !isKept(index))];
  }

  #show(index: number): Shown {
    const { source } = this.#options;
    const kind = source.kind?.(index) ?? '';
    const key = source.key?.(index);
    let row = this.#reuse(kind, key, index);
    if (!row) {
      row = { el: source.create(kind), kind, key, index, isFree: false };
      this.#made.set(row.el, row);
      this.#rowsResized.observe(row.el);
    }
    row.index = index;
    row.key = key;
    row.isFree = row.el.hidden = false;
    // Drawing may bring up what makes all rows be drawn again, this one too.
    this.#shown.set(index, row);
    source.draw(row.el, index);
    return row;
  }

  /** The element that showed the same before, or stood at the same place: its pictures are there. */
  #reuse(kind: string, key: unknown, index: number): Shown | undefined {
    const free = this.#free.get(kind);
    if (!free?.length) return undefined;
    const same = key === undefined ? -1 : free.findIndex((row) => row.key === key);
    const at = same < 0 ? free.findIndex((row) => row.index === index) : same;
    const row = free.splice(at, 1)[0]!;
    // The keyboard stays at its place among the rows, but goes with one that has left the view, or with a field.
    const { activeElement } = document;
    const isAtPlace = row.index === index && activeElement?.matches('.row');
    if (same < 0 && !isAtPlace && row.el.contains(activeElement)) (activeElement as HTMLElement).blur();
    return row;
  }

  #hide(row: Shown) {
    this.#shown.delete(row.index);
    this.#options.source.release?.(row.el, row.index);
    row.isFree = true;
    const free = this.#free.get(row.kind);
    if (free) free.push(row);
    else this.#free.set(row.kind, [row]);
  }

  /** One look at the page for all new rows; answers how far rows above the view moved what is in it. */
  #measure(given: readonly Shown[]): ReadonlyMap<number, number> {
    const changes = new Map<number, number>();
    // One that is just being drawn has no place yet, and no height.
    const rows = given.filter(({ el, isFree }) => el.isConnected && !isFree);
    const measured = rows.map((row) => heightOf(row.el));
    rows.forEach((row, each) => {
      const change = this.heights.measure(row.index, measured[each]!);
      if (change) changes.set(row.index, change);
    });
    return changes;
  }

  /** In the next frame, since the rows decide what is resized further up. */
  #lookAgain() {
    const isOther = (row: Shown) => heightOf(row.el) !== this.heights.get(row.index);
    if (this.#width && [...this.#shown.values()].some(isOther))
      requestAnimationFrame(() => this.#measureAgain());
  }

  #measureAgain() {
    const rows = [...this.#shown.values()];
    if (!rows[0]?.el.offsetHeight) return;
    const { from, to } = this.#view();
    this.#keepPlace(this.#anchor(from, to), this.#measure(rows));
    this.update();
  }

  /** What was in view before stays where it is; without such a row, the one at the edge. */
  #anchor(from: number, to: number): number {
    const first = this.heights.at(Math.max(0, from));
    for (let index = first; index < this.#end && this.heights.top(index) < to; index++)
      if (this.#shown.has(index)) return index;
    return first;
  }

  #keepPlace(anchor: number, changes: ReadonlyMap<number, number>) {
    let moved = 0;
    for (const [index, change] of changes) if (index < anchor) moved += change;
    if (!moved) return;
    this.#options.scroller.scrollTop += moved;
  }

  /** Puts new rows, first to last, before those that follow them. The others stay: moved rows are styled anew. */
  #line(fresh: readonly Shown[]) {
    for (const { el, index } of fresh.toReversed()) {
      const following = this.elementAt(index + 1);
      let next = el.nextElementSibling;
      while (next && this.#made.get(next)!.isFree) next = next.nextElementSibling;
      if (!el.parentNode || next !== following) move(el, this.#options.holder, following);
    }
    this.#hideFree();
  }

  #hideFree() {
    // Saying it again would style them again.
    for (const rows of this.#free.values()) for (const { el } of rows) if (!el.hidden) el.hidden = true;
  }

  /** Leaves room for the rows that aren't drawn. */
  #stretch() {
    const above = this.heights.top(this.#first);
    const below = this.heights.total - this.heights.top(this.#end);
    const room = `${above}px ${below}px`;
    if (room !== this.#room) this.#options.holder.style.paddingBlock = room;
    this.#room = room;
  }
}
