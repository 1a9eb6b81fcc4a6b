import { define } from '../../foundation/component';
import { user } from '../../data/session/current';
import { pageNamed } from '../missing-page';
import { UserTab } from './user-tab';

/** What the tabs before it don't show: for staff all applications, for others information. */
export class MoreTab extends define(UserTab, {
  type: 'more_tab_panel',
  settings: { route: 'more', tab: { text: 'More', icon: 'bars' as const } },
}) {
  protected override firstPage() {
    return user.isUldaUser
      ? pageNamed('tq_page_ulda_apps', { title: 'Applications', route: 'more' })
      : pageNamed('information', { title: 'Information', route: 'more' });
  }
}
