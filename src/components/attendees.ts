/*
 * Edits a store of attendees, with a form in each item of the list. A record that is still phantom
 * gets an employee lookup, any other shows just its name. What is selected in the lookup goes
 * straight into the record, and a form that is made anew fills its lookup from that same record.
 * The placeholder comes down from the list through the item to the form.
 */
import { Attendee } from '../data/common/attendee';
import { Employee } from '../data/common/fast-find';
import { bindings, define, Display, element, type ElementConfig } from '../foundation/component';
import { inputsOf } from './fields';
import { ComponentList, ListItem } from './list/component-list';
import { fastFind } from './lookups';

const attendee = inputsOf(Attendee);

class AttendeeForm extends define(attendee.Form, {
  type: 'attendee_form',
  settings: { placeholder: '' },
  eConfig: {
    selEmployee: element(fastFind.Employee, {
      valueField: null,
      errorName: 'Attendee',
      required: true,
    }),
    displayName: element(Display, { cls: 'name' }),
  },
}) {
  static bindings = bindings<AttendeeForm>({
    // Whom the server knows is only named.
    selEmployee: { when: (me) => me.getValue().phantom, placeholder: (me) => me.getPlaceholder() },
    displayName: { when: (me) => !me.getValue().phantom, data: (me) => me.getValue().NAME },
  });

  updateSelEmployee(field: fastFind.Employee | null) {
    const { NAME, EMAIL, FIRST_NAME, LAST_NAME } = this.getValue();
    // Record and employee have different names for the same four texts: this maps them back, and
    // the select handler below maps them forth.
    const names = { EMP_DISPLAY_NAME: NAME, EMP_GIVEN_NAME: FIRST_NAME, EMP_SIR_NAME: LAST_NAME };
    // Somebody who was chosen before the form was made anew.
    if (NAME) field?.setSelection(new Employee({ ...names, EMP_EMAIL: EMAIL }));
    field?.on('select', (_field, [employee]) => {
      // A selection without an employee empties all four texts, so that no e-mail address stays
      // behind from somebody who is no longer chosen.
      const { EMP_DISPLAY_NAME, EMP_EMAIL, EMP_GIVEN_NAME, EMP_SIR_NAME } = (employee ??
        {}) as Partial<Employee>;
      this.getValue().set({
        NAME: EMP_DISPLAY_NAME ?? '',
        EMAIL: EMP_EMAIL ?? '',
        FIRST_NAME: EMP_GIVEN_NAME ?? '',
        LAST_NAME: EMP_SIR_NAME ?? '',
      });
    });
  }
}

class AttendeeItem extends define(ListItem, {
  type: 'attendee_item',
  eConfig: { form: element(AttendeeForm) },
}) {
  static bindings = bindings<AttendeeItem>({
    form: { placeholder: (me) => (me.owner as AttendeeList | null)?.getPlaceholder() },
  });
}

/** Who is invited to a meeting: employees, whom people look up, add and remove. */
export class AttendeeList extends define(ComponentList, {
  type: 'attendee_list',
  settings: {
    title: 'Attendees',
    placeholder: 'Select Attendee',
    item: element(AttendeeItem) as ElementConfig<ListItem>,
  },
  eConfig: { btnAdd: { text: 'Add Attendee', docked: 'top' } },
}) {}
