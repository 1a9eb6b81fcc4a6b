import { goBack, MasterNavContainer, NavContainer } from '../../components/navigation';
import { whenBack } from '../../components/when-back';
import { unnoticed } from '../../data/session/silent';
import { bound, type Component, create, define, element } from '../../foundation/component';
import { screen } from '../../foundation/screen';
import { goToLocations } from '../links';
import type { Branch } from './branch';
import { BranchPage } from './branch-page';
import { Headquarters } from './headquarters';
import { BranchList } from './lists';
import { BranchSearch } from './search-form';

/** The search, and on top of it what it has found. */
class Searches extends define(NavContainer, {
  type: 'branch_searches',
  eConfig: { titlebar: null, search: element(BranchSearch) },
}) {}

/** The search for branches beside the one that was chosen; until then tablets show the headquarters. */
export class Locator extends define(MasterNavContainer, {
  type: 'locationscontainer',
  settings: { route: goToLocations.hash() },
  eConfig: { master: element<Component>(Searches), unchosen: element<Component>(Headquarters) },
}) {
  get searches() {
    return this.getMaster() as Searches;
  }

  protected override ready() {
    super.ready();
    // Days later a branch may have other hours, or another number to call.
    whenBack(this, () => {
      for (const each of this.searches.pages) {
        const found = each instanceof BranchList ? each.getStore() : null;
        if (found?.hasLoaded) void found.renew({ told: unnoticed });
      }
    });
  }

  /** Shows a list that a search has found, or that of the same address which is open. */
  async showList<T extends Component>(list: T): Promise<T> {
    const { searches } = this;
    // Without room for both, a branch lies above the lists.
    if (!screen.isWide) await goBack({ container: this, to: searches, destroy: true, animation: false });
    const open = searches.pages.find((each) => each.getRoute() === list.getRoute()) as T | undefined;
    if (!open) {
      await searches.addItem(list, { animation: 'left' });
      return list;
    }
    list.end();
    await goBack({ container: searches, to: open, destroy: true });
    return open;
  }

  async showBranch(branch: Branch, route: string) {
    if (this.activeItem?.getRoute() === route) return;
    const { searches } = this;
    const listed = searches.activeItem?.getRoute();
    // It stays beside the next search, whose address it shows then.
    const address = bound(() => {
      const searched = searches.activeItem?.getRoute();
      return searched === listed ? route : (searched ?? goToLocations.hash());
    });
    await this.addItem(create(BranchPage, { branch, route: address }), {
      animation: screen.isWide ? undefined : 'left',
    });
  }
}
