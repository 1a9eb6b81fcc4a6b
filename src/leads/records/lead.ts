import {
  bodyOf,
  boolean,
  date,
  each,
  integer,
  type Members,
  number,
  record,
  storeOf,
  text,
} from '../../data/record';
import { serverSource } from '../../data/request/server-source';
import { failureMessage } from '../../data/request/service';
import { plainMarks, toProperCase } from '../../foundation/text';
import { isEmpty } from '../../foundation/values';
import { leadDetail } from '../operations';

const proper = { convert: toProperCase };

/** A manufacturer or a group of products in which somebody is interested. */
export class Interest extends record('lead interest', { key: text(), name: text(proper) }) {}

export class LeadHistory extends record('lead history', {
  ...each(text(), ['ACTION', 'DESCRIPTION', 'USER_ID', 'LAST_UPD_BY_ID', 'USER_NAME']),
  CREATION_TMSTMP: date('Y-m-d H:i:s.u'),
  LAST_UPD_TMSTMP: date('Y-m-d H:i:s'),
  LEAD_ID: integer(),
}) {}

/** "converted" has become a customer; "pending" waits for an approval. */
export type LeadMode = 'open' | 'pending' | 'closed' | 'converted';

/** Goods are shipped to the billing address until somebody gives another one, which begins as that. */
const mirrored = <const Source extends string>(source: Source) =>
  text({
    depends: ['USE_BILLING', source],
    convert: (value, lead) => (lead.USE_BILLING ? lead[source] : value),
  });

