/*
 * Base for a card that loads a reply once it is seen, keeps it as its data and draws figures from
 * it. A card that extends it says whose plans to ask for, how to load them, how to lay out the
 * figures and where the link leads.
 */
import { DashboardWidget } from '../../components/cards/dashboard-widget';
import { InfoDisplay, type Figure } from '../../components/cards/figures';
import { loadWhenSeen } from '../../components/cards/load-when-seen';
import type { Outcome } from '../../data/request/outcome';
import { bindings, define, element } from '../../foundation/component';

export type Reply = Readonly<Record<string, any>>;

/** Counts plans; its link leads to them. */
export abstract class PlanCard<Asked extends object> extends define(DashboardWidget, {
  type: 'plan_card',
  settings: { data: null as Reply | null },
  eConfig: { figures: element(InfoDisplay) },
  eLayout: ['header', 'figures', 'footer'],
}) {
  /**
   * The figures exist only while there is data, so figuresOf is never handed null here.
   */
  static bindings = bindings<PlanCard<any>>({
    figures: { when: (me) => !!me.getData(), rows: (me) => me.figuresOf(me.getData()!) },
  });

  /** Whose plans it counts; null while nobody knows. */
  protected abstract get asked(): Asked | null;
  protected abstract load(asked: Asked): Promise<Outcome>;
  protected abstract figuresOf(reply: Reply): readonly (readonly Figure[])[];
  protected abstract open(): unknown;

  /** The card stays as it was where the answer says nothing. */
  protected tells(_reply: Reply) {
    return true;
  }

  protected override ready() {
    super.ready();
    loadWhenSeen(this, {
      asked: () => this.asked,
      load: (asked) => this.load(asked),
      // No reply is stored as well, which clears the data and takes the figures away. A reply that
      // tells nothing is skipped, and the earlier figures stay.
      take: (reply) => (!reply || this.tells(reply)) && this.setData(reply),
      delay: 250,
    });
    this.on('footer_link_tap', () => void this.open());
  }
}
