import { MasterNavContainer } from '../components/navigation';
import { bindings, define, element } from '../foundation/component';
import { SalesDashboard } from './dashboard';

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
}
