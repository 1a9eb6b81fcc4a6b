import {
  CollapsibleContainer,
  Container,
  define,
  Display,
  element,
  html,
  nothing,
} from '../../foundation/component';
import { hasDecimalComma } from '../../components/fields/typed-field';
import { icon } from '../../foundation/controls';
import { notice } from '../../data/request/notice';
import type { Item } from '../records/item';
import { type Entry, pieces } from './entries';
import './keypad.css';
import { takeThumbs } from './thumbs';
import { press, textOf, valueOf } from './typing';

const typing = 'input, textarea, select, [contenteditable]';
/** A message or a field has the keys. */
export const isElsewhere = ({ target }: KeyboardEvent) =>
  !!document.querySelector('dialog[open]') || !!(target as Element).closest(typing);

/** What Enter is for where it has the keyboard's focus. */
const pressable = 'button, a, .row';

/** As in a form or a table, these lead on from what has been typed: the next figure would go on with it. */
const onward = ['Tab', 'ArrowDown', 'ArrowUp'];

/** What people write between two numbers that make no sum, as in "4*25", "100-5", "12'6" and "2 1/2". */
const between = /^([^\p{L}\d=.,]|x)$/iu;

const uncounted = { title: 'Error', message: 'Enter one number, or a sum such as 12+6' };

/** What every pad of an item tells: the person goes to another item, or is done. */
export interface PadEvents {
  action_next: [];
  action_prev: [];
  action_done: [];
}

/** Shows what is typed. */
class Reading extends define(Display, { type: 'count_display_keypad_value' }) {
  static css = 'reading';

  override template() {
    const pad = this.up(Keypad)!;
    const { entries, result } = pad.getEntries();
    if (entries.length === 1) return this.#one(pad);
    return html`${entries.map(
      (entry) =>
        html`<button
          type="button"
          class="entry"
          aria-pressed=${entry === pad.entry}
          @click=${() => pad.choose(entry)}
        >
          <span>${entry.label}</span><output>${pad.textFor(entry)}</output>
        </button>`,
    )}${
      result
        ? html`<div class="entry">
            <span>${result.label}</span><output>${textOf(pad.valueAt(result.field))}</output>
          </div>`
        : nothing
    }`;
  }

  #one(pad: Keypad) {
    const isCollapsed = pad.getCollapsed();
    const label = isCollapsed ? 'Show Keypad' : 'Hide Keypad';
    return html`${
        isCollapsed && !pad.getTyped()
          ? html`<span class="note">Show Keypad</span>`
          : html`<output>${pad.textFor(pad.entry)}</output>`
      }<button
        type="button"
        class="button bare"
        aria-label=${label}
        aria-expanded=${!isCollapsed}
        @click=${() => pad.setCollapsed(!isCollapsed)}
      >
        ${icon(isCollapsed ? 'angle-up' : 'angle-down')}
      </button>`;
  }
}

/** Four keys a row; the last one of each leads on. */
class Keys extends define(Display, { type: 'count_widget_keypad_buttons' }) {
  static css = 'keypad';

  override template() {
    const pad = this.up(Keypad)!;
    const isRead = pad.getReadOnly();
    const key = (text: string) =>
      html`<button type="button" class="key" ?disabled=${isRead} @click=${() => pad.press(text)}>
        ${text}
      </button>`;
    const lead = (text: string, event: keyof PadEvents, look = '') =>
      html`<button type="button" class="key word ${look}" @click=${() => pad.leave(event)}>${text}</button>`;
    return html`${['1', '2', '3'].map(key)}${lead('Next', 'action_next')}${['4', '5', '6'].map(key)}${lead(
        'Prev',
        'action_prev',
      )}${['7', '8', '9'].map(key)}<button
        type="button"
        class="key steel"
        ?disabled=${isRead}
        @click=${() => pad.press('=')}
      >
        =</button
      >${key(pad.getEntries().sign)}${key('0')}<button
        type="button"
        class="key"
        aria-label="Delete"
        ?disabled=${isRead}
        @click=${() => pad.press('delete')}
      >
        ${icon('backspace')}</button
      >${lead('Done', 'action_done', 'go')}`;
  }
}

