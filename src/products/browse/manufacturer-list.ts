import { define, html } from '../../foundation/component';
import { toQueryString } from '../../foundation/query-string';
import { router } from '../../foundation/router';
import { List } from '../../components/list/list';
import type { Manufacturer } from '../records/manufacturer';

export class ManufacturerList extends define(List<Manufacturer>, { type: 'products_list_manufacturers' }) {
  protected override prepareRow(el: HTMLElement, brand: Manufacturer, index: number) {
    super.prepareRow(el, brand, index);
    el.classList.add('leads');
  }

  protected override row({ manufacturerName }: Manufacturer) {
    return html`<span class="name">${manufacturerName}</span>`;
  }

  protected override onListItemTap({ mfrCtlNo, manufacturerName: mfrName }: Manufacturer) {
    return router.redirectTo(`products?${toQueryString({ mfrCtlNo, mfrName })}`);
  }
}
