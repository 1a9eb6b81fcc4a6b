/*
 * Describes the menu as data: each entry has a text, an icon and a target, and some have a
 * condition or a count. Conditions, counts and targets are functions, so they read the user,
 * device and screen when called and not when the module loads. The menu in information.ts shows
 * the list through Tools, while open-page.ts compares the routes with a category to learn whether
 * the menu leads there.
 */
import { device } from '../../device/device';
import { user } from '../../data/session/current';
import { callService, goToAccount, goToAccountDetails } from '../../components/links';
import type { Tool } from '../../components/tools/tools';
import { screen } from '../../foundation/screen';
import { goToRules } from '../../alerts/links';
import { goToExpressOrder } from '../../cart/links';
import { goToCounts } from '../../counts/links';
import { goToPending, goToSavings } from '../../savings/links';
import {
  goToAbout,
  goToContact,
  goToFeedback,
  goToLegal,
  goToPrivacy,
  goToTerms,
  resetFingerprints,
} from '../links';
import { webCatalogue } from '../settings';
import { goToMeetings } from '../../meetings/links';

const isCustomer = () => user.isTqComUser;
/**
 * Takes the codes now and returns a check for later, so the list can be built before anybody signs
 * in. The kind of user is tested first; for others the codes aren't looked at.
 */
const isCustomerWith =
  (...codes: readonly string[]) =>
  () =>
    user.isTqComUser && user.hasAccess(codes);
/**
 * Shared with information.ts, which loads the count of waiting savings under the same condition as
 * the entries that show it.
 */
export const maySave = isCustomerWith('viewCSM');

/**
 * The store opens outside the application, so there is no page to hand back.
 */
const openWebStore = () => {
  device.browser.open(webCatalogue, { isSystem: true });
  return null;
};

/** What guests and customers find on the More tab, in this order. */
export const entries: readonly Tool<unknown>[] = [
  { text: 'About Us', icon: 'building', route: () => goToAbout.hash() },
  { text: 'TQ Meetings', icon: 'users', route: () => goToMeetings.hash() },
  { text: 'View My Account', icon: 'address-card', when: isCustomer, route: () => goToAccount.hash() },
  { text: 'View My User Info', icon: 'user-tag', when: isCustomer, route: () => goToAccountDetails.hash() },
  {
    text: 'Change Customer',
    icon: 'sync-alt',
    // Changing needs at least two customers: a missing list counts as 0, and a list of one leaves
    // nothing to change to.
    when: () => user.isTqComUser && user.isBranchUser && (user.customerList?.length ?? 0) > 1,
    route: () => goToAccountDetails.hash({ change: true }),
  },
  { text: 'Count', icon: 'barcode', when: isCustomerWith('allowQUARN'), route: () => goToCounts.hash() },
  {
    text: 'Project Tracking',
    icon: 'calendar-check',
    when: isCustomerWith('PROJECT_TRACKING_INQ', 'PROJECT_TRACKING_UPD'),
    page: openWebStore,
  },
  { text: 'Cost Savings', icon: 'piggy-bank', when: maySave, route: () => goToSavings.hash() },
  {
    text: 'Pending Cost Savings',
    icon: 'clock',
    when: maySave,
    // Always a number: a missing count becomes NaN and then 0, and a text such as "3" becomes 3.
    // `notifications` itself has to exist.
    mark: () => Number(user.notifications.costSavings?.count) || 0,
    route: () => goToPending.hash(),
  },
  {
    text: 'Alert Maintenance',
    icon: 'bell',
    when: isCustomerWith('AM_ALERTS_UPD'),
    route: () => goToRules.hash(),
  },
  {
    text: 'Call Us',
    icon: 'phone',
    // Both must hold, so neither a tablet nor a browser on a small screen gets this entry.
    when: () => device.isNative && screen.isPhone,
    route: () => callService.hash(),
  },
  {
    text: 'Express Order',
    icon: 'cart-plus',
    // Unlike the entries built with `isCustomerWith`, this one depends on the right alone, not on
    // the kind of user.
    when: () => user.hasAccess('placeOrder'),
    route: () => goToExpressOrder.hash(),
  },
  {
    text: 'Provide Feedback',
    icon: 'bullhorn',
    when: () => !user.isUldaUser,
    route: () => goToFeedback.hash(),
  },
  { text: 'Contact Us', icon: 'envelope', route: () => goToContact.hash() },
  { text: 'Terms & Conditions', icon: 'file-alt', route: () => goToTerms.hash() },
  { text: 'Privacy Policy', icon: 'lock', route: () => goToPrivacy.hash() },
  { text: 'Legal Disclaimer', icon: 'info-circle', route: () => goToLegal.hash() },
  {
    text: 'Reset TouchID Settings',
    icon: 'mobile-alt',
    when: () => device.isNative && device.info.platform === 'iOS',
    route: () => resetFingerprints.hash(),
  },
];
