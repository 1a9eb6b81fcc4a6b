import type { Params } from '../../data/store';
import { ListDisplay } from '../../components/cards/list-display';
import { type Component, define } from '../../foundation/component';
import { FigurePage } from '../figure-page';

/** A card of figures, each of which leads to a page about it. */
export class SummaryCard extends define(ListDisplay, {
  type: 'sales_summary_card',
  settings: {
    subject: {} as Params,
    /** The page that stands beside the card. */
    shown: null as Component | null,
  },
}) {
  /** Whoever asks for newer figures reads them also beside the card, where they are broken down. */
  override load() {
    const page = this.getShown();
    if (page instanceof FigurePage) void page.getStore()?.renew();
    return super.load();
  }
}
