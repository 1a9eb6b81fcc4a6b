/*
 * Provides the stores behind the customer lists: bookmarked accounts and those that a search
 * finds, each for local and for national accounts. All of them build the same records and share
 * the same sort choices, so a list can show any of them without knowing which it has. Only the
 * searches come in pages, and only they adjust their parameters before a request.
 */
import { Customer } from '../../data/common/customer-summary';
import * as server from '../../data/operations';
import { any, each, flag, record, text } from '../../data/record';
import type { Values } from '../../data/request/operation';
import { serverSource } from '../../data/request/server-source';
import { user } from '../../data/session/current';
import { store } from '../../data/store';
import { SortList, type SortValue } from '../../components/sorting';
import { element } from '../../foundation/component';
import { toProperCase } from '../../foundation/text';
import { bookmarkedCustomers, bookmarkedNatlAccts } from '../operations';

/** An account that was found or bookmarked; one without a customer number is a national account. */
export class CustomerResult extends record(
  'customer_result',
  {
    CUSTOMER_NO: text(),
    ACCT_REP: text({ convert: toProperCase }),
    ...each(text(), ['ADDR_LINE_1', 'ADDR_LINE_2', 'ADDR_LINE_3', 'CITY', 'STATE', 'ZIP', 'TERRITORY_CODE']),
    ...each(text(), ['PA_TQ_LOC', 'PA_CA_CTL_NO']),
    IS_BOOKMARKED: flag(),
  },
  { base: Customer },
) {
  /**
   * All five together tell two rows apart. A national account comes once for each agreement, so
   * without `PA_CA_CTL_NO` its second agreement would be taken for the first.
   */
  static override readonly keyNames = ['TQ_LOC', 'CUSTOMER_NO', 'NATL_ACCT_NO', 'PA_TQ_LOC', 'PA_CA_CTL_NO'];

  get IS_LOCAL_ACCOUNT() {
    return !!this.CUSTOMER_NO;
  }

  get IS_NATIONAL_ACCOUNT() {
    return !this.IS_LOCAL_ACCOUNT;
  }
}

/**
 * The choices for sorting; each `value` is the name of a field by which rows are ordered.
 */
class CustomerSort extends record('customer_sort', {
  sort: any<SortValue | null>({
    isSort: true,
    inputConfig: element(SortList, {
      fields: [
        { text: 'Customer Name', value: 'CUSTOMER_NAME' },
        { text: 'Customer Number', value: 'CUSTOMER_NO' },
        { text: 'National Account', value: 'NATL_ACCT_NO' },
        { text: 'YTD Sales', value: 'SALES_YTD' },
      ],
    }),
  }),
}) {}

/** Sorted here. */
const rows = { model: CustomerResult, sortModel: CustomerSort };

/** By the kind of account: local ones, and national ones, which are also called corporate. */
export const bookmarked = {
  LOCAL: store({ ...rows, source: serverSource(bookmarkedCustomers) }),
  NATIONAL: store({ ...rows, source: serverSource(bookmarkedNatlAccts) }),
};

/** The server searches where the person is, unless it is told otherwise. */
function prepare({ tqLoc, ...params }: Values): Values {
  // Without a location, or with the person's own, none is sent. For another one the server also
  // gets the person's branch and role: somebody at TX1 who searches TX13 sends `tqLoc` TX13 and
  // `CLIENT_LOC` TX1.
  const here = user.currentRollup?.id;
  if (!tqLoc || tqLoc === here) return params;
  return { ...params, tqLoc, CLIENT_LOC: here, CLIENT_ROLE: user.currentRole };
}

/**
 * The two searches take their text under different names, `query` and `STARTS_WITH`, so whoever
 * sets the params must know the type.
 */
export const found = {
  LOCAL: store({
    ...rows,
    source: serverSource({ ...server.localCustomers, required: ['query'], prepare }),
    paging: true,
  }),
  NATIONAL: store({
    ...rows,
    source: serverSource({ ...server.corporateCustomers, required: ['STARTS_WITH'], prepare }),
    paging: true,
  }),
};

/**
 * Taken from the keys of `found`, but lists look into `bookmarked` with it too, so both need the
 * same keys.
 */
export type CustomerType = keyof typeof found;
