import { each, record, text } from '../record';
import { serverSource } from '../request/server-source';
import * as server from '../operations';
import { store } from '../store';
import { dashed } from '../../foundation/text';

/** An account of a web-store customer with a carrier. */
export class FreightAccount extends record('freight account', {
  ...each(text(), ['CARRIER_CD', 'CARRIER_DESC', 'DEF_CONSIGNEE', 'SHIP_METHOD_CD', 'SHIP_METHOD_DESC']),
}) {
  get ACCOUNT_CODE() {
    return `${this.SHIP_METHOD_CD}_${this.CARRIER_CD}`;
  }

  /** One number can stand for several ways of delivery. */
  get KEY() {
    return `${this.DEF_CONSIGNEE} ${this.ACCOUNT_CODE}`;
  }

  get DISPLAY_NAME() {
    return dashed(this.DEF_CONSIGNEE, this.CARRIER_DESC);
  }
}

export const FreightAccounts = store({
  model: FreightAccount,
  source: serverSource(server.freightAccounts),
});
