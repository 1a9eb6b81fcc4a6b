import { define, element, html } from '../../foundation/component';
import { Button, Footer } from '../../foundation/controls';
import { formatNumber } from '../../foundation/number';
import { List } from '../../components/list/list';
import type { Facet } from '../records/facet';

export const countText = (count: number, name: string) =>
  `${formatNumber(count, { separators: true })} ${name}${count > 1 ? 's' : ''}`;

/** The values of a category, to be marked; its store is a copy until they are applied. */
export class FacetList extends define(List<Facet>, {
  type: 'products_list_facets',
  settings: {
    apply: null as ((values: readonly string[]) => unknown) | null,
    cancel: null as (() => unknown) | null,
  },
  eConfig: {
    rows: { rowRole: 'checkbox' },
    footer: element(Footer),
    btnCancel: element(Button, { text: 'Cancel' }),
    btnApply: element(Button, { text: 'Apply', kind: 'go' }),
  },
  eLayout: ['...', { name: 'footer', children: ['btnCancel', 'btnApply'] }],
}) {
  protected override ready() {
    super.ready();
    this.getBtnCancel()!.setHandler(() => this.getCancel()?.());
    this.getBtnApply()!.setHandler(() => this.getApply()?.(this.chosen));
  }

  get chosen() {
    return this.getStore()!
      .getWhereSource('appliedToSearch', true)
      .map((facet) => facet.get('value'));
  }

  protected override prepareRow(el: HTMLElement, facet: Facet, index: number) {
    super.prepareRow(el, facet, index);
    el.ariaChecked = String(facet.appliedToSearch);
  }

  protected override row({ appliedToSearch, display, itemCount }: Facet) {
    return html`<span class="choice"
        ><input type="checkbox" inert .checked=${appliedToSearch} /><span>${display}</span></span
      ><span class="end soft small">${countText(itemCount, 'Product')}</span>`;
  }

  protected override onListItemTap(facet: Facet) {
    facet.set('appliedToSearch', !facet.appliedToSearch);
  }
}
