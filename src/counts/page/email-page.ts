/*
 * Asks for the recipients and the comments of a count's mail before the count is sent. The form
 * works on the group itself, so there is no separate result to hand over: the page validates, then
 * calls the submit function that its owner set.
 */
import { bindings, Container, define, element } from '../../foundation/component';
import { EmailWidget } from '../../components/dynamic-inputs';
import { Checkbox, FormFooter, inputsOf, TextArea } from '../../components/fields';
import { session } from '../../data/session/current';
import { checkValidation } from '../../components/validation';
import { Group } from '../records/group';

const mail = inputsOf(Group);

class MailForm extends define(mail.Form, {
  type: 'count_form_email',
  eConfig: {
    recipients: mail(EmailWidget, 'EMAIL_RECIPIENTS', { required: true }),
    txtComments: mail(TextArea, 'EMAIL_BODY', { label: 'Comments', placeholder: 'Leave a comment' }),
    chkClose: mail(Checkbox, 'EMAIL_CLOSE_COUNT', { label: 'Close Count Plan' }),
  },
}) {}

/** To whom a count is sent, and with which words. */
export class EmailPage extends define(Container, {
  type: 'count_page_email',
  settings: {
    scrollable: true,
    hideBack: true,
    group: null as Group | null,
    submit: null as (() => unknown) | null,
  },
  eConfig: { form: element(MailForm), footer: element(FormFooter) },
}) {
  static bindings = bindings<EmailPage>({
    form: { value: (me) => me.getGroup() },
    footer: {
      // Offline the button can't be pressed, although the form can still be filled in.
      btnSave: (me) => ({ text: 'Send', disabled: !session.isOnline, handler: () => me.send() }),
    },
  });

  send() {
    // The order matters: submit runs only after the validation has passed. The owner must have set
    // submit, because its default is null and the call would throw.
    return checkValidation(this.getForm()!.validate()) && this.getSubmit()!();
  }
}
