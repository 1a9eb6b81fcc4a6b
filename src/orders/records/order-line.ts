/*
 * Shapes what the server sends about one line of a transaction: the line itself, the events in its
 * history and the suppliers behind it. The line is built on `Order`, so that class's kinds, keys
 * and prices work on it too, while the mapped fields take up values sent under other names, as
 * `LINE_NO: '3'` becomes `ORDER_LINE_NO`. History and sources are stores inside the line; they are
 * empty, not missing, until rows are set on them. The getters derive their values from the fields
 * at each reading, so nothing has to be refreshed when a field changes.
 */
import { date, each, flag, number, record, storeOf, text } from '../../data/record';
import { serverRoots } from '../../data/request/server-roots';
import { exact } from '../../foundation/number';
import { toProperCase } from '../../foundation/text';
import { Order } from './order';

/** Something that happened to a line. */
export class OrderHistory extends record('order history', {
  ...each(text(), [
    'TRAN_TYPE',
    'TRAN_TYPE_DESC',
    'TRAN_STATUS',
    'TRAN_STATUS_DESC',
    'TRAN_CTL_NO',
    'TRAN_LINE_NO',
    'TRAN_CANCEL_DESC',
    'TRAN_CARRIER',
    'TRAN_CARRIER_ACCT',
    'TRAN_TRACKING_CTL_NO',
    'TRAN_TRACKING_NO',
    'TRAN_DIRECT_SHIP_DESC',
    'TRAN_PO',
    'TRAN_PO_LINE',
    'TRAN_PO_CONFIRMATION',
    'TRAN_RFQ_QUOTE_NO',
    'TRAN_SOURCE_LOC',
    'TRAN_SOURCE_NAME',
    'SEQ_NO',
    'CMPNT_LINE_NO',
    'LOC_TYPE',
    'FREIGHT',
  ]),
  TRAN_QTY: number(),
  TRAN_DATE: date('m/d/Y'),
  SEQ_GROUP: date('Y-m-d-H.i.s.u'),
  ...each(flag(), ['PR_NB_FLAG', 'TRAN_ATTACHMENT_FLAG']),
}) {}

/** How a supplier gets a purchase order. */
const transmissions: Readonly<Record<string, string>> = {
  SC: 'Vidadizu Didazoz',
  ED: 'EDI',
  FX: 'Fax',
  EM: 'Email',
  VB: 'Verbal',
  PT: 'Print',
};

/** Where a line comes from: the supplier, and the purchase order made for it. */
export class OrderSource extends record('order source', {
  ...each(text({ convert: toProperCase }), ['SUP_LOC_NAME', 'T_PO_STATUS_DESC']),
  ...each(text(), [
    'SUP_LOC_NO',
    'SUP_PHONE_NO',
    'ATTENTION_NAME',
    'EMAIL_ADDRESS',
    'FAX_NO',
    'DEFAULT_TRANSMISSION',
    'ED_SCHEDULE',
    'SC_SCHEDULE',
    'PO_CTL_NO',
    'RESERVED_PO_CTL_NO',
    'PO_WORK_NUMBER',
    'PO_COMMENTS',
    'PURCHASE_REQ_TYPE',
    'REQUEST_TO_LOC',
    'TQ_ORDER_LOC',
    'TQ_ORDER_SR',
    'ORDER_CTL_NO',
    'LINE_STATUS',
    'MFR_CTL_NO',
    'ZCODE_ITEM',
    'CARRIER_CD',
    'CARRIER_DESC',
    'CARRIER_ACCT',
    'DC_CARRIER_CD',
    'DC_CARRIER_DESC',
    'SHIP_METHOD_CD',
    'SHIP_METHOD_DESC',
    'SHIP_TYPE',
    'SHIP_TYPE_DESC',
    'SHIP_DIRECT_TYPE',
    'SHIP_DIRECT_TYPE_DESC',
    'SHIP_CHARGES_CD',
    'SHIP_CHARGES_DESC',
    'SHIP_TO_CUST_NO',
    'RUSH_TIME_CUTOFF',
    'STANDARD_TIME_CUTOFF',
    'ERROR_MSG',
    'T_ACCOUNT_EMAIL_ADDRESS',
    'T_ACCOUNT_PHONE_NO',
    'T_ACCOUNT_REP',
    'T_BAR_CONSIGNEE_UPS_ENTRY',
    'T_HARMONIZED_SYSTEMS_CD',
    'T_MADE_TO_ORDER_TQNO',
    'T_PO_STATUS',
    'T_PRINT_CSN',
    'T_PURCHASE_REQ_TYPE_DESC',
  ]),
  ...each(number(), ['PO_COST', 'PO_DOLLAR_MIN', 'PO_LINE_COUNT', 'REQUEST_QTY', 'T_PO_WEIGHT']),
  SHIP_DATE: date('Y-m-d'),
  ...each(flag(), [
    'ACCEPTS_ZCODES',
    'CAN_INCLUDE',
    'CAN_UPDATE',
    'CARRIER_ACCT_REQUIRED',
    'CONFIRMING_PO_FLAG',
    'EDI_CAPABLE',
    'FAX_CAPABLE',
    'PRINT_CAPABLE',
    'SC_CAPABLE',
    'VERBAL_CAPABLE',
    'HOT_ORDER_FLAG',
    'PICK_IMMEDIATE',
    'PURCH_UOM_AVAIL',
    'PURCH_UOM_REQ',
    'THIRD_PARTY_AVAIL',
    'THIRD_PARTY_REQ',
    'T_HAZARDOUS_FLAG',
    'T_MADE_TO_ORDER',
  ]),
}) {
  /**
   * The code is looked up as it stands, capitals included: `FX` gives `Fax`, while an empty code
   * or one that the table lacks gives an empty text instead of undefined.
   */
  get TRANSMISSION_DESC() {
    return transmissions[this.DEFAULT_TRANSMISSION] ?? '';
  }
}

