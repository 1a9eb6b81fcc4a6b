import {
  define,
  Display,
  html,
  isRegistered,
  make,
  create,
  type Component,
  type Given,
} from '../foundation/component';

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
