/*
 * Shows the count groups of one location and count type, each with its owner, size and state on
 * the device. Location and type flow from the settings into the store, which chooses its groups
 * anew when either changes. A tap opens a group that is not yet completed, and a swipe offers to
 * remove what was downloaded of it. A new count takes one of two ways: staff go on to a page where
 * they choose a customer, while others confirm and have the server create it at once.
 */
import { bindings, bound, create, define, html, nothing } from '../../foundation/component';
import { icon } from '../../foundation/controls';
import { writeDate } from '../../foundation/date-pattern';
import { formatNumber } from '../../foundation/number';
import { dateFormats } from '../../foundation/settings';
import { dashed, toProperCase } from '../../foundation/text';
import { List } from '../../components/list/list';
import { accountKey } from '../../components/navigation';
import { pages } from '../../components/pages';
import { notice } from '../../data/request/notice';
import { session, user } from '../../data/session/current';
import { isCountedAt, noPlace } from '../access';
import { removeCount } from '../group-content';
import { createNewCount } from '../new-counts';
import { openCountGroup } from '../open-group';
import type { Group } from '../records/group';
import { Groups } from '../records/groups';
import './group-list.css';
import { NewCount } from './new-count';

const removal = {
  title: 'Remove Downloaded Content',
  message:
    'Are you sure you want to remove all downloaded content for this count? This action cannot be undone.',
};
const creation = { title: 'Create Count', message: 'Are you sure you wish to create a new count group?' };

async function remove(group: Group) {
  if (await notice.confirm(removal)) await removeCount(group);
}

/** What the device has of a group: all of it counted, a part, or nothing yet. */
function stateOf({ COUNT_COMPLETED, LOCAL_COUNT_DOWNLOADED, PCT_COMPLETE }: Group) {
  // Being completed goes first: such a group shows the check even when nothing of it is on this
  // device. A percentage therefore appears only for a group that is downloaded and still open.
  if (COUNT_COMPLETED) return html`<span role="img" aria-label="Completed">${icon('check')}</span>`;
  if (!LOCAL_COUNT_DOWNLOADED)
    return html`<span role="img" aria-label="Not on this device">${icon('cloud-download-alt')}</span>`;
  return `${formatNumber(PCT_COMPLETE, { decimals: 0 })}%`;
}

/** The count groups of a location, from which one is opened or a new QUARN count begins. */
export class GroupList extends define(List<Group>, {
  type: 'count_list_groups',
  settings: {
    title: 'Count Groups',
    store: Groups,
    loadOnPainted: true,
    tqLoc: null as string | null,
    countType: '',
  },
  eConfig: { pullRefresh: true },
}) {
  static bindings = bindings<GroupList>({
    // An empty list has two reasons: at a place without counts the text says so, elsewhere there
    // are just no groups.
    emptyText: (me) => (me.#isCounted ? 'No data available' : noPlace.message),
    actions: (me) => [
      {
        text: 'Create New QUARN Count',
        icon: 'plus-circle',
        // An empty type stands for all counts, QUARN among them, so the action is there for "S"
        // and "" but not for "I" or "B".
        when: () => session.isOnline && ['S', ''].includes(me.getCountType()),
        handler: () => me.createCount(),
      },
    ],
    swipeActions: () => [
      {
        text: 'Remove',
        icon: 'trash-alt',
        kind: 'stop',
        when: (group: Group) => group.LOCAL_COUNT_DOWNLOADED && group.isRemovable,
        handler: remove,
      },
    ],
  });

  /** Staff may have gone on to a region, whose list would never show what they begin there. */
  get #isCounted() {
    return isCountedAt(this.getTqLoc() ?? '');
  }

  protected override ready() {
    super.ready();
    // Both values are read together, so a change of either one hands the store the complete pair.
    this.follow(
      () => [this.getTqLoc(), this.getCountType()] as const,
      (chosen) => (this.getStore() as Groups).choose(...chosen),
    );
    // The server lists those of the account for which a customer acts, unasked.
    this.followChange(accountKey, (now) => {
      // Without an account the rows stay as they are.
      if (!now) return;
      const store = this.getStore()!;
      // Emptied first, so that the groups of the account before are not on view, or tapped, while
      // the new ones are on their way.
      store.loadData([]);
      void store.reload();
    });
  }

  protected override row(group: Group) {
    const { NAME, TYPE_DISPLAY, LINES, COUNT_COMPLETED, DATE_COMPLETED, ASSIGNED_TO_ME } = group;
    const owner = this.#ownerOf(group);
    // The mark is for work still to do, so a completed group goes without it.
    const isMine = ASSIGNED_TO_ME && !COUNT_COMPLETED;
    return html`<span class="main"
        ><span class="name"
          >${isMine ? html`<span class="assigned" role="img" aria-label="Assigned to me"></span>` : nothing}${NAME}</span
        >${owner && html`<span class="small">${owner}</span>`}<span class="small"
          >Count Type: ${TYPE_DISPLAY}</span
        ><span class="small">Item Count: ${formatNumber(LINES, { separators: true })}</span>${
          COUNT_COMPLETED && DATE_COMPLETED
            ? html`<span class="small">Completed on ${writeDate(DATE_COMPLETED, dateFormats.date)}</span>`
            : nothing
        }</span
      ><span class="amount">${stateOf(group)}</span>`;
  }

  /** Branches and customers, also the accounts of one, call their shelves alike: staff count for several of them. */
  #ownerOf({ TQ_LOC, CUST_NAME, SHIP_TO_CUST_NO }: Group) {
    // The empty text makes the row leave out the whole line.
    if (!user.isUldaUser) return '';
    // The location is named only where it differs from that of the list, since it would otherwise
    // be the same on row after row.
    return dashed(TQ_LOC === this.getTqLoc() ? '' : TQ_LOC, toProperCase(CUST_NAME), SHIP_TO_CUST_NO);
  }

  protected override onListItemTap(group: Group) {
    // A completed group does nothing on a tap.
    return group.COUNT_COMPLETED ? undefined : openCountGroup(group);
  }

  async createCount() {
    // The connection may have gone since the action was offered, so it is looked at again.
    if (!session.isOnline) return;
    if (!this.#isCounted) return void notice.alert(noPlace);
    this.showAll();
    if (user.isUldaUser) {
      // The location is bound rather than copied: the new page follows this list when its location
      // changes.
      await pages.addItemToTab(
        create(NewCount, { tqLoc: bound(() => this.getTqLoc()), route: this.getRoute() }),
      );
      return;
    }
    if (!(await notice.confirm(creation))) return;
    const groups = await createNewCount();
    // Null after a refusal and an empty array after failed storing both open nothing. Of several
    // new groups, the person picks one from the list.
    if (groups?.length === 1) await openCountGroup(groups[0]!);
  }
}
