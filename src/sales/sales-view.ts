import { MasterNavContainer } from '../components/navigation';
import { user } from '../data/session/current';
import { bindings, type Component, define, element } from '../foundation/component';
import { SalesDashboard } from './dashboard';
import { FigurePage } from './figure-page';

/** The cards of the Home tab beside what was tapped in one of them. */
export class SalesView extends define(MasterNavContainer, {
  type: 'sales_view',
  eConfig: { titlebar: null, master: element(SalesDashboard) },
}) {
  static bindings = bindings<SalesView>({
    master: {
      shown: (me) => me.shown,
      openFirst: (me) => me.isFree,
    },
  });

  override get place() {
    return user.currentRollup?.id ?? null;
  }

  /** Announcements belong to no location. */
  protected override stays(page: Component) {
    return !(page instanceof FigurePage) || page.getFollowsCard();
  }
}
