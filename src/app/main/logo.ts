/*
 * Draws the logo for the kind of user as a button and tells a tap by an event; the listener
 * decides what follows.
 */
import { define, Display } from '../../foundation/component';
import { logo } from '../../foundation/controls';
import { user } from '../../data/session/current';

/** Fires "tq_logo_tap"; leads back to the start. */
export class Logo extends define(Display, {
  type: 'tq_logo',
  events: {} as { tq_logo_tap: [] },
}) {
  static tag = 'button';

  protected override ready() {
    super.ready();
    // Gives screen readers a name that also says where the button leads.
    this.el.setAttribute('aria-label', 'Torvek, to the first page');
    this.el.onclick = () => this.fire('tq_logo_tap');
  }

  override template() {
    return logo(user.isUldaUser);
  }
}
