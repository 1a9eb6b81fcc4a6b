/*
 * Adds the activity types used by plans to the shared code lists.
 */
import { validCodes } from '../data/code-lists/valid-codes';
import { typesOf } from '../data/common/activity-type';

validCodes.addStore({
  salesPlanActivityTypes: {
    storeId: 'sales_plans.activity_types',
    tableName: 'SALES_PLANS_ACTIVITY_TYPES',
    ...typesOf(['15']),
  },
});
