import { type Component, Container } from '../../foundation/component';
import { goBack } from './go-back';
import { Navigator } from './navigator';

/** Leaves a page that is done for the one before it, and ends it; also one that another has covered since. */
export async function leavePage(page: Component, animate = true): Promise<boolean> {
  const { parent } = page;
  if (parent instanceof Container && parent.activeItem === page) {
    const options = { destroy: true, animate, skipNested: true };
    if (parent instanceof Navigator) return parent.goBack(options);
    return goBack({ ...options, container: parent, animation: animate && 'right' });
  }
  page.end();
  return true;
}
