/*
 * Lets a user choose the media through which a rule's alerts are sent, and sums up that choice in
 * a row for reading. The form passes the rule's MEDIA to the media fields and writes back whatever
 * they return as a whole.
 */
import { lines } from '../../../components/displays/contact';
import { inputsOf } from '../../../components/fields';
import type { Section } from '../../../components/sections';
import { bindings, Bound, define, element, html } from '../../../foundation/component';
import { EditedRule } from '../edited-rule';
import { MediaFields } from '../media';

class OptionsForm extends define(inputsOf(EditedRule).Form, {
  type: 'alerts_page_config_options',
  eConfig: { media: element(MediaFields, { title: 'Alert Media', cls: 'form' }) },
}) {
  static bindings = bindings<OptionsForm>({
    readOnly: (me) => !me.getValue().IS_EDITABLE,
    media: {
      // Whether text messages can be chosen comes from the rule itself, not from this form.
      allowSms: (me) => me.getValue().SMS_ALLOWED,
      value: new Bound<any, OptionsForm>(
        (me) => me.getValue().MEDIA,
        (MEDIA, me) => me.getValue().set({ MEDIA }),
      ),
    },
  });
}

/** How the alerts of a rule reach people. */
export const optionsSection: Section<EditedRule> = {
  title: 'Alert Options',
  subTitle: 'Options',
  form: element(OptionsForm),
  // A medium that is switched off hands its falsy flag to lines instead of a label.
  rows: ({ MEDIA: { MENU, EMAIL, SMS } }) => [
    ['Alert Media', html`${lines(MENU && 'MyAlerts', EMAIL && 'Email', SMS && 'Text')}`],
  ],
};
