import { create, define, Display, html } from '../foundation/component';
import { route, router } from '../foundation/router';

/** Stands where a feature will open its page. */
export class MissingPage extends define(Display, { type: 'missing_page' }) {
  static css = 'paper';
  override template() {
    return html`<p class="empty">This page isn’t part of the application yet.</p>`;
  }
}

/** Lets it stand for a route; a package's own comes first. */
export function fillMissingRoute(hash: string, title: string) {
  const page = () => create(MissingPage, { title });
  router.add(route(hash.replace(/\?.*/, ''), { page }));
}
