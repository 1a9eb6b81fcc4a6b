import type { Action } from '../../components/actions';
import { addDays } from '../../components/dates/calendar';
import { List } from '../../components/list/list';
import { keepMarks, type Marks } from '../../components/list/marks';
import { user } from '../../data/session/current';
import { placeOfPage } from '../../data/session/place-of-page';
import type { Filter } from '../../data/store';
import { bindings, define, element, html, nothing } from '../../foundation/component';
import { Button, Footer } from '../../foundation/controls';
import { writeDate } from '../../foundation/date-pattern';
import { formatDollars } from '../../foundation/number';
import { isEmpty, pruneEmpty } from '../../foundation/values';
import { goToAlert, goToAlerts } from '../links';
import { alertService } from '../operations';
import { type Alert, STATUS } from '../records/alert';
import { Alerts } from '../records/alerts';
import { anyKind } from '../records/types';
import './alert-list.css';

const unread = 'unread';

/** A day so many days from whichever it is when the list is loaded: a page may stay open for days. */
const dayIn = (property: string, days: number): Filter => ({
  property,
  get value() {
    return writeDate(addDays(new Date(), days), 'Y-m-d');
  },
});

/** What a tab leaves out. */
function limitsOf(tab: typeof unread | number | 'all'): readonly Filter[] {
  if (tab === unread) return [{ property: 'STATUS', value: STATUS.unread }];
  if (tab === 'all') return [];
  return [dayIn('START_DATE', -tab), dayIn('END_DATE', 1)];
}

/** The fields of the filter that say the same as a tab, without a choice. */
const besideTab = (tab: unknown) => {
  if (tab === 'all') return {};
  return tab === unread ? { STATUS: '' } : { CREATION_TMSTMP: null };
};

