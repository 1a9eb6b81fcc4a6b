/** The fields of an asset whose changes its history tells, by section, with the words for them. */
const sections = {
  Acquisition: {
    ACQUIRE_DATE: 'Acquire Date',
    ACQ_PRICE: 'Acquisition Price',
    CUST_PO_NO: 'Customer PO Number',
    CUST_RELEASE_NO: 'Customer Release Number',
    REPL_PRICE: 'Replacement Price',
    RETAIL_PRICE: 'Retail Price',
  },
  Customer: { AP_TQ_LOC: 'TQ Location', CUST_NO: 'Customer Number' },
  Header: {
    ASSET_DESC: 'Description',
    ASSET_GRP_CD: 'Group',
    ASSET_STATUS_CD: 'Status',
    ASSET_TYPE_CD: 'Type',
    MODEL_NO: 'Model Number',
    SERIAL_NO: 'Serial Number',
  },
  Item: { CUST_PART_NO: 'Customer Stock No.', ITEM_NO: 'Item Number', MFR_CTL_NO: 'Manufacturer' },
  Location: {
    AL_TQ_LOC: 'Torvek Location',
    AL_SUP_LOC_NO: 'Supplier',
    ASSET_LOC: 'Additional Location Description',
    BAY_LOCATION: 'Bay Location',
    DEPARTMENT_ID: 'Department',
    LOC_STATUS_CD: 'Location Status',
    MACHINE_ID: 'Machine',
    TQ_STOREROOM_NO: 'Storeroom',
    PROD_LINE_ID: 'Production Line',
    STORE_ID: 'Store',
  },
  Reference: {
    CUST_ASSET_NO: 'Customer Asset Number',
    KEYWORDS: 'Keyword',
    NEXT_SCH_DATE: 'Next Scheduled Date',
    REF_NO: 'Reference Number',
    TAG_ID: 'Tag ID',
    TAG_TYPE: 'Tag Type',
  },
  Repair: {
    DEFAULT_ZCODE: 'Default Z Code',
    DISP_DATE: 'Disposal Date',
    DISP_PRICE: 'DisposalPrice',
    NO_REP_ALLOW: 'Number of Repairs Allowed',
    REP_PCT_ALLOW: 'Repair PCT Allowed',
    REP_TIMES: 'Repair Count',
    SUP_LOC_NO: 'Repair Supplier',
  },
  Warranty: {
    WARR_BEG_DT: 'Warranty Begin Date',
    WARR_END_DT: 'Warranty End Date',
    WARR_EXT_DT: 'Warranty Extension Date',
    WARR_TYPE_CD: 'Warranty Type',
  },
};

/**
 * Turns the sections inside out, so that a field's name leads straight to its words: `ASSET_DESC`
 * gives the label "Description" and the section "Header". A name must stand in one section only,
 * because a map keeps the last entry for a key: `SERIAL_NO` listed under Item as well would lose
 * its place in Header. A field that isn't listed gives undefined, for which `AssetHistory` has its
 * own fallbacks. `as const` keeps each pair a tuple of name and details, which the constructor of
 * `Map` needs for its types.
 */
export const historyFields: ReadonlyMap<string, { readonly label: string; readonly section: string }> =
  new Map(
    Object.entries(sections).flatMap(([section, fields]) =>
      Object.entries(fields).map(([name, label]) => [name, { label, section }] as const),
    ),
  );
