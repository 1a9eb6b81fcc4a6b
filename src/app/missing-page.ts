import { create, define, Display, html, isRegistered, register } from '../foundation/component';
import { route, router } from '../foundation/router';

/** Stands where a feature will open its page. */
export class MissingPage extends define(Display, { type: 'missing_page' }) {
  static css = 'paper';
  override template() {
    return html`<p class="empty">This page isn’t part of the application yet.</p>`;
  }
}

/** Lets it stand for a page that no package brings. */
export function fillMissingPage(type: string) {
  if (!isRegistered(type)) register(type as never, async () => MissingPage as never);
}

/** The same for a route; a package's own comes first. */
export function fillMissingRoute(hash: string, title: string) {
  const page = () => create(MissingPage, { title });
  router.add(route(hash.replace(/\?.*/, ''), { page }));
}
