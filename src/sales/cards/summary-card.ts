import type { Params } from '../../data/store';
import { ListDisplay } from '../../components/cards/list-display';
import { renewWhenSeen } from '../../components/renew-when-seen';
import { type Component, define, element } from '../../foundation/component';
import { SummaryList } from './summary-list';

/** A card of figures; what one of them is made up of may stand beside it, and is as new as the card. */
export class SummaryCard extends define(ListDisplay, {
  type: 'sales_summary_card',
  settings: {
    subject: {} as Params,
    /** The page that stands beside the card. */
    shown: null as Component | null,
  },
  eConfig: { list: element(SummaryList) },
}) {
  protected override ready() {
    super.ready();
    renewWhenSeen(this, () => [this.#beside]);
  }

  override load() {
    void this.#beside?.renew();
    return super.load();
  }

  get #beside() {
    const page = this.getShown();
    return this.getList()?.isMine(page) ? page.getStore() : null;
  }
}
