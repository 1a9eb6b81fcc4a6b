import * as server from '../operations';
import { service } from '../request/service';
import { sessionLink } from '../request/session-link';

/** Who holds any of these may attach files and delete them. */
export const attachmentPermissions = [
  'OP_ORDER_ENTRY_UPD',
  'OP_INVOICE_UPD',
  'IM_INV_MANAGEMENT_UPD',
  'PR_PROCUREMENT_UPD',
  'PR_PO_MANAGEMENT_UPD',
  'PR_BUY_LIST_UPD',
  'PR_PURCH_REQUEST_UPD',
  'RN_CUSTOMER_RETURNS_UPD',
  'CM_BRANCH_UPD',
  'CM_BRMGR_UPD',
  'PM_MAINTENANCE_UPD',
  'CM_COST_SAVINGS_MTC',
  'CM_COST_SAVINGS_ADD',
  'CM_COST_SAVINGS_APR',
] as const;

/** Files travel as the option `formData`. */
export const attachment = service({
  attachFile: { ...server.attachFile, rights: attachmentPermissions },
  deleteFile: { ...server.deleteAttachment, rights: attachmentPermissions },
});

export const canUpload = () => sessionLink().userHasAccess(attachmentPermissions);
