/*
 * Turns the parts of an address into the page to be shown for it. Lists are created at once from
 * the address and, where it says nothing, from the user's current location. Pages about a single
 * plan or its activities first settle their subject, by loading it or from the customer in the
 * address, and are therefore asynchronous. Without a subject there is no page, so callers have to
 * expect null or undefined; the overview may also answer with an address to go to instead.
 */
import { user } from '../data/session/current';
import { bound, create, type Kind } from '../foundation/component';
import type { TabPanel } from '../foundation/controls';
import type { AddressOf } from '../foundation/router';
import { ActivityDetail } from './activity/detail-page';
import { CreateActivity, EditActivity } from './activity/edit-pages';
import { besidePlan } from './beside';
import { CallPlansBreakdown, SalesPlansBreakdown } from './breakdown';
import './code-lists';
import {
  planLinks,
  type goToCallPlan,
  type goToCallPlansOf,
  type goToSalesPlansOf,
  type PlanKind,
} from './links';
import {
  AccountCallPlanList,
  AccountSalesPlanList,
  CallPlanCustomerList,
  type CustomerList,
  SalesPlanCustomerList,
} from './lists/customer-lists';
import { CallPlanRollupList, type RollupList, SalesPlanRollupList } from './lists/rollup-lists';
import { PlanView } from './plan-view';
import { hasNumber, loadSubject, type PlanSubject } from './subject';

type Links = (typeof planLinks)[PlanKind];

/** The pages of each kind, where they differ. */
const pagesOf: Readonly<
  Record<
    PlanKind,
    {
      readonly breakdown: Kind<TabPanel>;
      readonly rollup: Kind<RollupList>;
      readonly customers: Kind<CustomerList>;
    }
  >
> = {
  callPlans: { breakdown: CallPlansBreakdown, rollup: CallPlanRollupList, customers: CallPlanCustomerList },
  salesPlans: {
    breakdown: SalesPlansBreakdown,
    rollup: SalesPlanRollupList,
    customers: SalesPlanCustomerList,
  },
};

export const breakdownPage = (kind: PlanKind) => create(pagesOf[kind].breakdown, {});

/** Nothing lies below a branch: its customers stand there at once. */
export function overviewPage(kind: PlanKind, address: AddressOf<Links['rollup']>) {
  // The current location matters only if the address names no type. A type in the address, or a
  // user who has no current location, leads to the rollup list.
  const { currentRollup: here } = user;
  if (address.type || !here?.isBranch) return rollupPage(kind, address);
  const { id, name: display } = here;
  // The two kinds show a branch's customers in different places: call plans on the customers'
  // page, sales plans in a rollup of type CUST.
  return kind === 'callPlans'
    ? planLinks.callPlans.customers.hash({ tqLoc: id, display })
    : planLinks.salesPlans.rollup.hash({ type: 'CUST', key: id, display });
}

/** What an address leaves out is that of the person's own location. */
export function rollupPage(kind: PlanKind, address: AddressOf<Links['rollup']>) {
  const { type, key, display, employeeId = '' } = address;
  // Remembers the last location that was no branch. If the page is opened at a branch, that branch
  // is what it starts with, and it stays until another kind of location is chosen.
  let { currentRollup: location } = user;
  /** Nothing lies below a branch: who began an order for a customer there comes back to what led to them. */
  const here = () => (user.currentRollup?.isBranch ? location : (location = user.currentRollup));
  // The person's own location gives its name only if the address has neither type nor key.
  // Otherwise the list would show another location under that name.
  const ownName = () => (type || key ? '' : here()?.name);
  // The route keeps the address as it came, without the user's location filled in. Key, type and
  // display are bound functions, so a list opened without them follows a change of location, while
  // parts that the address does give take precedence.
  return create(pagesOf[kind].rollup, {
    route: planLinks[kind].rollup.hash(address),
    key: bound(() => key || here()?.id || ''),
    rollupType: bound(() => type || here()?.NORMALIZED_USER_ROLE || ''),
    rollupDisplay: bound(() => display || ownName() || ''),
    employeeId,
  });
}

/**
 * A customer number narrows the call plans only; for sales plans it is emptied even if the address
 * has one.
 */
export function customersPage(kind: PlanKind, address: AddressOf<Links['customers']>) {
  const { tqLoc, display = '', id = '', customerNo = '' } = address;
  return create(pagesOf[kind].customers, {
    route: planLinks[kind].customers.hash(address),
    tqLoc,
    rollupDisplay: display,
    employeeId: id,
    customerNo: kind === 'callPlans' ? customerNo : '',
  });
}

/** All addresses of an account belong to the one that pays, whose number ends in 00. */
export const callPlansPage = ({ tqLoc, customerNo }: AddressOf<typeof goToCallPlansOf>) =>
  customerNo ? create(AccountCallPlanList, { tqLoc, customerNo: `${customerNo.slice(0, 6)}00` }) : null;

/**
 * Here the number is passed on as it is, and a page is created without one too. The call plans of
 * an account instead put 00 in place of what follows the first six digits, so 10000123 becomes
 * 10000100.
 */
export const salesPlansPage = ({ tqLoc, customerNo, display }: AddressOf<typeof goToSalesPlansOf>) =>
  create(AccountSalesPlanList, { tqLoc, customerNo: customerNo ?? '', rollupDisplay: display ?? '' });

/** Of plans without a number only the customer is known. */
const subjectOf = (
  kind: PlanKind,
  { salesPlanId = '', customerNo = '', tqLoc = '' }: Partial<AddressOf<typeof goToCallPlan>>,
): Promise<PlanSubject | undefined> =>
  hasNumber(salesPlanId)
    ? loadSubject(kind, salesPlanId)
    : Promise.resolve({ kind, salesPlanId, customerNo, tqLoc });

/**
 * The kind in the address is only where the search begins: a loaded subject may turn out to be of
 * the other kind, and the view follows the subject.
 */
export async function planPage(kind: PlanKind, address: Partial<AddressOf<typeof goToCallPlan>>) {
  const subject = await subjectOf(kind, address);
  return subject && create(PlanView, { subject });
}

/**
 * What the pages of an activity share: the subject, and the plan view to stand beside them.
 * PlanView compares the subject of that view with its own to decide whether a page belongs to it.
 */
const of = (subject: PlanSubject) => ({ subject, beside: besidePlan(subject, PlanView) });

export async function activityPage(kind: PlanKind, address: AddressOf<Links['activity']>) {
  const subject = await subjectOf(kind, address);
  return subject && create(ActivityDetail, { ...of(subject), activityCtlNo: address.activityCtlNo });
}

/**
 * Only the activity's number is known here, so the page gets no subject and no plan beside it.
 */
export const singleActivityPage = ({ activityCtlNo }: { readonly activityCtlNo: string }) =>
  create(ActivityDetail, { activityCtlNo });

/** Null without a customer, for whom it would be. */
export async function createPage(kind: PlanKind, address: AddressOf<Links['createActivity']>) {
  // Either a plan number or both customer and location are needed. The number of a customer alone
  // is not enough, as another branch may have a customer with the same one.
  if (!hasNumber(address.salesPlanId) && !(address.customerNo && address.tqLoc)) return null;
  const subject = await subjectOf(kind, address);
  return subject && create(CreateActivity, of(subject));
}

/**
 * Needs no such check for a customer as createPage has, since the activity to be changed is named
 * by its own number.
 */
export async function editPage(kind: PlanKind, address: AddressOf<Links['editActivity']>) {
  const subject = await subjectOf(kind, address);
  return subject && create(EditActivity, { ...of(subject), activityCtlNo: address.activityCtlNo });
}
