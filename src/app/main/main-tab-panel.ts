import { bindings, type Component, define } from '../../foundation/component';
import { TabPanel } from '../../foundation/controls';
import { router } from '../../foundation/router';
import { screen } from '../../foundation/screen';

/** The application's tabs: beside the pages where there is room, otherwise below them. */
export class MainTabPanel extends define(TabPanel, { type: 'main_tab_panel' }) {
  static bindings = bindings<MainTabPanel>({ bar: () => (screen.isWide ? 'left' : 'bottom') });

  override tap(page: Component) {
    if (page !== this.activeItem) router.leavePlace();
    super.tap(page);
  }
}
