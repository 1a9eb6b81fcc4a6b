/*
 * Loads the current announcements into a store, lists each as a single row and opens a tapped one
 * on a page of its own. The card around the list hands its shown page down through a binding, and
 * the list compares the announcement on that page with its rows to mark the open one.
 */
import { each, record, text } from '../../data/record';
import { serverSource } from '../../data/request/server-source';
import { store } from '../../data/store';
import { ListDisplay } from '../../components/cards/list-display';
import { List } from '../../components/list/list';
import { pages } from '../../components/pages';
import { bindings, type Component, create, define, element, html } from '../../foundation/component';
import { currentAnnouncements } from '../operations';
import { AnnouncementDetail } from './announcement-detail';

export class Announcement extends record('announcement', {
  ...each(text(), ['BODY', 'FEATURE_TYPE', 'IMAGE', 'POST_DATE', 'SYNOPSIS', 'TITLE']),
}) {}

const CurrentAnnouncements = store({
  model: Announcement,
  source: serverSource(currentAnnouncements),
  loadDefer: 0,
});

/** A row is one button: what the markup of a title says, without its links and looks. */
const textOf = (markup: string) => new DOMParser().parseFromString(markup, 'text/html').body.textContent;

export class AnnouncementsList extends define(List<Announcement>, {
  type: 'announcements_list',
  settings: {
    store: CurrentAnnouncements,
    scrollable: false,
    emptyText: 'No Announcements',
    shown: null as Component | null,
  },
}) {
  static bindings = bindings<AnnouncementsList>({
    // The open page is read once for all rows, then each row is tested by its TITLE. Two
    // announcements with the same title are therefore both marked, and none is while another kind
    // of page, or no page, is shown.
    marked: (me) => {
      const shown = me.getShown();
      return ({ TITLE }) => shown instanceof AnnouncementDetail && shown.getAnnouncement()?.TITLE === TITLE;
    },
  });

  protected override row({ FEATURE_TYPE, TITLE }: Announcement) {
    return html`<span class="main"
      ><span class="small soft">${FEATURE_TYPE}</span><span class="name">${textOf(TITLE)}</span></span
    >`;
  }

  /**
   * The page receives the tapped record itself, so its TITLE is there for the marking above to
   * compare.
   */
  protected override onListItemTap(announcement: Announcement) {
    return pages.addItemToTab(create(AnnouncementDetail, { announcement }));
  }
}

/** What the company tells its staff. */
export class Announcements extends define(ListDisplay, {
  type: 'announcements',
  settings: { widgetTitle: 'Announcements', shown: null as Component | null },
  eConfig: { list: element(AnnouncementsList) },
}) {
  static bindings = bindings<Announcements>({ list: { shown: (me) => me.getShown() } });
}
