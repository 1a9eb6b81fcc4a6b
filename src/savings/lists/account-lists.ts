/*
 * Lists accounts with what was committed and what was approved, under a line of totals.
 * `AccountList` has the shared parts: request parameters, sums over the loaded rows, and loading
 * of the remaining pages that the sums need. Its subclasses choose the store, draw a row and say
 * where a tap leads. Rows and totals go through the same `figures`, so both have the same columns
 * and format.
 */
import { List } from '../../components/list/list';
import { loadRest } from '../../components/list/load-rest';
import { bindings, define, element, html } from '../../foundation/component';
import { formatDollars, formatPercent, sumOf } from '../../foundation/number';
import { rounded, Totals, type Value, valueTable } from '../figures';
import { goToCorporateAccount, goToCreate, goToLocalAccount, goToSavings } from '../links';
import {
  AccountsOfCorporation,
  actualPercent,
  CorporateAccounts,
  LocalAccounts,
  type CorporateAccount,
  type LocalAccount,
} from '../records/account';

/** The whole company is asked for under a number of its own. */
export const locationFor = (tqLoc: string) => (tqLoc === 'EXEC' ? 'AL00' : tqLoc);

/**
 * What a single row and the sum of all rows have in common, so that `figures` takes either.
 */
interface Sums {
  readonly COMMIT_ON_CUR_SALES: number;
  readonly APPROVED: number;
  readonly ACTUAL_PCT: number;
}

/** Accounts with what was promised to them, and what they have got, below the sums of all. */
abstract class AccountList extends define(List<any>, {
  type: 'cost_savings_list_accounts',
  settings: { title: 'Cost Savings', tqLoc: '' },
  eConfig: { totals: element(Totals) },
  eLayout: ['options', 'columnHeader', 'pullRefresh', 'running', 'totals', 'rows', 'state'],
}) {
  static bindings = bindings<AccountList>({
    actions: () => [{ text: 'Create Cost Savings', handler: () => goToCreate() }],
    params: (me) => {
      // "EXEC" asks for `AL00` in both fields, "TX13" for itself. An empty location sends neither
      // field.
      const location = locationFor(me.getTqLoc());
      return location ? { TQ_LOC: location, EMULATION_LOC: location } : {};
    },
    totals: {
      data: (me) => me.figures(me.#sums),
      // While pages are left the sums cover only the rows so far, and the totals have to say so.
      isPart: (me) => !!me.getStore()?.hasMore,
      hidden: (me) => me.isMissing,
    },
  });

  /**
   * A getter, so that a subclass can change the format of its rows and totals in one place.
   */
  protected get dollars() {
    return rounded;
  }

  protected override ready() {
    super.ready();
    // The sums are made here from the rows, not by the server, so they are complete only once
    // every page has come.
    loadRest(this, () => this.getStore());
  }

  protected figures({ COMMIT_ON_CUR_SALES, APPROVED, ACTUAL_PCT }: Sums): readonly Value[] {
    return [
      ['COMMITTED $', this.dollars(COMMIT_ON_CUR_SALES)],
      ['ACTUAL %', formatPercent(ACTUAL_PCT, 2)],
      ['APPROVED $', this.dollars(APPROVED)],
    ];
  }

  /**
   * The percentage is worked out from the two sums and not from those of the rows. With 50
   * approved of 100 in one row and 0 of 300 in another, it comes from 50 and 400; a mean of the
   * rows would give the small account as much weight as the large one.
   */
  get #sums(): Sums {
    const rows = (this.getStore()?.rows ?? []) as readonly Sums[];
    const sum = (name: 'APPROVED' | 'COMMIT_ON_CUR_SALES') => sumOf(rows.map((row) => row[name]));
    const [APPROVED, COMMIT_ON_CUR_SALES] = [sum('APPROVED'), sum('COMMIT_ON_CUR_SALES')];
    return { APPROVED, COMMIT_ON_CUR_SALES, ACTUAL_PCT: actualPercent(APPROVED, COMMIT_ON_CUR_SALES) };
  }
}

export class CorporateAccountList extends define(AccountList, {
  type: 'cost_savings_list_corporate_accounts',
  settings: { store: CorporateAccounts },
}) {
  /**
   * Applies to the totals as well as the rows, since `figures` reads it for both.
   */
  protected override get dollars() {
    return formatDollars;
  }

  protected override row(account: CorporateAccount) {
    return html`<span class="main"
      ><span class="name">${account.CORP_ACCT_NAME}</span
      ><span class="small">Corp. Acct: <span class="code">${account.CORP_ACCT_NO}</span></span
      >${valueTable(this.figures(account))}</span
    >`;
  }

  protected override onListItemTap({ CORP_ACCT_NO }: CorporateAccount) {
    // Its customers stand at the same address.
    return goToCorporateAccount({ natlAcctNo: CORP_ACCT_NO.toLowerCase() }, { force: true });
  }
}

/** Customers of a location, or of a corporation; and the locations below one, which lead on to theirs. */
export class LocalAccountList extends define(AccountList, {
  type: 'cost_savings_list_local_accounts',
  settings: {
    store: LocalAccounts,
    /** Shows the customers of a location below. */
    open: (tqLoc: string): unknown => goToSavings({ at: tqLoc.toLowerCase() }),
  },
}) {
  /**
   * A row without a customer number is a location, and shows its name in place of a customer's.
   */
  protected override row(account: LocalAccount) {
    const { CUSTOMER_NO, CUSTOMER_NAME, TQ_LOC, DISPLAY_LOC, SHORT_NAME } = account;
    const name = CUSTOMER_NO
      ? html`<span class="name">${CUSTOMER_NAME}</span
          ><span class="small">Cust. Acct: <span class="code">${TQ_LOC}-${CUSTOMER_NO}</span></span>`
      : html`<span class="name">${DISPLAY_LOC} ${SHORT_NAME}</span>`;
    return html`<span class="main">${name}${valueTable(this.figures(account))}</span>`;
  }

  protected override onListItemTap({ CUSTOMER_NO, TQ_LOC, DISPLAY_LOC }: LocalAccount) {
    // `DISPLAY_LOC` steps in where a row has no `TQ_LOC`.
    const tqLoc = TQ_LOC || DISPLAY_LOC;
    // A location leads on to its customers through the `open` setting, which the owner of the list
    // may replace. By default a row for TX13 goes to the list with `at` set to "tx13".
    if (!CUSTOMER_NO) return this.getOpen()(tqLoc);
    return goToLocalAccount({ customerNo: CUSTOMER_NO.toLowerCase(), tqLoc: tqLoc.toLowerCase() });
  }
}

/** The customers that belong to a corporation. */
export class CorporationList extends define(LocalAccountList, {
  type: 'cost_savings_list_accounts_of_corporation',
  settings: { title: 'Local Accounts', store: AccountsOfCorporation, natlAcctNo: '' },
}) {
  /**
   * The corporation's number says whose customers are wanted, so the location is sent only for
   * "EXEC". For others the condition is `false`, and spreading that adds no field.
   */
  static bindings = bindings<CorporationList>({
    params: (me) => ({
      NATL_ACCT_NO: me.getNatlAcctNo(),
      ...(me.getTqLoc() === 'EXEC' && { EMULATION_LOC: 'AL00' }),
    }),
  });
}
