import { define } from '../../foundation/component';
import { dateFormats } from '../../foundation/settings';
import { writeDate } from '../../foundation/date-pattern';
import { dayOf, type Level } from './calendar';
import { DateSheet } from './date-sheet';
import { PickedDate } from './picked-date';

/** A day, picked from a calendar. */
export class DatePicker extends define(PickedDate, {
  type: 'tq_date_picker',
  settings: {
    minDate: null as Date | null,
    maxDate: null as Date | null,
    /** Also a date that nobody has picked now must lie between these. */
    alwaysWithin: false,
    disableWeekends: false,
    minLevel: 'D' as Level,
    dateFormat: dateFormats.date,
  },
}) {
  protected readonly iconName = 'calendar-alt';

  protected get pattern() {
    return this.getDateFormat();
  }

  protected createPicker() {
    return this.sheet(DateSheet, {
      value: this.getValue() ?? new Date(),
      minDate: this.getMinDate(),
      maxDate: this.getMaxDate(),
      disableWeekends: this.getDisableWeekends(),
      minLevel: this.getMinLevel(),
      currentLevel: this.getMinLevel(),
    });
  }

  /** What was right when it was saved keeps nobody from saving something else later. */
  protected override check(date: Date): readonly string[] {
    const errors = super.check(date);
    if (!this.isPicked && !this.getAlwaysWithin()) return errors;
    const [day, first, last] = [date, this.getMinDate(), this.getMaxDate()].map(
      (each) => each && dayOf(each),
    );
    const shown = (limit: Date) => writeDate(limit, this.pattern);
    return [
      ...errors,
      ...(first && day! < first ? [`Choose ${shown(first)} or later`] : []),
      ...(last && day! > last ? [`Choose ${shown(last)} or earlier`] : []),
    ];
  }
}
