import type { Params } from '../../data/store';
import { ListDisplay } from '../../components/cards/list-display';
import { NavContainer } from '../../components/navigation';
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
    renewWhenSeen(this, () => this.#beside);
  }

  override load() {
    for (const each of this.#beside) void each?.renew();
    return super.load();
  }

  /** Also those of a part of the figure, which stand on the first page there. */
  get #beside() {
    const first = this.getShown();
    const pages = first?.parent instanceof NavContainer ? first.parent.pages : [first];
    return pages.map((page) => (this.getList()?.isMine(page) ? page.getStore() : null));
  }
}
