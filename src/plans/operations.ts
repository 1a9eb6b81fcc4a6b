/*
 * Declares the requests about plans and activities: their names, the parameters they need, the
 * rights they ask for and the data they show or change. Lists and rollups are exported one by one,
 * and the rollups are also members of the service, next to reading a plan and reading, creating or
 * changing an activity. Reading asks for the readers' rights and changing for the writers'. The
 * words under shows and changes have to match, since that is how a change names the data that
 * others show.
 */
import { operation } from '../data/request/operation';
import { service } from '../data/request/service';
import { sortedSimply } from '../data/request/simple-sort';

/** Who may see plans; whoever may change their activities holds the second one. */
export const readers = ['SP_SALES_PLAN_INQ', 'SP_SALES_PLAN_UPD'];
/**
 * The right to update is among the readers' rights as well, so whoever may change activities may
 * also see them.
 */
export const writers = ['SP_SALES_PLAN_UPD'];

/**
 * The two fields that together tell customers apart; the number alone can occur at more than one
 * location.
 */
interface Named {
  readonly TQ_LOC: string;
  readonly CUSTOMER_NO: string;
}

/** A customer comes once for each of its contacts. */
export const callPlanList = operation({
  name: 'SalesPlan.CallPlanList',
  shows: ['plans', 'contacts'],
  rights: readers,
});
/** Each customer once. */
export const callPlanCustomers = {
  ...callPlanList,
  // A Map keeps one row per key: three rows for 10000100 at TX13 become one, in the place of the
  // first and with the content of the last. A reply without rows gives an empty list, and its
  // other fields stay as they were.
  complete: (reply: { readonly rows?: readonly Named[] }) => {
    const byCustomer = new Map(reply.rows?.map((row) => [row.TQ_LOC + row.CUSTOMER_NO, row]));
    return { ...reply, rows: [...byCustomer.values()] };
  },
};
/**
 * Shows plans only, whereas the call plan list also names contacts, because its rows carry them.
 */
export const salesPlanList = operation({
  name: 'SalesPlan.SalesPlanList',
  shows: ['plans'],
  rights: readers,
});
export const activitiesList = operation({
  name: 'SalesPlan.ActivitiesList',
  shows: ['plans'],
  count: 'total_rows',
  rights: readers,
  prepare: sortedSimply,
});

/**
 * Both rollups need the location and the level by which to group. Whoever asks without a level
 * chosen lacks one of the two.
 */
const rollup = { required: ['TQ_LOC', 'ROLLUP_TYPE'], rights: readers } as const;
export const callPlanRollup = operation({ name: 'SalesPlan.CallPlanRollup', shows: ['plans'], ...rollup });
export const salesPlanRollup = operation({ name: 'SalesPlan.SalesPlanRollup', shows: ['plans'], ...rollup });

/**
 * A plan can be asked for by its number or, where it has none, by customer and location together.
 * Updating an activity requires its number; creating one doesn't, as it has none yet.
 */
export const salesPlan = service({
  getCallPlanRollup: callPlanRollup,
  getSalesPlanRollup: salesPlanRollup,
  getSalesPlan: operation({
    name: 'SalesPlan.SalesPlan',
    shows: [],
    required: [['SALES_PLAN_ID'], ['CUSTOMER_NO', 'TQ_LOC']],
    rights: readers,
  }),
  getActivityDetail: operation({
    name: 'SalesPlan.Activity',
    shows: ['plans', 'contacts'],
    required: ['ACTIVITY_CTL_NO'],
    answers: 'ACTIVITY_CTL_NO',
    rights: readers,
  }),
  createActivity: operation({
    name: 'SalesPlan.CreateActivity',
    changes: ['plans'],
    adds: true,
    rights: writers,
  }),
  updateActivity: operation({
    name: 'SalesPlan.UpdateActivity',
    changes: ['plans'],
    required: ['ACTIVITY_CTL_NO'],
    rights: writers,
  }),
});
