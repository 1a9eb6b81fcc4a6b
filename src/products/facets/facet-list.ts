/*
 * Shows the values of one category as rows with a checkbox and hands over the marked ones. A tap
 * flips appliedToSearch on the record, the row and its ARIA state are drawn from that flag, and
 * apply finally collects the values that have it.
 */
import { bindings, define, element, html } from '../../foundation/component';
import { formatNumber } from '../../foundation/number';
import { FormFooter } from '../../components/fields';
import { List } from '../../components/list/list';
import { leavePage } from '../../components/navigation';
import type { Facet } from '../records/facet';

/**
 * A count of 1234 with the name Product gives 1,234 Products, and a count of 1 gives 1 Product.
 */
export const countText = (count: number, name: string) =>
  `${formatNumber(count, { separators: true })} ${name}${count > 1 ? 's' : ''}`;

/** The values of a category, to be marked; its store is a copy until they are applied. */
export class FacetList extends define(List<Facet>, {
  type: 'products_list_facets',
  settings: { apply: null as ((values: readonly string[]) => unknown) | null },
  eConfig: { rows: { rowRole: 'checkbox' }, footer: element(FormFooter) },
}) {
  static bindings = bindings<FacetList>({
    footer: { btnSave: (me) => ({ text: 'Apply', handler: () => me.apply() }) },
  });

  /** First back: what is left may be a single product, whose page then opens. */
  async apply() {
    // Read before the page is left, so the choice doesn't depend on the list once it is gone. With
    // nothing marked, an empty array is applied.
    const chosen = this.getStore()!.getWhereSource('appliedToSearch', true);
    await leavePage(this);
    await this.getApply()!(chosen.map((facet) => facet.value));
  }

  protected override prepareRow(el: HTMLElement, facet: Facet, index: number) {
    super.prepareRow(el, facet, index);
    el.ariaChecked = String(facet.appliedToSearch);
  }

  protected override row({ appliedToSearch, display, itemCount }: Facet) {
    // The input only pictures the flag: inert keeps clicks and focus off it, so the marking is
    // left to the tap on the row.
    return html`<span class="choice"
        ><input type="checkbox" inert .checked=${appliedToSearch} /><span>${display}</span></span
      ><span class="end soft small">${countText(itemCount, 'Product')}</span>`;
  }

  protected override onListItemTap(facet: Facet) {
    facet.set('appliedToSearch', !facet.appliedToSearch);
  }
}
