import { signIn } from '../data/session/current';
import type { Component } from '../foundation/component';
import { isChanged } from './navigation/unsaved';

/**
 * A page that guests fill in and send as well: where somebody signs in in another tab meanwhile, it stays until it is
 * sent or left.
 */
export function finishAsGuest(page: Component) {
  const isAtIt = () => page.isShown && isChanged(page);
  const { otherTabs } = signIn;
  otherTabs.begun.add(isAtIt);
  // At once when they go elsewhere: what they put into the cart there belongs to whoever has signed in.
  const leaving = new ResizeObserver(() => otherTabs.follow());
  leaving.observe(page.el);
  page.keep(() => {
    leaving.disconnect();
    otherTabs.begun.delete(isAtIt);
    otherTabs.follow();
  });
}
