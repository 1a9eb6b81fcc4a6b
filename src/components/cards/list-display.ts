import { define, element } from '../../foundation/component';
import { List } from '../list/list';
import { DashboardWidget, refresh } from './dashboard-widget';

/** A card around one list, which is as high as its rows. */
export class ListDisplay extends define(DashboardWidget, {
  type: 'list_display',
  settings: { btnAction: refresh },
  eConfig: { list: element(List, { scrollable: false }) },
  eLayout: ['header', 'list', 'footer'],
}) {
  protected override ready() {
    super.ready();
    this.on('refresh_tap', () => void this.load());
  }

  load() {
    return this.getList()?.getStore()?.load();
  }
}
