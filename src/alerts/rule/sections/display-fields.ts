/*
 * Lets somebody tick the fields that belong in a rule's alerts, and lists the chosen ones by name.
 * The boxes come from the rule's type and their ticks from DISPLAY_FIELDS, which holds IDs. A
 * change writes a new list to the rule, and the read-only display takes its names from that same
 * list.
 */
import { lines } from '../../../components/displays/contact';
import { inputsOf } from '../../../components/fields';
import type { Section } from '../../../components/sections';
import { bindings, define, Display, element, html, nothing } from '../../../foundation/component';
import { EditedRule } from '../edited-rule';
import { type Definition, type RuleType, toggleField } from '../rule';
import './display-fields.css';

class FieldChoice extends define(Display, {
  type: 'alerts_list_display_fields',
  settings: { readOnly: false },
}) {
  static css = 'paper';

  override template(rule: EditedRule | null) {
    const type = rule?.type;
    // Without a type there are no fields to choose from, so the headers are left out too.
    if (!type) return nothing;
    return html`<div class="headers"><span class="header">Display</span><span class="header">Name</span></div>
      ${type.FIELDS.filter(({ IS_DELETED }) => !IS_DELETED).map((field) => this.#row(rule, type, field))}`;
  }

  #row(rule: EditedRule, type: RuleType, field: Definition) {
    const { ID, NAME, REQUIRED } = field;
    // The browser flips the box before this runs. A list that comes out unchanged may cause no new
    // drawing, so the box is set from the rule afterwards.
    const toggle = (box: HTMLInputElement) => {
      rule.set({ DISPLAY_FIELDS: toggleField(type, rule.DISPLAY_FIELDS, field) });
      // One that its type needs stays.
      box.checked = rule.DISPLAY_FIELDS.includes(ID);
    };
    // A required field is ticked even where the list lacks its ID. Its box isn't disabled for
    // that: only readOnly does so.
    return html`<label class="row choice"
      ><input
        type="checkbox"
        .checked=${REQUIRED || rule.DISPLAY_FIELDS.includes(ID)}
        ?disabled=${this.getReadOnly()}
        @change=${({ target }: Event) => toggle(target as HTMLInputElement)}
      /><span>${NAME}</span></label
    >`;
  }
}

class DisplayFieldsForm extends define(inputsOf(EditedRule).Form, {
  type: 'alerts_form_display_fields',
  eConfig: { choice: element(FieldChoice) },
}) {
  /**
   * The choice is not tied to one member: it gets the whole rule as data, since it needs the type
   * as well as the list, and writes through the rule's own set.
   */
  static bindings = bindings<DisplayFieldsForm>({
    choice: { data: (me) => me.getValue(), readOnly: (me) => !me.getValue().IS_EDITABLE },
  });
}

class ShownFields extends define(Display, { type: 'alerts_display_display_fields' }) {
  override template(rule: EditedRule | null) {
    // Looks among all fields of the type, deleted ones included, so a chosen field that was
    // deleted later keeps its name here although the form no longer offers it.
    const nameOf = (id: number) => rule?.type?.FIELDS.find(({ ID }) => ID === id)?.NAME;
    return html`${lines(...(rule?.DISPLAY_FIELDS ?? []).map(nameOf))}`;
  }
}

/** What the alerts of a rule tell. */
export const displayFieldsSection: Section<EditedRule> = {
  title: 'Display Fields',
  form: element(DisplayFieldsForm),
  display: element(ShownFields),
};
