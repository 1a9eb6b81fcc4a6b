import { define, Display, html } from '../../foundation/component';
import { customerServicePhone } from '../../foundation/settings';
import { phoneLink } from '../../components/displays/contact';

/** Whom customers can ask about their orders. */
export class Assistance extends define(Display, { type: 'order_assistance' }) {
  static css = 'paper empty';

  override template() {
    return html`For Assistance Call Us 24/7<br />${phoneLink(customerServicePhone)}`;
  }
}
