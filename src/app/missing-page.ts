import {
  bindings,
  bound,
  create,
  define,
  Display,
  html,
  isRegistered,
  register,
} from '../foundation/component';
import type { IconName } from '../foundation/controls';
import { route, router } from '../foundation/router';
import { NavContainer } from '../components/navigation';
import { pages } from '../components/pages';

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

/** The same for a tab. */
export function fillMissingTab(type: string, icon: IconName, hash: string, textFor: () => string) {
  if (isRegistered(type)) return;
  class MissingTab extends define(NavContainer, { type, settings: { route: hash } }) {
    static bindings = bindings<MissingTab>({ tab: () => ({ icon, text: textFor() }) });

    protected override ready() {
      super.ready();
      this.add(MissingPage, { title: bound(textFor) });
    }
  }
  register(type as never, async () => MissingTab as never);
  router.add(route(hash, { open: () => pages.showTab(type) }));
}

/** The same for a route; a package's own comes first. */
export function fillMissingRoute(hash: string, title: string) {
  const page = () => create(MissingPage, { title });
  router.add(route(hash.replace(/\?.*/, ''), { page }));
}
