import { bindings, Container, define, element } from '../../foundation/component';
import { Deferred } from '../../foundation/deferred';
import { peek } from '../../foundation/reactive';
import { user } from '../../data/session/current';
import type { SolrResponse } from '../records/solr-response';
import { ProductSearchBox } from './search-box';

/** Prices and stock are those of a customer's account, or of the location for which staff act. */
const currentPlace = () =>
  user.isTqComUser ? `${user.branchNo} ${user.customerNo}` : user.currentRollup?.id;

/** What all pages of the catalogue share: they show one reply, and search within it. */
export class CataloguePage extends define(Container, {
  type: 'products_page',
  settings: { layout: 'fit' as const, solrResponse: null as SolrResponse | null },
  eConfig: { searchBox: element(ProductSearchBox) },
  eLayout: ['searchBox'],
}) {
  static bindings = bindings<CataloguePage>({
    searchBox: {
      params: (me) => me.getSolrResponse()?.searchParams,
      // What is typed while the first categories come stays.
      value: (me) => me.getSolrResponse()?.searchTerm || peek(() => me.getSearchBox()?.getValue()),
    },
  });

  #place = currentPlace();

  protected override ready() {
    super.ready();
    const keepUp = () => void this.#keepUp();
    // Whoever has changed it may be about to leave the page.
    const soon = this.keep(new Deferred());
    this.follow(currentPlace, () => soon.run(keepUp, 0));
    this.onSeen(keepUp);
  }

  async #keepUp() {
    const [before, place] = [this.#place, currentPlace()];
    if (place === before || !this.isShown) return;
    this.#place = place;
    // After a failure, whoever comes back tries again.
    if (!(await this.renew())) this.#place = before;
  }

  /** Loads the prices and the stock that it shows for another place; false after a failure. */
  protected async renew(): Promise<boolean> {
    return true;
  }
}
