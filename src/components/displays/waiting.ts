import { define, Display, html } from '../../foundation/component';

/** Stands where something will come, and shows so once that takes noticeably long. */
export class Waiting extends define(Display, { type: 'display_waiting' }) {
  static css = 'waiting load-mask';

  override template() {
    return html`<span class="turning"></span>Loading...`;
  }
}
