import { create, define, type Panel } from '../../foundation/component';
import { iconElement, type IconName } from '../../foundation/controls/icon';
import { writeDate } from '../../foundation/date-pattern';
import { Field } from '../fields/field';
import { dateOf } from './calendar';
import './picked-date.css';

/** A moment that is picked on a sheet instead of typed. */
export abstract class PickedDate extends define(Field, {
  type: 'picked_date',
  settings: { value: null as Date | null, defaultValue: null as Date | null, clearable: true },
}) {
  static css = 'picked';
  protected abstract readonly iconName: IconName;
  #sheet: Panel | null = null;

  /** How the value reads. */
  protected abstract get pattern(): string;
  /** Shows the value; its "change" brings another. */
  protected abstract createSheet(): Panel;

  protected override createControl() {
    const control = document.createElement('input');
    control.readOnly = true;
    control.role = 'combobox';
    control.ariaHasPopup = 'dialog';
    return control;
  }

  protected override ready() {
    super.ready();
    this.box.append(iconElement(this.iconName));
    this.control.onclick = () => this.open();
    this.control.onkeydown = (event) => this.#key(event as KeyboardEvent);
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

  override updateReadOnly() {
    this.showFixed();
  }

  protected override empty() {
    this.setValue(null);
  }

  #key(event: KeyboardEvent) {
    if (!['Enter', ' ', 'ArrowDown'].includes(event.key)) return;
    event.preventDefault();
    this.open();
  }

  open() {
    if (this.getReadOnly() || this.getDisabled() || this.#sheet?.getOpen()) return;
    this.#sheet?.end();
    this.#sheet = this.createSheet();
    this.#sheet.on('change', (_sheet, date: Date) => this.setValue(date));
    this.#sheet.show();
  }

  protected sheet<T extends Panel>(kind: new () => T, given: Partial<T['$settings']>): T {
    return create<T>(kind, { ...given, destroyOnHide: true } as T['$settings'], this);
  }

  override end() {
    this.#sheet?.end();
    super.end();
  }
}
