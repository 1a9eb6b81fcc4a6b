/*
 * Lets people choose a time from scrolling columns of hours, minutes and, on a twelve-hour clock,
 * AM or PM. The sheet splits its value into slots and fills the columns again whenever value, step
 * or clock changes. A column takes its value from where it is scrolled to, or from the arrow keys.
 * Nothing leaves the sheet until DONE, which joins the columns into a time of today, fires
 * "change" and hides it; CANCEL just hides it.
 */
import { Component, define, Display, element, html, Panel } from '../../foundation/component';
import { onStep, slotsOf, stepOf, timeOf, type Slots } from './time';
import './time-sheet.css';

const range = (count: number, first = 0, step = 1) =>
  Array.from({ length: count }, (_, at) => first + at * step);
const twoDigits = (value: string | number) => String(value).padStart(2, '0');

/** One column of the sheet: the value in its middle is chosen. */
class Slot extends define(Component, {
  type: 'time_slot',
  settings: { label: '', values: [] as readonly (string | number)[], value: null as string | number | null },
}) {
  protected override ready() {
    super.ready();
    this.el.role = 'listbox';
    this.el.ariaLabel = this.getLabel();
    this.el.tabIndex = 0;
    this.listen(this.el, 'scroll', () => this.#scrolled(), { passive: true });
    this.listen(this.el, 'click', (event) => this.#tap(event));
    this.listen(this.el, 'keydown', (event) => this.#key(event));
    // New items have to be in place before one can be marked as selected and scrolled to.
    this.follow(
      () => this.getValues(),
      (values) => {
        this.el.replaceChildren(...values.map((value) => this.#item(value)));
        this.updateValue(this.getValue());
        this.#showValue();
      },
    );
    // A column that isn't laid out has no item height and can't scroll, so its position is set
    // again once it is seen.
    this.onSeen(() => this.#showValue());
  }

  #item(value: string | number) {
    const item = document.createElement('div');
    item.id = `time-${this.getLabel()[0]}-${value}`;
    item.role = 'option';
    item.textContent = this.getLabel() === 'Minutes' ? twoDigits(value) : String(value);
    return item;
  }

  get #height() {
    // An empty column counts as 1 high, which keeps the division in #scrolled() from being by
    // zero.
    return (this.el.firstElementChild as HTMLElement | null)?.offsetHeight || 1;
  }

  #scrolled() {
    // With items 40 high, a scrollTop of 95 gives 2.375 and so the item at index 2. Past the last
    // item there is no value, and the old one stays.
    const value = this.getValues()[Math.round(this.el.scrollTop / this.#height)];
    if (value !== undefined) this.setValue(value);
  }

  #tap(event: MouseEvent) {
    const at = Array.from(this.el.children).indexOf(event.target as Element);
    // A tap just scrolls; the scroll listener sets the value on the way. A tap on the column
    // itself, beside its items, has index -1 and does nothing.
    if (at >= 0) this.el.scrollTo({ top: at * this.#height, behavior: 'smooth' });
  }

  #key(event: KeyboardEvent) {
    const by = { ArrowDown: 1, ArrowUp: -1 }[event.key];
    const next = by && this.getValues()[this.getValues().indexOf(this.getValue()!) + by];
    // Other keys, such as Tab, keep their usual effect. At either end an arrow key is still taken,
    // but the value stays.
    if (!by) return;
    event.preventDefault();
    if (next !== undefined) this.setValue(next);
    this.#showValue();
  }

  #showValue() {
    this.el.scrollTop = this.getValues().indexOf(this.getValue()!) * this.#height;
  }

  updateValue(value: string | number | null) {
    const at = this.getValues().indexOf(value!);
    Array.from(this.el.children).forEach((item, each) => (item.ariaSelected = String(each === at)));
    this.el.setAttribute('aria-activedescendant', this.el.children[at]?.id ?? '');
  }
}

class TimeFooter extends define(Display, { type: 'time_footer' }) {
  static css = 'footer';
  override template() {
    const sheet = this.owner as TimeSheet;
    return html`<button type="button" class="button bare soft" @click=${() => sheet.hide()}>CANCEL</button>
      <button type="button" class="button bare" @click=${() => sheet.done()}>DONE</button>`;
  }
}

/** Hours and minutes in columns. Fires "change" with today's date at the chosen time. */
export class TimeSheet extends define(Panel, {
  type: 'tq_time_picker_selector',
  settings: {
    edge: 'bottom' as const,
    title: 'Select Time',
    value: null as Date | null,
    stepSize: 1,
    twelveHourFormat: true,
  },
  events: {} as { change: [time: Date] },
  eConfig: {
    hours: element(Slot, { label: 'Hours' }),
    minutes: element(Slot, { label: 'Minutes' }),
    ampm: element(Slot, { label: 'AM or PM', values: ['AM', 'PM'] }),
    footer: element(TimeFooter, { docked: 'bottom' }),
  },
}) {
  applyStepSize(step: number) {
    return stepOf(step);
  }

  protected override ready() {
    super.ready();
    this.follow(
      () => [this.getValue(), this.getStepSize(), this.getTwelveHourFormat()] as const,
      ([value, step, isTwelveHour]) =>
        this.#show(slotsOf(onStep(value ?? new Date(), step), step, isTwelveHour)),
    );
  }

  #show({ hours, minutes, ampm }: Slots) {
    const step = this.getStepSize();
    // The twelve-hour column runs from 1 to 12, the other from 0 to 23. A step of 15 gives the
    // minutes 0, 15, 30 and 45; the steps of stepOf() all divide 60.
    this.setHours({ values: ampm ? range(12, 1) : range(24), value: hours });
    this.setMinutes({ values: range(60 / step, 0, step), value: minutes });
    this.setAmpm(ampm ? { value: ampm } : false);
  }

  done() {
    const slots = {
      hours: this.getHours()!.getValue(),
      minutes: this.getMinutes()!.getValue(),
      ampm: this.getAmpm()?.getValue() ?? '',
    } as Slots;
    this.fire('change', timeOf(slots));
    this.hide();
  }
}
