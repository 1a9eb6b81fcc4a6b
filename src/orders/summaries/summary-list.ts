import { above, bindings, Bound, define, html } from '../../foundation/component';
import { writeDate } from '../../foundation/date-pattern';
import { formatCount, formatDollars, formatPercent } from '../../foundation/number';
import { screen } from '../../foundation/screen';
import { dateFormats } from '../../foundation/settings';
import { pruneEmpty } from '../../foundation/values';
import { List } from '../../components/list/list';
import { user } from '../../data/session/current';
import { kindOf, statusIn } from '../kinds';
import { goToOrders, goToTransactions, type TransactionsQuery } from '../links';
import { Summaries } from '../records/stores';
import type { Summary } from '../records/summary';
import './summary-list.css';

/** What the figures of a row can be: their fields end with the name in capitals. */
const modes = {
  qty: { text: 'Qty', field: 'QTY', write: formatCount },
  dollars: {
    text: 'Dollars',
    field: 'DOLLARS',
    write: formatDollars,
  },
  pct: {
    text: '% Change',
    field: 'PCT_CHG',
    write: (value: number) => formatPercent(value),
  },
} as const;
export type DisplayMode = keyof typeof modes;

/** With the room that counts and other figures need in lists with today's, and in those without. */
const periods = [
  { text: 'Today', name: 'TODAY', counts: [44, 0], others: [52, 0] },
  { text: 'MTD', name: 'MTD', counts: [46, 62], others: [62, 92] },
  { text: 'YTD', name: 'YTD', counts: [54, 70], others: [82, 104] },
] as const;

/**
 * How many transactions there are at a location: of each kind, or of one kind at each place below. A tap leads down
 * the organisation to the transactions themselves.
 */
export class SummaryList extends define(List<Summary>, {
  type: 'om_list_transactions_summaries',
  settings: {
    store: Summaries,
    loadOnPainted: true,
    /** Where, and for the places below it of which kind. */
    asked: {} as TransactionsQuery,
    displayMode: 'qty' as DisplayMode,
    /** What stands beside the list. */
    shown: null as (List<any> & { getAsked(): TransactionsQuery }) | null,
  },
  eConfig: { pullRefresh: true, options: {}, columnHeader: {} },
}) {
  static bindings = bindings<SummaryList>({
    route: (me) => (me.kind ? goToOrders.hash(me.getAsked()) : undefined),
    title: (me) => (me.kind ? `${me.kind.plural} Summary` : 'Transaction Summary'),
    subTitle: (me) => me.place?.display ?? '',
    params: (me) => ({
      tqLoc: me.place?.id,
      userRole: me.place?.userRole,
      type: me.kind?.plural,
    }),
    trackViewConfig: (me) => ({ category: 'Transactions/Summary', linker: [me.place?.id] }),
    displayMode: new Bound<DisplayMode | undefined, SummaryList>(
      (me) => me.view?.getDisplayMode(),
      (mode, me) => mode && me.view?.setDisplayMode(mode),
    ) as Bound<DisplayMode, SummaryList>,
    options: {
      // Beside another one the list follows that one's choice.
      when: (me) => !screen.isWide || me.view?.getMaster() === me,
      options: (me) =>
        Object.entries(modes)
          .filter(([value]) => value !== 'pct' || me.isLowest)
          .map(([value, { text }]) => ({ value, text })),
      value: new Bound<unknown, SummaryList>(
        (me) => me.getDisplayMode(),
        (mode, me) => me.setDisplayMode(mode as DisplayMode),
      ),
      display: (me) => me.#asOf,
    },
    columnHeader: {
      headers: (me) => [
        me.kind ? { text: 'Location', sort: 'TQ_LOC' } : { text: 'Type', sort: 'TYPE' },
        ...me.#periods.map(({ text, name, flex }) => ({ text, sort: `${name}_QTY`, isEnd: true, flex })),
      ],
    },
    marked: (me) => {
      const shown = me.getShown();
      if (!shown) return null;
      const { orderTypeCd, orderStatus } = shown.getAsked();
      const chosen = kindOf(orderTypeCd, statusIn(orderStatus));
      return ({ TYPE }) => TYPE === chosen?.plural;
    },
  });

  protected override ready() {
    super.ready();
    this.follow(
      () => [this.getDisplayMode(), this.isLowest],
      () => this.redraw(),
    );
    this.follow(
      () => this.isLowest,
      () => this.setDisplayMode(this.getDisplayMode()),
    );
  }

  get view() {
    return above(this, 'om_page_transactions_summaries');
  }

  get place() {
    return user.fetchRollupNode(this.getAsked().tqLoc);
  }

  /** Null for the list of all kinds. */
  get kind() {
    return kindOf(this.getAsked().orderTypeCd, this.getAsked().orderStatus) ?? null;
  }

  get #isOwn() {
    return !!(this.place?.isBranch || this.place?.isTeam);
  }

  /** Its figures are those of single branches or teams: only there today's and the changes are known. */
  get isLowest(): boolean {
    return this.#isOwn || (!!this.place?.isDiv && !!this.kind);
  }

  /** Changes are refused where they aren't known. */
  applyDisplayMode(mode: DisplayMode, old: DisplayMode = 'qty'): DisplayMode {
    if (mode === 'pct' && !this.isLowest) return old === 'pct' ? 'qty' : old;
    return mode in modes ? mode : 'qty';
  }

  get #periods() {
    const widths = this.getDisplayMode() === 'qty' ? 'counts' : 'others';
    const without = this.isLowest ? 0 : 1;
    return periods.slice(without).map((each) => ({ ...each, flex: `0 0 ${each[widths][without]}px` }));
  }

  get #asOf() {
    const date = this.getStore()?.rows[0]?.AS_OF_DATE;
    return date && !this.isLowest && !screen.isWide ? html`As of ${writeDate(date, dateFormats.date)}` : null;
  }

  protected override classOf() {
    return 'level';
  }

  protected override row(row: Summary) {
    const { field, write } = modes[this.getDisplayMode()];
    return html`<span class="name">${this.kind ? row.TQ_LOC : row.TYPE}</span>${this.#periods.map(
        ({ name, flex }) =>
          html`<span class="end small" style="flex: ${flex}">${write(row[`${name}_${field}`])}</span>`,
      )}`;
  }

  protected override onListItemTap(row: Summary): unknown {
    const { TQ_LOC, ORDER_TYPE_CD, ORDER_STATUS, EXCLUDE } = row;
    const shown = this.getShown();
    // Whoever taps what stands beside the list already wants to see all of it, and what has come since.
    if (shown?.isShown && this.getMarked()?.(row)) {
      const store = shown.getStore();
      store?.filterModel?.reject();
      return store?.reload();
    }
    const isLeaf = this.#isOwn || !!this.getStore()?.reply?.isBranch;
    const tqLoc = TQ_LOC || this.place?.id;
    const isTeam = !!user.fetchRollupNode(tqLoc)?.isTeam;
    const orderStatus = EXCLUDE && ORDER_STATUS ? `!${ORDER_STATUS}` : ORDER_STATUS;
    const kind = { orderTypeCd: ORDER_TYPE_CD, orderStatus };
    if (!isLeaf) return goToOrders(pruneEmpty({ tqLoc, ...kind }));
    return goToTransactions(pruneEmpty(isTeam ? { ...kind, teamId: tqLoc } : { tqLoc, ...kind }));
  }
}
