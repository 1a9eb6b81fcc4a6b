/*
 * Lists savings: `ItemList` those of an account or order, `PendingList` those that wait for an
 * approver. The subject and the view type become request parameters through `asked`, while the
 * status is a filter in the store. The bindings read `asked`, `offered` and `account` as getters,
 * so a subclass changes the request or the actions by overriding these. A row is either a saving
 * with amount and status or a line of sums, depending on what the server sent.
 */
import { user } from '../../data/session/current';
import type { Params } from '../../data/store';
import type { Action, Heading } from '../../components/actions';
import { List } from '../../components/list/list';
import { loadRest } from '../../components/list/load-rest';
import { bindings, type Component, define, element, html, named } from '../../foundation/component';
import { writeDate } from '../../foundation/date-pattern';
import { formatCount, formatDollars, sumOf } from '../../foundation/number';
import { dateFormats } from '../../foundation/settings';
import { pruneEmpty } from '../../foundation/values';
import { Totals, unnamed, valueTable, type Value } from '../figures';
import { goToCreate, goToItem } from '../links';
import type { Item } from '../records/item';
import { Items } from '../records/items';
import { locationFor } from './account-lists';
import { dashed } from '../../foundation/text';

/** Whose savings a list shows. */
export interface Subject {
  readonly tqLoc?: string;
  readonly customerNo?: string;
  readonly natlAcctNo?: string;
  readonly orderCtlNo?: string;
  readonly orderLineNo?: string;
}

/**
 * The subject takes one of two forms. With a customer number, location and order go along and
 * `natlAcctNo` is left out; without one, only the corporate account is passed on, even if there is
 * a location. Empty parts are pruned, so they don't get into the address.
 */
export const createFor = ({ tqLoc, customerNo, natlAcctNo, orderCtlNo, orderLineNo }: Subject) =>
  goToCreate(
    pruneEmpty(
      customerNo ? { customerNo, tqLoc, orderCtlNo, orderLineNo } : { corp: natlAcctNo },
    ) as Parameters<typeof goToCreate>[0],
  );

/** Savings of an account, an order or one of its lines. */
export class ItemList extends define(List<Item>, {
  type: 'cost_savings_list_items',
  settings: {
    title: 'Cost Savings Summary',
    store: Items,
    loadOnPainted: true,
    subject: {} as Subject,
    /** The savings of a corporate account don't tell it. */
    corpName: '',
    /** "P", "D" or "A"; all without. */
    status: '',
    /** How the rows are put together: "category", "businessUnit" or "approver". */
    viewType: '',
    beside: named<Component>('cost_savings_view'),
  },
}) {
  static bindings = bindings<ItemList>({
    params: (me) => me.asked,
    actions: (me) => me.offered,
    subTitle: (me) => me.account,
    trackViewConfig: (me) => {
      const { tqLoc, customerNo, natlAcctNo } = me.getSubject();
      return { category: 'Cost Savings/Summary', linker: [tqLoc, customerNo, natlAcctNo] };
    },
  });

  /** Whose savings they are; an address tells only the number. */
  get account(): string {
    const { natlAcctNo, customerNo, tqLoc } = this.getSubject();
    // The name is known only from a row, so until one has come, or if there are none, location and
    // number stand in.
    const [first] = (this.getStore()?.rows ?? []) as readonly Item[];
    // A corporate account is told by the name it was opened with, or else by its number.
    if (!customerNo) return this.getCorpName() || natlAcctNo || '';
    return first?.CUSTOMER_NAME || dashed(tqLoc, customerNo);
  }

  /**
   * Empty fields are not sent at all: a subject of TX13 and 100 with no view type gives `TQ_LOC`
   * and `CUSTOMER_NO` alone. Here `EMULATION_LOC` goes only with "EXEC", unlike in the lists of
   * accounts.
   */
  protected get asked(): Params {
    const { tqLoc = '', customerNo, natlAcctNo, orderCtlNo, orderLineNo } = this.getSubject();
    return pruneEmpty({
      TQ_LOC: locationFor(tqLoc),
      EMULATION_LOC: tqLoc === 'EXEC' ? 'AL00' : '',
      CUSTOMER_NO: customerNo,
      NATL_ACCT_NO: natlAcctNo,
      ORDER_CTL_NO: orderCtlNo,
      ORDER_LINE_NO: orderLineNo,
      VIEW_TYPE: this.getViewType(),
    });
  }

  protected get offered(): readonly (Action<any> | Heading)[] {
    const view = (text: string, status: string, viewType = '') => ({
      text,
      // Both are set by every view, even when empty, so that nothing of the former view stays.
      // Going from "View Pending" to "View by Business Unit" has to drop the "P".
      handler: () => {
        this.setViewType(viewType);
        this.updateStatus(status);
      },
    });
    return [
      { text: 'Create Cost Savings', handler: () => this.#createHere() },
      { heading: 'View Options' },
      view('View All', ''),
      view('View Pending', 'P'),
      view('View Rejected', 'D'),
      view('View Approved', 'A'),
      // Its sums are those of every status.
      view('View by Business Unit', '', 'businessUnit'),
    ];
  }

  /** A new one waits for its approval: it would be missing among those that were approved. */
  #createHere() {
    this.showAll();
    this.updateStatus('');
    return createFor(this.getSubject());
  }

  /**
   * Only the status changes; other filters stay. An empty status takes the field out of the
   * request, which then covers every status.
   */
  updateStatus(status: string) {
    this.getStore()?.narrowTo({ CUST_APPROVED: status });
  }

  protected override ready() {
    super.ready();
    // Without a status at the start the store's filter is left alone, not cleared.
    if (this.getStatus()) this.updateStatus(this.getStatus());
    // The number of a saving is nothing's, or another one's, where they are somebody else's.
    this.followChange(
      () => {
        // Joined to a text, so that a new object with the same values, as "TX13,100,", counts as
        // no change. The order is left out on purpose of this key: another order of the same
        // account keeps the filter.
        const { tqLoc, customerNo, natlAcctNo } = this.getSubject();
        return [tqLoc, customerNo, natlAcctNo].join();
      },
      () => this.getStore()!.narrowTo({ VAS_CTL_NO: '' }),
    );
  }

  protected override row(item: Item) {
    const { IS_BUSINESS_UNIT, BU_DESC, BU_CTL_NO, DESCRIPTION, VAS_CTL_NO, CUST_APPROVED } = item;
    const sums = ['APPROVED', 'PENDING', 'REJECTED'].map((name): Value => [
      name,
      formatDollars(item.get(name)),
    ]);
    // One sum is enough to show all three. Zero counts as a sum, since only null and undefined
    // fail this test.
    const hasSums = sums.some(([name]) => item.get(name) != null);
    const detail = IS_BUSINESS_UNIT ? BU_CTL_NO : dashed(VAS_CTL_NO, item.PROBLEM_SOLUTION_DISPLAY);
    // Any other status, such as "P", has no tone.
    const tone = { A: 'good', D: 'bad' }[CUST_APPROVED] ?? '';
    return html`<span class="main"
        ><span class="name">${(IS_BUSINESS_UNIT ? BU_DESC : DESCRIPTION) || unnamed}</span
        ><span class="small">${detail}</span>${hasSums ? valueTable(sums) : ''}</span
      >${
        hasSums
          ? ''
          : html`<span class="end small"
              ><span class="soft">AMOUNT:</span>
              <span class="name">${formatDollars(item.VAS_EXT_PRICE ?? 0)}</span><br /><span class="soft"
                >STATUS:</span
              >
              <span class="name ${tone}">${item.APPROVAL_STATUS}</span></span
            >`
      }`;
  }

  protected override onListItemTap({ VAS_CTL_NO, TQ_LOC }: Item) {
    // A row without a control number, such as a mere sum, has no page to open.
    if (!VAS_CTL_NO) return undefined;
    return goToItem({ vasCtlNo: VAS_CTL_NO.toLowerCase(), tqLoc: TQ_LOC.toLowerCase() });
  }
}

