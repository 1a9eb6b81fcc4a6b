import { bindings, define, Display, element, html } from '../../foundation/component';
import { TabPanel } from '../../foundation/controls';
import { screen } from '../../foundation/screen';
import type { Values } from '../../data/request/operation';
import { getProducts } from '../search';
import { CataloguePage } from './catalogue-page';
import { ManufacturerList } from './manufacturer-list';
import { TaxonomyList } from './taxonomy-list';

class Waiting extends define(Display, { type: 'products_display_waiting' }) {
  static css = 'waiting load-mask';
  override template() {
    return html`<span class="turning"></span>Loading...`;
  }
}

class Description extends define(Display, { type: 'products_display_taxonomy_description' }) {
  override template(description: string) {
    return description;
  }
}

/** Categories and brands; without a reply it asks for those with which the catalogue begins. */
export class TaxonomyPage extends define(CataloguePage, {
  type: 'products_page_taxonomy',
  settings: {
    /** Without a search box, and so are the pages below. */
    simple: false,
    loading: false,
  },
  eConfig: {
    disWaiting: element(Waiting),
    tabPanel: element(TabPanel, { bar: 'top' }),
    taxonomyList: element(TaxonomyList, { title: 'Categories' }),
    manufacturerList: element(ManufacturerList, { title: 'Brands' }),
  },
  eLayout: ['searchBox', 'disWaiting', { name: 'tabPanel', children: ['taxonomyList', 'manufacturerList'] }],
}) {
  static css = 'paper';
  static bindings = bindings<TaxonomyPage>({
    title: (me) => me.getSolrResponse()?.taxonomyRoot?.nodeName,
    searchBox: { when: (me) => !me.getSimple() },
    disWaiting: { when: (me) => me.getLoading() && !me.getSolrResponse() },
    taxonomyList: {
      when: (me) => !!me.getSolrResponse()?.taxonomyList,
      store: (me) => me.getSolrResponse()?.taxonomyList,
      intro: ({ description }) => (description ? element(Description, { data: description }) : null),
      simple: (me) => me.getSimple(),
    },
    manufacturerList: {
      when: (me) => !!me.getSolrResponse()?.manufacturerList,
      store: (me) => me.getSolrResponse()?.manufacturerList,
    },
  });

  /** A phone has no room for it. */
  get description() {
    return screen.isTablet && this.getSolrResponse()?.taxonomyRoot?.nodeDescription;
  }

  protected override ready() {
    super.ready();
    const loadOnce = () => {
      if (!this.getSolrResponse() && !this.getLoading()) void this.load();
    };
    loadOnce();
    // After a failure whoever comes back tries again.
    this.onSeen(loadOnce);
  }

  /** Asks again for what it shows, with further parameters. */
  async load(params: Values = {}): Promise<boolean> {
    this.setLoading(true);
    const before = this.getSolrResponse();
    const response = await getProducts({ ...before?.searchParams, ...params }, { mask: !!before });
    this.setLoading(false);
    if (response) this.setSolrResponse(response);
    return !!response;
  }
}
