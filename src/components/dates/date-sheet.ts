/*
 * Shows a calendar at one of three levels, days, months or years, and tells the chosen day once it
 * is confirmed. The sheet holds the value and the level, and the calendar inside draws from them
 * and sends clicks and keys back. A new value passes through the limits before it is kept, so the
 * handlers need not correct it themselves. Picking an item only moves the value and goes a level
 * down; listeners hear of it when done runs.
 */
import { bindings, define, Display, element, html, Panel } from '../../foundation/component';
import { icon } from '../../foundation/controls';
import { writeDate } from '../../foundation/date-pattern';
import { settle } from '../../foundation/reactive';
import {
  beside,
  dateOf,
  dayOf,
  isAllowed,
  isWithin,
  itemsOf,
  levels,
  nearestDay,
  pageOf,
  startOf,
  turn,
  type Level,
  type Limits,
} from './calendar';
import './date-sheet.css';

const usualTitle = 'Select Date';
const weekdays = ['SUN', 'MON', 'TUE', 'WED', 'THU', 'FRI', 'SAT'];
const itemText: Record<Level, string> = { D: 'd', M: 'M', Y: 'Y' };
/**
 * At level Y the heading is the year of the value alone, though the page offers several years.
 */
const pageText: Record<Level, string> = { D: 'F Y', M: 'Y', Y: 'Y' };
const itemName: Record<Level, string> = { D: 'l, F d, Y', M: 'F Y', Y: 'Y' };

class Calendar extends define(Display, { type: 'calendar' }) {
  get sheet() {
    return this.owner as DateSheet;
  }

  override template() {
    const { sheet } = this;
    const level = sheet.getCurrentLevel();
    const value = sheet.getValue();
    const arrow = (by: 1 | -1) =>
      html`<button
        type="button"
        class="button bare"
        aria-label=${by < 0 ? 'Previous' : 'Next'}
        ?disabled=${!sheet.canTurn(by)}
        @click=${() => sheet.turn(by)}
      >
        ${icon(by < 0 ? 'angle-left' : 'angle-right')}
      </button>`;
    const title = sheet.getTitle();
    return html`${title === usualTitle ? '' : html`<h2 class="name">${title}</h2>`}
      <div class="stepper">
        ${arrow(-1)}
        <button type="button" class="button bare" aria-live="polite" @click=${() => sheet.levelUp()}>
          ${writeDate(value, pageText[level])}
        </button>
        ${arrow(1)}
      </div>
      <div class="days level-${level}" @keydown=${(event: KeyboardEvent) => this.step(event)}>
        ${level === 'D' ? weekdays.map((name) => html`<span>${name}</span>`) : ''}
        ${itemsOf(value, level).map((date) => this.#item(date, level))}
      </div>
      <div class="footer">
        <button type="button" class="button bare soft" @click=${() => sheet.hide()}>CANCEL</button>
        <button type="button" class="button bare" @click=${() => sheet.done()}>DONE</button>
      </div>`;
  }

  /** An arrow leads on from the chosen day. */
  step(event: KeyboardEvent) {
    const { sheet } = this;
    const next = beside(sheet.getValue(), sheet.getCurrentLevel(), event.key, sheet.limits);
    // Keys that lead nowhere keep their usual effect, so Tab still reaches the footer.
    if (!next) return;
    event.preventDefault();
    sheet.setValue(next);
    // The redraw has to come first: until then aria-pressed is still on the day that was left, and
    // that one would get the focus.
    settle();
    this.el.querySelector<HTMLElement>('[aria-pressed=true]')!.focus();
  }

  /** Enter on the day to which the arrows have led means it; a tap may be followed by others. */
  #choose({ detail }: MouseEvent, date: Date, isChosen: boolean) {
    const { sheet } = this;
    // A click made by a key has a detail of 0, one by a pointer counts from 1. Above the lowest
    // level Enter leads down, as a tap does.
    if (!detail && isChosen && sheet.getCurrentLevel() === sheet.getMinLevel()) sheet.done();
    else sheet.pick(date);
  }

  #item(date: Date, level: Level) {
    const { sheet } = this;
    const value = sheet.getValue();
    // Dates are compared as numbers, because two Date objects are never identical. The value is
    // first taken back to the start of its day, month or year, as the items are.
    const isChosen = +date === +startOf(value, level);
    const isOther = level === 'D' && date.getMonth() !== value.getMonth();
    const isHidden = isOther && !sheet.getShowOtherMonthDays();
    const isToday = sheet.getHighlightToday() && +date === +startOf(new Date(), level);
    // Only the chosen item can be reached with Tab; the arrow keys lead to the others.
    return html`<button
      type="button"
      class="day ${isOther ? 'other' : ''} ${isToday ? 'today' : ''} ${isHidden ? 'away' : ''}"
      aria-label=${writeDate(date, itemName[level])}
      aria-pressed=${isChosen}
      tabindex=${isChosen ? 0 : -1}
      ?disabled=${isHidden || !isAllowed(date, level, sheet.limits)}
      @click=${(click: MouseEvent) => this.#choose(click, date, isChosen)}
    >
      ${writeDate(date, itemText[level])}
    </button>`;
  }
}

