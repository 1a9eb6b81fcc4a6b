import { define, register } from '../../foundation/component';
import { user } from '../../data/session/current';
import type { UldaApps } from '../applications/applications-page';
import { pageNamed } from '../missing-page';
import { UserTab } from './user-tab';

register('tq_page_ulda_apps', () =>
  import('../applications/applications-page').then(({ UldaApps }) => UldaApps),
);

declare module '../../foundation/component/registry' {
  interface Types {
    tq_page_ulda_apps: UldaApps;
  }
}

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
