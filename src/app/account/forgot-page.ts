/*
 * Asks for a user name or a mail address and has the server send a mail about the forgotten one.
 * The choice at the top of the form sets forgotWhich in the record, and from it follow the visible
 * field, the instructions, the rules that apply, the parameters and the operation that is called.
 * Send and the form's own action both end in send(), which validates first, asks the server and
 * then tells the outcome. After a success it leaves the page.
 */
import { bindings, Container, define, Display, element } from '../../foundation/component';
import { alert, showError } from '../../foundation/controls';
import { isMailAddress, plainMarks } from '../../foundation/text';
import { Email, FormFooter, inputsOf, Select, Text } from '../../components/fields';
import { record, text } from '../../data/record';
import type { Values } from '../../data/request/operation';
import { checkValidation } from '../../components/validation';
import { tellUnanswered } from '../../components/send-new';
import { goToForgotPage } from '../../components/links';
import { account, generalFailure, hasSucceeded } from './operations';
import { brokenRules, type Rule } from './rules';
import { leaveSignInPage } from './sign-in-pages';

const rules: readonly Rule<Forgotten>[] = [
  {
    field: 'USERNAME',
    message: 'An email address or username is required.',
    // Each rule holds at once when the other choice is made, so a field that isn't shown can't
    // block the form.
    holds: ({ isPassword, USERNAME }) => !isPassword || !!USERNAME,
  },
  {
    field: 'EMAIL_ADDRESS',
    message: 'An email address is required.',
    holds: ({ isPassword, EMAIL_ADDRESS }) => isPassword || !!EMAIL_ADDRESS,
  },
  {
    field: 'EMAIL_ADDRESS',
    message: 'The email address is in the wrong format.',
    // An empty address passes here because the rule above has already refused it; otherwise one
    // mistake would give two messages.
    holds: ({ isPassword, EMAIL_ADDRESS }) => isPassword || !EMAIL_ADDRESS || isMailAddress(EMAIL_ADDRESS),
  },
];

class Forgotten extends record('forgotten', {
  forgotWhich: text({ default: 'username' }),
  USERNAME: text(),
  EMAIL_ADDRESS: text(),
}) {
  /**
   * Whatever isn't 'password', the default included, counts as a forgotten user name.
   */
  get isPassword() {
    return this.forgotWhich === 'password';
  }

  override validate() {
    return brokenRules<Forgotten>(this, rules);
  }

  /** What the server looks the account up by. */
  getServiceParams(): Values {
    const { isPassword, USERNAME, EMAIL_ADDRESS } = this;
    // Spreading false or an empty text adds nothing, so an empty field is left out instead of
    // being sent empty. A forgotten password with USERNAME 'sam' and no address gives BUS_ACTION,
    // PLATFORM and USERNAME. An address that was entered before the choice changed to 'password'
    // goes along as well. For a forgotten user name the address is sent and USERNAME is not.
    return {
      BUS_ACTION: 'search',
      PLATFORM: 'Mobile',
      ...(isPassword && USERNAME && { USERNAME }),
      ...((!isPassword || EMAIL_ADDRESS) && { EMAIL_ADDRESS }),
    };
  }
}

const usernameInstructions =
  'Please enter the email address associated with your account. An email with reset instructions will be sent shortly.';
const passwordInstructions =
  'Please enter the username or email address associated with your account. An email with reset instructions will be sent shortly.';

const input = inputsOf(Forgotten);

class Instructions extends define(Display, { type: 'forgot_instructions', settings: { isPassword: false } }) {
  override template() {
    return this.getIsPassword() ? passwordInstructions : usernameInstructions;
  }
}

class ForgotForm extends define(input.Form, {
  type: 'forgot_form',
  eConfig: {
    selWhich: input(Select, 'forgotWhich', {
      placeholder: 'Forgot',
      options: [
        { text: 'Username', value: 'username' },
        { text: 'Password', value: 'password' },
      ],
    }),
    instructions: element(Instructions),
    txtUsername: input(Text, 'USERNAME', {
      placeholder: 'Username',
      autocomplete: 'username',
      strConvert: plainMarks,
    }),
    txtEmail: input(Email, 'EMAIL_ADDRESS', { placeholder: 'Email Address', autocomplete: 'email' }),
  },
}) {
  static bindings = bindings<ForgotForm>({
    instructions: { isPassword: (me) => me.isPassword },
    txtUsername: { when: (me) => me.isPassword },
    txtEmail: { when: (me) => !me.isPassword },
  });

  /**
   * The bindings above read the choice through this, so they follow the same test as the rules and
   * the parameters.
   */
  get isPassword() {
    return this.getValue().isPassword;
  }
}

/** Has the server mail a forgotten user name, or a link to a new password. */
export class ForgotUsernamePassword extends define(Container, {
  type: 'forgotusernamepassword',
  settings: { title: 'Forgot Username/Password?', route: goToForgotPage.hash(), scrollable: true },
  eConfig: { form: element(ForgotForm), footer: element(FormFooter) },
}) {
  static bindings = bindings<ForgotUsernamePassword>({
    footer: {
      btnCancel: () => ({ handler: leaveSignInPage }),
      btnSave: (me) => ({ text: 'Send', handler: () => me.send() }),
    },
  });

  protected override ready() {
    super.ready();
    this.getForm()!.on('action', () => void this.send());
  }

  async send() {
    const form = this.getForm()!;
    if (!checkValidation(form.validate())) return;
    const entered = form.getValue();
    const { isPassword, EMAIL_ADDRESS } = entered;
    const params = entered.getServiceParams();
    const outcome = await account[isPassword ? 'forgotPassword' : 'forgotUsername'](params);
    // Without a known fate the mail may have gone out or not, so this comes before the test for
    // failure and claims neither.
    if (outcome.fate === 'unknown') return tellUnanswered('email');
    if (!hasSucceeded(outcome)) return showError([generalFailure]);
    const { messages } = outcome.data ?? {};
    // A reason can come with a success too. It is shown in place of the success message, and the
    // page stays open for another try.
    if (messages?.reason) return alert({ title: 'Info', message: messages.reason });
    const sent = isPassword
      ? 'An email with password reset instructions has been sent to'
      : 'An email with your username has been sent to';
    // Asks whether the address was sent, not whether it has a value: getServiceParams leaves the
    // key out when a password was looked up by user name alone, and then there is no address to
    // name.
    const where =
      'EMAIL_ADDRESS' in params ? EMAIL_ADDRESS : 'the email address associated with your account';
    await alert({ title: 'Success', message: `${sent} ${where}.` });
    // The page may have ended while the message was open, and then there is nothing left to leave.
    if (!this.isEnded) await leaveSignInPage();
  }
}
