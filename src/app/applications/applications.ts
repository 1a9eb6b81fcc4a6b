/*
 * Holds the list of what staff can open and the one way to open an entry. Conditions are
 * functions, so connection, rights and notifications are read whenever somebody asks and not when
 * the list is built. The page asks `when` to choose its buttons; `openApplication` runs `before`,
 * asks `when` again and only then hands the route to the router.
 */
import type { Component } from '../../foundation/component';
import type { IconName } from '../../foundation/controls';
import { router } from '../../foundation/router';
import { session, user } from '../../data/session/current';
import { goToActivities } from '../../activities/links';
import { goToRules } from '../../alerts/links';
import { goToSites } from '../../plant-assets/links';
import { goToLeads } from '../../leads/links';
import { goToCounts } from '../../counts/links';
import { goToFeedback, goToInformation, goToLocations, resetFingerprints } from '../../information/links';
import { goToMeetings } from '../../meetings/links';
import { seesOpportunities } from '../../pipeline/access';
import { goToOpportunities } from '../../pipeline/links';
import { planLinks } from '../../plans/links';
import { goToProducts } from '../../products/links';
import { goToFeatures } from '../../sales/links';
import { goToSavings } from '../../savings/links';
import { isDeviceCompatible } from './device-compatibility';

/**
 * Just the first three fields are required. An entry without `when` is there for everybody, one
 * without `hasNews` has no dot, and one without `before` opens at once.
 */
export interface Application {
  readonly text: string;
  readonly icon: IconName;
  readonly route: string;
  /** Its button is there while this holds. */
  readonly when?: () => boolean;
  /** Something new waits there. */
  readonly hasNews?: () => boolean;
  /** May refuse, and says so itself. */
  readonly before?: () => Promise<boolean>;
}

const isOnline = () => session.isOnline;
const countAccess = () => user.hasAccess('count');
const hasPlans = () => user.hasAccess(['SP_SALES_PLAN_INQ', 'SP_SALES_PLAN_UPD'], true);
/**
 * Gives back a function and no answer, so it can stand as `when` directly. Inside another
 * condition it has to be called once more.
 */
const onlineWith =
  (...codes: readonly string[]) =>
  () =>
    session.isOnline && user.hasAccess(codes);
/**
 * Without such a notification the count is undefined, `Number` makes NaN of it, and NaN > 0 is
 * false. A count that comes as text works too: "3" gives true, "0" gives false.
 */
const waits = (name: string) => () => Number(user.notifications[name]?.count) > 0;

/** What staff can open from the More tab, in this order. */
export const applications: readonly Application[] = [
  { text: 'TQ Meetings', icon: 'users', route: goToMeetings.hash() },
  { text: 'QUARN (VMI)', icon: 'barcode', route: goToCounts.hash({ type: 'S' }), when: countAccess },
  {
    text: 'Inventory Count',
    icon: 'warehouse',
    route: goToCounts.hash({ type: 'I' }),
    when: countAccess,
    hasNews: waits('assigned_inv'),
    before: isDeviceCompatible,
  },
  {
    text: 'Picking',
    icon: 'boxes',
    route: goToCounts.hash({ type: 'B' }),
    when: () => countAccess() && user.hasAccess(['OP_PICK_DIRECTIVE_UPD', 'OP_PICK_DIRECTIVE_INQ']),
    hasNews: waits('assigned_pick'),
  },
  { text: 'My Call Plans', icon: 'chart-line', route: planLinks.callPlans.breakdown.hash(), when: hasPlans },
  {
    text: 'My Sales Plans',
    icon: 'chart-line',
    route: planLinks.salesPlans.breakdown.hash(),
    when: hasPlans,
  },
  {
    text: 'Cost Savings',
    icon: 'piggy-bank',
    route: goToSavings.hash(),
    when: onlineWith('OP_INVOICE_UPD', 'OP_ORDER_ENTRY_UPD', 'CM_COST_SAVINGS_APR'),
  },
  {
    text: 'My Leads',
    icon: 'address-card',
    route: goToLeads.hash(),
    when: onlineWith('LM_USER_INQ', 'LM_USER_UPD', 'LM_APPR_INQ', 'LM_APPR_UPD'),
  },
  {
    text: 'Sales Pipeline',
    icon: 'calendar-check',
    route: goToOpportunities.hash(),
    // The second pair of parentheses is needed: `onlineWith` gives a function, which is truthy,
    // and without the call only `seesOpportunities` would decide.
    when: () => onlineWith('projectTracking')() && seesOpportunities(),
  },
  {
    text: 'Alert Maintenance',
    icon: 'bell',
    route: goToRules.hash(),
    when: onlineWith('AM_ALERTS_UPD'),
  },
  { text: 'Activities', icon: 'running', route: goToActivities.hash(), when: isOnline },
  {
    text: 'Plant Asset Management',
    icon: 'industry',
    route: goToSites.hash(),
    // Asks for rights alone, so unlike the entries with `onlineWith` it doesn't look at the
    // connection itself.
    when: () => user.hasAccess(['CM_SITE_PROFILE_INQ', 'CM_SITE_PROFILE_UPD']),
  },
  { text: 'Features', icon: 'newspaper', route: goToFeatures.hash(), when: isOnline },
  { text: 'Torvek Information', icon: 'info-circle', route: goToInformation.hash(), when: isOnline },
  { text: 'Torvek Locations', icon: 'map-marker-alt', route: goToLocations.hash(), when: isOnline },
  { text: 'Products', icon: 'cog', route: goToProducts.hash(), when: () => session.isTablet },
  { text: 'Provide Feedback', icon: 'bullhorn', route: goToFeedback.hash(), when: isOnline },
  {
    text: 'Reset TouchID Settings',
    icon: 'mobile-alt',
    route: resetFingerprints.hash(),
    when: () => session.isNative,
  },
];

/** Unless the person has left this page by the time it may open. */
export async function openApplication({ route, when, before }: Application, page: Component) {
  // `isShown` is read after `before` has settled, as the person may leave during the wait. A
  // refusal ends it here, and so does a yes that comes once the page is hidden. Without `before`
  // the page isn't looked at.
  if (before && !((await before()) && page.isShown)) return;
  // Asked again because the connection or the rights may have changed since the button was drawn.
  // If it no longer holds, nothing opens and nothing is said.
  if (!when || when()) await router.redirectTo(route, { force: true });
}
