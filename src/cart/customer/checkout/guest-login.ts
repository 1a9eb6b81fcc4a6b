/*
 * Signs a guest in or lets them go on without an account, then opens the cart's quote or its
 * order, whichever `isQuote` asks for. The log-in button and the `action` event of both fields
 * take the same path: validation, the question whether all pages may end, then the login itself.
 * Going on as a guest skips that path and only adds `guest` to the query.
 */
import { SignInError } from '../../../components/displays/sign-in-error';
import { Password, Text } from '../../../components/fields';
import { pages } from '../../../components/pages';
import { signIn } from '../../../data/session/current';
import { checkValidation } from '../../../components/validation';
import { bindings, Container, define, element } from '../../../foundation/component';
import { Button } from '../../../foundation/controls';
import { goToCartOrder, goToCartQuote } from '../../links';
import { plainMarks } from '../../../foundation/text';

/** Asks guests whether they have an account before they check out. */
export class GuestLogin extends define(Container, {
  type: 'om_page_ext_guest_login',
  settings: { title: 'Checkout Method', scrollable: true, isQuote: false },
  eConfig: {
    fields: element(Container, { cls: 'form' }),
    txtUsername: element(Text, {
      placeholder: 'Username',
      errorName: 'Username',
      required: true,
      autocomplete: 'username',
      strConvert: plainMarks,
    }),
    txtPassword: element(Password, {
      placeholder: 'Password',
      errorName: 'Password',
      required: true,
      autocomplete: 'current-password',
    }),
    error: element(SignInError),
    btnLogIn: element(Button, { text: 'Log In', kind: 'go' }),
    btnContinue: element(Button, { text: 'Continue as Guest' }),
  },
  eLayout: [{ name: 'fields', children: ['txtUsername', 'txtPassword', 'error', 'btnLogIn', 'btnContinue'] }],
}) {
  static bindings = bindings<GuestLogin>({
    btnLogIn: { handler: (me) => () => me.#logIn() },
    btnContinue: { handler: (me) => () => me.#goOn({ guest: 'true' }) },
  });

  #isLoggingIn = false;

  protected override ready() {
    super.ready();
    // This message lives in the shared session, not in this page, so one from an earlier try would
    // still be there.
    signIn.errorMsg = null;
    for (const each of [this.getTxtUsername()!, this.getTxtPassword()!])
      each.on('action', () => void this.#logIn());
  }

  #goOn(query: { readonly guest?: string }) {
    return (this.getIsQuote() ? goToCartQuote : goToCartOrder)(query, { force: true });
  }

  async #logIn() {
    // The second press of a key would find no password.
    if (this.#isLoggingIn || !checkValidation(this.validate())) return;
    // Set before the first wait, so that a second press finds it. `finally` clears it after an
    // exception too, or no further try would get through.
    this.#isLoggingIn = true;
    const isIn = await this.#signIn().finally(() => (this.#isLoggingIn = false));
    if (isIn) await this.#goOn({});
  }

  async #signIn() {
    // Asked before the password is taken out: after a no, the field still holds what was typed.
    if (!(await pages.mayEndAll())) return false;
    const password = this.getTxtPassword()!;
    const given = password.getValue();
    password.setValue('');
    return signIn.login(this.getTxtUsername()!.getValue().trim(), given);
  }
}
