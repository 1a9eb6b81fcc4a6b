/*
 * Shows a brand's categories, headed by the brand's picture and copy when it has a landing page.
 * The page's reply supplies both the brand and its first-level categories. Bindings hand them to
 * the list, where the intro scrolls along with the rows.
 */
import { bindings, define, Display, element, html } from '../../foundation/component';
import { photo } from '../../components/photo';
import type { Manufacturer } from '../records/manufacturer';
import { CataloguePage } from './catalogue-page';
import { TaxonomyList } from './taxonomy-list';
import './brand-page.css';

export class BrandDisplay extends define(Display, {
  type: 'products_display_brand',
  settings: { record: null as Manufacturer | null },
}) {
  static css = 'section';

  override template() {
    const brand = this.getRecord();
    return html`${photo(brand?.brandLandingImagePath ?? '', 'big')}
      <p>${brand?.brandLandingCopy}</p>`;
  }
}

/** A brand, with the categories in which it has products. */
export class BrandPage extends define(CataloguePage, {
  type: 'products_page_brand',
  eConfig: { searchBox: null, taxonomyList: element(TaxonomyList) },
}) {
  static bindings = bindings<BrandPage>({
    title: ({ brand }) => brand?.manufacturerName,
    taxonomyList: {
      store: (me) => me.getSolrResponse()?.taxonomyListsByLevelOne,
      // A brand without a landing page gives null, so the list begins straight with the
      // categories.
      intro: ({ brand }) => (brand?.isBrandLandingPage ? element(BrandDisplay, { record: brand }) : null),
    },
  });

  get brand() {
    return this.getSolrResponse()?.manufacturerDoc;
  }
}
