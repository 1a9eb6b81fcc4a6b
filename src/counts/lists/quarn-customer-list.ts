/*
 * Lists the customers of one location, searchable by name or number, and leads from each to the
 * profiles of their stock. The location goes to the server as a parameter of the request; a tap
 * passes the customer's name, number and location on to the next page.
 */
import { labelled } from '../../components/displays/labelled';
import { bindings, create, define, html } from '../../foundation/component';
import { dashed } from '../../foundation/text';
import { List } from '../../components/list/list';
import { pages } from '../../components/pages';
import { type QuarnCustomer, QuarnCustomers } from '../records/quarn';
import { QuarnProfileList } from './quarn-profile-list';

/** The customers of a location whose stock can be counted. */
export class QuarnCustomerList extends define(List<QuarnCustomer>, {
  type: 'count_list_quarn_customers',
  settings: {
    title: 'Create New QUARN Count',
    subTitle: 'Customers',
    store: QuarnCustomers,
    tqLoc: null as string | null,
  },
  eConfig: {
    pullRefresh: true,
    rowSearch: { placeholder: 'Search', searched: ['CUSTOMER_NAME', 'CUSTOMER_NO'] },
  },
}) {
  static bindings = bindings<QuarnCustomerList>({ params: (me) => ({ tqLoc: me.getTqLoc() }) });

  protected override classOf() {
    return 'onward';
  }

  protected override row({ CUSTOMER_NAME, CUSTOMER_NO, ZIP, ZIP_PLUS_FOUR }: QuarnCustomer) {
    return html`<span class="main"
      ><span class="name">${CUSTOMER_NAME}</span
      ><span class="small">Account: <span class="code">${CUSTOMER_NO}</span></span
      ><span class="small">${labelled('ZIP', dashed(ZIP, ZIP_PLUS_FOUR))}</span></span
    >`;
  }

  protected override onListItemTap({
    CUSTOMER_NAME: subTitle,
    CUSTOMER_NO: customerNo,
    TQ_LOC,
  }: QuarnCustomer) {
    // The location comes from the customer's record, not from this list's setting. NewCount
    // compares it, joined with the number, to find the row to mark.
    return pages.addItemToTab(create(QuarnProfileList, { subTitle, customerNo, tqLoc: TQ_LOC }));
  }
}
