import { type Component, Container, create } from '../../foundation/component';
import { screen } from '../../foundation/screen';
import { Navigator } from './navigator';

function seenIn(view: Component): Component | null {
  if (view instanceof Navigator) return view.seenPage;
  return view instanceof Container ? view.activeItem : null;
}

/** The innermost pages of a view: the one that is seen first, then those beside and below it. */
export function* pagesIn(view: Component): Iterable<Component> {
  const shown = seenIn(view);
  if (!shown) {
    yield view;
    return;
  }
  yield* pagesIn(shown);
  const pages = view instanceof Navigator ? view.places : (view as Container).innerItems;
  for (const page of pages.toReversed()) if (page !== shown) yield* pagesIn(page);
}

/** The innermost page that is seen. */
export function visiblePageOf(view: Component): Component {
  const page = seenIn(view);
  return page ? visiblePageOf(page) : view;
}

/** The hash that leads to a page: its own, or that of the view around it. */
export function routeOf(page: Component): string | null {
  return page.getRoute() ?? (page.parent ? routeOf(page.parent as Component) : null);
}

/** Where a page is to be opened in a view, and with what around it: its list comes along where there is room. */
export function placeIn(view: Container, page: Component): [place: Container, page: Component] {
  for (let each: Component | null = view; each instanceof Container; each = each.activeItem)
    if (each instanceof Navigator && each.takes(page)) return [each, page];
  const list = page.getBeside();
  if (!list || !screen.isWide || typeof list.kind === 'string') return [view, page];
  const around: Container = create(list.kind, list.given);
  around.insert(page);
  return [view, around];
}

/** Shows a page in the container around it, which goes back to it where it can. */
export async function showInParent(page: Component) {
  const place = page.parent as Container;
  if (page === place.activeItem) return;
  if (place instanceof Navigator) await place.showPage(page);
  else await place.activate(page);
}
