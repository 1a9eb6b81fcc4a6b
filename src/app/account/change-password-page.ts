/*
 * Lets somebody set a new password, with or without entering the current one. The form checks its
 * record against the rules; submit then encrypts the new password, sends it and reports the
 * outcome while a mask covers the view. A refused request can be sent a second time after the
 * caller's proveAgain has succeeded. Success sets hasNewPassword, shows the server's message if
 * there is one, and leaves the page.
 */
import { bindings, Container, define, element } from '../../foundation/component';
import { alert, showError } from '../../foundation/controls';
import { screen } from '../../foundation/screen';
import { FormFooter, inputsOf } from '../../components/fields';
import { tellUnanswered } from '../../components/send-new';
import { PasswordInstructions } from '../../components/help';
import { record, text } from '../../data/record';
import { holdMask } from '../../data/request/view-mask';
import { checkValidation } from '../../components/validation';
import { goToSignIn } from '../../components/links';
import { encryptForServer } from './encrypt-password';
import { account, generalFailure, hasAnswered, hasSucceeded } from './operations';
import { checkPasswordRequirements } from './password-rules';
import { brokenRules, type Rule } from './rules';
import { leaveSignInPage } from './sign-in-pages';
import { WatchedPassword } from './watched-password';

const rules: readonly Rule<NewPassword>[] = [
  {
    field: 'password',
    message: 'Password is required',
    holds: ({ password }) => !!password,
  },
  {
    field: 'confirmPassword',
    message: 'Verify password is required',
    holds: ({ confirmPassword }) => !!confirmPassword,
  },
  {
    field: 'newpassword',
    message: 'The passwords do not match.',
    // A strict comparison: case and spaces matter.
    holds: ({ newpassword, confirmPassword }) => newpassword === confirmPassword,
  },
  {
    field: 'newpassword',
    message: 'Your password does not meet complexity requirements.',
    holds: ({ newpassword, confirmPassword }) =>
      [newpassword, confirmPassword].every((each) => checkPasswordRequirements(each)),
  },
];

/**
 * Trimming is off for all three fields, because a space at either end is part of a password.
 */
class NewPassword extends record('new_password', {
  password: text({ trim: false }),
  newpassword: text({ trim: false }),
  confirmPassword: text({ trim: false }),
}) {
  override validate() {
    return brokenRules<NewPassword>(this, rules);
  }
}

const input = inputsOf(NewPassword);

class PasswordForm extends define(input.Form, {
  type: 'change_password_form',
  settings: {
    /** What is being typed isn't a password yet. */
    needsHelp: false,
  },
  eConfig: {
    txtPassword: input(WatchedPassword, 'password', {
      placeholder: 'Current Password',
      autocomplete: 'current-password',
    }),
    txtNewPassword: input(WatchedPassword, 'newpassword', {
      placeholder: 'New Password',
      autocomplete: 'new-password',
    }),
    txtConfirmPassword: input(WatchedPassword, 'confirmPassword', {
      placeholder: 'Verify New Password',
      autocomplete: 'new-password',
    }),
    instructions: element(PasswordInstructions),
  },
}) {
  static bindings = bindings<PasswordForm>({
    instructions: { hidden: (me) => screen.isPhone || !me.getNeedsHelp() },
  });

  protected override ready() {
    super.ready();
    // Both fields share one flag, so the most recent judgment decides whether the instructions are
    // shown; on a phone they stay hidden regardless.
    for (const each of [this.getTxtNewPassword()!, this.getTxtConfirmPassword()!])
      each.on('judged', (_field, isGood) => this.setNeedsHelp(!isGood));
  }
}

/** Gives somebody a new password in place of an expired one, or of one that they have forgotten. */
export class ChangePassword extends define(Container, {
  type: 'changepassword',
  settings: {
    title: 'Change Password',
    route: goToSignIn.hash(),
    scrollable: true,
    username: '',
    /** Whoever comes by the link of a mail needn't know the old one. */
    enterOldPw: false,
    /** Follows that link once more: the server has it in its session, not in what is sent. */
    proveAgain: null as (() => Promise<boolean>) | null,
  },
  eConfig: { form: element(PasswordForm), footer: element(FormFooter) },
}) {
  /**
   * The field for the current password depends on enterOldPw, which is false unless the caller
   * sets it.
   */
  static bindings = bindings<ChangePassword>({
    form: { txtPassword: (me) => me.getEnterOldPw() },
    footer: {
      btnCancel: () => ({ handler: leaveSignInPage }),
      btnSave: (me) => ({ text: 'Submit', handler: () => me.submit() }),
    },
  });

  /**
   * Stays false until the server has confirmed the change, so it tells a finished change from a
   * page that was merely left.
   */
  hasNewPassword = false;

  protected override ready() {
    super.ready();
    // The form's own action event leads to the same submit as the footer's button.
    this.getForm()!.on('action', () => void this.submit());
  }

  async submit() {
    const form = this.getForm()!;
    if (!checkValidation(form.validate())) return;
    const unmask = holdMask();
    // The mask is released in finally, so it goes away even if encrypting or sending throws.
    const outcome = await this.#send(form.getValue()).finally(unmask);
    // A null outcome means that encryption gave no result and no request was made.
    if (!outcome) return;
    const message = outcome.data?.responseMessage;
    // Comes before the other checks: with an unknown fate the change may or may not have been
    // made, so it can't be reported as a failure.
    if (outcome.fate === 'unknown') return tellUnanswered('new password');
    if (!hasAnswered(outcome)) return showError([generalFailure]);
    // The server did answer but refused; its own message is added when there is one, and filtered
    // out when empty.
    if (!hasSucceeded(outcome))
      return showError(
        ['An error occurred while attempting to reset your password.', message].filter(Boolean),
      );
    // Set before the message is awaited, so it already holds while the dialog is open.
    this.hasNewPassword = true;
    if (message) await alert({ title: 'Success', message });
    // The page may have ended while the message was open, and then there is nothing left to leave.
    if (!this.isEnded) await leaveSignInPage();
  }

  async #send({ password, newpassword }: NewPassword) {
    const encrypted = await encryptForServer([newpassword]);
    if (!encrypted) return null;
    // The plain fields carry just the length of the new password: ten characters become ten
    // asterisks. The password itself travels in the encrypted fields.
    const asterisks = '*'.repeat(newpassword.length);
    // Wrapped in a function so that exactly the same request can be sent twice without encrypting
    // again.
    const change = () =>
      account.changePassword({
        password,
        newpassword: asterisks,
        confirmPassword: asterisks,
        NEW_ENCRYPTED_PASSWORD: encrypted[0],
        encryptedPasswordConfirm: encrypted[0],
        username: this.getUsername(),
        BUS_ACTION: 'reset',
      });
    const outcome = await change();
    // Only an answered refusal is tried again, and once at most. Where no answer came, the
    // password may already have changed, so the first outcome is returned as it is; the same
    // happens if proveAgain is null or gives false.
    const isRefused = hasAnswered(outcome) && !hasSucceeded(outcome);
    // Another session may have followed, as where somebody has signed in in another tab.
    return isRefused && (await this.getProveAgain()?.()) ? change() : outcome;
  }
}
