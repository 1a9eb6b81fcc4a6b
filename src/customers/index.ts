import { contributePermissions } from '../data/session/permissions';

contributePermissions({
  editCustomerContacts: (user) => user.hasAccess(['OP_ORDER_ENTRY_UPD', 'CM_COST_SAVINGS_ADD']),
});
