import { notice } from '../../data/request/notice';
import { session, signIn } from '../../data/session/current';
import { type Component, Container, leaveTrays, type Panel } from '../../foundation/component';
import type { TabPanel } from '../../foundation/controls';
import { formsInTrays } from '../fields/forms-in-trays';
import { Navigator } from './navigator';
import { NavContainer } from './page-stack';

/** Also those that stand beside the visible one. */
const partsOf = (page: Component): readonly Component[] => {
  if (page instanceof Navigator) return page.places;
  return page instanceof Container ? page.innerItems : [];
};

/** Has been left, and still slides out. */
const isLeaving = (page: Component) =>
  page.parent instanceof NavContainer && page.parent.pages.indexOf(page) > page.parent.activeIndex;

/** Forms say whether they hold what nobody has saved, and so do pages that are filled in without one. */
export const isChanged = (page: Component & { readonly isChanged?: boolean }): boolean =>
  !isLeaving(page) && (page.isChanged ?? partsOf(page).some(isChanged));

/** The same of a whole view, with the trays over it. */
export const isAnyChanged = (view: Component): boolean => [view, ...formsInTrays.open].some(isChanged);

/** Asks whoever would lose changes by a tap elsewhere, which ends these pages. Going back asks nobody. */
export const mayEnd = (pages: readonly Component[]): true | Promise<boolean> =>
  !pages.some(isChanged) ||
  notice.confirm({
    title: 'Unsaved Changes',
    message: 'Any unsaved changes will be lost. Are you sure you want to leave?',
  });

/** The same where the person stays: nobody is asked about what stands there again when its page is opened the next time. */
export const mayLeave = (pages: readonly Component[]) =>
  mayEnd(pages.filter((each) => !('keepsDraft' in each)));

/** The pages that end when a view goes back to its first one. */
const aboveFirst = (view: Component | undefined): readonly Component[] =>
  view instanceof Navigator ? [...view.pages.slice(1), ...aboveFirst(view.pages[0])] : [];

export const mayReset = (views: readonly Component[]) => mayLeave(views.flatMap(aboveFirst));

/** The same where a page comes from outside the one that is seen: whatever covers the tabs ends with that. */
export const mayUncover = (main: Container) => mayEnd([...main.innerItems.slice(1), ...formsInTrays.open]);

/** Of the tabs, the last one stays without a connection, and in the sister company what people order, too. */
const staysOffline = (tab: Component | null) =>
  !!tab?.isOfType('more_tab_panel') || (session.env === 'BRELDA' && !!tab?.isOfType('om_panel_cart_tab'));

/** The same where the others end, with the tray that has slid in over the one that is shown. */
export async function mayGoOffline({ tabs, activeItem }: TabPanel) {
  const isSeen = staysOffline(activeItem);
  const ending = tabs.filter((tab) => !staysOffline(tab));
  const may = await mayEnd([...ending.flatMap(aboveFirst), ...(isSeen ? [] : formsInTrays.open)]);
  if (may && !isSeen) leaveTrays();
  return may;
}

/**
 * Whoever taps beside a panel may only want the keyboard to go, and with Escape a list that is closed already, and not what
 * they have typed there.
 */
export const askBeside = (panel: Panel) =>
  panel.on('mask_tap', () => {
    const may = mayEnd([panel]);
    if (may !== true) void may.then((isSure) => isSure && panel.hide());
    return may === true;
  });

/**
 * The browser asks whoever would lose what they have typed with the page, also where that still waits to be sent; it stays
 * when they call or write to somebody.
 */
export function askBeforeLeaving(view: Component) {
  let stays = false;
  // Not every browser tells where somebody goes.
  globalThis.navigation?.addEventListener('navigate', ({ destination }) => {
    stays = /^(tel|sms|mailto|fax):/.test(destination.url);
  });
  addEventListener('beforeunload', (event) => {
    // What was typed in a line is saved once its field has been left.
    if (!stays) (document.activeElement as HTMLElement | null)?.blur();
    if ((isAnyChanged(view) || signIn.isAtWork) && !stays) event.preventDefault();
    stays = false;
  });
}
