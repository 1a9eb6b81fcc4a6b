import { boolean, date, each, flag, number, presence, record, text } from '../../data/record';
import { fullPath, joined, PlantRecord } from './fields';
import { dashed } from '../../foundation/text';

const own = { internalOnly: true } as const;
const searched = [
  'SITE_ID',
  'CUSTOMER_SITE_ID',
  'SITE_NAME',
  'PRIMARY_CUSTOMER',
  'PRIMARY_TQ_LOC',
  'CUSTOMER_NAME',
];
const underSite = <Name extends string>(name: Name) => ({ forUpdate: `SI_${name}` });
const ofCustomer = (name: string) => ({ mapping: `CP_${name}`, forUpdate: `CP_${name}` });

/** A customer's plant: what it keeps, in which words, and how far this device knows it. */
export class Site extends record(
  'plant site',
  {
    SITE_ID: text({ fieldOption: 'PRIMARY KEY', forUpdate: 'SI_SITE_ID', forDelete: true }),
    /** Which levels it keeps, and which services it uses. */
    ...each(
      (name) => flag(underSite(name)),
      [
        'ASSET_MGMT_FLG',
        'COST_SAVINGS_FLG',
        'DEPARTMENT_MTNC_FLG',
        'INTEGRATED_SUPPLY_FLG',
        'ITEM_MTNC_FLG',
        'MACHINE_MTNC_FLG',
        'OTHER_SERVICE_FLG',
        'PROD_GROUP_MTNC_FLG',
        'PROD_LINE_MTNC_FLG',
        'PROJECT_TRACKING_FLG',
        'RFID_FLG',
        'SOURCING_FLG',
        'STOREROOM_MGTM_FLG',
        'STORE_MTNC_FLG',
        'SUPPLIER_MTNC_FLG',
        'SYSTEMS_MTNC_FLG',
        'VENDING_FLG',
      ],
    ),
    /** Its own words for its levels among them. */
    ...each(
      (name) => text(underSite(name)),
      ['DEPARTMENT_REF', 'MACHINE_REF', 'PARENT_BRANCH', 'PROD_LINE_REF', 'SITE_DESCRIPTION'],
    ),
    SITE_NAME: text({
      forCreate: true,
      forUpdate: 'BU_SITE_NAME',
      validators: [presence('Site Name is required')],
    }),
    CUSTOMER_SITE_ID: text({ forCreate: 'CUST_SITE_ID', forUpdate: 'BU_CUSTOMER_SITE_ID' }),
    BU_CTL_NO: text({ forUpdate: 'BU_BU_CTL_NO' }),
    CUSTOMER_TQ_LOC: text(ofCustomer('TQ_LOC')),
    CUSTOMER_NAME: text({ mapping: 'CP_CUSTOMER_NAME' }),
    CUSTOMER_NO: text({ ...ofCustomer('CUSTOMER_NO'), forCreate: true }),
    PRIMARY_CUSTOMER: text({ forUpdate: 'CP_PRIMARY_CUSTOMER' }),
    /** The branch that looks after it; its notebooks and files are kept there. */
    PRIMARY_TQ_LOC: text({
      mapping: 'PRIMARY_BRANCH',
      forCreate: 'PRIMARY_BRANCH',
      forUpdate: 'SI_PRIMARY_TQ_LOC',
    }),
    PARENT_TQ_LOC: text({ mapping: 'PARENT_BRANCH' }),
    ...each(text(), [
      'BU_CORP_ACCT',
      'BU_GROUP_CTL_NO',
      'CORPORATE_ACCT',
      'CUSTOMER_SHORT_NAME',
      'FILE_NAME',
    ]),
    ...each(text(), ['FINANCIAL_MODEL_TYPE', 'MODIFIED_RECORD_ID', 'SERVICES_PROVIDED', 'SI_BU_CTL_NO']),
    STATUS_CODE: text(),
    NOTEBOOK_FLG: flag(),
    ...each(date('Y-m-d'), ['BEGIN_DT', 'END_DT', 'LAST_REVIEW_DT']),
    ...each(number(), ['EXPECTED_ANNUAL_SALES', 'EXPECTED_ANNUAL_SALES_YR_2', 'EXPECTED_ANNUAL_SALES_YR_3']),
    ...each(number(), ['ONSITE_EMPLOYEE_COUNT', 'SALES_PREVIOUS_YTD', 'SALES_YTD']),
    ...each(date('h:i A'), ['MON_OPEN_TIME', 'MON_CLOSE_TIME', 'TUE_OPEN_TIME', 'TUE_CLOSE_TIME']),
    ...each(date('h:i A'), ['WED_OPEN_TIME', 'WED_CLOSE_TIME', 'THU_OPEN_TIME', 'THU_CLOSE_TIME']),
    ...each(date('h:i A'), ['FRI_OPEN_TIME', 'FRI_CLOSE_TIME', 'SAT_OPEN_TIME', 'SAT_CLOSE_TIME']),
    ...each(date('h:i A'), ['SUN_OPEN_TIME', 'SUN_CLOSE_TIME']),
    /** All of it has been on this device once. */
    DOWNLOADED: boolean(own),
    /** The team for which it was opened here last: its customers belong to branches, which aren't below a team. */
    TEAM_ID: text(own),
    /** From when on the server is asked for changes. */
    LAST_SYNC: date(undefined, own),
    ...each(boolean(own), ['UNSAVED_CHANGES', 'UNRESOLVED_CONFLICTS', 'RESOLVED_CONFLICTS']),
    /** What the list of sites is searched for. */
    query: {
      ...joined(searched, (site) => searched.map((name) => site.stored(name) as string).join(' ')),
      fieldOption: undefined,
      internalOnly: true,
    },
  },
  { base: PlantRecord, idProperty: 'SITE_ID' },
) {
  get FULL_DISPLAY() {
    return dashed(this.IS_LOCAL ? '' : this.SITE_ID, this.SITE_NAME);
  }
  get FULL_LOGO_PATH() {
    return fullPath(this.FILE_NAME);
  }
  get NEEDS_SYNC() {
    return this.UNSAVED_CHANGES || this.RESOLVED_CONFLICTS;
  }
}
