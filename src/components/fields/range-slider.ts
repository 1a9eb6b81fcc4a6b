/*
 * Lets somebody pick a span with two native range inputs laid on one line. A moved thumb only
 * changes the low or high setting; the followed settings then redraw both inputs and the custom
 * properties that the stylesheet can use.
 */
import { Component, define } from '../../foundation/component';
import './range-slider.css';
import { stayWhenScrolled } from './thumb';

/** Wide spans move in steps that a finger can hit: about a hundred of them, in round numbers. */
const stepOf = (span: number) => 10 ** Math.max(0, Math.floor(Math.log10(span)) - 2);

/** Two thumbs on one line; neither passes the other. */
export class RangeSlider extends define(Component, {
  type: 'range_slider',
  settings: { minValue: 0, maxValue: 100, low: 0, high: 100, disabled: false },
}) {
  /**
   * The low thumb comes first and the high one second; #draw pairs them with their values by this
   * order.
   */
  readonly #thumbs = [document.createElement('input'), document.createElement('input')] as const;

  protected override ready() {
    super.ready();
    const [low, high] = this.#thumbs;
    for (const [thumb, label] of [
      [low, 'From'],
      [high, 'To'],
    ] as const) {
      thumb.type = 'range';
      thumb.ariaLabel = label;
      // Both ends are remembered and put back together, whichever thumb was touched.
      stayWhenScrolled(
        thumb,
        () => [this.getLow(), this.getHigh()] as const,
        ([from, to]) => {
          this.setLow(from);
          this.setHigh(to);
        },
      );
    }
    // With the high end at 30, dragging this thumb to 45 stores 30.
    low.oninput = () => this.setLow(Math.min(Number(low.value), this.getHigh()));
    high.oninput = () => this.setHigh(Math.max(Number(high.value), this.getLow()));
    this.el.append(low, high);
    this.follow(
      () =>
        [this.getMinValue(), this.getMaxValue(), this.getLow(), this.getHigh(), this.getDisabled()] as const,
      ([least, most, ...values]) => this.#draw(least, most, ...values),
    );
  }

  #draw(least: number, most: number, low: number, high: number, isDisabled: boolean) {
    // Equal bounds would give 0, which can be neither divided by nor turned into a step.
    const span = most - least || 1;
    for (const [index, value] of [low, high].entries()) {
      const thumb = this.#thumbs[index]!;
      thumb.min = String(least);
      thumb.max = String(most);
      // A span of 100 gives steps of 1, and one of 25,000 gives steps of 100.
      thumb.step = String(stepOf(span));
      // Has to follow the bounds and the step, since a range input fits an assigned value to them
      // at once.
      thumb.value = String(value);
      thumb.disabled = isDisabled;
    }
    // A value outside the bounds is drawn at the nearer end: 150 on a line from 0 to 100 gives 1.
    const part = (value: number) => String(Math.min(1, Math.max(0, (value - least) / span)));
    this.el.style.setProperty('--low', part(low));
    this.el.style.setProperty('--high', part(high));
    // Both at the end: the lower one must be reachable to come back.
    this.#thumbs[0].classList.toggle('front', low - least > most - high);
  }
}
