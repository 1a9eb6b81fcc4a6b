/*
 * Describes the section in which a rule's subscribers are chosen and shown by name. The form and
 * the display both work on SUBSCRIBERS of the edited rule.
 */
import { lines } from '../../../components/displays/contact';
import { inputsOf } from '../../../components/fields';
import type { Section } from '../../../components/sections';
import { bindings, define, Display, element, html } from '../../../foundation/component';
import { AssigneeList } from '../assignee-list';
import { EditedRule } from '../edited-rule';
import { isOfTeam } from '../rule';

const rule = inputsOf(EditedRule);

class AssigneesForm extends define(rule.Form, {
  type: 'alerts_form_subscribers',
  eConfig: { list: rule(AssigneeList, 'SUBSCRIBERS') },
}) {
  static bindings = bindings<AssigneesForm>({
    // Either condition locks the form. The second is also given to the section itself, as its
    // readOnly.
    readOnly: (me) => !me.getValue().IS_EDITABLE || isOfTeam(me.getValue()),
  });
}

class Assignees extends define(Display, { type: 'alerts_display_subscribers' }) {
  override template(edited: EditedRule | null) {
    // Without a rule the list is empty, so null needs no template of its own.
    return html`${lines(...(edited?.SUBSCRIBERS ?? []).map(({ DISPLAY_NAME }) => DISPLAY_NAME))}`;
  }
}

export const assigneesSection: Section<EditedRule> = {
  title: 'Assignees',
  form: element(AssigneesForm),
  display: element(Assignees),
  readOnly: isOfTeam,
};
