import {
  create,
  define,
  Display,
  html,
  isRegistered,
  make,
  register,
  type Component,
  type Given,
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

/** A page that a package brings, or one that says that none does. */
export async function pageNamed(type: string, given: Given<Component['$settings']>): Promise<Component> {
  if (isRegistered(type)) return (await make(type as never, given as never)) as Component;
  return create(MissingPage, given);
}

/** Lets a route of the application's menus open a page that says so; a package's own route comes first. */
export function routeToMissingPage(hash: string, title: string) {
  const open = () => pages.addItemToTab(create(MissingPage, { title }));
  router.add(route(`${hash.replace(/\?.*/, '')}:query`, { open }));
}

/** The same for a tab that no package brings. */
export function fillMissingTab(type: string, text: string, icon: IconName) {
  if (isRegistered(type)) return;
  class MissingTab extends define(NavContainer, { type, settings: { tab: { text, icon } } }) {
    protected override ready() {
      super.ready();
      this.add(MissingPage, { title: text });
    }
  }
  register(type as never, async () => MissingTab as never);
}
