import { type Component, Container } from '../../foundation/component';
import { goBack } from './go-back';
import { Navigator } from './navigator';
import { NavigationContainer } from './step-container';

/** The innermost pages of a view: the one that is seen first, then those beside and below it. */
export function* pagesIn(view: Component): Iterable<Component> {
  const shown = view instanceof Container ? view.activeItem : null;
  if (!shown) {
    yield view;
    return;
  }
  yield* pagesIn(shown);
  for (const page of (view as Container).innerItems.toReversed()) if (page !== shown) yield* pagesIn(page);
}

/** The innermost page that is seen. */
export function visiblePageOf(view: Component): Component {
  const page = view instanceof Container ? view.activeItem : null;
  return page ? visiblePageOf(page) : view;
}

/** The hash that leads to a page: its own, or that of the view around it. */
export function routeOf(page: Component): string | null {
  return page.getRoute() ?? (page.parent ? routeOf(page.parent as Component) : null);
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
