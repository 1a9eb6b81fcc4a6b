import type { AnyReply } from '../../data/request/operation';
import { bindings, define, element } from '../../foundation/component';
import { DashboardWidget } from './dashboard-widget';
import { InfoDisplay, type Figure } from './figures';
import { type Ask, loadWhenSeen } from './load-when-seen';

/** A card that asks for its figures whenever it comes into view; its link leads to what they count. */
export abstract class FigureCard<Asked extends object> extends define(DashboardWidget, {
  type: 'figure_card',
  settings: { data: null as AnyReply | null },
  eConfig: { figures: element(InfoDisplay) },
  eLayout: ['header', 'figures', 'footer'],
}) {
  static bindings = bindings<FigureCard<any>>({
    figures: { when: (me) => !!me.getData(), rows: (me) => me.figuresOf(me.getData()!) },
  });

  /** What it asks for; null while something is missing. */
  protected abstract get asked(): Asked | null;
  protected abstract get ask(): Ask<Asked>;
  protected abstract figuresOf(reply: AnyReply): readonly (readonly Figure[])[];
  protected abstract open(): unknown;

  /** The card stays as it was where the answer says nothing. */
  protected tells(_reply: AnyReply) {
    return true;
  }

  protected override ready() {
    super.ready();
    const load = loadWhenSeen(this, {
      asked: () => this.asked,
      ask: this.ask,
      take: (reply) => (!reply || this.tells(reply)) && this.setData(reply),
    });
    this.on('refresh_tap', load);
    this.on('footer_link_tap', () => void this.open());
  }
}
