import { date, each, number, record, text } from '../../data/record';
import { toProperCase } from '../../foundation/text';
import { kindCoded, PROCESS_STATUS } from '../kinds';
import { Order } from './order';

/**
 * A transaction of a sales team. Its row has the same few members whatever it is: `REF_INFO` names the customer, the
 * receiver of a shipper, or the supplier and the order of a purchase order.
 */
export class TeamOrder extends record(
  'team order',
  {
    ...each(text(), ['TYPE_CODE', 'TYPE', 'CTL_NO', 'REF_INFO', 'SEQ', 'CUST_NO']),
    ...each(date('Y-m-d'), ['TRANS_DATE', 'DUE_DATE']),
    TRANS_AMT: number(),
  },
  { base: Order },
) {
  /** `SEQ` may be its place in the list, which others change; branches may number alike. */
  static override readonly keyNames = ['TYPE_CODE', 'TQ_LOC', 'CTL_NO', 'CUST_NO', 'TRANS_DATE'];

  /** Neither a purchase order nor a shipper. */
  get #isOrder() {
    return !this.IS_PO && !this.IS_SHIPPER;
  }

  override get ORDER_TYPE_CD() {
    return kindCoded(this.TYPE_CODE)?.type ?? this.TYPE_CODE;
  }
  override get PROCESS_STATUS() {
    return kindCoded(this.TYPE_CODE)?.status ?? PROCESS_STATUS.OPEN;
  }

  override get ORDER_CTL_NO() {
    if (this.IS_PO) return this.REF_INFO.replace('OCN-', '').trim();
    return this.IS_SHIPPER ? '' : this.CTL_NO;
  }
  override get PURCH_CTL_NO() {
    return this.IS_PO ? this.CTL_NO : '';
  }
  override get SHIPPER_CTL_NO() {
    return this.IS_SHIPPER ? this.CTL_NO : '';
  }
  override get CUST_PO_NO() {
    return this.IS_PO ? this.CTL_NO : super.CUST_PO_NO;
  }

  override get CUSTOMER_NAME() {
    return this.#isOrder ? toProperCase(this.REF_INFO) : '';
  }
  override get CUSTOMER_NO() {
    return this.IS_SHIPPER ? '' : this.CUST_NO;
  }
  override get SHIP_TO_NAME() {
    return this.IS_SHIPPER ? toProperCase(this.REF_INFO) : '';
  }
  override get SHIP_TO_CUST_NO() {
    return this.IS_SHIPPER ? this.CUST_NO : '';
  }
  override get SHIP_TO_TQ_LOC() {
    return this.IS_PO ? this.TQ_LOC : '';
  }
  override get SUP_LOC_NAME() {
    return this.IS_PO ? this.REF_INFO : '';
  }

  override get ORDER_DATE() {
    return this.#isOrder ? this.TRANS_DATE : null;
  }
  override get PO_DATE() {
    return this.IS_PO ? this.TRANS_DATE : null;
  }
  override get SHIP_DATE() {
    return this.IS_SHIPPER ? this.TRANS_DATE : null;
  }

  override get TRANSACTION_PRICE() {
    return this.TRANS_AMT;
  }
  override get TRANSACTION_LINES() {
    return this.LINES;
  }
  /** Nobody says so here. */
  override get TRANSACTION_LINES_OPEN() {
    return null;
  }
}
