import type { Component } from '../foundation/component';
import { router } from '../foundation/router';
import { user } from '../data/session/current';

/**
 * Where whoever signs in goes on: at the link that was refused to a guest or hadn't come yet, or on the page that they
 * came from.
 */
let next: string | null = null;

export const afterSignIn = {
  /** The link that was opened last. */
  goTo(hash: string) {
    next = hash;
  },

  /** Unless a link has asked them to sign in. */
  returnTo(hash: string | null) {
    next ??= hash;
  },

  /** The sign-in page has been left: without signing in, the link is forgotten. */
  left() {
    if (!user.isLoggedIn) next = null;
  },

  /** Somebody else has left this page; what the person has opened since is their own. */
  forget(hash: string | null) {
    if (next === hash) next = null;
  },

  /** Everybody begins at the first page; what stands on top of a tab's own is opened again. */
  async goOn(tabs: readonly Component[]) {
    const hash = next;
    next = null;
    if (hash && tabs.every((tab) => tab.getRoute() !== hash)) await router.redirectTo(hash);
  },
};

// Where they would have gone on is nobody else's.
user.on('user_changed', (_user, { previousId, idChanged }) => {
  if (previousId && idChanged) next = null;
});
