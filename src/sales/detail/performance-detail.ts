/*
 * Lists how a sales figure is made up at the level chosen above the rows: by customer,
 * representative, product group or location. The level decides the first column and its sorting,
 * while the fields that a row carries decide how it is named and where a tap leads. Local
 * customers open their own page elsewhere; other rows open another page of this same class, whose
 * question is this one's narrowed by the row.
 */
import { Account } from '../../data/common/account';
import { SalesDataTypes } from '../../data/common/sales-data';
import { LEVEL } from '../../data/constants';
import { user } from '../../data/session/current';
import { pages } from '../../components/pages';
import { bindings, create, define, html, nothing } from '../../foundation/component';
import { goToCustomer } from '../../snapshot/links';
import { addressOf, type Asked } from '../asked';
import { FigurePage } from '../figure-page';
import { figureRow, percent } from '../figures';
import { performanceOptions } from '../levels';
import { goToPerformance } from '../links';
import { PerformanceDetails, type SalesPerformanceDetail as Row } from '../records/figures';
import { shortened } from './shortened';
import { formatDollars } from '../../foundation/number';

/** What the first column is at each level, and the field that it is sorted by. */
const columns: Readonly<Record<string, readonly [text: string, sort: string]>> = {
  [LEVEL.CUSTOMER]: ['CUSTOMER', 'custName'],
  [LEVEL.CORP_CUSTOMER]: ['CUSTOMER', 'custName'],
  [LEVEL.REP]: ['REP', 'repName'],
  [LEVEL.PRODUCT_GROUP]: ['PRODUCT GROUP', 'productCatDesc'],
};
/**
 * Levels without an entry in `columns` list locations.
 */
const location = ['LOCATION', 'tqLoc'] as const;

/** The two lines that name a row. */
function namesOf(row: Row): readonly [string, string] {
  const { custNo, custName, natlAcctNo, tqLoc, tqLocName, repNo, repName, productCatCode, productCatDesc } =
    row;
  // The order matters, since a row can carry several of these fields. One with repNo 12, repName
  // Amy Hall and tqLoc TX13 passes the first two tests and is named 12 and Amy Hall; tested first,
  // the location would hide the representative.
  if (custNo) return [shortened(custName, 25), custNo];
  if (natlAcctNo) return [shortened(custName, 25), tqLoc + natlAcctNo];
  if (repNo) return [repNo, shortened(repName, 20)];
  if (productCatCode) return [shortened(productCatDesc, 20), productCatCode];
  return [tqLoc, shortened(tqLocName, 20)];
}

const mayOpenCustomers = () => user.hasAccess('v_CUST_MANAGEMENT') || user.isTeam;

/** How a figure of sales is made up, by the levels below its location. */
export class SalesPerformanceDetail extends define(FigurePage, {
  type: 'sales_performance_detail',
  settings: {
    store: PerformanceDetails,
    swipeActions: [
      {
        text: 'View\nSnapshot',
        kind: 'steel',
        // `classOf` marks a row as one that swipes by the same condition, so the two have to
        // change together.
        when: ({ natlAcctNo }: Row) => !!natlAcctNo,
        handler: ({ tqLoc, natlAcctNo }: Row) =>
          goToCustomer(Account.national(tqLoc, natlAcctNo).address, { force: true }),
      },
    ],
  },
  eConfig: { options: { filter: 'GROUP_BY' }, columnHeader: {} },
}) {
  static bindings = bindings<SalesPerformanceDetail>({
    options: {
      options: (me) => performanceOptions(me.asked),
      value: (me) => me.levelAmong(performanceOptions(me.asked)),
    },
    columnHeader: {
      headers: (me) => {
        const [text, sort] = me.column;
        return [
          { text, sort, flex: '1' },
          { text: 'AMOUNT', sort: 'amount', isEnd: true, flex: '1' },
          { text: 'CHANGE', sort: 'change', isEnd: true, flex: '0 0 88px' },
        ];
      },
      // The initial order is by the first column, so its field must be the one that the header
      // above sorts by.
      sorter: (me) => ({ property: me.column[1], direction: 'ASC' }),
    },
  });

  get address() {
    return goToPerformance.hash(addressOf(this.asked));
  }

  getSelectedLevel(): string {
    return (this.getOptions()?.getValue() as string | null) ?? '';
  }

  get column() {
    return columns[this.getSelectedLevel()] ?? location;
  }

  protected override classOf({ natlAcctNo }: Row) {
    return natlAcctNo ? 'level swipes' : 'level';
  }

  protected override row(row: Row) {
    const [name, detail] = namesOf(row);
    const isPercent = SalesDataTypes.is(this.asked.DATA_TYPE, 'GP%');
    const amount = row.amount ?? 0;
    // The key gets a place of its own only from seven characters on.
    return html`${row.key.length > 6 ? html`<span class="code">${row.key}</span>` : nothing}${figureRow(
      html`<span class="name">${name}</span><span class="soft small">${detail}</span>`,
      isPercent ? percent(amount) : formatDollars(amount),
      row.change,
    )}`;
  }

  protected override onListItemTap(row: Row) {
    const { asked } = this;
    const tqLoc = row.tqLoc || asked.TQ_LOC;
    // This comes before the kinds of rows are told apart, so without an amount not even a customer
    // opens. An amount of zero does open.
    if (row.amount === null) return undefined;
    if (row.custNo) {
      // A customer's row stays listed for those who may not open it; their tap does nothing.
      if (!mayOpenCustomers()) return undefined;
      return goToCustomer(Account.local(tqLoc, row.custNo).address, { force: true });
    }
    // The fields of the row are added only where it has them, so an account, product group or
    // territory from further up stays in the question. Tapping representative 12 of TX13 at level
    // REP adds TERRITORY 12 and makes REP the role of the next page.
    const below: Asked = {
      ...asked,
      TQ_LOC: tqLoc,
      VIEW_AS_ROLE: this.getSelectedLevel(),
      ...(row.natlAcctNo && { NATL_ACCT_NO: row.natlAcctNo }),
      ...(row.productCatCode && { PRODUCT_CAT_CODE: row.productCatCode }),
      ...(row.repNo && { TERRITORY: row.repNo }),
    };
    // A customer's name counts only along with a national account number; the location's name is
    // the last resort.
    const name = row.repName || (row.natlAcctNo && row.custName) || row.productCatDesc || row.tqLocName;
    // A part of a customer's or product group's figures stays theirs.
    const isPart = !!(asked.NATL_ACCT_NO || asked.PRODUCT_CAT_CODE || asked.TERRITORY);
    // With Amy Hall as the subtitle, a row named Dallas opens as "Amy Hall, Dallas".
    const subject = isPart ? `${this.getSubTitle()}, ${name}` : name;
    return pages.addItemToTab(create(SalesPerformanceDetail, { params: this.partOf(below), subject }));
  }
}
