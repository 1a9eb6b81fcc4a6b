import { leavePage, MasterNavContainer } from '../../components/navigation';
import { mayEnd } from '../../components/navigation/unsaved';
import { bindings, type Component, define, element } from '../../foundation/component';
import { OpportunityDetail } from './opportunity-detail';

/** An opportunity beside its forms, orders, activities and files. */
export class OpportunityView extends define(MasterNavContainer, {
  type: 'opportunity_view',
  settings: { projectNo: '' },
  eConfig: { titlebar: null, master: element(OpportunityDetail) },
}) {
  static bindings = bindings<OpportunityView>({ master: { projectNo: (me) => me.getProjectNo() } });

  protected override ready() {
    super.ready();
    this.on('before_go_back_from', () => this.#mayGoBack());
  }

  /** After "Done" in a section people take it for saved, so that going back asks here, too. */
  #mayGoBack(): boolean {
    const master = this.getMaster() as OpportunityDetail;
    // A form beside it is left as everywhere: it would ask again on the way.
    const may = mayEnd([master]);
    if (may === true) return true;
    void may.then((isSure) => {
      if (!isSure) return;
      master.opportunity?.reject();
      void leavePage(this);
    });
    return false;
  }

  /** What belongs to another opportunity stands beside that one. */
  override takes(page: Component) {
    const projectNo = page.getBeside()?.given.projectNo as string | undefined;
    return super.takes(page) && (!projectNo || projectNo === this.getProjectNo());
  }
}
