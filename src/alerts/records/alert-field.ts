import { parseDate, writeDate } from '../../foundation/date-pattern';
import { dateFormats } from '../../foundation/settings';

/** Something that a rule can test and an alert shows, as the server writes it. */
export interface AlertField {
  readonly ID: number;
  readonly NAME?: string;
  readonly REQUIRED?: boolean;
  readonly SELECTED?: boolean;
  readonly VALUE?: string | number | boolean | null;
  /** What the value stands for, such as a customer's name. */
  readonly DESCRIPTION?: string | null;
  /** The number of the operator that compares the value. */
  readonly OPERATOR?: number | null;
}

/** A field that says little but its number, with all that is known of it; its own value and operator stay. */
export function complete<Field extends AlertField>(own: Field, known: readonly Field[]): Field {
  const definition = known.find(({ ID }) => ID === own.ID);
  if (!definition) return own;
  return {
    ...definition,
    VALUE: own.VALUE ?? definition.VALUE,
    OPERATOR: own.OPERATOR || definition.OPERATOR,
    SELECTED: !!own.SELECTED || !!definition.SELECTED,
  };
}

/** As the server writes a moment; a time without parts of a second is a text like any other. */
const moment = /^(\d{4}-\d\d-\d\d \d\d:\d\d:\d\d)\.\d+$/;

export function valueText({ VALUE, DESCRIPTION }: AlertField): string {
  const value = String(VALUE ?? '');
  const date = parseDate(moment.exec(value)?.[1] ?? '', 'Y-m-d H:i:s');
  if (date) return writeDate(date, dateFormats.dateTime);
  return DESCRIPTION ? `${DESCRIPTION} (${value})` : value;
}
