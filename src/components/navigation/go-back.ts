import { temporary } from '../../device/temporary';
import { Component, type Container } from '../../foundation/component';
import type { Direction } from '../../foundation/component/slide';
import { innermost, Navigator } from './navigator';

declare module '../../foundation/component/component' {
  interface PageEvents {
    before_go_back_from: [to: Component];
    before_go_back_to: [from: Component];
    go_back_from: [to: Component];
    go_back_to: [from: Component];
  }
}

export interface GoBackOptions {
  /** Where to step; the main view's visible tab or card without it. */
  container?: Container | null;
  /** The page to return to, or how many pages to leave. */
  to?: Component | number;
  animation?: Direction | false;
  /** Ends the pages that are left, instead of only taking them out. */
  destroy?: boolean;
  /** Steps in the container itself, also when its visible page could go back inside. */
  skipNested?: boolean;
}

let mainContainer: () => Container | null = () => null;

/** The main view tells where going back acts when nobody says so. */
export function setMainContainer(find: () => Container | null) {
  const before = mainContainer;
  mainContainer = find;
  return temporary(() => {
    mainContainer = before;
  });
}

/** Both pages may refuse: the one that is left, and the one to return to. */
export const mayGoBack = (from: Component, to: Component) =>
  from.fire('before_go_back_from', to) && to.fire('before_go_back_to', from);

export function tellGoneBack(from: Component, to: Component) {
  from.fire('go_back_from', to);
  to.fire('go_back_to', from);
}

/** Returns to an earlier page; false when there is none or one of the pages refuses. */
export async function goBack(options: GoBackOptions = {}): Promise<boolean> {
  const { container = mainContainer(), to = 1, animation = 'right', destroy = false, skipNested } = options;
  if (!container) return false;
  const inner = skipNested || to instanceof Component ? container : innermost(container);
  if (inner instanceof Navigator && to === 1 && !skipNested)
    return inner.goBack({ destroy, animate: !!animation, skipNested: true });

  const page = inner.activeItem;
  const index = to instanceof Component ? inner.innerItems.indexOf(to) : inner.activeIndex - to;
  const target = inner.innerItems[Math.max(0, index)];
  if (!page || !target || target === page || !mayGoBack(page, target)) return false;

  const left = inner.innerItems.slice(inner.innerItems.indexOf(target) + 1);
  await inner.activate(target, animation || undefined);
  tellGoneBack(page, target);
  for (const each of left) {
    // Somebody has returned to this page meanwhile.
    if (each === inner.activeItem) continue;
    if (destroy) each.end();
    else inner.releaseItem(each);
  }
  return true;
}
