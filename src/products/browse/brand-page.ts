import { bindings, define, Display, element, html } from '../../foundation/component';
import { photo } from '../../components/photo';
import type { Manufacturer } from '../records/manufacturer';
import { CataloguePage } from './catalogue-page';
import { TaxonomyList } from './taxonomy-list';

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
  settings: { layout: 'flow' as const, scrollable: true },
  eConfig: {
    searchBox: null,
    mfrDisplay: element(BrandDisplay),
    taxonomyList: element(TaxonomyList),
  },
  eLayout: ['mfrDisplay', 'taxonomyList'],
}) {
  static css = 'paper';
  static bindings = bindings<BrandPage>({
    title: (me) => me.getSolrResponse()?.manufacturerDoc?.manufacturerName,
    mfrDisplay: {
      when: (me) => !!me.getSolrResponse()?.manufacturerDoc?.isBrandLandingPage,
      record: (me) => me.getSolrResponse()?.manufacturerDoc,
    },
    taxonomyList: { store: (me) => me.getSolrResponse()?.taxonomyListsByLevelOne },
  });
}
