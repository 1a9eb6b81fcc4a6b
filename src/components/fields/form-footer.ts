import { define, element } from '../../foundation/component';
import { Button, Footer } from '../../foundation/controls';

/** Stands below an edit page, which says what its buttons do. */
export class FormFooter extends define(Footer, {
  type: 'tq_form_footer',
  eConfig: {
    btnCancel: element(Button, { text: 'Cancel' }),
    btnSave: element(Button, { text: 'Save', kind: 'go' }),
  },
}) {}
