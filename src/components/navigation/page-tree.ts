import { type Component, Container } from '../../foundation/component';
import { goBack } from './go-back';
import { Navigator } from './navigator';
import { NavigationContainer } from './step-container';

/** What is seen: the innermost page that has a hash. */
export function visiblePageOf(view: Component): Component | null {
  const page = view instanceof Container ? view.activeItem : null;
  return (page && visiblePageOf(page)) ?? (view.getRoute() === null ? null : view);
}

/** A view and all pages inside it: the inner ones first, and those that are seen before the others. */
export function* pagesIn(view: Component): Iterable<Component> {
  const shown = view instanceof Container ? view.activeItem : null;
  if (shown) {
    yield* pagesIn(shown);
    for (const page of (view as Container).innerItems.toReversed()) if (page !== shown) yield* pagesIn(page);
  }
  yield view;
}

/** Shows a page in the container around it, which goes back to it where it can. */
export async function showInParent(page: Component) {
  const place = page.parent as Container;
  if (page === place.activeItem) return;
  if (place instanceof NavigationContainer) {
    const isBack = place.pages.indexOf(page) < place.activeIndex;
    await place.navigateTo(page, { destroy: isBack });
  } else if (place instanceof Navigator) await goBack({ container: place, to: page, destroy: true });
  else await place.activate(page);
}
