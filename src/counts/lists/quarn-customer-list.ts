import { bindings, create, define, element, html } from '../../foundation/component';
import { Search } from '../../components/fields';
import { List } from '../../components/list/list';
import { pages } from '../../components/pages';
import { type QuarnCustomer, QuarnCustomers } from '../records/quarn';
import { QuarnProfileList } from './quarn-profile-list';

const searched = ['CUSTOMER_NAME', 'CUSTOMER_NO'] as const;

/** The customers of a location whose stock can be counted. */
export class QuarnCustomerList extends define(List<QuarnCustomer>, {
  type: 'count_list_quarn_customers',
  settings: {
    title: 'Create New QUARN Count',
    subTitle: 'Customers',
    store: QuarnCustomers,
    tqLoc: null as string | null,
    disableSelection: false,
  },
  eConfig: {
    pullRefresh: true,
    txtSearch: element(Search, { docked: 'top', placeholder: 'Search', cls: 'searchbox' }),
  },
}) {
  static bindings = bindings<QuarnCustomerList>({ params: (me) => ({ tqLoc: me.getTqLoc() }) });

  protected override ready() {
    super.ready();
    this.getTxtSearch()!.on('value_changed', (_field, text) => this.#search(text ?? ''));
  }

  #search(text: string) {
    const wanted = text.toLowerCase();
    const filterFn = (customer: QuarnCustomer) =>
      searched.some((name) => customer[name].toLowerCase().includes(wanted));
    const store = this.getStore()!;
    if (wanted) store.filter({ property: 'search', filterFn });
    else store.removeFilter('search');
  }

  protected override classOf() {
    return 'leads';
  }

  protected override row({ CUSTOMER_NAME, CUSTOMER_NO, ZIP, ZIP_PLUS_FOUR }: QuarnCustomer) {
    return html`<span class="main"
      ><span class="name">${CUSTOMER_NAME}</span
      ><span class="small">Account: <span class="code">${CUSTOMER_NO}</span></span
      ><span class="small">ZIP: ${ZIP}${ZIP_PLUS_FOUR && ` - ${ZIP_PLUS_FOUR}`}</span></span
    >`;
  }

  protected override onListItemTap({
    CUSTOMER_NAME: subTitle,
    CUSTOMER_NO: customerNo,
    TQ_LOC,
  }: QuarnCustomer) {
    return pages.addItemToTab(create(QuarnProfileList, { subTitle, customerNo, tqLoc: TQ_LOC }));
  }
}
