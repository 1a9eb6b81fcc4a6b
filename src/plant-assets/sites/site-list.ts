/*
 * Lists the sites of a chosen location, with marks for local data, conflicts and changes that wait
 * to be sent. Location, connection and search text are followed together and handed to the store,
 * which works out from them what to list; a change of the connection also loads the first page
 * again. A swipe offers to synchronise a site or to drop its local data, and a tap opens it.
 */
import { SearchBox } from '../../components/fields';
import { List } from '../../components/list/list';
import { notice } from '../../data/request/notice';
import { session } from '../../data/session/current';
import type { RollupNode } from '../../data/session/rollup-node';
import { bindings, Bound, define, element, html, nothing } from '../../foundation/component';
import { icon } from '../../foundation/controls';
import { writeDate } from '../../foundation/date-pattern';
import { dateFormats } from '../../foundation/settings';
import { mayChange } from '../access';
import { goToSite } from '../links';
import { QEL } from '../qel';
import type { Site } from '../records/site';
import './site-list.css';
import { SitesOfPlace } from './sites-of-place';
import { dashed } from '../../foundation/text';

const removal = {
  title: 'Remove Local Data',
  message: 'Are you sure you want to remove the locally saved data? Any unsaved changes will be lost.',
};

async function removeLocalData({ SITE_ID }: Site) {
  // The removal waits for the answer; if the person declines, the local data stays.
  if (await notice.confirm(removal)) await QEL.clearLocalSiteData(SITE_ID);
}

/** How far the device knows a site, and what is still to be done about it. */
function kept({ DOWNLOADED, LAST_SYNC, UNRESOLVED_CONFLICTS, NEEDS_SYNC }: Site) {
  // A site that isn't downloaded shows no marks at all, even if its other fields are set.
  if (!DOWNLOADED) return nothing;
  // Without a LAST_SYNC this is that empty value itself, not a sentence that lacks its date.
  const day = LAST_SYNC && `Last Synced On ${writeDate(LAST_SYNC, dateFormats.date)}`;
  // The two marks don't exclude each other: a site with conflicts may also need a sync.
  return html`<span class="kept"
    ><span class="soft">${day}</span>${
      UNRESOLVED_CONFLICTS
        ? html`<span class="mark bad">${icon('exclamation-triangle')}Conflicts</span>`
        : nothing
    }${NEEDS_SYNC ? html`<span class="mark waits">${icon('sync-alt')}Needs Sync</span>` : nothing}</span
  >`;
}

/** The customers' sites of a location: what the device has of them, and what waits to be sent. */
export class SiteList extends define(List<Site>, {
  type: 'qel_list_sites',
  settings: {
    title: 'Sites',
    store: SitesOfPlace,
    rollup: null as RollupNode | null,
    query: '',
  },
  eConfig: {
    pullRefresh: true,
    searchBox: element(SearchBox, {
      docked: 'top',
      btnSearch: null,
      clearOnSearch: false,
      placeholder: 'Site, Customer, or Location',
    }),
  },
}) {
  static bindings = bindings<SiteList>({
    subTitle: (me) => me.getRollup()?.display,
    swipeActions: () => {
      // Connection and permission are the same for all rows, so they are worked out once; each
      // `when` adds what depends on the site.
      const { isOnline, isNative } = session;
      const maySync = isOnline && mayChange('sites');
      return [
        {
          text: 'Sync',
          icon: 'sync-alt',
          when: ({ NEEDS_SYNC }: Site) => maySync && NEEDS_SYNC,
          handler: ({ SITE_ID }: Site) => QEL.saveAllSiteEntities(SITE_ID),
        },
        {
          text: 'Delete\nLocal',
          icon: 'trash-alt',
          kind: 'stop',
          when: ({ DOWNLOADED }: Site) => isNative && DOWNLOADED,
          handler: removeLocalData,
        },
      ];
    },
    searchBox: {
      // Search is offered offline only. The text stays in `query` when the connection returns, but
      // the store then ignores it until the connection is lost again.
      when: () => !session.isOnline,
      value: new Bound<string, SiteList>(
        (me) => me.getQuery(),
        (query, me) => me.setQuery(query),
      ),
    },
  });

  protected override ready() {
    super.ready();
    const store = this.getStore() as SitesOfPlace;
    // The three values are spread into `choose`, so their order here must match its parameters.
    this.follow(
      () => [this.getRollup(), session.isOnline, this.getQuery()] as const,
      (chosen) => store.choose(...chosen),
    );
    // What the server lists comes and goes with the connection.
    this.follow(
      () => session.isOnline,
      () => void store.load({ page: 1 }),
    );
  }

  protected override classOf() {
    return 'top';
  }

  protected override row(site: Site) {
    const { FULL_DISPLAY, CUSTOMER_SITE_ID, SITE_DESCRIPTION } = site;
    // Location and customer number are joined without a separator: "AB" and "12" read "AB12"
    // before the customer's name.
    const { PRIMARY_TQ_LOC, CUSTOMER_NO, CUSTOMER_NAME } = site;
    return html`<span class="main"
      ><span class="name">${FULL_DISPLAY}</span>${
        CUSTOMER_SITE_ID ? html`<span class="small soft">${CUSTOMER_SITE_ID}</span>` : nothing
      }${SITE_DESCRIPTION ? html`<span class="small">${SITE_DESCRIPTION}</span>` : nothing}<span class="small"
        >${dashed(PRIMARY_TQ_LOC + CUSTOMER_NO, CUSTOMER_NAME)}</span
      >${kept(site)}</span
    >`;
  }

  protected override onListItemTap({ SITE_ID }: Site) {
    return goToSite({ siteId: SITE_ID }, { force: true });
  }
}
