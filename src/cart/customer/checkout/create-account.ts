import { fieldPanel } from '../../../components/field-panels';
import { Checkbox } from '../../../components/fields';
import { goodPassword, NewPassword } from '../../../components/help';
import { bindings, Container, define, element } from '../../../foundation/component';
import { format } from '../../../data/record';

/** Offers a guest to be known the next time. The password stands nowhere but here. */
export class CreateAccount extends define(Container, {
  type: 'om_form_create_account',
  eConfig: {
    chkCreate: element(Checkbox, { label: 'Create an account and save my info for future visits' }),
    password: element(fieldPanel.Confirm, {
      input: element(NewPassword, {
        placeholder: 'Password',
        errorName: 'Password',
        required: true,
        validators: [format(goodPassword, 'The password doesn’t meet the requirements')],
      }),
      confirmInput: { help: null },
    }),
  },
}) {
  static css = 'form';
  static bindings = bindings<CreateAccount>({ password: { when: (me) => me.getChkCreate()!.getValue() } });

  /** Null unless the guest wants an account. */
  get chosenPassword(): string | null {
    return (this.getPassword()?.getInput()?.getValue() as string | undefined) ?? null;
  }
}
