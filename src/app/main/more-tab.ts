/*
 * Chooses the first page of one tab by who is signed in and, for those who aren't staff, by the
 * screen. UserTab calls firstPage each time the tab begins for a person, so the choice is never
 * carried over to the next one.
 */
import { define, register } from '../../foundation/component';
import { screen } from '../../foundation/screen';
import { user } from '../../data/session/current';
import { goToMore } from '../../components/links';
import type { UldaApps } from '../applications/applications-page';
import { pageNamed } from '../page-named';
import { UserTab } from './user-tab';

register('tq_page_ulda_apps', () =>
  import('../applications/applications-page').then(({ UldaApps }) => UldaApps),
);

/**
 * The import of UldaApps is for its type alone: this entry ties the name to the class without
 * loading the page's code.
 */
declare module '../../foundation/component/registry' {
  interface Types {
    tq_page_ulda_apps: UldaApps;
  }
}

/** What the tabs before it don't show: for staff all applications, for others information. */
export class MoreTab extends define(UserTab, {
  type: 'more_tab_panel',
  settings: { route: goToMore.hash(), tab: { text: 'More', icon: 'bars' as const } },
}) {
  protected override firstPage() {
    if (user.isUldaUser)
      return pageNamed('tq_page_ulda_apps', { title: 'Applications', route: goToMore.hash() });
    const type = screen.isPhone ? 'information' : 'informationlistcontainer';
    return pageNamed(type, { route: goToMore.hash() });
  }
}
