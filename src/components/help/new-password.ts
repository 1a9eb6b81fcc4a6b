import { bindings, define } from '../../foundation/component';
import { Password } from '../fields';
import { showPasswordInstructions } from './password-instructions';

export const goodPassword = /^(?=.*[A-Z])(?=.*[a-z])(?=.*\d).{8}$/;

/** Explains what it wants until that stands there: Tab then leads on to the field that repeats it. */
export class NewPassword extends define(Password, {
  type: 'new_password',
  settings: { autocomplete: 'new-password' as const },
}) {
  static bindings = bindings<NewPassword>({
    help: (me) => (goodPassword.test(me.getValue()) ? null : showPasswordInstructions),
  });
}
