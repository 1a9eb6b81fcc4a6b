import { render } from 'lit-html';
import type { DataRecord } from '../../data/record';
import { endOfTap } from '../../foundation/controls';
import { followDrags } from '../../foundation/drag';
import { actionButtons, type Action } from '../actions';
import './swipes.css';

/** Faster than this, in pixels a millisecond, a row opens or closes however far it was moved. */
const flick = 0.3;
/** Past its buttons, a row follows the finger this much. */
const resistance = 0.1;

const holderOf = (target: EventTarget | null) => (target as Element).closest<HTMLElement>('.swiped');
const widthOf = (holder: HTMLElement) => (holder.lastElementChild as HTMLElement).offsetWidth;
const push = (holder: HTMLElement, pixels: number) => holder.style.setProperty('--open', `${pixels}px`);

/** A row, and room for buttons behind it. */
export function swiped(row: HTMLElement): HTMLElement {
  const holder = document.createElement('div');
  const actions = document.createElement('div');
  holder.className = 'swiped';
  actions.className = 'actions';
  holder.append(row, actions);
  return holder;
}

/** Rows that a finger pushes aside, off their buttons; the Tab key and a screen reader reach these too. One stays open. */
export class Swipes {
  #open: HTMLElement | null = null;
  /** Whose buttons stand behind each row. */
  #records = new WeakMap<HTMLElement, DataRecord>();
  #stopping = new AbortController();

  constructor(rows: HTMLElement) {
    const { signal } = this.#stopping;
    rows.addEventListener('focusin', ({ target }) => this.#focus(target as Element), { signal });
    rows.addEventListener('focusout', ({ target }) => void this.#left(target as Element), { signal });
    this.#followFinger(rows);
  }

  #followFinger(rows: HTMLElement) {
    let holder: HTMLElement | null = null;
    let from = 0;
    const stop = followDrags(rows, {
      axis: 'x',
      begin: ({ target, pointerType }) => {
        // A mouse marks what stands in a field.
        if (pointerType === 'mouse' && (target as Element).matches('input')) return false;
        holder = holderOf(target);
        from = holder && holder === this.#open ? widthOf(holder) : 0;
        if (holder) this.open(holder, from);
        holder?.classList.add('dragged');
        return !!holder;
      },
      move: (by) => {
        if (!holder || holder !== this.#open) return;
        const pushed = from - by;
        const within = Math.min(Math.max(pushed, 0), widthOf(holder));
        push(holder, within + (pushed - within) * resistance);
      },
      end: (by, speed) => {
        holder?.classList.remove('dragged');
        if (!holder || holder !== this.#open) return;
        const width = widthOf(holder);
        const isOpening = Math.abs(speed) > flick ? speed < 0 : from - by > width / 2;
        if (isOpening && width) this.open(holder);
        else this.close();
      },
    });
    this.#stopping.signal.addEventListener('abort', stop);
  }

  /** The keyboard uncovers the buttons that it comes to. */
  #focus(target: Element) {
    if (!target.matches(':focus-visible')) return;
    if (target.closest('.actions')) this.open(holderOf(target)!);
    // Under a finger or the mouse the field stays where it is until it has had its click.
    else if (target.matches(':active')) target.addEventListener('click', () => this.close(), { once: true });
    else this.close();
  }

  /** Once it has gone on from them, the row is seen whole again; what is tapped beside it stays where it is until then. */
  async #left(target: Element) {
    const holder = target.closest('.actions') && holderOf(target);
    if (!holder) return;
    await endOfTap();
    if (holder === this.#open) this.scrolled();
  }

  isOpen(row: HTMLElement) {
    return !!this.#open && row.parentElement === this.#open;
  }

  open(holder: HTMLElement, width = widthOf(holder)) {
    if (holder !== this.#open) this.close();
    this.#open = holder;
    holder.classList.add('open');
    push(holder, width);
  }

  close() {
    const holder = this.#open;
    this.#open = null;
    if (!holder) return;
    holder.classList.remove('open');
    push(holder, 0);
    // The keyboard doesn't stay on what can't be seen.
    if (holder.lastElementChild!.contains(document.activeElement))
      (holder.firstElementChild as HTMLElement).focus({ preventScroll: true });
  }

  /** The list has moved. Perhaps because the keyboard came to a button that wasn't in view: it stays there. */
  scrolled() {
    if (!this.#open?.lastElementChild!.contains(document.activeElement)) this.close();
  }

  /** Its buttons are those of a record; they stay uncovered while that is the same. */
  draw<R extends DataRecord>(holder: HTMLElement, record: R, actions: readonly Action<R>[]) {
    if (holder === this.#open && !record.isSameAs(this.#records.get(holder))) this.close();
    this.#records.set(holder, record);
    const look = ({ kind = 'steel' }: Action<R>) => `stacked ${kind}`;
    const buttons = actionButtons(actions, record, look, () => this.close());
    render(buttons, holder.lastElementChild as HTMLElement);
    // The keyboard comes to them without the row where that is only read: they say themselves what they are for.
    const row = holder.firstElementChild as HTMLElement;
    for (const each of holder.lastElementChild!.children)
      each.ariaDescribedByElements = row.tabIndex < 0 ? [row] : null;
  }

  end() {
    this.#stopping.abort();
  }
}
