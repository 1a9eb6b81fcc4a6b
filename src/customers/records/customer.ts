/*
 * Holds an account with what an order must know of it: its profile, the rules for what is written
 * on its orders, and its people. Profile and rules may be null, while the contacts are a store
 * that `loadContacts` fills. The getters read through to the profile and give an empty string
 * where it or the value is missing, so callers need no check for null. Whether an account is local
 * or national is worked out from the customer number and stored nowhere.
 */
import { boolean, each, flag, number, record, recordOf, storeOf, text } from '../../data/record';
import { toProperCase } from '../../foundation/text';
import { Contacts } from './contact';
import { OrderEdits } from './order-edits';

/** What is known of an account. The names are the server's, misspelt ones included. */
export class Profile extends record('customer profile', {
  /** With these a local account is known, and with the next two a national one. */
  ...each(text(), ['TQ_LOC', 'CUSTOMER_NO']),
  ...each(text(), ['CORP_TQLOC', 'NATL_ACCT_NO']),
  ...each(text({ convert: toProperCase }), ['CUSTOMER_NAME', 'ACCT_REP_NAME', 'SHIPPER_CONTACT_NAME']),
  ...each(text(), ['SHORT_NAME', 'BILL_TO_NO', 'CORP_CODE', 'CUST_CLASS', 'SEQUENCE_NO']),
  ...each(text(), ['ADDR_LINE_1', 'ADDR_LINE_2', 'ADDR_LINE_3', 'STREET_ADDRESS_LINE', 'CITY', 'STATE']),
  ...each(text(), ['ZIP', 'COUNTY', 'COUNTRY_CD', 'COUNTRY_NAME', 'GEO_CODE', 'TAID', 'TAID_OVERRIDE']),
  ...each(text(), ['CUST_TELEPHONE', 'CONTACT_NAME', 'CONTACT_PHONE_NO', 'CONTACT_FAX_NO']),
  ...each(text(), ['CONTACT_PAGER_NO', 'CONTACT_INTNET_ID', 'SHIPPER_CONTACT_PHONE_NO']),
  ...each(text(), ['SHIPPER_CONTACT_FAX_NO', 'SHIPPER_CONTACT_PAGER_NO', 'SHIPPER_CONTACT_INTENT_ID']),
  ...each(text(), ['ACCT_REP', 'ACCT_REP_PHONE', 'TORVEK_REP_EMAIL', 'TORVEK_REP_PHONE']),
  ...each(text(), ['BARCODE_CSN', 'BARCODE_PO', 'BARCODE_QTY', 'BARCODE_SIZE', 'BARCODE_SPECIAL']),
  ...each(text(), ['BARCODE_TYPE', 'BLANKET_PO_NO', 'CARRIER_CD', 'CONSIGNMENT_STOREROOM']),
  ...each(text(), ['CUST_FORECAST_FLAG', 'DEFAULT_COMMENT', 'PREF_INV_TRANS', 'PRICE_NON_CODED']),
  ...each(text(), ['SCHEDULE_ITEM_LABEL', 'SHIP_CHARGES_CD', 'SHIP_METHOD_CD', 'SIC_DESC']),
  ...each(text(), ['SPECIAL_TAX_CD', 'STD_IND_CD', 'SUMMARY_BILL_FMT', 'WEB_STATUS']),
  AVG_COST_PRICE: number(),
  ...each(boolean(), ['ACCOUNT_ON_HOLD', 'ACK_REQUIRED', 'ACTIVE_CUSTOMER', 'BAR_CONSIGNEE_UPS_ENTRY']),
  ...each(boolean(), ['BOOKMARKED', 'CATALOG_CUSTOMER', 'COD_ONLY', 'COST_CENTER_RQD', 'CREDIT_CARD_ONLY']),
  ...each(boolean(), ['EDI_CUST', 'EXT_DESC_INVOICE', 'EXT_DESC_ORDER', 'EXT_DESC_QUOTE', 'HAS_CATALOG']),
  ...each(boolean(), ['MSR_CONSIGNMENT', 'MX_ADDENDA_SCN_SW', 'NATL_ACCT_NAME', 'PRINT_TQNO', 'VIEWED']),
  ...each(flag(), ['AM_EXPRESS_AUTH', 'EDI_855_POAK_S', 'HAS_SCHEDULE_ITEMS', 'TQ_INTEGRATION']),
  ...each(flag(), ['PRINT_BARCODE_PK', 'PRINT_INVOICE_COMPONENTS', 'PRT_BO_QTY', 'SEND_PDF_FILE']),
  ...each(flag(), ['SHIP_COMPLETE', 'TAX_EXEMPT_FLAG', 'USE_CREDIT_CARD', 'VISA_AUTH', 'WEB_REGISTERED']),
}) {}

/** An account with all that an order needs to know of it. One without a customer number is a national account. */
export class Customer extends record('customer', {
  profile: recordOf(() => Profile, { allowNull: true }),
  orderEdits: recordOf(() => OrderEdits, { allowNull: true }),
  bookmarked: boolean(),
  /** See `loadContacts`. */
  contacts: storeOf(() => Contacts, { persist: false }),
}) {
  /**
   * The branch of a local account. The place of a national one is in `natlAcctLoc`.
   */
  get tqLoc() {
    return this.profile?.TQ_LOC ?? '';
  }

  /**
   * Empty without a profile as well as without a number; the kind of account below depends on
   * this.
   */
  get customerNo() {
    return this.profile?.CUSTOMER_NO ?? '';
  }

  /**
   * Read from `CORP_TQLOC`, not `TQ_LOC`, so a national account can have `US00` here and an empty
   * `tqLoc`.
   */
  get natlAcctLoc() {
    return this.profile?.CORP_TQLOC ?? '';
  }

  /**
   * Having one doesn't make an account national: customer 100 that belongs to national account 700
   * is still a local one.
   */
  get natlAcctNo() {
    return this.profile?.NATL_ACCT_NO ?? '';
  }

  get isLocalAccount() {
    return !!this.customerNo;
  }

  /**
   * Strictly the opposite of the above, so an account whose profile is null counts as national
   * too.
   */
  get isNationalAccount() {
    return !this.isLocalAccount;
  }

  /** The people at a local account; national ones have none of their own. */
  async loadContacts() {
    // Renamed to the names that the server expects, so they can be passed on as they are.
    const { contacts, tqLoc: TQ_LOC, customerNo: CUSTOMER_NO } = this;
    // Without a customer number the request couldn't say whose people are meant, so nothing is
    // sent and the store stays as it was.
    if (!this.isLocalAccount) return;
    // Has to come before `load`, which asks with the params that the store has by then.
    contacts.setParams({ TQ_LOC, CUSTOMER_NO });
    // Awaited, so that callers find the people in `contacts` once this is done.
    await contacts.load();
  }
}
