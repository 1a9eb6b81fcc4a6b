/*
 * Makes the general list of inputs one of mail recipients. A text with semicolons, a list of texts
 * or a list of records all end as records with `EMAIL`, the form in which each input gives its
 * value too.
 */
import { define, element, validation } from '../../foundation/component';
import { Email, FieldSet } from '../fields';
import { DynamicInputWidget } from './dynamic-input-widget';

class EmailInput extends define(FieldSet, {
  type: 'email_widget_input',
  eConfig: { txtEmail: element(Email, { name: 'EMAIL', placeholder: 'Enter Email Address' }) },
}) {
  focus() {
    this.getTxtEmail()!.focus();
  }
}

const asRecipient = (each: unknown) => (typeof each === 'string' ? { EMAIL: each.trim() } : each);

/** To whom a mail goes; a text names several with semicolons between them. */
export class EmailWidget extends define(DynamicInputWidget, {
  type: 'email_widget',
  settings: { title: 'Email Recipients', inputCfg: element(EmailInput), inputWhenEmpty: true },
  eConfig: { btnAdd: { text: 'Add Email Address' } },
}) {
  override applyValue(given: unknown, old?: readonly unknown[]) {
    // Blank parts are dropped: `ida; ;jon` gives two recipients. What is neither a text nor a list
    // gives none.
    const list = typeof given === 'string' ? given.split(';').filter((each) => each.trim()) : given;
    return super.applyValue(Array.isArray(list) ? list.map(asRecipient) : [], old);
  }

  override validate() {
    // Faults of single inputs are only counted, and a missing required recipient is told instead
    // of that count.
    const wrong = this.inputs.filter((input) => !input.validate().valid).length;
    if (this.getRequired() && !this.getValue().length) return validation(['At least one email is required.']);
    return validation([], wrong ? [`${wrong} emails are invalid.`] : []);
  }
}
