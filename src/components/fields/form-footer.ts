import { Container, define, element } from '../../foundation/component';
import { Button, Footer } from '../../foundation/controls';
import { leavePage } from '../navigation';

/** Stands below an edit page, which says what its buttons do; "Cancel" leaves the page unless it says otherwise. */
export class FormFooter extends define(Footer, {
  type: 'tq_form_footer',
  eConfig: {
    btnSave: element(Button, { text: 'Save', kind: 'go' }),
    btnCancel: element(Button, {
      text: 'Cancel',
      handler: (button) => leavePage(button.up(Footer)!.up(Container)!),
    }),
  },
}) {}
