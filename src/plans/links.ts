import type { Account } from '../data/common/account';
import { link } from '../foundation/router';
import { goToCustomer, goToCustomerOfPlan } from '../snapshot/links';

/** Sales plans say what is to be reached with a customer, call plans when to call there. */
export type PlanKind = 'callPlans' | 'salesPlans';

/** The pages that both kinds have. */
const linksOf = (kind: PlanKind) => ({
  breakdown: link(`${kind}/breakdown`),
  /** Without a level and a location those of the person. */
  rollup: link(
    `${kind}/rollup/:type?/:key?`,
    {} as { readonly display?: string; readonly employeeId?: string },
  ),
  /** `id` is the representative, `customerNo` the account that pays. */
  customers: link(
    `${kind}/customers/:tqLoc`,
    {} as { readonly display?: string; readonly id?: string; readonly customerNo?: string },
  ),
  activity: link(`${kind}/:salesPlanId/activities/detail/:activityCtlNo`),
  createActivity: link(
    `${kind}/:salesPlanId/activities/create`,
    {} as { readonly customerNo?: string; readonly tqLoc?: string },
  ),
  editActivity: link(`${kind}/:salesPlanId/activities/edit/:activityCtlNo`),
});

export const planLinks = { callPlans: linksOf('callPlans'), salesPlans: linksOf('salesPlans') };

/** Many call plans have the number 0, so the customer is named too, and of these also where it is. */
export const goToCallPlan = link(
  'callPlans/:salesPlanId/:customerNo/activities',
  {} as { readonly tqLoc?: string },
);
export const goToSalesPlan = link('salesPlans/:salesPlanId/activities');
/** The call plans of an account, with those of all its addresses. */
export const goToCallPlansOf = link('callPlans/list/:tqLoc', {} as { readonly customerNo?: string });
export const goToSalesPlansOf = link(
  'salesPlans/customer/salesplans/:tqLoc',
  {} as { readonly customerNo?: string; readonly display?: string },
);
/** An activity of any plan, by itself. */
export const goToActivity = link('salesPlans/activities/detail/:activityCtlNo');

/** The snapshot of an account, which knows from which kind of plan it was opened. */
export const openSnapshot = ({ address }: Account, kind: PlanKind) =>
  (kind === 'callPlans' ? goToCustomerOfPlan : goToCustomer)(address, { force: true });
