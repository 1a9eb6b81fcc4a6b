/*
 * Puts the narrowing of a search into a tray, with a checkbox for stock, a list of categories and
 * a further page for the values of a category. What is shown comes from the Narrowing in the
 * settings, and choices go back to its methods, so the panel holds none of them itself. The
 * category list lies in a navigation container, and open adds a list of values to it.
 */
import { bindings, Bound, Container, create, define, element } from '../../foundation/component';
import { Button } from '../../foundation/controls';
import { Checkbox } from '../../components/fields/checkbox';
import { NavContainer } from '../../components/navigation';
import { Tray } from '../../components/panels/tray';
import type { FacetCategory } from '../records/facet';
import { FacetCategoryList } from './facet-category-list';
import { countText, FacetList } from './facet-list';
import type { Narrowing } from './narrowing';
import './facets-panel.css';

/** Narrows a list of products by what they have in common. */
export class FacetsPanel extends define(Tray, {
  type: 'products_panel_facets',
  settings: { scrollable: false, layout: 'fit', narrowing: null as Narrowing | null },
  eConfig: {
    navContainer: element(NavContainer),
    facetCategoryList: element(FacetCategoryList),
    facetHeader: element(Container, { docked: 'top', cls: 'facet-header' }),
    chkInStock: element(Checkbox, { label: 'In Stock Only' }),
    btnReset: element(Button, { text: 'Reset All', kind: 'bare' }),
    btnCancel: { text: 'Back to Results', kind: 'go' },
    btnSave: null,
  },
  eLayout: [
    'header',
    {
      name: 'navContainer',
      children: [
        {
          name: 'facetCategoryList',
          children: [
            { name: 'facetHeader', children: ['chkInStock', 'btnReset'] },
            { name: 'footer', children: ['btnCancel'] },
          ],
        },
      ],
    },
  ],
}) {
  static bindings = bindings<FacetsPanel>({
    // The count is 0 without a narrowing; 1234 products found make the title end in 1,234 Results.
    title: (me) => `Product Facets - ${countText(me.getNarrowing()?.products.totalCount ?? 0, 'Result')}`,
    facetCategoryList: {
      store: (me) => me.getNarrowing()?.response.facets,
      route: (me) => me.getRoute(),
      open: (me) => (category) => me.open(category),
      // Only this category is cleared; what was chosen in others, and the stock filter, still
      // hold.
      reset: (me) => (category) => me.getNarrowing()!.clear(category.name),
    },
    chkInStock: {
      value: new Bound(
        (me) => me.getNarrowing()?.isInStockOnly,
        (isOn, me) => void me.getNarrowing()!.setInStockOnly(isOn),
      ),
    },
    btnReset: {
      // Goes by the facets alone: hasChosen doesn't look at the stock filter, and clearAll doesn't
      // lift it.
      when: (me) => !!me.getNarrowing()?.hasChosen,
      handler: (me) => () => me.getNarrowing()!.clearAll(),
    },
  });

  protected override stepBack() {
    const pages = this.getNavContainer()!;
    // Leads from a list of values back to the categories; the tray's own step back comes only when
    // there is no page left to return to.
    if (pages.canGoBack) void pages.goBack();
    else super.stepBack();
  }

  /** Shows the values of a category on a copy, which only "Apply" takes over. */
  open(category: FacetCategory) {
    const list = create(FacetList, {
      title: category.displayName,
      route: this.getRoute(),
      store: category.getClone('values'),
      // The category is passed by name because choose looks it up among the facets the response
      // has by then, and does nothing if it is no longer there.
      apply: (chosen) => this.getNarrowing()!.choose(category.name, chosen),
    });
    return this.getNavContainer()!.addItem(list, { animation: 'left' });
  }
}
