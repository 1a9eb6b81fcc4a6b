import { bindings, Container, create, define, element } from '../../foundation/component';
import { ask, hidePage } from '../../foundation/controls';
import { router } from '../../foundation/router';
import { Password, Text } from '../../components/fields';
import { formsInTrays } from '../../components/fields/forms-in-trays';
import { mayEnd } from '../../components/navigation/unsaved';
import { signIn } from '../../data/session/current';
import type { SignInDialog } from '../../data/session/sign-in-shell';
import { checkValidation } from '../../components/validation';
import { userByFingerprint } from './fingerprint-sign-in';
import { SignInError } from '../../components/displays/sign-in-error';
import type { TqMain } from '../main/main-view';
import './sign-in-dialog.css';

class SignInAgain extends define(Container, {
  type: 'sign_in_again',
  settings: { userName: '' },
  eConfig: {
    txtUsername: element(Text, {
      name: 'username',
      placeholder: 'Enter Username',
      errorName: 'Username',
      required: true,
      readOnly: true,
    }),
    txtPassword: element(Password, {
      name: 'password',
      placeholder: 'Enter Password',
      errorName: 'Password',
      required: true,
      autocomplete: 'current-password',
    }),
    error: element(SignInError),
  },
}) {
  static css = 'form';
  static bindings = bindings<SignInAgain>({ txtUsername: { value: (me) => me.getUserName() } });

  protected override ready() {
    super.ready();
    signIn.errorMsg = null;
    this.getTxtPassword()!.control.autofocus = true;
    this.getTxtPassword()!.on('action', () => void this.signIn());
    void this.#askForFinger();
  }

  async #askForFinger() {
    const known = await userByFingerprint(this.getUserName());
    if (known && !this.isEnded) await signIn.loginAgain(known.PASSWORD, known.USER_NAME);
  }

  async signIn() {
    if (!checkValidation(this.validate())) return;
    const password = this.getTxtPassword()!;
    // Whoever types it again doesn't see that they go on behind the refused one.
    if (!(await signIn.loginAgain(password.getValue()))) password.setValue('');
  }
}

/** Whoever leaves would lose what they have typed on the page, which they may only have wanted to see. */
const mayLeave = () => mayEnd([router.view as TqMain, ...formsInTrays.open]);

/** Lets whoever lost their session sign in again above the open page; only "Cancel" leaves without it. */
export async function openSignInDialog(dialog: SignInDialog): Promise<void> {
  const { title, message, userName, signal } = dialog;
  const form = create(SignInAgain, { userName });
  await ask({
    title,
    message,
    body: () => form,
    answers: [
      { text: 'Sign In', value: 'sign in', kind: 'go' },
      { text: 'Cancel', value: 'cancel' },
    ],
    accepts(answer) {
      if (answer === 'sign in') void form.signIn();
      return answer === 'cancel';
    },
    signal,
  });
  const isLeft = signal.aborted || (await mayLeave());
  if (signal.aborted) return;
  if (!isLeft) return openSignInDialog(dialog);
  // Whoever is signed out behind a hidden page goes on with their order when they sign in again.
  const showPage = hidePage();
  await signIn.giveUp().finally(showPage);
}
