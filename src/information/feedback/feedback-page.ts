/*
 * Shows a form for name, email and comments and sends it together with a description of the device
 * and browser. The form's value is the shared draft of feedback-message.ts, which lives in that
 * module and not in the page, so unsent words survive leaving it. Sending goes through `submit`
 * and `sendNew`; the draft is dropped and the page left only once that has succeeded.
 */
import { user } from '../../data/session/current';
import { Email, FormFooter, inputsOf, Text, TextArea } from '../../components/fields';
import { finishAsGuest } from '../../components/for-guests';
import { leavePage } from '../../components/navigation';
import { sendNew } from '../../components/send-new';
import { submit } from '../../components/submit';
import { trackEvent } from '../../foundation/analytics';
import { bindings, Container, define, element } from '../../foundation/component';
import { screen } from '../../foundation/screen';
import { goToAbout } from '../links';
import { feedback } from '../operations';
import { currentDraft, dropDraft, FeedbackMessage, surroundings } from './feedback-message';

const message = inputsOf(FeedbackMessage);

class FeedbackForm extends define(message.Form, {
  type: 'feedback_form',
  eConfig: {
    txtName: message(Text, 'name', { placeholder: 'Name', required: true }),
    txtEmail: message(Email, 'email', { placeholder: 'Email Address', required: true }),
    txtComments: message(TextArea, 'comments', { placeholder: 'Comments', required: true }),
  },
}) {}

/**
 * A function, so that the wording follows whoever is signed in at the time of sending.
 */
const thanks = () => ({
  title: 'Feedback Submitted',
  message: user.isUldaUser ? 'Thank you for your feedback' : 'Thank you for chosing Torvek Industries',
});

/** Tells the company what somebody thinks of the application. */
export class Feedback extends define(Container, {
  type: 'feedback',
  settings: { title: 'Provide Feedback', scrollable: true },
  eConfig: { form: element(FeedbackForm), footer: element(FormFooter, { btnCancel: null }) },
}) {
  static bindings = bindings<Feedback>({
    form: { value: currentDraft },
    footer: { btnSave: (me) => ({ text: 'Send', handler: () => me.send() }) },
  });

  readonly keepsDraft = true;

  protected override ready() {
    super.ready();
    finishAsGuest(this);
  }

  async send() {
    const isSent = await submit<FeedbackMessage>({
      form: this.getForm()!,
      // The surroundings are read at the moment of sending and are not part of the draft. Being
      // spread last, they would win over a message field of the same name, so new fields of
      // FeedbackMessage need names that differ from theirs.
      send: (edited) =>
        sendNew('feedback', edited, (options) =>
          feedback.submit({ ...edited.getData(), ...surroundings() }, options),
        ),
      done: thanks(),
    });
    // Without success the draft and the page both stay, and the same words can be sent again.
    if (!isSent) return;
    trackEvent('feedback/submitted');
    // Dropping also announces the change of the draft, so a form that is still bound to
    // `currentDraft` gets a fresh message with only the sender's name and email filled in.
    dropDraft();
    if (screen.isPhone) await leavePage(this);
    else await goToAbout();
  }
}
