/*
 * Draws the rules for a password, either inside a page or, through `showPasswordInstructions`, in
 * a panel that is open until answered. The rules listed are those that `goodPassword` tests, so
 * the two must change together.
 */
import { create, define, Display, html, nothing } from '../../foundation/component';
import { showInfoPanel } from './info-panel';
import './password-instructions.css';

const title = 'Password Requirements';

/** What a password of the web store must be. */
export class PasswordInstructions extends define(Display, {
  type: 'passwordinstructions',
  settings: { showTitle: true },
}) {
  override template() {
    return html`${this.getShowTitle() ? html`<h3>${title}</h3>` : nothing}
      <p>Your password must be:</p>
      <ul>
        <li>8 characters in length</li>
      </ul>
      <p>And contain 1 each of the following:</p>
      <ul>
        <li>1 UPPER CASE character</li>
        <li>1 lower case character</li>
        <li>1 number</li>
      </ul>`;
  }
}

/**
 * The panel already carries the title, so the component leaves out its own heading here.
 */
export const showPasswordInstructions = () =>
  showInfoPanel(title, create(PasswordInstructions, { showTitle: false }));
