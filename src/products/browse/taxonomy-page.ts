import { bindings, define, Display, element } from '../../foundation/component';
import { TabPanel } from '../../foundation/controls';
import { screen } from '../../foundation/screen';
import { areEqual } from '../../foundation/values';
import { NotLoaded } from '../../components/displays/not-loaded';
import { Waiting } from '../../components/displays/waiting';
import type { Values } from '../../data/request/operation';
import { getProducts, withContributed } from '../search';
import { CataloguePage } from './catalogue-page';
import { Brands } from './brands';
import { TaxonomyList } from './taxonomy-list';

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
    /** With neither categories nor brands. */
    searchOnly: false,
    /** What it asked for last didn't come. */
    hasFailed: false,
  },
  eConfig: {
    disWaiting: element(Waiting),
    disFailure: element(NotLoaded, { what: 'The products' }),
    tabPanel: element(TabPanel, { bar: 'top' }),
    taxonomyList: element(TaxonomyList, { title: 'Categories' }),
    manufacturerList: element(Brands, { title: 'Brands' }),
  },
  eLayout: [
    'searchBox',
    'disWaiting',
    'disFailure',
    { name: 'tabPanel', children: ['taxonomyList', 'manufacturerList'] },
  ],
}) {
  static css = 'paper';
  static bindings = bindings<TaxonomyPage>({
    title: (me) => me.getSolrResponse()?.taxonomyRoot?.nodeName,
    searchBox: { when: (me) => !me.getSimple() },
    disWaiting: { when: (me) => me.isMissing && !me.getHasFailed() },
    disFailure: {
      when: (me) => me.isMissing && me.getHasFailed(),
      retry: (me) => () => me.load(),
    },
    taxonomyList: {
      when: (me) => !me.getSearchOnly() && !!me.getSolrResponse()?.taxonomyList,
      store: (me) => me.getSolrResponse()?.taxonomyList,
      intro: ({ description }) => (description ? element(Description, { data: description }) : null),
      simple: (me) => me.getSimple(),
    },
    manufacturerList: {
      when: (me) => !me.getSearchOnly() && !!me.getSolrResponse()?.manufacturerList,
      store: (me) => me.getSolrResponse()?.manufacturerList,
    },
  });

  /** What it is there to show hasn't come yet. */
  get isMissing() {
    return !this.getSearchOnly() && !this.getSolrResponse();
  }

  /** Only where there is room for it. */
  get description() {
    return screen.isWide && this.getSolrResponse()?.taxonomyRoot?.nodeDescription;
  }

  /** What it has asked for itself; null where it was opened with a reply. */
  #asked: Values | null = null;
  /** What is on its way; a late answer to anything else comes to nothing. */
  #awaited: Values | null = null;

  protected override ready() {
    super.ready();
    if (!this.getSolrResponse()) this.#asked = {};
    this.#keepUp();
    // Whoever comes back after a failure tries again, and the order may be for another customer by then.
    let isBack = false;
    this.onSeen((isNew) => {
      if (isNew && isBack) this.#keepUp();
      isBack = true;
    });
  }

  /** Staff who sign in also walk through the categories. */
  updateSearchOnly() {
    if (this.isConfigured) this.#keepUp();
  }

  #keepUp() {
    if (!this.#isCurrent && !this.#awaited) void this.load();
  }

  get #isCurrent() {
    const response = this.getSolrResponse();
    if (!response) return !this.isMissing;
    return !this.#asked || areEqual(withContributed(this.#asked), response.searchParams);
  }

  /** Asks again for what it shows, with further parameters. */
  async load(params: Values = {}): Promise<boolean> {
    this.setHasFailed(false);
    const before = this.getSolrResponse();
    const asked = { ...(this.#asked ?? before?.searchParams), ...params };
    if (this.#asked) this.#asked = asked;
    this.#awaited = asked;
    const response = await getProducts(asked, { mask: !!before });
    if (this.#awaited !== asked) return false;
    this.#awaited = null;
    this.setHasFailed(!response);
    if (response) this.setSolrResponse(response);
    return !!response;
  }
}
