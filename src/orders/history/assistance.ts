/*
 * Draws a line of text with the customer service number as a phone link beneath it, optionally led
 * by a box icon.
 */
import { define, Display, html, nothing } from '../../foundation/component';
import { icon } from '../../foundation/controls';
import { customerServicePhone } from '../../foundation/settings';
import { phoneLink } from '../../components/displays/contact';
import './history.css';

/** Whom customers can ask about their orders. */
export class Assistance extends define(Display, {
  type: 'order_assistance',
  settings: { hasPicture: false },
}) {
  static css = 'paper empty';

  override template() {
    // Without `hasPicture`, `nothing` takes the icon's place and the text stands alone.
    return html`${this.getHasPicture() ? icon('box') : nothing}For Assistance Call Us 24/7
      <br />${phoneLink(customerServicePhone)}`;
  }
}
