/*
 * Lists the categories of facets by name, with the number of values chosen in each when it is
 * above zero. The list changes nothing itself: a tap goes to the open setting and the Reset action
 * to the reset setting, both supplied by its owner.
 */
import { bindings, define, html, nothing } from '../../foundation/component';
import { List } from '../../components/list/list';
import type { FacetCategory } from '../records/facet';

/** By what the products can be narrowed down. */
export class FacetCategoryList extends define(List<FacetCategory>, {
  type: 'products_list_facet_categories',
  settings: {
    hideTitleBar: true,
    open: null as ((category: FacetCategory) => unknown) | null,
    reset: null as ((category: FacetCategory) => unknown) | null,
  },
}) {
  static bindings = bindings<FacetCategoryList>({
    swipeActions: (me) => [
      {
        text: 'Reset',
        kind: 'stop',
        when: (category: FacetCategory) => category.selectedCount > 0,
        // The setting is read when the action runs, and nothing happens while it is null.
        handler: (category: FacetCategory) => me.getReset()?.(category),
      },
    ],
  });

  protected override classOf() {
    return 'onward';
  }

  protected override row({ displayName, selectedCount }: FacetCategory) {
    return html`<span class="name">${displayName}</span>
      ${selectedCount > 0 ? html`<span class="soft small">(${selectedCount} Selected)</span>` : nothing}`;
  }

  protected override onListItemTap(category: FacetCategory) {
    return this.getOpen()?.(category);
  }
}
