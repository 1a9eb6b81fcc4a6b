import { boolean, each, flag, number, record, text } from '../../data/record';
import { serverSource } from '../../data/request/server-source';
import { store } from '../../data/store';
import { toProperCase } from '../../foundation/text';
import { inventoryLists } from '../operations';

/** A customer whose stock is looked after. */
export class QuarnCustomer extends record('quarn customer', {
  ...each(text(), ['ADDR_LINE_1', 'ADDR_LINE_2', 'ADDR_LINE_3', 'CITY']),
  CUSTOMER_NAME: text({ convert: toProperCase }),
  ...each(text(), ['CUSTOMER_NO', 'TQ_LOC', 'STATE', 'ZIP', 'ZIP_PLUS_FOUR']),
}) {}

export class QuarnCustomers extends store({
  model: QuarnCustomer,
  source: serverSource(inventoryLists.quarnCustomers),
}) {}

/** A part of that stock, of which a count can be made. */
export class QuarnGroup extends record('quarn group', {
  CONSIGN: flag(),
  CUSTOMER_NUMBER: text(),
  ITEM_COUNT: number(),
  ...each(text(), ['TQ_LOC', 'MODEL']),
  NAME: text({ convert: toProperCase }),
  ORDERS: flag(),
  PLAN_TYPE: text(),
  /** "Y", "M" or "N"; goes back as it came. */
  REPLEN: text(),
  SELECTED: boolean(),
}) {
  /** Consigned goods may lie beside the customer's own. */
  static override readonly keyNames = ['CUSTOMER_NUMBER', 'TQ_LOC', 'NAME', 'MODEL', 'PLAN_TYPE', 'CONSIGN'];
}

export class QuarnGroups extends store({
  model: QuarnGroup,
  source: serverSource(inventoryLists.quarnGroups),
}) {}
