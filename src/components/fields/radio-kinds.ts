/*
 * Ready-made radio groups that differ from Radio only in their settings, except that
 * RadioButtonSet also limits which values it takes. YesNoToggle builds on that set and so inherits
 * the limit.
 */
import { define } from '../../foundation/component';
import { Radio } from './radio';

export class NotebookType extends define(Radio, {
  type: 'tq_field_panel_radio_notebook_type',
  settings: {
    name: 'notebookType',
    across: true,
    options: [
      { text: 'General', value: 'G' },
      { text: 'Expedite', value: 'E' },
      { text: 'Specific', value: 'S' },
    ],
  },
}) {}

export class SortDirection extends define(Radio, {
  type: 'field_panel_radio_sort_direction',
  settings: {
    name: 'sortDirection',
    across: true,
    options: [
      { text: 'Ascending', value: 'ASC' },
      { text: 'Descending', value: 'DESC' },
    ],
  },
}) {}

export class YesNo extends define(Radio, {
  type: 'field_panel_radio_yes_no',
  settings: {
    name: 'yesNo',
    across: true,
    options: [
      { text: 'Yes', value: true },
      { text: 'No', value: false },
    ],
  },
}) {}

/** Has no value but those of its options. */
export class RadioButtonSet extends define(Radio, {
  type: 'tq_radio_button_set',
  settings: { value: '', defaultValue: '' },
}) {
  /**
   * Options are compared strictly and without a match the result is '': a YesNoToggle keeps 'Y',
   * but true, 'y' or null become ''.
   */
  applyValue(value: unknown) {
    return this.getOptions().some((option) => option.value === value) ? value : '';
  }
}

/**
 * Its values are the letters 'Y' and 'N', so they can't be exchanged with the booleans of YesNo.
 */
export class YesNoToggle extends define(RadioButtonSet, {
  type: 'tq_yes_no_toggle',
  settings: {
    across: true,
    options: [
      { text: 'Yes', value: 'Y' },
      { text: 'No', value: 'N' },
    ],
  },
}) {}