/** Types figures into an item, which has their value with each key. */
export class Keypad extends define(Container, {
  type: 'count_widget_keypad',
  settings: {
    item: null as Item | null,
    entries: pieces,
    readOnly: false,
    collapsed: false,
    /** The figure that is being typed, by its place among the entries. */
    active: 0,
    /** What has been typed for it so far; null shows what the item has. */
    text: null as string | null,
    /** Something has been typed since the item came or the keys were hidden: a keyboard types without them. */
    typed: false,
  },
  events: {} as PadEvents,
  eConfig: {
    reading: element(Reading),
    tray: element(CollapsibleContainer, { collapseDirection: 'down' }),
    keys: element(Keys),
  },
  eLayout: ['reading', { name: 'tray', children: ['keys'] }],
}) {
  protected override ready() {
    super.ready();
    this.listen(document, 'keydown', (event) => this.#key(event));
    // Enter goes on, and doesn't press again what was tapped, whose icon may change by the tap.
    const leaveButton = ({ detail: taps, target }: MouseEvent) =>
      void (taps && (target as Element).closest('button')?.blur());
    this.listen(this.el, 'click', leaveButton, { capture: true });
    takeThumbs(this);
  }

  /** The keys of a keyboard do what those on the screen do, unless something else has them. */
  #key(event: KeyboardEvent) {
    const { defaultPrevented, ctrlKey, altKey, metaKey, target } = event;
    // Some keyboards have no point beside their figures. Among pieces the comma may set thousands apart.
    const isPoint = event.key === ',' && (this.getEntries().sign === '.' || hasDecimalComma());
    const key = isPoint ? '.' : event.key;
    const isOurs = !defaultPrevented && !ctrlKey && !altKey && !metaKey && this.isStaying;
    if (!isOurs || isElsewhere(event)) return;
    const isTyped = this.getText() !== null && !event.shiftKey;
    if (key === 'Enter' || (isTyped && onward.includes(key))) {
      if ((target as Element).closest(pressable)) return;
      if (key === 'ArrowUp') this.leave('action_prev');
      else this.#goOn();
    } else if (key === 'Backspace') this.press('delete');
    else if (/^[\d=.]$/.test(key) || key === this.getEntries().sign) this.press(key);
    else if (
      between.test(key) &&
      /\d$/.test(this.textFor(this.entry)) &&
      !(key === ' ' && (target as Element).closest(pressable))
    )
      this.press(key);
    else return;
    event.preventDefault();
    // Enter goes on from here then, and doesn't press what was used before, such as a tab.
    (target as Element).closest<HTMLElement>(pressable)?.blur();
  }

  /** From a belt's width to its length, and from there to the next item. */
  #goOn() {
    const next = this.getEntries().entries[this.getActive() + 1];
    if (next && this.valueAt(this.entry.field) !== null) this.choose(next);
    else this.leave('action_next');
  }

  get entry(): Entry {
    return this.getEntries().entries[this.getActive()]!;
  }

  valueAt(field: Entry['field']): number | null {
    return this.getItem()?.get(field) ?? null;
  }

  /** A sum stays as it was typed while it is still what the item has. */
  textFor(entry: Entry): string {
    const value = this.valueAt(entry.field);
    const text = entry === this.entry ? this.getText() : null;
    return text !== null && valueOf(text) === value ? text : textOf(value);
  }

  /** What was typed ends with its item, also when the next one has the same count; that begins with its first figure. */
  updateItem() {
    this.#begin();
  }

  updateEntries() {
    this.#begin();
  }

  #begin() {
    this.setActive(0);
    this.setText(null);
    this.setTyped(false);
  }

  updateCollapsed(collapsed: boolean) {
    this.setTyped(false);
    this.getTray()!.setCollapsed(collapsed);
  }

  press(key: string) {
    const { entry } = this;
    const item = this.getItem();
    if (!item || this.getReadOnly()) return;
    const text = press(this.textFor(entry), key, entry);
    this.setText(text);
    this.setTyped(true);
    // Also a 0 that stood there already is counted now; a receipt says nothing of it.
    const IS_REST = item.IS_REST && entry.field !== 'ACTUAL_COUNT';
    item.setAny({ [entry.field]: valueOf(text), IS_REST });
  }

  choose(entry: Entry) {
    if (!this.isCountable()) return;
    this.setActive(this.getEntries().entries.indexOf(entry));
    this.setText(null);
  }

  /** Whether what was typed counts something; the person hears if it doesn't. */
  isCountable(): boolean {
    const text = this.textFor(this.entry);
    const isCountable = !/\d/.test(text) || valueOf(text) !== null;
    if (!isCountable) void notice.alert(uncounted);
    return isCountable;
  }

  leave(event: keyof PadEvents) {
    if (!this.isCountable()) return;
    this.setText(null);
    const { entries, staysAtItem } = this.getEntries();
    if (staysAtItem && event !== 'action_done') this.setActive((this.getActive() + 1) % entries.length);
    this.fire(event);
  }
}
