import { bindings, type Component, define } from '../../foundation/component';
import { TabPanel } from '../../foundation/controls';
import { router } from '../../foundation/router';
import { screen } from '../../foundation/screen';

/** The application's tabs: below the pages on a phone, beside them on a tablet. */
export class MainTabPanel extends define(TabPanel, { type: 'main_tab_panel' }) {
  static bindings = bindings<MainTabPanel>({ bar: () => (screen.isPhone ? 'bottom' : 'left') });

  override tap(page: Component) {
    if (page !== this.activeItem) router.leavePlace();
    super.tap(page);
  }
}
