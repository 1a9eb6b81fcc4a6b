import { any } from '../../data/record';
import { element } from '../../foundation/component';
import { DualSliderWithInputs } from './dual-slider';

/** The field of a filter record that asks for amounts between two, of which `highest` stands for any above as well. */
export const amountsBetween = (label: string, lowProperty: string, highProperty: string, highest: number) =>
  any<{ readonly low: number; readonly high: number } | null>({
    isFilter: true,
    // Both thumbs at their ends leave nothing out, however much it is.
    convert: (range) => (range && range.low <= 0 && range.high >= highest ? null : range),
    filterConfig: { isRange: true, lowProperty, highProperty, highest },
    inputConfig: element(DualSliderWithInputs, { label, maxValue: highest }),
  });