/**
 * A calendar that slides in from below: days, and a level up months and years. Fires "change" with the date
 * that DONE takes.
 */
export class DateSheet extends define(Panel, {
  type: 'tq_date_picker_selector',
  settings: {
    edge: 'bottom' as const,
    /** Seen where it says more than the usual one. */
    title: usualTitle,
    value: null as unknown as Date,
    currentLevel: 'D' as Level,
    minLevel: 'D' as Level,
    maxLevel: 'Y' as Level,
    minDate: null as Date | null,
    maxDate: null as Date | null,
    disableWeekends: false,
    showOtherMonthDays: true,
    highlightToday: true,
  },
  events: {} as { change: [date: Date] },
  eConfig: { calendar: element(Calendar) },
}) {
  /**
   * The setting starts as null although its type says Date. The calendar reads it without a check,
   * so it gets today or the nearest day the limits allow.
   */
  static bindings = bindings<DateSheet>({ value: (me) => nearestDay(new Date(), me.limits) });

  protected override ready() {
    super.ready();
    // The chosen day is marked before anybody goes there.
    this.listen(this.el, 'keydown', (event) => {
      // Keys pressed on a day bubble up to here as well; without this test they would move the
      // value twice.
      if (event.target === this.el) this.getCalendar()!.step(event);
    });
    // Narrower limits take the day with them.
    this.follow(
      () => this.limits,
      () => this.setValue(this.getValue()),
    );
  }

  get limits(): Limits {
    return {
      minDate: this.getMinDate(),
      maxDate: this.getMaxDate(),
      disableWeekends: this.getDisableWeekends(),
    };
  }

  /**
   * With a value of February 29, 2024, a minDate of July 1, 2026 makes it July 1, 2026.
   */
  applyValue(value: unknown): Date | undefined {
    const date = dateOf(value);
    return date ? nearestDay(date, this.limits) : undefined;
  }

  /**
   * Keeps the level between the least and the most, so #goToLevel can ask for a neighbour without
   * knowing either: with minLevel M, a step down from M stays at M.
   */
  applyCurrentLevel(level: Level): Level {
    const [least, most] = [levels.indexOf(this.getMinLevel()), levels.indexOf(this.getMaxLevel())];
    return levels[Math.min(most, Math.max(least, levels.indexOf(level)))]!;
  }

  /**
   * Compares whole pages, not days. From July 2026 with a maxDate of August 14 the next page is
   * allowed, and applyValue brings a later day in August back to the 14th.
   */
  canTurn(by: 1 | -1): boolean {
    const level = this.getCurrentLevel();
    const { minDate, maxDate } = this.limits;
    const page = pageOf(turn(this.getValue(), level, by), level);
    return by < 0 ? !(minDate && page < pageOf(minDate, level)) : !(maxDate && page > pageOf(maxDate, level));
  }

  turn(by: 1 | -1) {
    if (this.canTurn(by)) this.setValue(turn(this.getValue(), this.getCurrentLevel(), by));
  }

  levelUp() {
    this.#goToLevel(1);
  }

  /**
   * Beyond either end of the list there is no level, and nothing happens: a tap on a day changes
   * the value and stays at D.
   */
  #goToLevel(by: 1 | -1) {
    const next = levels[levels.indexOf(this.getCurrentLevel()) + by];
    if (next) this.setCurrentLevel(next);
  }

  /** A tap on a month or year leads into it. */
  pick(date: Date) {
    if (!isWithin(date, this.getCurrentLevel(), this.limits)) return;
    this.setValue(date);
    this.#goToLevel(-1);
  }

  done() {
    // This comes before hiding, since a sheet made with destroyOnHide, as PickedDate makes it,
    // ends there.
    this.fire('change', dayOf(this.getValue()));
    this.hide();
  }
}
