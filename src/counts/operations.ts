/*
 * Describes the server calls for counting: what each requires, how its parameters are completed,
 * how long it may take and which data it shows or changes. The reading calls for lists stand in a
 * group of their own, two of which the service shares, so both ways use the same definition.
 */
import { ERROR_GENERAL, Refusal } from '../data/request/error-codes';
import { operation, type Values } from '../data/request/operation';
import { service } from '../data/request/service';
import { user } from '../data/session/current';
import { getEnvironmentDetails } from '../foundation/environment-details';

const tenMinutes = 600_000;

/**
 * The user's id is written last and so replaces any userId among the parameters.
 */
const asUser = (params: Values) => ({ ...params, userId: user.userId });

export const inventoryLists = {
  groups: operation({ name: 'TorvekMobileInventory.InventoryCountGroups', shows: ['counts'] }),
  items: operation({
    name: 'TorvekMobileInventory.mobileInventoryCountItems',
    shows: [],
    required: ['tqLoc', 'groupId', 'planId', 'storeroomNo'],
    // For the items the server is also told the model of the device.
    prepare: (params) => ({ ...asUser(params), deviceModel: getEnvironmentDetails().model }),
    complete(reply) {
      // Nobody knows then what has arrived of a count.
      if (!reply.rows) throw new Refusal(ERROR_GENERAL);
      // An empty array of rows passes as a count without items; only a reply that has no rows at
      // all is refused.
      return reply;
    },
    options: {
      timeout: 120_000,
      failureMessage: 'There was a problem loading the count items.',
      // Says the same.
      timeoutTitle: 'Error',
      timeoutMessage: '',
      showServerError: [413],
    },
  }),
  quarnCustomers: operation({
    name: 'TorvekMobileInventory.QuarnCustomers',
    shows: [],
    required: ['tqLoc'],
    rows: 'quarn_customers.rows',
    count: 'quarn_customers.rows_count',
  }),
  quarnGroups: operation({
    name: 'CountPlan.PossibleQUARNGroups',
    shows: [],
    required: ['countPlanLocation', 'countPlanCustNo'],
  }),
};

/**
 * Sending counts and creating them may take ten minutes, far longer than the two allowed for
 * loading items. Both name no changes here: the code that calls them tells of these itself, once
 * the device has dealt with the reply.
 */
export const torvekMobileInventory = service({
  groups: inventoryLists.groups,
  items: inventoryLists.items,
  updateMobileGroupItemsArray: operation({
    name: 'TorvekMobileInventory.UpdateMobileGroupItemsArray',
    // Who sends counts tells of it once this device has taken in the answer.
    changes: [],
    required: ['tqLoc', 'storeroomNo', 'groupId', 'planId', 'itemsArray'],
    prepare: asUser,
    options: { timeout: tenMinutes },
  }),
  /** Staff say for which customer; customers get a count of their own. */
  createInventoryPlanAndGroups: operation({
    name: 'TorvekMobileInventory.CreateInventoryPlanAndGroups',
    changes: [],
    adds: true,
    ofAccount: true,
    prepare: asUser,
    options: { timeout: tenMinutes },
  }),
  countEmailPassthrough: operation({
    name: 'TorvekMobileInventory.QuarnCountGroupPassThrough',
    changes: [],
    adds: true,
    required: ['programId', 'location', 'storeroom', 'groupId', 'customerNo', 'emailTo'],
  }),
  validateSingleManualItem: operation({
    name: 'TorvekMobileInventory.ValidateSingleManualItem',
    shows: [],
    required: ['tqLoc'],
  }),
});