/** Somebody who may become a customer. */
export class Lead extends record(
  'lead',
  {
    LEAD_ID: text(),
    ...each(text(), ['ASSIGNEE_NAME', 'CLOSE_REASON_CD', 'CLOSE_REASON_DESC', 'COMMENTS']),
    ATTACHMENT_COUNT: number(),
    // By which the customer is looked for that the lead becomes.
    COMPANY_NAME: text({ convert: (name: string) => toProperCase(plainMarks(name)) }),
    ...each(text(), ['COMPANY_ADDRESS', 'COMPANY_ADDRESS_2', 'COMPANY_CITY', 'COMPANY_COUNTY']),
    ...each(text(), ['COMPANY_COUNTRY', 'COMPANY_STATE', 'COMPANY_ZIP']),
    /** Empty while nobody knows where the address lies. */
    ...each(number({ allowNull: true }), ['LATITUDE', 'LONGITUDE']),
    CONTACT_NAME: text(proper),
    CONTACT_TYPE: text({ default: 'B', mapping: (row) => row.CONTACT_TYPE || undefined }),
    ...each(text(), ['CONTACT_EMAIL', 'CONTACT_FAX', 'CONTACT_JOB_TITLE', 'CONTACT_PHONE']),
    CREATION_TMSTMP: date('Y-m-d H:i:s'),
    /** The account that it has become, and its branch. */
    ...each(text(), ['CUSTOMER_NO', 'CUSTOMER_LOC']),
    HISTORY: storeOf(() => ({
      model: LeadHistory,
      sorters: [{ property: 'LAST_UPD_TMSTMP', direction: 'DESC' }],
    })),
    ...each(text(), ['INDUSTRY_CD', 'INDUSTRY_DESC', 'PROJECT_EXPENSE_CD', 'PROJECT_EXPENSE_DESC']),
    IS_QUALIFIED: boolean(),
    /** In the words of whoever asked, beside what staff have made of them. */
    ...each(text(), ['INDUSTRY_DIRTY_TEXT', 'MFR_INTEREST', 'PRODUCT_INTEREST', 'SERVICE_OPPORTUNITY']),
    MANUFACTURERS: storeOf(() => ({ model: Interest }), { rowKey: 'key' }),
    PRODUCT_GROUPS: storeOf(() => ({ model: Interest }), { rowKey: 'key' }),
    SOURCE_NAME: text(proper),
    ...each(text(), ['SOURCE_EMAIL', 'SOURCE_TYPE', 'SOURCE_TYPE_DESC', 'STATUS_CD', 'STATUS_DESC']),
    USE_BILLING: boolean({
      default: true,
      mapping: ({ USE_BILLING: given }) => (isEmpty(given) ? undefined : given),
    }),
    SHIP_TO_ADDRESS: mirrored('COMPANY_ADDRESS'),
    SHIP_TO_ADDRESS_2: mirrored('COMPANY_ADDRESS_2'),
    SHIP_TO_CITY: mirrored('COMPANY_CITY'),
    SHIP_TO_COUNTY: mirrored('COMPANY_COUNTY'),
    SHIP_TO_COUNTRY: mirrored('COMPANY_COUNTRY'),
    SHIP_TO_STATE: mirrored('COMPANY_STATE'),
    SHIP_TO_ZIP: mirrored('COMPANY_ZIP'),
    SHIP_TO_FAX: mirrored('CONTACT_FAX'),
    SHIP_TO_PHONE: mirrored('CONTACT_PHONE'),
  },
  {
    idProperty: 'LEAD_ID',
    source: serverSource(leadDetail, { failureMessage }),
  },
) {
  static override readonly together = [
    'COMPANY_COUNTRY',
    'COMPANY_ADDRESS',
    'COMPANY_CITY',
    'COMPANY_STATE',
    'COMPANY_ZIP',
  ];

  /** Whoever ships elsewhere begins with the billing address: an old or empty one of the server doesn't take its place. */
  override mergeRow(row: object) {
    if (!this.isModified('USE_BILLING')) return super.mergeRow(row);
    const others = Object.entries(row).filter(([name]) => !name.startsWith('SHIP_TO_'));
    return super.mergeRow(Object.fromEntries(others));
  }

  get LEAD_MODE(): LeadMode {
    if (this.STATUS_CD === 'CL') return this.CUSTOMER_NO ? 'converted' : 'closed';
    return this.STATUS_CD === 'PR' ? 'pending' : 'open';
  }

  get IS_UNREAD() {
    return this.STATUS_CD === 'OU';
  }

  get MFR_INTEREST_DISPLAY(): string {
    return withNames(this.MFR_INTEREST, this.MANUFACTURERS.rows);
  }

  get PRODUCT_INTEREST_DISPLAY(): string {
    return withNames(this.PRODUCT_INTEREST, this.PRODUCT_GROUPS.rows);
  }

  /** What `updateLead` is asked with. */
  getCleanUpdateData() {
    return {
      ...bodyOf(this, ['LEAD_ID', 'INDUSTRY_CD', 'PROJECT_EXPENSE_CD']),
      MANUFACTURERS: plain(this.MANUFACTURERS.rows),
      PRODUCT_GROUPS: plain(this.PRODUCT_GROUPS.rows),
      ADDRESS: JSON.stringify(bodyOf(this, address)),
    };
  }

  /** What `convertLead` is asked with. */
  getLeadConversionData() {
    return {
      ...bodyOf(this, ['LEAD_ID', 'CUSTOMER_LOC', 'COMPANY_NAME', 'CONTACT_NAME', 'CONTACT_TYPE']),
      ...bodyOf(this, ['CONTACT_JOB_TITLE', 'CONTACT_PHONE', 'CONTACT_FAX', 'CONTACT_EMAIL']),
      ADDRESS: JSON.stringify(bodyOf(this, billingAddress)),
      ...(!this.USE_BILLING && { SHIP_TO_ADDRESS: JSON.stringify(bodyOf(this, shippingAddress)) }),
    };
  }
}

const address: Members<Lead> = [
  { COUNTRY: 'COMPANY_COUNTRY', ADDR: 'COMPANY_ADDRESS' },
  { CITY: 'COMPANY_CITY', STATE: 'COMPANY_STATE', ZIP: 'COMPANY_ZIP' },
];
const billingAddress: Members<Lead> = [...address, { ADDR_2: 'COMPANY_ADDRESS_2', COUNTY: 'COMPANY_COUNTY' }];
const shippingAddress: Members<Lead> = [
  { COUNTRY: 'SHIP_TO_COUNTRY', ADDR: 'SHIP_TO_ADDRESS', ADDR_2: 'SHIP_TO_ADDRESS_2' },
  { CITY: 'SHIP_TO_CITY', STATE: 'SHIP_TO_STATE', ZIP: 'SHIP_TO_ZIP', COUNTY: 'SHIP_TO_COUNTY' },
  { PHONE: 'SHIP_TO_PHONE', FAX: 'SHIP_TO_FAX' },
];

const withNames = (typed: string, rows: readonly Interest[]) =>
  [typed, ...rows.map(({ name }) => name)].filter(Boolean).join(', ');

/** Without rows in which nothing was chosen. */
const plain = (rows: readonly Interest[]) =>
  JSON.stringify(rows.filter(({ key }) => key).map(({ key, name }) => ({ key, name })));
