/*
 * Shows an activity in one of two forms, chosen by whether it is integrated, with a save button
 * below. The activity must be set before the bindings run, as they read it unchecked. Title and
 * route follow the record in the form, so they turn into those of a saved activity as soon as that
 * record counts as saved.
 */
import { type Form, FormFooter } from '../../components/fields';
import { submit } from '../../components/submit';
import { bindings, type Component, Container, define, element, named } from '../../foundation/component';
import { pruneEmpty } from '../../foundation/values';
import { goToCreateActivity, goToEditActivity } from '../links';
import type { Activity } from '../records/activity';
import { ActivityForm, IntegratedActivityForm } from './activity-form';
import { saveActivity } from './save';

/** Changes an activity, or makes a new one, whose page goes on as that of a saved one when its meeting fails. */
export class EditActivity extends define(Container, {
  type: 'activities_edit',
  settings: {
    scrollable: true,
    activity: null as Activity | null,
    beside: named<Component>('activities_view'),
  },
  eConfig: {
    form: element(ActivityForm),
    integratedForm: element(IntegratedActivityForm),
    footer: element(FormFooter, { btnCancel: null }),
  },
}) {
  static bindings = bindings<EditActivity>({
    title: (me) => (me.shownForm.getValue().isSaved ? 'Edit Activity' : 'Create Activity'),
    route: (me) => {
      const { isSaved, ACTIVITY_CTL_NO } = me.shownForm.getValue();
      if (isSaved) return goToEditActivity.hash({ activity: ACTIVITY_CTL_NO });
      const { ACCT_TQ_LOC, TEAM_ID, ACCT, CUSTOMER_NAME, LEAD_ID, LEAD_NAME } = me.getActivity()!;
      // What the new activity was begun with goes into the route, so that opening the route again
      // can begin it alike; empty values are left out.
      const given = { ACCT_TQ_LOC, TEAM_ID, ACCT, CUSTOMER_NAME, LEAD_ID, LEAD_NAME };
      return goToCreateActivity.hash(pruneEmpty(given));
    },
    form: {
      when: (me) => !me.getActivity()!.INTEGRATED,
      original: (me) => me.getActivity(),
      // A new activity that comes with an account locks both customer and location. Once saved,
      // the location stays locked but the customer can be changed.
      forceCustomer: (me) => !me.getActivity()!.isSaved && !!me.getActivity()!.ACCT,
    },
    integratedForm: {
      when: (me) => me.getActivity()!.INTEGRATED,
      original: (me) => me.getActivity(),
    },
    footer: { btnSave: (me) => ({ handler: () => me.#save() }) },
  });

  get shownForm(): Form<Activity> {
    // The two conditions above exclude each other, so one of the forms is there whenever an
    // activity is set.
    return (this.getForm() ?? this.getIntegratedForm())!;
  }

  #save() {
    const form = this.shownForm;
    return submit({ check: form, send: async () => ({ success: await saveActivity(form) }), leave: this });
  }
}
