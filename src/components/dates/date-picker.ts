import { define } from '../../foundation/component';
import { dateFormats } from '../../foundation/settings';
import type { Level } from './calendar';
import { DateSheet } from './date-sheet';
import { PickedDate } from './picked-date';

/** A day, picked from a calendar. */
export class DatePicker extends define(PickedDate, {
  type: 'tq_date_picker',
  settings: {
    minDate: null as Date | null,
    maxDate: null as Date | null,
    disableWeekends: false,
    minLevel: 'D' as Level,
    dateFormat: dateFormats.date as string,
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
}
