/** The server's short lists of codes, by code type; a line is a code and its description. */
export const codeLists: Record<string, Record<string, string>> = {
  CONLEVEL: { H: 'High', M: 'Medium', L: 'Low' },
  PROJSTAT: { O: 'Open', C: 'Closed', W: 'Won', X: 'Lost' },
  PROJTYPE: {
    A: 'Account development',
    B: 'Pipeline opportunity',
    C: 'Conversion',
    D: 'Design',
    F: 'Field service',
    Z: 'Other',
  },
  INDUSTRY: {
    AG: 'Aggregate & Cement',
    AU: 'Automotive',
    CH: 'Chemical',
    FB: 'Food & Beverage',
    LU: 'Lumber & Wood',
    ME: 'Metals',
    MI: 'Mining',
    OG: 'Oil & Gas',
    PP: 'Pulp & Paper',
    RU: 'Rubber & Plastics',
    UT: 'Utilities',
  },
  PROJEXP: { C: 'Capital', M: 'Maintenance', O: 'Operating' },
  PROJREC: { N: 'One time', M: 'Monthly', Q: 'Quarterly', Y: 'Yearly' },
  LEADSTAT: {
    OP: 'Open',
    OU: 'Open - unread',
    OR: 'Open - read',
    PR: 'Pending review',
    CL: 'Closed',
  },
  LEADSRC: {
    WEB: 'Website',
    SHOW: 'Trade show',
    REF: 'Referral',
    CALL: 'Cold call',
    MFR: "Manufacturer's lead",
  },
  LEADCLRC: {
    CV: 'Converted',
    DN: 'Denied',
    DUP: 'Duplicate',
    NOINT: 'No interest',
    OUT: 'Out of business',
    COMP: 'Lost to competitor',
  },
  CUCONTYP: {
    A: 'Accounts payable',
    B: 'Buyer',
    E: 'Engineering',
    L: 'Sales prospect',
    M: 'Maintenance',
    P: 'Plant manager',
    S: 'Safety',
    T: 'Storeroom',
  },
  ITEMLDGR: { AD: 'Adjustment', CN: 'Count', IS: 'Issue', RC: 'Receipt', RT: 'Return', TR: 'Transfer' },
  INADJCDS: { DM: 'Damaged', EX: 'Expired', FD: 'Found', LS: 'Lost', MC: 'Miscount', UM: 'Unit of measure' },
  LOCTYPES: {
    B: 'Branch',
    D: 'Distribution center',
    F: 'Fluid power shop',
    R: 'Regional office',
    S: 'Storeroom',
  },
  QELASTST: { A: 'Active', I: 'Inactive', R: 'In repair', S: 'Spare', X: 'Scrapped' },
  QELGRPCD: { BRG: 'Bearings', ELM: 'Electric motors', GBX: 'Gearboxes', HYD: 'Hydraulics', PMP: 'Pumps' },
  QELLOCST: {
    IS: 'In service',
    II: 'In inventory',
    CI: 'Committed inventory',
    OR: 'Out for repair',
    SI: 'Supplier inventory',
  },
  QELTGTYP: { B: 'Barcode', M: 'Metal plate', R: 'Radio tag' },
  QELTRTP: { C: 'Created', M: 'Moved', R: 'Repaired', U: 'Updated' },
  ATNTYPCD: { CUST: 'Customer', SUP: 'Supplier', EMP: 'Employee', GST: 'Guest' },
  MKTMGLD: { H: 'Hot', W: 'Warm', C: 'Cold' },
  CONTYPE: { H: 'Headquarters', L: 'Local', S: 'Sales', X: 'Not Specified' },
};

/**
 * The tables below are filled while the module loads, and a const can't be read before its own
 * line has run, so these two must stay above them. That goes for carrier() as well: it can be
 * called from above its declaration, but it reads both values during each call.
 */
const [yes, no] = ['Y', 'N'];

/**
 * The rows say only where a carrier departs from the defaults in carrier(), so a changed default
 * reaches each row that doesn't name that flag: PARG, with no flags, takes them all. A carrier
 * that has closed stays in the list with STATUS_FLAG "N" instead of being removed, so whoever
 * offers a choice has to look at that flag.
 */
export const carriers = [
  carrier('PARG', 'Parcel Ground', 'G', {}),
  carrier('PAR1', 'Parcel Next Day Air', 'A', {
    PREMIUM_CARRIER: yes,
    EMERGENCY_FLAG: yes,
    ALLOW_HAZARDOUS: no,
  }),
  carrier('PAR2', 'Parcel 2nd Day Air', 'A', { PREMIUM_CARRIER: yes, ALLOW_HAZARDOUS: no }),
  carrier('CRSG', 'Crosscountry Ground', 'G', { PREFERRED_CARRIER: no }),
  carrier('CRSF', 'Crosscountry Freight', 'F', { ACCT_REQUIRED: yes }),
  carrier('TRCK', "Torvek's own truck", 'T', { BILL_FLAG: no }),
  carrier('WILL', 'Will call', 'W', { BILL_FLAG: no, HOLD_FOR_PICKUP: yes, PREFERRED_CARRIER: no }),
  carrier('OLDC', 'Old Coast Lines (closed)', 'F', { STATUS_FLAG: no, PREFERRED_CARRIER: no }),
];

/**
 * The flags are spread last, so that they win over the defaults above them; a misspelt flag name
 * would be added as a further column without complaint from the type. The code gets a blank at its
 * end: "PARG" becomes "PARG ", which doesn't equal the "PARG" of usualShipping until it is
 * trimmed.
 */
