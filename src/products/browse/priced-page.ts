import { define } from '../../foundation/component';
import { Deferred } from '../../foundation/deferred';
import { currentPlace } from '../records/current-place';
import { CataloguePage } from './catalogue-page';

/** Shows prices and stock, and loads them again for another account or location. */
export abstract class PricedPage extends define(CataloguePage, { type: 'products_page_priced' }) {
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

  /** Loads what it shows once more; false after a failure. */
  protected abstract renew(): Promise<boolean>;
}
