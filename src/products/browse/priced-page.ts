import { bindings, define, Display, element, html } from '../../foundation/component';
import { Deferred } from '../../foundation/deferred';
import { order } from '../../components/order';
import type { ProductQuery } from '../links';
import { currentPlace } from '../records/current-place';
import { CataloguePage } from './catalogue-page';
import './priced-page.css';

/** Says whose prices stand below. */
export class Buyer extends define(Display, {
  type: 'products_display_buyer',
  settings: { docked: 'top' as const },
}) {
  static css = 'buyer soft small';
  override template(buyer: string) {
    return html`Prices for <strong>${buyer}</strong>`;
  }
}

/** Shows prices and stock, and loads them again for another account or location. */
export abstract class PricedPage extends define(CataloguePage, {
  type: 'products_page_priced',
  eConfig: { disBuyer: element(Buyer) },
}) {
  static bindings = bindings<PricedPage>({
    disBuyer: { when: (me) => !!me.buyer, data: (me) => me.buyer },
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

  /** Staff may be asked for a price by somebody else than the customer of the open order, whose prices they see. */
  get buyer(): string {
    const { tqLoc = '', customerNo = '' } = (this.getSolrResponse()?.searchParams ??
      {}) as Partial<ProductQuery>;
    const { orderedFor } = order;
    const isOther = customerNo && (customerNo !== orderedFor?.customerNo || tqLoc !== orderedFor.tqLoc);
    return isOther ? tqLoc + customerNo : (orderedFor?.profile?.CUSTOMER_NAME ?? '');
  }

  /** Loads what it shows once more; false after a failure. */
  protected abstract renew(): Promise<boolean>;
}
