import { MasterNavContainer } from '../../components/navigation';
import { bindings, type Component, define, element } from '../../foundation/component';
import { OpportunityDetail } from './opportunity-detail';

/** An opportunity beside its forms, orders, activities and files. */
export class OpportunityView extends define(MasterNavContainer, {
  type: 'opportunity_view',
  settings: { projectNo: '' },
  eConfig: { titlebar: null, master: element(OpportunityDetail) },
}) {
  static bindings = bindings<OpportunityView>({ master: { projectNo: (me) => me.getProjectNo() } });

  /** What belongs to another opportunity stands beside that one. */
  override takes(page: Component) {
    const projectNo = page.getBeside()?.given.projectNo as string | undefined;
    return super.takes(page) && (!projectNo || projectNo === this.getProjectNo());
  }
}
