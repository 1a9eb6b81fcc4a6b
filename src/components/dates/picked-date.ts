import { create, define, type Panel } from '../../foundation/component';
import { iconElement, type IconName } from '../../foundation/controls/icon';
import { writeDate } from '../../foundation/date-pattern';
import { PickedField } from '../fields/picked-field';
import { dateOf } from './calendar';
import './picked-date.css';

/** Where a date or a time is chosen. */
export type Sheet = Panel & { readonly $events: { change: [date: Date] } };

/** A moment that is picked on a sheet instead of typed. */
export abstract class PickedDate extends define(PickedField, {
  type: 'picked_date',
  settings: { value: null as Date | null, defaultValue: null as Date | null, clearable: true },
}) {
  static css = 'picked';
  protected abstract readonly iconName: IconName;

  /** What a person has chosen here last. */
  #picked: Date | null = null;

  protected get isPicked() {
    return !!this.#picked && +this.#picked === +(this.getValue() ?? 0);
  }

  /** How the value reads. */
  protected abstract get pattern(): string;
  protected override ready() {
    super.ready();
    this.box.append(iconElement(this.iconName));
    this.follow(
      () => {
        const value = this.getValue();
        return value ? writeDate(value, this.pattern) : '';
      },
      (text) => (this.control.value = text),
    );
  }

  applyValue(value: unknown, old?: Date | null): Date | null {
    const date = dateOf(value);
    return date && old && +date === +old ? old : date;
  }

  /** Its "change" brings another value. */
  protected sheet<T extends Sheet>(kind: new () => T, given: Partial<T['$settings']>): T {
    const sheet = create<T>(kind, { ...given, destroyOnHide: true } as T['$settings'], this);
    sheet.on('change', (_sheet, date) => {
      this.#picked = date;
      this.setValue(date);
    });
    return sheet;
  }
}
