import { Component, type Container } from '../../foundation/component';
import type { Direction } from '../../foundation/component/slide';
import { router } from '../../foundation/router';
import { Navigator } from './navigator';

export interface GoBackOptions {
  /** Where to step; the main view's visible tab or card without it. */
  container?: Container;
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
  mainContainer = find;
}

function steppingIn(container: Container, options: GoBackOptions): Container {
  const page = container.activeItem;
  const { to, skipNested } = options;
  if (skipNested || !(page instanceof Navigator) || page.activeIndex < 1) return container;
  return to instanceof Component && !page.el.contains(to.el) ? container : page;
}

function pageToReach(container: Container, to: Component | number): Component | undefined {
  const pages = container.innerItems;
  if (to instanceof Component && pages.includes(to)) return to;
  const steps = typeof to === 'number' ? to : 1;
  return pages[Math.max(0, container.activeIndex - steps)];
}

/** Returns to an earlier page; false when there is none or one of the pages refuses. */
export async function goBack(options: GoBackOptions = {}): Promise<boolean> {
  const { to = 1, animation = 'right', destroy = false } = options;
  const outer = options.container ?? mainContainer();
  if (!outer) return false;
  const container = steppingIn(outer, options);
  const page = container.activeItem;
  const target = pageToReach(container, to);
  if (!page || !target || target === page) return false;
  if (!page.fire('before_go_back_from', page, target)) return false;
  if (!target.fire('before_go_back_to', target, page)) return false;

  const left = container.innerItems.slice(container.innerItems.indexOf(target) + 1);
  router.silentRedirectTo(target.getRoute() ?? '');
  await container.activate(target, animation || undefined);
  page.fire('go_back_from', page, target);
  target.fire('go_back_to', target, page);
  for (const each of left) {
    if (destroy) each.end();
    else container.take(each);
  }
  return true;
}
