import type { Component } from '../foundation/component';

/** How packages show their pages, without knowing the main view. */
export interface Pages {
  /** Puts a page on top of those in the active tab, or in place of the one that is seen. */
  addItemToTab(page: Component, animate?: boolean, destroyPrevious?: boolean): Promise<void>;
  /** Covers the tabs with a page until it is left. */
  cover(page: Component, animation?: 'left' | 'down'): Promise<void>;
  /** Leaves whatever covers the tabs, unless it refuses. */
  goBackToTabs(): Promise<unknown>;
}

const nowhere: Pages = {
  addItemToTab: async (page) => page.end(),
  cover: async (page) => page.end(),
  goBackToTabs: async () => {},
};

let current = nowhere;

/** The main view, once it stands; answers how to go back to the one before. */
export function setPages(pages: Pages) {
  const before = current;
  current = pages;
  return () => {
    current = before;
  };
}

export const pages: Pages = {
  addItemToTab: (...given) => current.addItemToTab(...given),
  cover: (page, animation) => current.cover(page, animation),
  goBackToTabs: () => current.goBackToTabs(),
};