/** What the rules have found at a location, or about one partner there. */
export class AlertList extends define(List<Alert>, {
  type: 'alerts_list_alerts',
  settings: {
    title: 'My Alerts',
    store: Alerts,
    loadOnPainted: true,
    tqLoc: '',
    partnerId: null as string | null,
    /** Several can be chosen and marked together. */
    editMode: false,
  },
  eConfig: {
    pullRefresh: true,
    options: {
      filter: limitsOf,
      value: unread,
      options: [
        { text: 'Unread', value: unread },
        { text: 'Last 7', value: 7 },
        { text: 'Last 30', value: 30 },
        { text: 'All', value: 'all' },
      ],
    },
    columnHeader: {
      headers: [
        { text: 'NAME', sort: 'NAME', flex: '5' },
        { text: 'AMOUNT', sort: 'AMOUNT', flex: '2', isEnd: true },
      ],
    },
    footer: element(Footer),
    btnSelect: element(Button),
    btnRead: element(Button, { text: 'Mark as Read', kind: 'go' }),
    btnCancel: element(Button, { text: 'Cancel' }),
  },
  eLayout: ['...', { name: 'footer', children: ['btnSelect', 'btnRead', 'btnCancel'] }],
}) {
  static bindings = bindings<AlertList>({
    route: (me) => goToAlerts.hash(pruneEmpty({ tqLoc: me.getTqLoc(), partnerId: me.getPartnerId() ?? '' })),
    actions: (me) =>
      me.getEditMode()
        ? []
        : [{ text: 'Edit', icon: 'pencil-alt' as const, handler: () => me.setEditMode(true) }],
    swipeActions: (me) => (me.getEditMode() ? null : me.#swipeActions),
    options: { hidden: (me) => me.getEditMode() },
    footer: { hidden: (me) => !me.getEditMode() },
    btnSelect: {
      text: (me) => (me.#areAllSelected ? 'Clear All' : 'Select All'),
      // Until the rows of another tab or filter have come, those of the one before stand there.
      disabled: (me) => !!me.getStore()?.isAwaited,
      handler: (me) => () => (me.#areAllSelected ? me.#marks.clear() : me.#selectAll()),
    },
    btnCancel: { handler: (me) => () => me.setEditMode(false) },
    btnRead: { handler: (me) => () => me.#mark(me.#marks.all, STATUS.read) },
  });

  readonly #swipeActions: readonly Action<Alert>[] = [
    {
      text: 'Mark as\nRead',
      icon: 'check',
      kind: 'steel',
      when: ({ IS_READ }) => !IS_READ,
      handler: (alert) => this.#mark([alert], STATUS.read),
    },
    {
      text: 'Mark as\nUnread',
      icon: 'envelope',
      kind: 'steel',
      when: ({ IS_READ }) => IS_READ,
      handler: (alert) => this.#mark([alert], STATUS.unread),
    },
  ];

  /** An order for the customer of an alert leaves the others there. */
  readonly #here = placeOfPage(user);
  #marks!: Marks<Alert>;

  protected override ready() {
    super.ready();
    this.#marks = keepMarks(this.getStore()!);
    // Nobody marks what the list no longer asks for.
    for (const event of ['data_modified', 'data_reject'] as const)
      this.keep(this.getStore()!.filterModel!.on(event, () => this.#marks.clear()));
    this.follow(
      () => ({ TQ_LOC: this.getTqLoc(), PARTNER: this.getPartnerId() }),
      (place) => this.getStore()!.narrowTo(place),
    );
    // The latest choice counts, wherever it was made, also where the tab has stayed the same.
    const options = this.getOptions()!;
    const choose = (...tabs: readonly unknown[]) =>
      this.getStore()!.filterModel!.setAny(Object.assign({}, ...tabs.map(besideTab)));
    this.followChange(() => options.getValue(), choose);
    this.listen(options.el, 'click', () => choose(options.getValue()));
    this.followChange(
      () => !!this.#here()?.isTeam,
      () => this.getStore()!.narrowTo(anyKind),
    );
    this.followChange(
      () => this.#here()?.id,
      // A customer is still where they are.
      (place) => void (place && !this.getPartnerId() && this.setTqLoc(place)),
    );
  }

  /** The status that the listed alerts have, if only one is asked for. */
  get #status() {
    const filter = this.getStore()!.filters.find(
      ({ property, value }) => property === 'STATUS' && !isEmpty(value),
    );
    return filter?.value as string | undefined;
  }

  /** Alerts that the list doesn't ask for any more leave it. */
  #setStatus(alerts: readonly Alert[], status: string) {
    const store = this.getStore()!;
    store.change(() => {
      for (const alert of alerts) alert.set({ IS_READ: status === STATUS.read }, { commit: true });
      const wanted = this.#status;
      if (wanted) store.remove(store.allRows.filter(({ STATUS }) => STATUS !== wanted));
    });
  }

  async #mark(alerts: readonly Alert[], NEW_STATUS: string) {
    if (!alerts.length) return;
    const { success } = await alertService.updateStatus({ IDS: alerts.map(({ ID }) => ID), NEW_STATUS });
    if (!success || this.isEnded) return;
    this.#setStatus(alerts, NEW_STATUS);
    this.setEditMode(false);
  }

  // --- several at once

  get #areAllSelected() {
    return this.getStore()!.rows.every(({ SELECTED }) => SELECTED);
  }

  #selectAll() {
    for (const alert of this.getStore()!.rows) alert.SELECTED = true;
  }

  updateEditMode() {
    if (this.isConfigured) this.#marks.clear();
  }

  protected override prepareRow(el: HTMLElement, alert: Alert, index: number) {
    super.prepareRow(el, alert, index);
    const isEdited = this.getEditMode();
    el.role = isEdited ? 'checkbox' : 'link';
    el.ariaChecked = isEdited ? String(alert.SELECTED) : null;
  }

  protected override classOf({ IS_READ }: Alert) {
    return IS_READ ? 'alert' : 'alert unread';
  }

  protected override row({ NAME, AMOUNT, SELECTED, IS_READ, partner }: Alert) {
    return html`${
        this.getEditMode()
          ? html`<span class="choice"><input type="checkbox" inert .checked=${SELECTED} /></span>`
          : nothing
      }<span class="main"
        ><span class="subject">${IS_READ ? nothing : html`<span class="spoken">Unread: </span>`}${NAME}</span
        ><span class="amount">${AMOUNT ? formatDollars(AMOUNT) : nothing}</span
        ><span class="soft small">${partner}</span></span
      >`;
  }

  protected override onListItemTap(alert: Alert) {
    if (!this.getEditMode()) return goToAlert({ id: alert.ID }, { force: true });
    alert.SELECTED = !alert.SELECTED;
  }
}
