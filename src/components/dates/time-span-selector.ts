import { bindings, define } from '../../foundation/component';
import { peek } from '../../foundation/reactive';
import { OptionBar, type Option } from '../../foundation/controls';

/** Three spans of time, each with the code by which figures are asked for. */
export const timeSpans = {
  today: { value: 'DAILY', text: 'Today' },
  mtd: { value: 'MTD', text: 'MTD' },
  ytd: { value: 'YTD', text: 'YTD' },
} as const;

/** The span of time that the figures below cover; its value is the span's code. */
export class TimeSpanSelector extends define(OptionBar, {
  type: 'timespanselector',
  settings: {
    /** Other texts and codes. */
    spans: timeSpans as Readonly<Record<keyof typeof timeSpans, Option>>,
    showToday: false,
    showYtd: true,
  },
}) {
  static bindings = bindings<TimeSpanSelector>({
    options: (me) => {
      const { today, mtd, ytd } = me.getSpans();
      return [...(me.getShowToday() ? [today] : []), mtd, ...(me.getShowYtd() ? [ytd] : [])];
    },
    // Other texts leave the choice alone.
    value: (me) => {
      const first = me.getShowToday() ? 'today' : 'mtd';
      return peek(() => me.getSpans())[first].value;
    },
  });
}
