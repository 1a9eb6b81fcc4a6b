import { temporary } from '../device/temporary';
import type { Component } from '../foundation/component';

/** Null when none is to open after all. */
export type Coming = Component | Promise<Component | null>;

/** How packages show their pages, without knowing the main view. */
export interface Pages {
  /**
   * Puts a page on top of those in the active tab, or in place of the one that is seen. One that is still coming doesn't
   * open over another tab to which the person has gone meanwhile.
   */
  addItemToTab(page: Coming, animate?: boolean, destroyPrevious?: boolean): Promise<unknown>;
  /** Covers the tabs with a page until it is left. */
  cover(page: Component, animation?: 'left' | 'down'): Promise<void>;
  /** Leaves the page that covers the others, for what it has covered. */
  uncover(): Promise<unknown>;
  /** Leaves whatever covers the tabs, unless it refuses. */
  goBackToTabs(): Promise<unknown>;
  /** Goes back to the tabs and shows this one; null when it is missing or a page refuses to be left. */
  showTab(type: string): Promise<Component | null>;
  /** Asks whoever would lose changes when all pages end, or those of one tab; false when they stay. */
  mayEndAll(tab?: string): Promise<boolean>;
}

const nowhere: Pages = {
  addItemToTab: async (page) => (await page)?.end(),
  cover: async (page) => page.end(),
  uncover: async () => {},
  goBackToTabs: async () => {},
  showTab: async () => null,
  mayEndAll: async () => true,
};

/** The main view, once it stands. */
export let pages = nowhere;

/** Names the main view; answers how to go back to the one before. */
export function setPages(next: Pages) {
  const before = pages;
  pages = next;
  return temporary(() => {
    pages = before;
  });
}
