import { render } from 'lit-html';
import type { DataRecord } from '../../data/record';
import { isEmpty } from '../../foundation/values';
import { define } from '../../foundation/component';
import type { LookupRules } from './lookup';
import { LookupField } from './lookup-field';
import './filtered-select.css';

/** A choice whose record then stands in place of the field that found it, until it is cleared. */
export class FilteredSelect extends define(LookupField, {
  type: 'tq_filtered_select',
  settings: {
    /** What the typed text is compared with, or the parameter that carries it. */
    filterField: 'text',
    minLength: 0,
    /** Milliseconds without a key before the list is filtered. */
    deferTime: 500,
    /** The server filters the list, not this device. */
    remote: false,
    /** The typed text can be chosen too. */
    allowCustom: false,
    /** How the chosen record looks, where its displayed text isn't enough. */
    displayTpl: null as ((record: any) => unknown) | null,
  },
}) {
  readonly #chosen = document.createElement('span');

  protected get rules(): LookupRules {
    return {
      store: this.getStore(),
      displayField: this.getDisplayField(),
      valueField: this.getValueField(),
      queryField: this.getFilterField(),
      isRemote: this.getRemote(),
      minChars: this.getMinLength(),
      delay: this.getDeferTime(),
      anyMatch: true,
      caseSensitive: false,
      autoSelect: this.getAutoSelect() && !isEmpty(this.getValue()),
      allowCustomValue: false,
      autoLoad: true,
      offersText: this.getAllowCustom(),
    };
  }

  protected override ready() {
    super.ready();
    this.#chosen.className = 'chosen';
    this.control.after(this.#chosen);
    this.follow(
      () => [this.getSelection(), this.getReadOnly()] as const,
      ([record, isReadOnly]) => this.#showChosen(record, isReadOnly),
    );
  }

  /** It takes the keyboard from the field that what was chosen hides. */
  override updateClearable(clearable: boolean) {
    super.updateClearable(clearable);
    const button = this.box.querySelector<HTMLElement>('.clear');
    if (button) button.tabIndex = 0;
  }

  protected override entered() {
    if (!this.isMoving && this.lookup.isLongEnough) this.expand();
  }

  #showChosen(record: DataRecord | null, isReadOnly: boolean) {
    const template = this.getDisplayTpl();
    const hasKeyboard = this.box.contains(document.activeElement);
    this.control.hidden = !!record;
    this.box.hidden = isReadOnly && !record;
    this.#chosen.hidden = !record;
    render(record && (template ? template(record) : this.lookup.displayOf(record)), this.#chosen);
    if (hasKeyboard) (record ? this.box.querySelector<HTMLElement>('.clear') : this.control)?.focus();
  }
}
