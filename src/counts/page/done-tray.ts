/*
 * Puts the ways out of a count in a tray, under a heading that tells whether there is a
 * connection. The tray itself decides nothing: its owner hands in the actions, a binding passes
 * them on to the menu, and each action brings its own conditions and handler.
 */
import { bindings, define, element, html } from '../../foundation/component';
import { icon } from '../../foundation/controls';
import type { Action } from '../../components/actions';
import { Actions } from '../../components/panels/actions-menu';
import { Tray, TrayHeader } from '../../components/panels/tray';
import { session } from '../../data/session/current';

/** Says whether the count can be sent now. */
class ConnectionHeader extends define(TrayHeader, { type: 'count_display_connection' }) {
  /**
   * Only informs. It switches nothing off: an action that needs the connection must be given its
   * own disabled test.
   */
  protected override heading() {
    return session.isOnline
      ? html`<span class="good">${icon('wifi')} Connected</span>`
      : html`<span class="bad">${icon('exclamation-triangle')} No Connection</span>`;
  }
}

/** The ways to leave a count. */
export class DoneTray extends define(Tray, {
  type: 'count_panel_done_actions',
  settings: { title: 'Done', actions: [] as readonly Action<void>[] },
  eConfig: {
    header: element(ConnectionHeader),
    menu: element(Actions),
    btnCancel: { text: 'Return to Count' },
    btnSave: null,
  },
}) {
  static bindings = bindings<DoneTray>({ menu: { actions: (me) => me.getActions() } });
}
