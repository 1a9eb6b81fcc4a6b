import { bindings, type Component, define } from '../../foundation/component';
import './master-stack.css';
import { stateOf, type PageState } from './navigator';
import { NavContainer } from './page-stack';

/** A list beside the pages that it leads to, for wide screens. */
export class MasterNavContainer extends define(NavContainer, {
  type: 'master_nav_container',
  settings: {
    master: null as Component | null,
    /** The action button serves the master instead of the visible page. */
    masterControlsActions: false,
  },
}) {
  static bindings = bindings<MasterNavContainer>({
    showAction: (me) => !me.navActiveItem.hideAction,
  });

  updateMaster(master: Component | null, old: Component | null) {
    old?.end();
    if (!master) return;
    // Below the title bar, which spans both.
    master.setDocked('top');
    master.el.classList.add('master');
    this.insert(master);
  }

  override get navActiveItem(): PageState {
    const master = this.getMaster();
    const source = this.activeItem ?? master;
    const state = source === master && master ? stateOf(master) : super.navActiveItem;
    return master && this.getMasterControlsActions()
      ? { ...state, hideAction: stateOf(master).hideAction }
      : state;
  }

  override handleActionTap() {
    const master = this.getMaster();
    if (master && (this.getMasterControlsActions() || !this.activeItem)) master.fire('btn_action_tap');
    else super.handleActionTap();
  }
}
