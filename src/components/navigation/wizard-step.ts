import { checkValidation } from '../validation';
import { bindings, Container, define, element } from '../../foundation/component';
import { Button, Footer } from '../../foundation/controls';
import { Wizard } from './wizard';

/** A step of a wizard with "Continue" at its foot, which leads on once everything in it is filled in rightly. */
export class WizardStep extends define(Container, {
  type: 'wizard_step',
  settings: { scrollable: true },
  eConfig: {
    footer: element(Footer),
    btnContinue: element(Button, { text: 'Continue', kind: 'go' }),
  },
  eLayout: [{ name: 'footer', children: ['btnContinue'] }],
}) {
  static bindings = bindings<WizardStep>({
    btnContinue: {
      handler: (me) => () => me.#continue(),
      // Whoever taps on through the others would end the last one, too.
      lookFirst: (me) => me.up(Wizard)?.pages.at(-1) === me,
    },
  });

  #continue() {
    if (checkValidation(this.validate())) this.fire('wizard_step_complete');
  }
}