/** What waits for the approval of whoever is signed in. */
export class PendingList extends define(ItemList, {
  type: 'cost_savings_list_pending',
  settings: { title: 'Pending Cost Savings' },
  eConfig: { totals: element(Totals) },
  eLayout: ['options', 'columnHeader', 'pullRefresh', 'running', 'totals', 'rows', 'state'],
}) {
  static bindings = bindings<PendingList>({
    totals: {
      data: (me) => {
        const rows = (me.getStore()?.rows ?? []) as readonly Item[];
        // Sums the rows that are loaded: 279.65, 138.42 and 581.93 give a quantity of 3 and
        // $1,000.
        const pending = sumOf(rows.map(({ VAS_EXT_PRICE }) => VAS_EXT_PRICE));
        return [
          ['QUANTITY', formatCount(rows.length)],
          ['PENDING', formatDollars(pending)],
        ];
      },
      isPart: (me) => !!me.getStore()?.hasMore,
      hidden: (me) => me.isMissing,
    },
    trackViewConfig: (me) => ({
      category: 'Cost Savings/Pending Items',
      linker: [me.getSubject().tqLoc, user.userId],
    }),
  });

  protected override ready() {
    super.ready();
    // Quantity and sum are counted from the rows, so the remaining pages have to be fetched as
    // well.
    loadRest(this, () => this.getStore());
  }

  protected override get asked(): Params {
    // Comes after the spread, so it wins over a view type from the settings.
    return { ...super.asked, VIEW_TYPE: 'approver' };
  }

  protected override get offered() {
    // Keeps "Create Cost Savings" and drops the views. This goes by position, so that action has
    // to stay first in `ItemList`.
    return super.offered.slice(0, 1);
  }

  protected override row(item: Item) {
    const { CUSTOMER_NAME, CUST_NAME, TQ_LOC, CUSTOMER_NO, CURR_NATL_ACCT_NO, VAS_CTL_NO, DESCRIPTION } =
      item;
    // Location and number are joined without a dash here, so TX13 and 100 read "TX13100". An empty
    // corporate number draws no line.
    return html`<span class="main"
      ><span class="name">${dashed(CUSTOMER_NAME || CUST_NAME, TQ_LOC + CUSTOMER_NO)}</span>${
        CURR_NATL_ACCT_NO &&
        html`<span class="small">Corp. Acct: <span class="code">${CURR_NATL_ACCT_NO}</span></span>`
      }<span class="small">${dashed(VAS_CTL_NO, DESCRIPTION || unnamed)}</span>${valueTable([
        ['DATE CREATED', item.created ? writeDate(item.created, dateFormats.date) : 'N/A'],
        ['PENDING', formatDollars(item.VAS_EXT_PRICE ?? 0)],
      ])}</span
    >`;
  }
}
