/**
 * Who can sign in, to try things out. All have the password "Torvek26"; these are samples and open nothing else.
 * Names are taken in capitals and in small letters.
 */
export const SAMPLE_PASSWORD = 'Torvek26';

/** Refusals of a sign-in with the right password. */
export const EXPIRED_STAFF_PASSWORD = 1;
export const EXPIRED_CUSTOMER_PASSWORD = 2;
export const SUSPENDED = 3;
export const OTHER_DEVICE = 90010;

export interface StaffUser {
  type: 'ULDA';
  name: string;
  given: string;
  family: string;
  /** The location of the organisation tree that the user works for; everything below it is open too. */
  home: string;
  /** Further locations, where the user may look and change nothing. */
  visits?: readonly string[];
  /** Further locations that the user works for. Teams order there: no customer is their own. */
  serves?: readonly string[];
  /** Access-control codes. */
  rights: readonly string[];
  refusal?: number;
}

export interface CustomerUser {
  type: 'TQCOM';
  /** An e-mail address. */
  name: string;
  contact: string;
  /** What they said of themselves when they registered. */
  company?: string;
  phone?: string;
  extension?: string;
  /** Numbers of the customers for which the user may order, the usual one first. */
  customers: readonly string[];
  /** What the user may do, by the names of the user's flags. */
  flags: readonly string[];
  /** Who has to approve what the user orders, by name. */
  approver?: string;
  refusal?: number;
}

export type User = StaffUser | CustomerUser;

const LOOK = [
  'OP_ORDER_ENTRY_INQ',
  'OP_INVOICE_INQ',
  'SP_SALES_PLAN_INQ',
  'PT_PROJECT_TRACKING_INQ',
  'LM_USER_INQ',
  'CM_SITE_PROFILE_INQ',
  'AT_ASSET_MGMT_INQ',
  'PR_PO_MANAGEMENT_INQ',
  'v_VIEW_SALES_INQ',
];
const ORDERS = [
  'OP_ORDER_ENTRY_INQ',
  'OP_ORDER_ENTRY_UPD',
  'OP_ORDER_SCHED_UPD',
  'OP_INVOICE_INQ',
  'OP_INVOICE_UPD',
];
const SALES = [
  ...LOOK,
  ...ORDERS,
  'SP_SALES_PLAN_UPD',
  'PT_PROJECT_TRACKING_UPD',
  'PT_PROJECT_TASKS_UPD',
  'LM_USER_UPD',
  'AM_ALERTS_UPD',
  'CM_COST_SAVINGS_ADD',
  'CM_COST_SAVINGS_MTC',
  'CM_SITE_PROFILE_UPD',
  'AT_ASSET_MGMT_UPD',
  'v_SALES_COMPARISON',
  'v_CUST_MANAGEMENT',
];
const WAREHOUSE = [
  'CT_INQ',
  'CT_UPD',
  'OP_PICK_DIRECTIVE_INQ',
  'OP_PICK_DIRECTIVE_UPD',
  'IM_INV_MANAGEMENT_UPD',
  'PR_BUY_LIST_UPD',
  'PR_DC_BUY_LIST_SUMMARY_UPD',
  'PR_PO_MANAGEMENT_INQ',
  'PR_PO_MANAGEMENT_UPD',
  'PR_PROCUREMENT_UPD',
  'PR_PURCH_REQUEST_UPD',
  'RC_DISCREP_RESOLUTION_UPD',
  'RN_CUSTOMER_RETURNS_UPD',
];
const MANAGEMENT = [
  ...SALES,
  ...WAREHOUSE,
  'LM_APPR_INQ',
  'LM_APPR_UPD',
  'CM_COST_SAVINGS_APR',
  'CM_BRANCH_UPD',
  'CM_BRMGR_UPD',
  'PM_MAINTENANCE_UPD',
  'SP_SALES_PLAN_MGR',
];

const BUYER = [
  'allowOrder',
  'allowAcctStatus',
  'allowARDownload',
  'allowARCreditCard',
  'allowQUARN',
  'viewPrice',
  'viewTqno',
  'viewReport',
  'viewIndustrial',
  'showLocInv',
  'showDcInv',
];

