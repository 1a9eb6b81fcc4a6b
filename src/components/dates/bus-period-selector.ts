import { bindings, create, define, Display, html } from '../../foundation/component';
import { icon } from '../../foundation/controls';
import { writeDate } from '../../foundation/date-pattern';
import { peek } from '../../foundation/reactive';
import { dateFormats } from '../../foundation/settings';
import { dateOf, dayOf, levels, nearestDay, type Level } from './calendar';
import { DateSheet } from './date-sheet';
import { chosen, isAtEnd, isSameMonth, stepped, workingDay, type PeriodRules } from './period';
import { today } from './today';

/**
 * The day or month of the figures below, between two arrows; the middle opens a calendar. Its value is the date as
 * the server reads it.
 */
export class BusPeriodSelector extends define(Display, {
  type: 'bus_period_selector',
  settings: {
    /** The day on which the selector was made, unless somebody says another. */
    date: null as Date | null,
    level: 'D' as Level,
    minDate: null as Date | null,
    maxDate: null as Date | null,
    dateFormat: 'm/d/Y',
    disableWeekends: false,
    /** In place of showing them greyed. */
    hideDisabledArrows: false,
    value: '',
  },
}) {
  static css = 'stepper';
  static bindings = bindings<BusPeriodSelector>({
    // The latest day that there is; a later one leaves the choice alone.
    date: (me) => peek(() => me.#latest),
    maxDate: today,
    value: (me) => me.getBusPeriod(),
  });

  get #latest(): Date {
    const most = this.getMaxDate();
    const latest = most && most < today() ? most : today();
    if (this.getLevel() === 'D' || !this.getDisableWeekends()) return latest;
    // A month that has only had a weekend so far would show nothing but zeros.
    const worked = workingDay(latest);
    return worked.getMonth() === latest.getMonth() ? latest : worked;
  }

  getBusPeriod(): string {
    const date = this.getDate();
    return date ? writeDate(date, this.getDateFormat()) : '';
  }

  get #rules(): PeriodRules {
    return {
      level: this.getLevel(),
      minDate: this.getMinDate(),
      maxDate: this.getMaxDate(),
      disableWeekends: this.getDisableWeekends(),
    };
  }

  /** A day outside the limits is refused. */
  applyDate(given: unknown): Date | null | undefined {
    const asked = dateOf(given);
    if (!asked) return null;
    let date = dayOf(asked);
    if (this.getDisableWeekends() && this.getLevel() === 'D') {
      date = workingDay(date);
      // The month has no working day yet: the one before is the latest.
      if (date.getMonth() !== asked.getMonth()) this.setMaxDate(date);
    }
    const [least, most] = [this.getMinDate(), this.getMaxDate()];
    return (least && date < least) || (most && date > most) ? undefined : date;
  }

  applyLevel(level: Level): Level | undefined {
    return levels.includes(level) ? level : undefined;
  }

  updateLevel(level: Level) {
    const date = this.getDate();
    if (!date || level !== 'D' || !this.getDisableWeekends()) return;
    const worked = nearestDay(date, this.#rules);
    // A month that has only had a weekend so far has none: its own day leads to the Friday before.
    this.setDate(worked.getMonth() === date.getMonth() ? worked : date);
  }

  applyMinDate(date: unknown): Date | null {
    return limitOf(date);
  }
  applyMaxDate(date: unknown): Date | null {
    return limitOf(date);
  }

  updateMinDate(least: Date | null) {
    const date = this.getDate();
    if (least && date && date < least) this.setDate(least);
  }
  updateMaxDate(most: Date | null, former?: Date | null) {
    const date = this.getDate();
    if (!most || !date) return;
    // The month that is going on has one more day, and its name doesn't say up to which one it is told.
    const goesOn = this.getLevel() !== 'D' && !!former && most > former && isSameMonth(date, most);
    if (date > most || goesOn) this.setDate(most);
  }

  override template() {
    const [date, level] = [this.getDate(), this.getLevel()];
    const text = date && writeDate(date, level === 'D' ? dateFormats.dateShort : 'M Y');
    return html`${this.#arrow(-1)}
      <button type="button" class="button bare" aria-live="polite" @click=${() => this.#choose()}>
        ${text}
      </button>
      ${this.#arrow(1)}`;
  }

  #arrow(by: 1 | -1) {
    const date = this.getDate();
    const isEnd = !!date && isAtEnd(date, by, this.#rules);
    if (isEnd && this.getHideDisabledArrows()) return html`<span></span>`;
    return html`<button
      type="button"
      class="button bare"
      aria-label=${by < 0 ? 'Previous' : 'Next'}
      ?disabled=${isEnd}
      @click=${() => date && this.setDate(stepped(date, by, this.#rules))}
    >
      ${icon(by < 0 ? 'angle-left' : 'angle-right')}
    </button>`;
  }

  #choose() {
    const lowest = this.getLevel() === 'D' ? 'D' : 'M';
    const sheet = create(
      DateSheet,
      {
        name: 'busPeriodPicker',
        value: this.getDate() ?? today(),
        minDate: this.getMinDate(),
        maxDate: this.getMaxDate(),
        disableWeekends: this.getDisableWeekends(),
        minLevel: lowest,
        currentLevel: lowest,
        destroyOnHide: true,
      },
      this,
    );
    sheet.on('change', (_sheet, date) => this.setDate(date && chosen(date, this.#rules)));
    sheet.show();
  }
}

function limitOf(given: unknown): Date | null {
  const date = dateOf(given);
  return date && dayOf(date);
}
