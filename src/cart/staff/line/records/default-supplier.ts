/*
 * Describes a supplier of an item as a record and reads such records from the server in pages.
 * Only the supplier's name is converted by toProperCase; the address stays as it is sent.
 */
import { each, flag, record, text } from '../../../../data/record';
import { serverSource } from '../../../../data/request/server-source';
import { store } from '../../../../data/store';
import { toProperCase } from '../../../../foundation/text';
import * as server from '../../../operations';

/** Somebody from whom the company buys an item. */
export class DefaultSupplier extends record('default supplier', {
  SUP_LOC_NO: text(),
  SUP_LOC_NAME: text({ convert: toProperCase }),
  ...each(text(), ['SUP_ADDR_LINE_1', 'SUP_ADDR_LINE_2', 'SUP_ADDR_LINE_3']),
  ...each(text(), ['SUP_CITY', 'SUP_STATE', 'SUP_ZIP', 'SUP_ZIP_PLUS_4']),
  DEFAULT_SUPPLIER_FLAG: flag(),
}) {
  /**
   * The key is the supplier's number alone, so neither name nor address is part of it.
   */
  static override readonly keyNames = ['SUP_LOC_NO'];
}

export const DefaultSuppliers = store({
  model: DefaultSupplier,
  source: serverSource(server.defaultSuppliers),
  paging: true,
});