export const users: readonly User[] = [
  // A branch's staff: sales, counter, warehouse, and the manager, who may also look into the neighbouring region and
  // sees what goods cost by agreements with suppliers.
  staff('SALES', 'Mary-Kate', "O'Neill", 'TX13', SALES),
  staff('COUNTER', 'Ng', 'Li', 'TX13', ORDERS),
  staff('WAREHOUSE', 'Jorge', 'Núñez', 'TX13', WAREHOUSE),
  staff('MANAGER', 'Bartholomew', 'Smith-Featherstonehaugh', 'TX13', [...MANAGEMENT, 'OP_VIEW_SPA_COST'], {
    visits: ['RG12'],
  }),
  staff('LOOK', 'Amy', 'Hall', 'TX13', LOOK),
  // Keeps customers' plants in order, but not what stands in them.
  staff('PLANTS', 'Ingrid', 'Park', 'TX13', [...LOOK, 'CM_SITE_PROFILE_UPD']),
  staff('NOTHING', 'Gary', 'Young', 'TX13', []),
  // Higher up, and teams: outside sales, supervisor, corporate accounts. The supervisor also orders for the branches.
  staff('REGION', 'Donna', 'Evans', 'RG13', MANAGEMENT),
  staff('DIVISION', 'Kevin', 'Torres', 'DV05', MANAGEMENT),
  staff('GROUP', 'Laura', 'King', 'GP02', MANAGEMENT),
  staff('CORPORATE', 'Paul', 'Adams', 'US00', MANAGEMENT),
  staff('EXECUTIVE', 'Margaret', 'Brown', 'EXEC', MANAGEMENT),
  staff('OUTSIDE', "D'Andre", 'Cruz', 'OSV13', [...SALES, 'CT_INQ'], { visits: ['RG13'] }),
  staff('SUPERVISOR', 'Zoë', 'Clark', 'SPV13', SALES, { serves: ['RG13'] }),
  staff('CAM', 'Carlos', 'Müller', 'CAM05', SALES, { visits: ['DV05'] }),
  // Refused although the password is right.
  staff('EXPIRED', 'Brian', 'White', 'TX13', SALES, { refusal: EXPIRED_STAFF_PASSWORD }),
  staff('SUSPENDED', 'Carol', 'Diaz', 'TX13', SALES, { refusal: SUSPENDED }),
  staff('ELSEWHERE', 'Ryan', 'Hill', 'TX13', SALES, { refusal: OTHER_DEVICE }),

  // Customers: one account, four accounts, no rights to order, orders that somebody must approve, the web store only, no
  // account yet, a password to renew.
  customer('buyer@lonestar.example', 'Linda Perez', ['10000100'], BUYER),
  customer(
    'plants@lonestar.example',
    "Siobhán D'Angelo",
    ['10000100', '10000200', '10000300', '10000400'],
    [...BUYER, 'viewCSM'],
  ),
  customer('viewer@lonestar.example', 'José Garcia', ['10000100'], ['viewTqno']),
  customer('trainee@lonestar.example', 'Ada Wright', ['10000100'], BUYER, { approver: 'Linda Perez' }),
  customer(
    'quotes@bluewater.example',
    'Jean-Luc Martin',
    ['10000500'],
    [...BUYER, 'quoteOnly', 'creditCardOnly'],
  ),
  customer('shop@hallrepair.example', 'Thomas Hall', ['10000600'], BUYER),
  customer('new@example.com', 'Emily Scott', [], BUYER),
  // May order in the sister company's edition, too.
  customer('wharf@lonestar.example', 'Bronwyn Hughes', ['10000100'], [...BUYER, 'OP_ORDER_ENTRY_UPD']),
  customer('expired@lonestar.example', 'Anthony Lee', ['10000100'], BUYER, {
    refusal: EXPIRED_CUSTOMER_PASSWORD,
  }),
  customer('suspended@lonestar.example', 'Sandra Ó', ['10000100'], BUYER, { refusal: SUSPENDED }),
];

function staff(
  name: string,
  given: string,
  family: string,
  home: string,
  rights: readonly string[],
  more: Partial<StaffUser> = {},
): StaffUser {
  return { type: 'ULDA', name, given, family, home, rights: [...new Set(rights)], ...more };
}

function customer(
  name: string,
  contact: string,
  customers: readonly string[],
  flags: readonly string[],
  more: Partial<CustomerUser> = {},
): CustomerUser {
  return { type: 'TQCOM', name, contact, customers, flags, ...more };
}
