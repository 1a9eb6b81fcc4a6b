import { define, Display, html } from '../../foundation/component';
import { actionButtons, isAction, offered, type Action, type Heading } from '../actions';

/** A column of what a person can do. A tap fires "action_tap" with the action, which then does its work. */
export class Actions extends define(Display, {
  type: 'tq_widget_actions',
  settings: { actions: [] as readonly (Action<any> | Heading)[] },
  events: {} as { action_tap: [action: Action<any>] },
}) {
  static css = 'menu';

  /** The actions that are offered now. */
  get offered(): readonly Action<any>[] {
    return offered(this.getActions(), undefined).filter(isAction);
  }

  override template() {
    // What deletes is red, without a ground of its own.
    const look = ({ kind = 'bare' }: Action<any>) => (kind === 'stop' ? 'bare bad' : kind);
    const tell = (action: Action<any>) => this.fire('action_tap', action);
    return html`${actionButtons(this.getActions(), undefined, look, tell)}`;
  }
}
