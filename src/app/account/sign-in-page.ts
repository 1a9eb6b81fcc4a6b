import { bindings, Container, define, Display, element, html, preload } from '../../foundation/component';
import { alert, Button } from '../../foundation/controls';
import { typedField } from '../../foundation/keyboard';
import { router } from '../../foundation/router';
import { toUpper, plainMarks } from '../../foundation/text';
import { Password, Text } from '../../components/fields';
import { session, signIn, user } from '../../data/session/current';
import { prepareSignIn } from '../../data/session/sign-in';
import { report } from '../../foundation/reactive';
import { userStorage } from '../../data/session/user-storage';
import { userByFingerprint } from './fingerprint-sign-in';
import { account } from './operations';
import { rememberedUser, type RememberedUser } from './remembered-user';
import { SignInError } from '../../components/displays/sign-in-error';
import { goToForgotPage, goToSignIn } from '../../components/links';
import { leaveSignInPage } from './sign-in-pages';
import './sign-in-page.css';

class Greeting extends define(Display, {
  type: 'sign_in_greeting',
  settings: { data: null as RememberedUser | null, forget: null as (() => void) | null },
}) {
  override template(known: RememberedUser) {
    return html`<div class="name">Welcome Back, ${known.contactName || known.userName}</div>
      (<button type="button" class="link" @click=${this.getForget()}>Not You? Sign out</button>)`;
  }
}

class Or extends define(Display, { type: 'sign_in_or' }) {
  static css = 'soft';
  override template() {
    return 'or';
  }
}

/** Customers are called by their e-mail address. While staff type their password, the pages that they begin with come. */
function fetchHome(userName: string) {
  if (!userName || userName.includes('@')) return;
  void preload('sales_view');
  void import('../location/location-rollup').catch(report);
  void import('../first-figures').catch(report);
}

/** Where people sign in by name and password, or by the finger that the device asks for at once. */
export class Login extends define(Container, {
  type: 'login',
  settings: {
    title: 'Sign In',
    route: goToSignIn.hash(),
    scrollable: true,
    /** Whoever signed in here before. */
    known: null as RememberedUser | null,
  },
  eConfig: {
    greeting: element(Greeting),
    txtUsername: element(Text, {
      name: 'username',
      placeholder: 'Username',
      required: true,
      autocomplete: 'username',
      strConvert: plainMarks,
    }),
    txtPassword: element(Password, {
      name: 'password',
      placeholder: 'Password',
      required: true,
      autocomplete: 'current-password',
    }),
    error: element(SignInError),
    btnSignIn: element(Button, { text: 'Sign In', kind: 'go' }),
    btnCancel: element(Button, { text: 'Cancel', handler: leaveSignInPage }),
    btnForgot: element(Button, {
      text: 'Forgot Your User Name or Password?',
      kind: 'bare',
      handler: () => goToForgotPage({}, { force: true }),
    }),
    or: element(Or),
    btnRegister: element(Button, {
      text: 'Register Now',
      handler: (button) =>
        router.open(button, async () => (await import('./registration/open-registration')).openRegistration),
    }),
  },
}) {
  static css = 'form';
  static bindings = bindings<Login>({
    greeting: {
      when: (me) => !!me.getKnown(),
      data: (me) => me.getKnown(),
      forget: (me) => () => void me.forget(),
    },
    btnSignIn: { handler: (me) => () => me.signIn() },
    // The sister company's customers are registered by its branches.
    or: () => session.env !== 'BRELDA',
    btnRegister: () => session.env !== 'BRELDA',
  });

  #isSigningIn = false;

  protected override ready() {
    super.ready();
    signIn.errorMsg = null;
    void prepareSignIn().catch(report);
    const name = this.getTxtUsername()!;
    name.on('blur', () => {
      name.setValue(toUpper(name.getValue()));
      fetchHome(name.getValue());
    });
    for (const each of [name, this.getTxtPassword()!]) each.on('action', () => void this.signIn());
    this.setKnown(rememberedUser());
    if (this.getKnown()) name.setValue(this.getKnown()!.userName);
    fetchHome(name.getValue());
    // Whoever has keys types there at once, without a click; whoever was quicker goes on where they are.
    this.onFirstSeen(() => {
      if (!this.el.contains(typedField())) (this.getKnown() ? this.getTxtPassword()! : name).takeKeyboard();
    });
    void this.#askForFinger();
  }

  async #askForFinger() {
    const known = await userByFingerprint();
    if (known && !this.isEnded)
      await signIn.login(known.USER_NAME, known.PASSWORD, { fromTouchId: true, isWelcomed: true });
  }

  async signIn() {
    // The second press of a key would send an empty password.
    if (this.#isSigningIn) return;
    this.#isSigningIn = true;
    const { username, password } = this.getValues() as Record<string, string>;
    const txtPassword = this.getTxtPassword()!;
    txtPassword.setValue('');
    // Where a message refuses it, that gives the keyboard back.
    txtPassword.takeKeyboard();
    await signIn
      // A phone's keyboard adds a blank to a name that it offers.
      .login((username ?? '').trim(), password ?? '', { isWelcomed: true })
      .finally(() => (this.#isSigningIn = false));
  }

  /** Somebody else sits here now. */
  async forget() {
    const { cookies } = this.getKnown()!;
    // On a phone the page may open above the account of whoever is greeted.
    if (user.isLoggedIn && !(await signIn.logout())) return;
    userStorage.clear();
    this.setKnown(null);
    this.getTxtUsername()!.setValue('');
    if (!(await account.deleteCookies(cookies)))
      await alert({ title: 'Error', message: 'There was a problem logging out' });
  }
}
