/*
 * Builds a slider from a range input and an output that shows the value with its unit. Dragging
 * and arrow keys both end in `setValue`; the second function given to `follow` writes the settings
 * back to both elements.
 */
import { define } from '../../foundation/component';
import { Input } from './input';
import './step-slider.css';
import { stayWhenScrolled } from './thumb';

/** One thumb on a line that moves in steps; a value between two steps stays until somebody moves it. */
export class StepSlider extends define(Input, {
  type: 'tq_step_slider',
  settings: { value: 0, minValue: 0, maxValue: 100, step: 25, unit: '%' },
}) {
  static css = 'field';

  protected override ready() {
    super.ready();
    const thumb = document.createElement('input');
    const shown = document.createElement('output');
    thumb.type = 'range';
    thumb.oninput = () => {
      const step = this.getStep();
      this.setValue(Math.round(Number(thumb.value) / step) * step);
    };
    this.inner.append(thumb, shown);
    this.follow(
      () => {
        const isFixed = this.getReadOnly() || this.getDisabled();
        return [this.getMinValue(), this.getMaxValue(), this.getValue(), this.getLabel(), isFixed] as const;
      },
      ([least, most, value, label, isFixed]) => {
        // The thumb moves by 1, so that a value such as 30 can stand between steps. The limits
        // come before the value, which a range input clamps to them.
        Object.assign(thumb, { min: String(least), max: String(most), step: '1', ariaLabel: label });
        thumb.value = String(value);
        thumb.disabled = isFixed;
        shown.value = `${value}${this.getUnit()}`;
      },
    );
    stayWhenScrolled(
      thumb,
      () => this.getValue(),
      (value) => this.setValue(value),
    );
    // Arrow keys go a whole step, too.
    this.listen(thumb, 'keydown', (event) => {
      const way = { ArrowRight: 1, ArrowUp: 1, ArrowLeft: -1, ArrowDown: -1 }[event.key];
      if (!way) return;
      // The browser's own move by 1 would be rounded back: from 50 to 51, and again to 50.
      event.preventDefault();
      const [step, value] = [this.getStep(), this.getValue()];
      // From 30 with a step of 25, right gives 50 and left 25; from 50 they give 75 and 25.
      const next = (way > 0 ? Math.floor(value / step) + 1 : Math.ceil(value / step) - 1) * step;
      this.setValue(Math.min(this.getMaxValue(), Math.max(this.getMinValue(), next)));
    });
  }
}
