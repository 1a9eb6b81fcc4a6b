import { Attachment } from '../../data/common/attachment';
import { boolean, date, each, number, record, recordsOf, text } from '../../data/record';
import { serverSource } from '../../data/request/server-source';
import { serverRoots } from '../../data/request/server-roots';
import { parseDate } from '../../foundation/date-pattern';
import { toProperCase } from '../../foundation/text';
import { pruneEmpty } from '../../foundation/values';
import { costSavings } from '../operations';
import { TemplateField } from './template-field';

const proper = text({ convert: toProperCase });
const branch = (name: string) => (row: { BRANCH?: Record<string, unknown> }) => row.BRANCH?.[name];
const amount = number({ allowNull: true });
const timestamp = 'Y-m-d H:i:s.u';

/** Something that we did for a customer, and what it was worth to them. */
export class Item extends record(
  'cost savings item',
  {
    APPROVAL_ID: text(),
    ATTACHMENTS: recordsOf(() => Attachment),
    ...each(
      (name) => text({ mapping: branch(name.slice('BRANCH_'.length)), convert: toProperCase }),
      [
        'BRANCH_SHIP_TO_ADDR1',
        'BRANCH_SHIP_TO_ADDR2',
        'BRANCH_SHIP_TO_ADDR3',
        'BRANCH_SHIP_TO_CITY',
        'BRANCH_SHIP_TO_NAME',
      ],
    ),
    ...each(
      (name) => text({ mapping: branch(name.slice('BRANCH_'.length)) }),
      ['BRANCH_SHIP_TO_STATE', 'BRANCH_SHIP_TO_ZIP', 'BRANCH_SHIP_TO_ZIP4', 'BRANCH_SHIP_TO_ZIP_NONUSA'],
    ),
    ...each(text(), ['BU_CTL_NO', 'BU_DESC', 'CHARGEABLE_FLAG', 'CREATION_USERID']),
    // Whoever says nothing else means no.
    ...each(text({ convert: (answer) => answer || 'N' }), ['COST_SAVINGS_BLITZ', 'SUPPLIER_ASSISTANCE']),
    /** What the person may do with it. */
    ...each(boolean(), ['CAN_APPROVE', 'CAN_UPDATE']),
    VALID: boolean({ mapping: 'valid' }),
    ...each(amount, ['CARRYING_FREIGHT_PCT', 'CREDIT_AMT_ISSUED', 'NEW_ANNUAL_USAGE_QTY', 'VAS_EXT_PRICE']),
    ...each(amount, ['VAS_UNIT_PRICE', 'VAS_UNIT_PRICE_PCT']),
    /** Times go back to the server as they came. */
    ...each(text(), ['CREATION_TMSTMP', 'CUSTOMER_SIGN_TMSTMP', 'LAST_UPD_TMSTMP', 'TORVEK_SIGN_TMSTMP']),
    /** Where a corporate account is looked after, and its number, in one. */
    CURR_NATL_ACCT_NO: text(),
    ...each(text(), ['CUSTOMER_NO', 'CUST_APPR_USERID', 'CUST_APPROVED', 'CUST_REJ_REASON']),
    CUST_EMAIL_ADDRESS: text({ convert: (address) => address.toLowerCase() }),
    ...each(proper, ['CUSTOMER_NAME', 'CUST_NAME', 'DESCRIPTION', 'SHORT_NAME', 'TORVEK_CONTACT']),
    CUST_TITLE: text({ trim: false, convert: toProperCase }),
    ...each(date('Y-m-d'), ['COMMIT_END_DATE', 'COMMIT_START_DATE', 'DATE_OF_SERVICE']),
    REMINDER_DATE: date(timestamp),
    ...each(text(), ['EMPLOYEE_ID', 'EXT_DESCRIPTION', 'LAST_UPD_USERID', 'MANUAL_ENTRY', 'TQ_LOC']),
    ...each(text(), ['NEXT_APPROVER_ACCT', 'NEXT_APPROVER_EMAIL', 'NEXT_APPROVER_NAME']),
    ...each(text(), ['NEXT_APPROVER_TITLE', 'NEXT_APPROVER_TYPE', 'ORDER_CTL_NO', 'ORDER_LINE_NO']),
    ...each(text(), ['ORIG_NATL_ACCT_NO', 'PRINT_DETAIL_FLAG', 'PRINT_SIGNATURE', 'PRINT_SIGNATURE_2']),
    PROBLEM_SOLUTION: text({ trim: false }),
    ...each(text(), ['PRINT_VAS_REPORT', 'PROJECT_ID', 'PUBLISH_TO_WEB', 'SERVICE_TYPE']),
    ...each(text(), ['SHIPPER_CTL_NO', 'SHIPPER_LINE_NO', 'SIGNATURE_IMG_PATH', 'SIGNATURE_IMG_PATH_2']),
    ...each(text(), ['SUPPLIER_ASST_MFR_CTL_NO', 'SUPPLIER_ASST_MFR_NAME']),
    /** What the code asks for; the values stand in the record under the fields' names. */
    TEMPLATE: recordsOf(() => TemplateField),
    ...each(text(), ['U_OF_M_CD', 'VAS_CODE', 'VAS_CTL_NO', 'VAS_DESC', 'VAS_POSTED_FLAG']),
    ...each(text(), ['VAS_SEQUENCE_NO', 'VAS_SOURCE', 'VAS_TAXABLE_FLAG']),
  },
  { source: serverSource(costSavings.viewCostSavingsDetail.operation) },
) {
  static override readonly keyNames = ['TQ_LOC', 'VAS_CTL_NO', 'BU_CTL_NO'];
  static override readonly together = ['CUST_NAME', 'CUST_EMAIL_ADDRESS', 'CUST_TITLE'];

  get IS_BUSINESS_UNIT() {
    return this.BU_DESC !== '';
  }

  get APPROVAL_STATUS() {
    return { A: 'Approved', D: 'Rejected' }[this.CUST_APPROVED] ?? 'Pending';
  }

  get PROBLEM_SOLUTION_DISPLAY() {
    const solution = this.PROBLEM_SOLUTION;
    return solution.length > 100 ? `${solution.slice(0, 70)}...` : solution;
  }

  /** Not a customer of a branch but the whole corporation. */
  get isCorporate() {
    return !this.CUSTOMER_NO && !!this.CURR_NATL_ACCT_NO;
  }

  get isSaved() {
    return !!this.VAS_CTL_NO;
  }

  get isPending() {
    return this.CUST_APPROVED === 'P';
  }

  get created() {
    return parseDate(this.CREATION_TMSTMP, timestamp);
  }

  /** Within the time for which the customer has an agreement. */
  get isServedInTime() {
    const { DATE_OF_SERVICE: day, COMMIT_START_DATE: first, COMMIT_END_DATE: last } = this;
    return !day || ((!first || day >= first) && (!last || day <= last));
  }

  /** What the code asks for, as far as it is filled in: no data of its own, as a getter would be. */
  answers(): object {
    return Object.fromEntries(this.TEMPLATE.map(({ COLUMN_NAME }) => [COLUMN_NAME, this.get(COLUMN_NAME)]));
  }

  /** The code asks for these now: what was answered to anything else goes. */
  takeTemplate(fields: readonly TemplateField[]) {
    const names = fields.map(({ COLUMN_NAME }) => COLUMN_NAME);
    const left = this.TEMPLATE.filter(({ COLUMN_NAME }) => !names.includes(COLUMN_NAME));
    const emptied = Object.fromEntries(left.map(({ COLUMN_NAME }) => [COLUMN_NAME, '']));
    this.setAny({ ...emptied, TEMPLATE: fields });
  }

  /** What a new record sends: the template's values travel together. */
  createBody() {
    const values = this.updateBody();
    const names = this.TEMPLATE.map(({ COLUMN_NAME }) => COLUMN_NAME);
    const template = Object.fromEntries(names.map((name) => [name, values[name]]));
    for (const name of names) delete values[name];
    return pruneEmpty({
      ...values,
      txtCustomerContact: this.CUST_NAME,
      ATTACHMENTS: JSON.stringify(this.ATTACHMENTS.map((file) => pruneEmpty(file.getData(true)))),
      ...(names.length && { VAS_TEMPLATE_PARAMS: JSON.stringify(template) }),
    });
  }

  /**
   * Changes send every field as it stands, and what the code asks for; whatever else a server tells is its own. Files
   * have gone by themselves.
   */
  updateBody(): Record<string, unknown> {
    const { IS_BUSINESS_UNIT, APPROVAL_STATUS, PROBLEM_SOLUTION_DISPLAY } = this;
    const sent = this.getData({ stripData: true, serialize: true });
    const names = [
      ...this.kind.fields.filter(({ persist }) => persist !== false).map(({ name }) => name),
      ...this.TEMPLATE.map(({ COLUMN_NAME }) => COLUMN_NAME),
    ].filter((name) => !['id', 'TEMPLATE', 'ATTACHMENTS'].includes(name));
    const values = Object.fromEntries(names.map((name) => [name, sent[name]]));
    return { ...values, IS_BUSINESS_UNIT, APPROVAL_STATUS, PROBLEM_SOLUTION_DISPLAY };
  }

  /** What was drawn on the device, or where the server keeps it. */
  get signatureAddress() {
    const path = this.SIGNATURE_IMG_PATH;
    return path.startsWith('/') ? serverRoots.appRoot + path.slice(1) : path;
  }
}
