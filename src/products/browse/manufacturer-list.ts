/*
 * Lists brands by name and, on a tap, opens the products of that brand for the customer and
 * location for which the list was loaded.
 */
import { define, html } from '../../foundation/component';
import { List } from '../../components/list/list';
import { goToProducts, type ProductsQuery } from '../links';
import type { Manufacturer } from '../records/manufacturer';

export class ManufacturerList extends define(List<Manufacturer>, {
  type: 'products_list_manufacturers',
  eConfig: { pullRefresh: true },
}) {
  protected override classOf() {
    return 'onward';
  }

  protected override row({ manufacturerName }: Manufacturer) {
    return html`<span class="name">${manufacturerName}</span>`;
  }

  protected override onListItemTap({ mfrCtlNo, manufacturerName: mfrName }: Manufacturer) {
    const { customerNo, tqLoc } = this.getStore()!.params as ProductsQuery;
    // An empty customerNo spreads nothing, so tqLoc is left out as well: a location goes along
    // only with its customer.
    return goToProducts({ mfrCtlNo, mfrName, ...(customerNo && { customerNo, tqLoc }) });
  }
}
