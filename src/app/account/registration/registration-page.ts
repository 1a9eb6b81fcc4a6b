/*
 * Lets a guest fill in the registration form and sends it to the server. The footer's button and
 * the form's own action both run register(), which validates, holds the mask while #send encrypts
 * the passwords and posts the values, and then sorts the outcome. Success goes back a page after a
 * message; a refusal or an unknown fate ends in a message alone.
 */
import { bindings, Container, define, element } from '../../../foundation/component';
import { alert, showError } from '../../../foundation/controls';
import { FormFooter } from '../../../components/fields';
import { tellUnanswered } from '../../../components/send-new';
import { holdMask } from '../../../data/request/view-mask';
import { checkValidation } from '../../../components/validation';
import { goToSignIn } from '../../../components/links';
import { encryptForServer } from '../encrypt-password';
import { account, hasAnswered, hasSucceeded } from '../operations';
import { leaveSignInPage } from '../sign-in-pages';
import { paramsOf, type Registration } from './registration';
import { RegistrationForm } from './registration-form';
import './registration-page.css';

/**
 * Found anywhere in the server's errormsg; with other wording the person reads that text itself
 * instead of existingAccount.
 */
const isTaken = /Username\/Email Address not valid\./;

const existingAccount = {
  title: 'Existing Account',
  message:
    'This email account is already registered. Please register a new email or use the ' +
    '"Forgot Username/Password" feature on the Login tab.',
};

/** Gives a guest an account of the web store. */
export class RegistrationPage extends define(Container, {
  type: 'registration',
  settings: { title: 'Register', route: goToSignIn.hash(), scrollable: true },
  eConfig: { form: element(RegistrationForm), footer: element(FormFooter) },
}) {
  static bindings = bindings<RegistrationPage>({
    footer: {
      btnCancel: () => ({ handler: leaveSignInPage }),
      btnSave: (me) => ({ text: 'Register', handler: () => me.register() }),
    },
  });

  protected override ready() {
    super.ready();
    this.getForm()!.on('action', () => void this.register());
  }

  async register() {
    const form = this.getForm()!;
    if (!checkValidation(form.validate())) return;
    const entered = form.getValue().getData() as Registration['$values'];
    const unmask = holdMask();
    // The mask goes also when sending throws, and before a message opens.
    const outcome = await this.#send(entered).finally(unmask);
    // Without encrypted passwords #send posts nothing, so there is no outcome to tell.
    if (!outcome) return;
    if (hasSucceeded(outcome)) {
      await alert({ title: 'Success', message: 'Registration completed successfully, Please log in now.' });
      // The page may have ended while the message stood; leaving then would step back from
      // whichever sign-in page is open.
      if (!this.isEnded) await leaveSignInPage();
      return;
    }
    if (outcome.fate === 'unknown') return tellUnanswered('registration');
    const reason = hasAnswered(outcome) ? outcome.data?.errormsg : null;
    // A missing reason is tested as the text "null" or "undefined", which doesn't match, so the
    // general message follows.
    if (isTaken.test(reason)) return alert(existingAccount);
    return showError([reason || 'Error occurred while attempting a registration-related operation.']);
  }

  async #send(entered: Registration['$values']) {
    const encrypted = await encryptForServer([entered.PASSWORD, entered.confirmPassword]);
    return encrypted && account.registerNewAccount(paramsOf(entered, encrypted));
  }
}
