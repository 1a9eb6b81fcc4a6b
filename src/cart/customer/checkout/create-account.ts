import { fieldPanel } from '../../../components/field-panels';
import { Checkbox, Password } from '../../../components/fields';
import { showPasswordInstructions } from '../../../components/help';
import { bindings, Container, define, element } from '../../../foundation/component';
import { format } from '../../../data/record';

/** Offers a guest to be known the next time. The password stands nowhere but here. */
export class CreateAccount extends define(Container, {
  type: 'om_form_create_account',
  eConfig: {
    chkCreate: element(Checkbox, { label: 'Create an account and save my info for future visits' }),
    password: element(fieldPanel.Confirm, {
      input: element(Password, {
        placeholder: 'Password',
        errorName: 'Password',
        required: true,
        autocomplete: 'new-password',
        help: showPasswordInstructions,
        validators: [
          format(/^(?=.*[A-Z])(?=.*[a-z])(?=.*\d).{8}$/, 'The password doesn’t meet the requirements'),
        ],
      }),
      confirmInput: { help: null },
    }),
  },
}) {
  static css = 'form';
  static bindings = bindings<CreateAccount>({ password: { when: (me) => me.getChkCreate()!.getValue() } });

  protected override ready() {
    super.ready();
    // It comes below the end of the page, where on a phone nobody would see it.
    this.followChange(
      () => this.getPassword(),
      (password) => password?.el.scrollIntoView({ block: 'nearest' }),
    );
  }

  /** Null unless the guest wants an account. */
  get chosenPassword(): string | null {
    return (this.getPassword()?.getInput()?.getValue() as string | undefined) ?? null;
  }
}
