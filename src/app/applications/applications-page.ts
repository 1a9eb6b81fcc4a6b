/*
 * Draws the applications as buttons, leaving out those whose `when` doesn't hold at that render,
 * with the session's version below them. A tap hands the entry and this page on to
 * `openApplication`, which needs the page to see whether it is still shown.
 */
import { define, Display, html, nothing } from '../../foundation/component';
import { icon, stayMarked, whenMeant } from '../../foundation/controls';
import { session } from '../../data/session/current';
import { applications, openApplication, type Application } from './applications';
import './applications-page.css';

/**
 * `hasNews` is asked at each render; an entry without it gets no dot.
 */
const button = (each: Application, page: UldaApps) =>
  html`<button
    type="button"
    class="button onward"
    @click=${whenMeant(() => stayMarked(openApplication(each, page)))}
  >
    ${icon(each.icon)}${each.text}
    ${each.hasNews?.() ? html`<span class="dot" role="img" aria-label="News"></span>` : nothing}
  </button>`;

/** All applications for staff, as large buttons. */
export class UldaApps extends define(Display, { type: 'tq_page_ulda_apps' }) {
  static css = 'page';

  override template() {
    return html`<div class="scroll">
        <div class="app-links">
          ${applications.filter(({ when }) => !when || when()).map((each) => button(each, this))}
        </div>
      </div>
      <p class="version">Version ${session.version}</p>`;
  }
}
