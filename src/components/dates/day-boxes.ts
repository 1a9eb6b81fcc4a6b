import { element } from '../../foundation/component';
import { weekdays } from '../../foundation/date-pattern';
import { Checkbox } from '../fields';

const dayBox = (at: number) => element(Checkbox, { label: weekdays[at] });

/** The elements of a form that asks for days of the week. */
export const dayBoxes = {
  chkSunday: dayBox(0),
  chkMonday: dayBox(1),
  chkTuesday: dayBox(2),
  chkWednesday: dayBox(3),
  chkThursday: dayBox(4),
  chkFriday: dayBox(5),
  chkSaturday: dayBox(6),
};

/** Their bindings, by the place of a day in the week. */
export const eachDay = <Value>(value: (at: number) => Value) => ({
  chkSunday: { value: value(0) },
  chkMonday: { value: value(1) },
  chkTuesday: { value: value(2) },
  chkWednesday: { value: value(3) },
  chkThursday: { value: value(4) },
  chkFriday: { value: value(5) },
  chkSaturday: { value: value(6) },
});