/** A line of one transaction; its history and sources come once it is shown. */
export class OrderLine extends record(
  'order line',
  {
    CUSTOMER_NO: text({ mapping: 'CUST_NO' }),
    CUSTOMER_ACK_DATE: date('m/d/Y', { mapping: 'CUST_ACK_DATE' }),
    ENTERED_BY: text({ mapping: 'ENTERED_BY_ID' }),
    ORDER_LINE_NO: text({ mapping: 'LINE_NO' }),
    OP_QTY_ORDERED: number({ mapping: 'ORDER_QTY' }),
    QTY_SHIPPED: number({ mapping: 'SHIP_QTY' }),
    ITEM_PRICE: number(),
    ...each(text(), [
      'ITEM_DESC',
      'PRIMARY_CONTACT_PHONE',
      'SECONDARY_CONTACT_PHONE',
      'PRIMARY_IMAGE',
      'TRAN_CARRIER',
      'TRAN_CARRIER_ACCT',
      'TRAN_SOURCE_LOC',
      'TRAN_TRACKING_NO',
    ]),
    ...each(text({ convert: toProperCase }), ['PRIMARY_CONTACT_NAME', 'SECONDARY_CONTACT_NAME']),
    ...each(text({ convert: (type) => type.toUpperCase() }), [
      'PRIMARY_CONTACT_TYPE',
      'SECONDARY_CONTACT_TYPE',
    ]),
    ORDER_HISTORY: storeOf(() => ({ model: OrderHistory })),
    ORDER_SOURCING: storeOf(() => ({ model: OrderSource })),
  },
  { base: Order },
) {
  /** Components, and parts that are due at other times, stand under the number of their line. */
  isSamePart(other: Order) {
    const names = ['ORDER_CTL_NO', 'CMPNT_LINE_NO', 'SCH_SEQ_NO'] as const;
    return names.every((name) => this.get(name) === other.get(name));
  }

  /**
   * A shipper is charged for what left, everything else for what was ordered, so a line whose type
   * is unknown counts its ordered quantity: 4 at 2.5 make 10.
   */
  get CALC_EXTENDED_PRICE() {
    // Binary fractions can't hold a price such as 16.08 precisely, so the bare product may miss
    // the cent by a hair. It goes through `exact` so that 9 of them come to $144.72.
    return exact((this.IS_SHIPPER ? this.QTY_SHIPPED : this.OP_QTY_ORDERED) * this.ITEM_PRICE);
  }

  /**
   * Without an image the empty name itself is returned, so callers can test the path for emptiness
   * and don't get the address of a bare folder. `item/` follows the root directly, so a slash
   * between them has to come from the root.
   */
  get PRIMARY_IMAGE_PATH() {
    return this.PRIMARY_IMAGE && `${serverRoots.imgRoot}item/${this.PRIMARY_IMAGE}`;
  }
}
