import { any, date, each, flag, number, presence, record, text } from '../../data/record';
import { dashed } from '../../foundation/text';
import { accountKey } from './customer-account';
import { assetDay, fullPath, key, otherKey, PlantRecord, sent, shownNumber } from './fields';

const required = (message: string) => text({ ...sent, validators: [presence(message)] });
const moment = date('Y-m-d H:i:s.u');

/** A piece of equipment: what it is, whose, and where it stands. */
export class Asset extends record(
  'plant asset',
  {
    ASSET_NO: text(key),
    SITE_ID: text({
      convert: (id) => (id === '0' ? '' : id),
      validators: [presence('An Asset must be assigned to a Site')],
    }),
    ASSET_DESC: required('Asset Description is required'),
    ASSET_GRP_CD: required('Asset Group is required'),
    /** "CO" the customer's own, "TQ" the distributor's. */
    ASSET_TYPE_CD: required('Asset Type is required'),
    ASSET_STATUS_CD: required('Asset Status is required'),
    SERIAL_NO: required('Serial Number is required'),
    LOC_STATUS_CD: required('Location Status is required'),
    ...each(otherKey(), ['DEPARTMENT_ID', 'PROD_LINE_ID', 'MACHINE_ID', 'STORE_ID']),
    /** The account that owns it. */
    ...each(text(sent), ['AP_TQ_LOC', 'CUST_NO']),
    /** Where it is while it is away: at a supplier, a branch, one of the distributor's storerooms. */
    ...each(text(sent), ['AL_SUP_LOC_NO', 'AL_TQ_LOC', 'TQ_STOREROOM_NO']),
    ...each(text(sent), ['ASSET_LOC', 'BAY_LOCATION', 'CUST_ASSET_NO', 'CUST_PART_NO', 'CUST_PO_NO']),
    ...each(text(sent), ['CUST_RELEASE_NO', 'DEFAULT_ZCODE', 'ITEM_NO', 'MFR_CTL_NO', 'MODEL_NO', 'REF_NO']),
    ...each(text(sent), ['SUP_LOC_NO', 'TAG_ID', 'TAG_TYPE', 'WARR_TYPE_CD']),
    ...each(text(sent), ['LOC_CHG_TRAN_NO', 'LOC_CHG_TRAN_TYPE']),
    ...each(number(sent), ['ACQ_PRICE', 'DISP_PRICE', 'NO_REP_ALLOW', 'REPL_PRICE', 'REP_PCT_ALLOW']),
    RETAIL_PRICE: number(sent),
    ...each(assetDay, ['ACQUIRE_DATE', 'DISP_DATE', 'NEXT_SCH_DATE', 'WARR_BEG_DT', 'WARR_END_DT']),
    WARR_EXT_DT: assetDay,
    NOTE_FLAG: flag(sent),
    /** The picture's path at the server. */
    IMAGE_PATH: text({ forUpdate: true }),
    KEYWORDS: any(),
    REP_TIMES: number(),
    ...each(text(), ['CMPNT_LINE_NO', 'COMPONENTS', 'CREATION_USERID', 'CREATION_USERNAME', 'CUSTOMER_NAME']),
    ...each(text(), ['GROUP_SERIAL', 'LAST_UPD_USERID', 'MFG_PART_NO', 'MFR_NAME', 'ORDER_CTL_NO']),
    ...each(text(), ['ORDER_LINE_NO', 'REPAIR_SUPPLIER', 'ROLLUP_UP_ASSET', 'SCHEDULED_MAINTENANCE']),
    SUPPLIER_NAME: text(),
    ...each(moment, ['CREATION_TMSTMP', 'LAST_UPD_TMSTMP']),
    LOC_CHG_DT: date('Y-m-d'),
    /** The key of the account that owns it. */
    CUSTOMER_ACCOUNT_ID: text({
      internalOnly: true,
      depends: ['SITE_ID', 'AP_TQ_LOC', 'CUST_NO'],
      convert: (_id, { SITE_ID, AP_TQ_LOC, CUST_NO }): string => accountKey(SITE_ID, AP_TQ_LOC, CUST_NO),
    }),
  },
  { base: PlantRecord, idProperty: 'ASSET_NO' },
) {
  /** Where it is. */
  static override readonly together = [
    'LOC_STATUS_CD',
    'DEPARTMENT_ID',
    'PROD_LINE_ID',
    'MACHINE_ID',
    'STORE_ID',
    'BAY_LOCATION',
    'AL_SUP_LOC_NO',
    'AL_TQ_LOC',
    'TQ_STOREROOM_NO',
  ];

  /** Also whose it is. */
  override get groups() {
    return [...super.groups, ['AP_TQ_LOC', 'CUST_NO']];
  }

  get FULL_CUSTOMER_NO() {
    return this.AP_TQ_LOC + this.CUST_NO;
  }
  get SHOWN_NUMBER() {
    return shownNumber(this, this.CUST_ASSET_NO);
  }
  get FULL_DISPLAY() {
    return dashed(this.SHOWN_NUMBER, this.ASSET_DESC);
  }
  /** By either of them people look for it: the customer's own number and the server's. */
  get NUMBERS() {
    return `${this.CUST_ASSET_NO}\n${this.IS_LOCAL ? '' : this.ASSET_NO}`;
  }
  /** Who has it while it is away, and who repairs it. */
  get SUPPLIERS() {
    return [this.AL_SUP_LOC_NO, this.SUP_LOC_NO];
  }
  get FULL_IMAGE_PATH() {
    return fullPath(this.IMAGE_PATH);
  }

  // Where it stands, in the words by which lists are sorted.
  get CUST_DEPARTMENT_ID() {
    return this.within?.find('departments', this.DEPARTMENT_ID)?.CUST_DEPARTMENT_ID ?? '';
  }
  get DEPARTMENT_DESCR() {
    return this.within?.find('departments', this.DEPARTMENT_ID)?.DEPARTMENT_DESCR ?? '';
  }
  get CUST_PROD_LINE_ID() {
    return this.within?.find('productionLines', this.PROD_LINE_ID)?.CUST_PROD_LINE_ID ?? '';
  }
  get PROD_LINE_DESCR() {
    return this.within?.find('productionLines', this.PROD_LINE_ID)?.PROD_LINE_DESCR ?? '';
  }
  get CUST_MACHINE_ID() {
    return this.within?.find('machines', this.MACHINE_ID)?.CUST_MACHINE_ID ?? '';
  }
  get MACHINE_DESCR() {
    return this.within?.find('machines', this.MACHINE_ID)?.MACHINE_DESCR ?? '';
  }

  override validate() {
    const owner = {
      field: 'FULL_CUSTOMER_NO',
      message: 'Customer is required',
      shownAt: 'CUSTOMER_ACCOUNT_ID',
    };
    return [...super.validate(), ...(this.FULL_CUSTOMER_NO ? [] : [owner])];
  }
}