function carrier(code: string, description: string, type: string, flags: Record<string, string>) {
  return {
    CARRIER_CD: `${code} `,
    CARRIER_DESC: description,
    CARRIER_TYPE: type,
    ACCT_REQUIRED: no,
    ALLOW_HAZARDOUS: yes,
    BILL_FLAG: yes,
    COD_INDICATOR: no,
    EMERGENCY_FLAG: no,
    HOLD_FOR_PICKUP: no,
    PREFERRED_CARRIER: yes,
    PREMIUM_CARRIER: no,
    SERVICE_ICON: '',
    SERVICE_INDICATOR: no,
    STATUS_FLAG: yes,
    ...flags,
  };
}

/**
 * Rows keep the order in which the codes are written, as none of these keys looks like a whole
 * number. STATUS_FLAG is "A" here, not "Y" as with the carriers. Only ED gets "N" for
 * VALID_TO_DISPLAY; a new source is displayed unless the condition names it too.
 */
export const orderSources = Object.entries({
  PH: 'Phone',
  FX: 'Fax',
  EM: 'E-mail',
  WK: 'Walk-in',
  WB: 'Website',
  MB: 'Mobile',
  ED: 'EDI',
  SR: 'Storeroom',
}).map(([code, description]) => ({
  ORDER_SOURCE_CD: code,
  ORDER_SOURCE_DESC: description,
  STATUS_FLAG: 'A',
  VALID_TO_DISPLAY: code === 'ED' ? no : yes,
}));

/**
 * An account is required just for the two codes under which somebody else pays the carrier, CO and
 * 3P. PP has to remain among the codes, since usualShipping puts it into the header of documents
 * that name no other.
 */
export const shipCharges = [
  { SHIP_CHARGES_CD: 'PP', SHIP_CHARGES_DESC: 'Prepaid', SHIP_CHARGE_TYPE: 'P', ACCT_REQUIRED: no },
  { SHIP_CHARGES_CD: 'PA', SHIP_CHARGES_DESC: 'Prepaid & add', SHIP_CHARGE_TYPE: 'P', ACCT_REQUIRED: no },
  { SHIP_CHARGES_CD: 'CO', SHIP_CHARGES_DESC: 'Collect', SHIP_CHARGE_TYPE: 'C', ACCT_REQUIRED: yes },
  { SHIP_CHARGES_CD: '3P', SHIP_CHARGES_DESC: 'Third party', SHIP_CHARGE_TYPE: 'T', ACCT_REQUIRED: yes },
].map((row) => ({ ...row, STATUS_FLAG: 'A' }));

/**
 * ALLOW_HAZARDOUS is worked out from the code and not written in the rows: ND gets "N" and the
 * others "Y", so another method that must refuse such goods needs a change in the condition below.
 * CARRIER_FLAG is "N" for OT and WC, where no outside carrier takes the goods.
 */
export const shipMethods = [
  { SHIP_METHOD_CD: 'GR', SHIP_METHOD_DESC: 'Ground', CARRIER_FLAG: yes, PICK_IMMED_VALID: no },
  { SHIP_METHOD_CD: 'ND', SHIP_METHOD_DESC: 'Next day', CARRIER_FLAG: yes, PICK_IMMED_VALID: yes },
  { SHIP_METHOD_CD: '2D', SHIP_METHOD_DESC: 'Second day', CARRIER_FLAG: yes, PICK_IMMED_VALID: no },
  { SHIP_METHOD_CD: 'OT', SHIP_METHOD_DESC: 'Our truck', CARRIER_FLAG: no, PICK_IMMED_VALID: yes },
  { SHIP_METHOD_CD: 'WC', SHIP_METHOD_DESC: 'Will call', CARRIER_FLAG: no, PICK_IMMED_VALID: yes },
].map((row) => ({
  ...row,
  ALLOW_HAZARDOUS: row.SHIP_METHOD_CD === 'ND' ? no : yes,
  STATUS_FLAG: 'A',
  VALID_FOR: 'B',
}));

/**
 * The zero in front matters for the order: JavaScript lists keys that are plain whole numbers
 * first, and "01" isn't one, so these stay as written. A key "10" would be one, and would come
 * before "01".
 */
export const costSavings = Object.entries({
  '01': 'Energy savings',
  '02': 'Extended service life',
  '03': 'Freight savings',
  '04': 'Inventory reduction',
  '05': 'Labor savings',
  '06': 'Product substitution',
  '07': 'Repair instead of replacement',
  '08': 'Training',
}).map(([code, description]) => ({ VAS_CODE: code, DESCRIPTION: description, EXT_DESCRIPTION: '' }));

/** Services that are ordered with goods. */
export const services = [
  ['CUT', 'Cut to length', 'SHP', 'EA'],
  ['BOR', 'Bore and keyway', 'SHP', 'EA'],
  ['ASM', 'Assembly', 'SHP', 'HR'],
  ['PNT', 'Painting', 'FIN', 'EA'],
  ['CRT', 'Test certificate', 'DOC', 'EA'],
  ['RSH', 'Rush handling', 'LOG', 'EA'],
].map(([VAS_CODE, DESCRIPTION, SERVICE_CODE_GROUP, UNIT_OF_MEASURE]) => ({
  VAS_CODE: VAS_CODE!,
  DESCRIPTION: DESCRIPTION!.toUpperCase(),
  SERVICE_CODE_GROUP,
  UNIT_OF_MEASURE,
}));
