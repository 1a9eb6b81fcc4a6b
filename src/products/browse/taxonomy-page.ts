import { bindings, define, Display, element } from '../../foundation/component';
import { TabPanel } from '../../foundation/controls';
import { screen } from '../../foundation/screen';
import { areEqual } from '../../foundation/values';
import { Waiting } from '../../components/displays/waiting';
import type { Values } from '../../data/request/operation';
import { withContributed } from '../contributions';
import { getProducts } from '../search';
import { CataloguePage } from './catalogue-page';
import { Brands } from './brands';
import { TaxonomyList } from './taxonomy-list';

class Description extends define(Display, { type: 'products_display_taxonomy_description' }) {
  override template(description: string) {
    return description;
  }
}

/** Categories and brands. */
export class TaxonomyPage extends define(CataloguePage, {
  type: 'products_page_taxonomy',
  settings: {
    /** Without a search box, and so are the pages below. */
    simple: false,
    /** With neither categories nor brands. */
    searchOnly: false,
    /** What it asks for when it isn't opened with a reply: at first the categories with which the catalogue begins. */
    asked: {} as Values,
  },
  eConfig: {
    disWaiting: element(Waiting, { what: 'The products' }),
    tabPanel: element(TabPanel, { bar: 'top' }),
    taxonomyList: element(TaxonomyList, { title: 'Categories' }),
    manufacturerList: element(Brands, { title: 'Brands' }),
  },
  eLayout: ['searchBox', 'disWaiting', { name: 'tabPanel', children: ['taxonomyList', 'manufacturerList'] }],
}) {
  static css = 'paper';
  static bindings = bindings<TaxonomyPage>({
    title: (me) => me.getSolrResponse()?.taxonomyRoot?.nodeName,
    searchBox: { when: (me) => !me.getSimple() },
    disWaiting: { when: (me) => me.wasSeen && me.isMissing, load: (me) => () => me.load() },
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

  /** With what it asked for the reply that it shows. */
  #asked: Values | null = null;
  #loading: Promise<boolean> | null = null;

  protected override ready() {
    super.ready();
    if (this.isMissing) void this.load();
    // The order may be for another customer when the person comes back.
    const keepUp = () => void (this.#asked && !this.#isWanted(this.#asked) && this.load());
    this.follow(() => this.getAsked(), keepUp);
    this.onSeen(keepUp);
    // The brands may have come before them.
    this.follow(
      () => this.getTaxonomyList(),
      (list) => void (list && this.getTabPanel()!.activate(list)),
    );
  }

  #isWanted(asked: Values) {
    return areEqual(asked, withContributed(this.getAsked()));
  }

  /** Answers whether what it asks for has come. */
  load(): Promise<boolean> {
    return (this.#loading ??= this.#ask().finally(() => (this.#loading = null)));
  }

  async #ask(): Promise<boolean> {
    const asked = withContributed(this.getAsked());
    const response = await getProducts(this.getAsked(), { mask: !!this.#asked });
    if (!this.#isWanted(asked)) return this.#ask();
    if (response) {
      this.#asked = asked;
      this.setSolrResponse(response);
    }
    return !!response;
  }
}
