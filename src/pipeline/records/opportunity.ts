import {
  bodyOf,
  boolean,
  date,
  each,
  flag,
  number,
  presence,
  record,
  storeOf,
  text,
} from '../../data/record';
import { serverSource } from '../../data/request/server-source';
import { failureMessage } from '../../data/request/service';
import { opportunityDetail } from '../operations';

/** A manufacturer or product group of an opportunity; "0" stands for all of them. */
export class Association extends record('opportunity association', {
  ...each(text(), ['ASSOCIATION_ID', 'MFR_NAME', 'PRODUCT_GROUP_DESC']),
  ...each(text({ default: '0' }), ['MFR_CTL_NO', 'PRODUCT_GROUP_NO']),
}) {}

const associations = (rowKey: 'MFR_CTL_NO' | 'PRODUCT_GROUP_NO') =>
  storeOf(() => ({ model: Association }), { rowKey });
const local = { persist: false };
const sent = { persist: true, serialize: true, stripData: true };

/** An account's number begins with the location where it is longer than a corporate one. */
const hasLocation = (account: string) => account.length > 8;

/** It comes with the customer. */
const address = [
  'CUSTOMER_ADDRESS_TEXT_1',
  'CUSTOMER_ADDRESS_TEXT_2',
  'CUSTOMER_ADDRESS_TEXT_3',
  'CUSTOMER_ADDRESS_CITY',
  'CUSTOMER_ADDRESS_STATE',
  'CUSTOMER_ADDRESS_ZIP',
  'CUSTOMER_ADDRESS_ZIP_PLUS_FOUR',
] as const;

/** What is sent of another customer. */
const whoseItIs = ['CUSTOMER_NUMBER', 'CORPORATE_ACCOUNT', ...address] as const;

/** Something that may be sold. */
export class Opportunity extends record(
  'opportunity',
  {
    success: boolean(local),
    PROJECT_CONTROL_NO: text(),
    PROJECT_DESCRIPTION: text({ validators: [presence('The project must have a description')] }),
    PROJECT_TITLE: text({ validators: [presence('The project must have a title.')] }),
    PROJECT_TYPE_CD: text({ validators: [presence('The project must have a type.')] }),
    ...each(text(), ['PROJECT_TYPE_DESC', 'STATUS', 'STATUS_REASON', 'CALCULATION', 'COST_SAVINGS_CATEGORY']),
    ...each(text(), ['TQ_LOC', 'TQ_LOC_ROLE', 'TQ_OWNER', 'ROADBLOCK', 'NOTEBOOK']),
    ...each(text(), ['CONFIDENCE_LEVEL', 'CONFIDENCE_LEVEL_DESC', 'INDUSTRY', 'INDUSTRY_DESC']),
    ...each(text(), ['PROJECT_EXPENSE_TYPE', 'PROJECT_EXPENSE_TYPE_DESC']),
    ...each(text(), ['RECURRENCE_TYPE', 'RECURRENCE_TYPE_DESC', 'ESTIMATED_SAVINGS_CALCULATION']),
    ...each(text(), ['CUSTOMER_NUMBER', 'CUSTOMER_NAME', 'CUSTOMER_OWNER']),
    ...each(text(), ['CORPORATE_ACCOUNT', 'CORPORATE_NAME']),
    /** The name of whoever was chosen since it was read. */
    CHOSEN_NAME: text(local),
    ...each(text(), ['CUSTOMER_ADDRESS_TEXT_1', 'CUSTOMER_ADDRESS_TEXT_2', 'CUSTOMER_ADDRESS_TEXT_3']),
    ...each(text(), ['CUSTOMER_ADDRESS_CITY', 'CUSTOMER_ADDRESS_STATE', 'CUSTOMER_ADDRESS_ZIP']),
    CUSTOMER_ADDRESS_ZIP_PLUS_FOUR: text(),
    /** The address in one line, as the server writes it. */
    CUSTOMER_ADDRESS: text(local),
    ...each(text(), ['MFRS_ASSOCIATED', 'MFR_PROD_GROUP_INCLUDED', 'PRODUCT_GROUPS_INCLUDED']),
    ...each(text(), ['CREATION_USERID', 'LAST_MODIFIED_USERID']),
    ...each(date('Y-m-d H:i:s.u'), ['CREATION_DATE', 'LAST_MODIFIED_DATE']),
    ...each(date('Y-m-d'), ['ESTIMATED_START', 'ESTIMATED_FINISH']),
    ...each(flag(), ['ESTIMATE_TIME_UPDATE_FLAG', 'TEMPLATE_FLAG', 'UPDATE_FROM_TASK_ENTRY_FLAG']),
    /** Always, for the pipeline's own type; a yes stays when the type changes. */
    INCLUDE_IN_PIPELINE: flag({
      serialize: (isIncluded) => isIncluded,
      depends: ['PROJECT_TYPE_CD'],
      convert: (isIncluded, { PROJECT_TYPE_CD }) => isIncluded || PROJECT_TYPE_CD === 'B',
    }),
    ...each(number({ allowNull: true }), ['POTENTIAL_REVENUE', 'POTENTIAL_SAVINGS']),
    ...each(number(), ['ATTACH_CNT', 'OCN_CNT', 'TASK_CNT']),
    /** The server writes it in two ways. */
    ATTACHMENT_CONTROL_NO: text({ mapping: (row) => row.ATTACHMENT_CTL_NO || row.ATTACHMENT_CONTROL_NO }),
    ASSOCIATIONS_MFR: associations('MFR_CTL_NO'),
    ASSOCIATIONS_GRP: associations('PRODUCT_GROUP_NO'),
  },
  { idProperty: 'PROJECT_CONTROL_NO', source: serverSource(opportunityDetail, { failureMessage }) },
) {
  static override readonly together = [...whoseItIs, 'CUSTOMER_ADDRESS'];
  static override readonly lookedUp = [...address, 'CUSTOMER_ADDRESS'];

  get isSaved() {
    return this.PROJECT_CONTROL_NO !== '';
  }

  get CUSTOMER_NO() {
    return hasLocation(this.CUSTOMER_NUMBER) ? this.CUSTOMER_NUMBER.slice(4) : this.CUSTOMER_NUMBER;
  }

  get CUSTOMER_TQ_LOC() {
    return hasLocation(this.CUSTOMER_NUMBER) ? this.CUSTOMER_NUMBER.slice(0, 4) : null;
  }

  get HAS_CUSTOMER() {
    return !!(this.CUSTOMER_NUMBER || this.CORPORATE_ACCOUNT);
  }

  createBody(): Record<string, unknown> {
    return this.getData(sent);
  }

  /** Whatever has changed since it was read; another customer brings the whole address along, and whom to ask there. */
  updateBody(): Record<string, unknown> {
    return {
      PROJECT_CONTROL_NO: this.PROJECT_CONTROL_NO,
      ...(whoseItIs.some((name) => this.isModified(name)) && bodyOf(this, whoseItIs)),
      ...(this.isModified('CUSTOMER_NUMBER') && bodyOf(this, ['CUSTOMER_OWNER'])),
      ...this.getData({ ...sent, changes: true }),
    };
  }
}
