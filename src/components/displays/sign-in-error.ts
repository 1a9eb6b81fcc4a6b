/*
 * Draws the message that the shared `signIn` holds from the last attempt, beside an icon and put
 * through `wordsOnScreen` first. An empty message draws nothing, so the element can stay in place.
 */
import { define, Display, html, nothing } from '../../foundation/component';
import { icon } from '../../foundation/controls';
import { wordsOnScreen } from '../../data/request/screen-notice';
import { signIn } from '../../data/session/current';
import './sign-in-error.css';

/** Why the last sign-in failed; takes no room without a reason. */
export class SignInError extends define(Display, { type: 'sign_in_error' }) {
  override template() {
    const message = signIn.errorMsg;
    return message
      ? html`<div class="error">${icon('exclamation-circle')}<span>${wordsOnScreen(message)}</span></div>`
      : nothing;
  }
}
