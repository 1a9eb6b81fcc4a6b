import { couldNotLoad } from '../../components/displays/failure';
import { define, Display, html } from '../../foundation/component';
import { router } from '../../foundation/router';

/** Stands at the address of a page that hasn't come, until that takes its place. */
export class MissedPage extends define(Display, { type: 'missed_page', settings: { title: 'Not Loaded' } }) {
  static css = 'paper';

  override template() {
    const again = () => router.redirectTo(this.getRoute()!, { force: true, replace: true });
    return html`<div class="waiting">${couldNotLoad('The page', again)}</div>`;
  }
}
