import { define } from '../../foundation/component';
import { screen } from '../../foundation/screen';
import { Password } from '../../components/fields';
import { showPasswordInstructions } from '../../components/help';
import { checkPasswordRequirements } from './password-rules';

/** Tells while it is typed in whether its text could be a new password: "judged". */
export class WatchedPassword extends define(Password, {
  type: 'watched_password',
  events: {} as { judged: [isGood: boolean] },
}) {
  protected override ready() {
    super.ready();
    this.on('focus', () => this.#judge());
    this.on('blur', () => void this.fire('judged', true));
    this.on('value_changed', () => {
      if (document.activeElement === this.control) this.#judge();
    });
  }

  #judge() {
    const isGood = checkPasswordRequirements(this.getValue());
    this.mark(!isGood);
    // On tablets the form has room for the requirements.
    this.setHelp(isGood || screen.isTablet ? null : showPasswordInstructions);
    this.fire('judged', isGood);
  }
}
