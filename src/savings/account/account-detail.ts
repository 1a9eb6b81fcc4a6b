/*
 * Shows one savings account, local or corporate, with its figures and the actions that lead on
 * from it. The abstract page does the loading, and its two subclasses say what to ask for, which
 * record to fill, how to write amounts and what to offer. While the account is null the waiting
 * element stands there and loads it; once it is set, the figures take its place. When what is
 * asked changes, the account is emptied and that path begins again.
 */
import { Account } from '../../data/common/account';
import { user } from '../../data/session/current';
import type { FailureTexts, Params } from '../../data/store';
import { figureRow } from '../../components/cards/figures';
import { plate, section, specs } from '../../components/displays/labelled';
import { Waiting } from '../../components/displays/waiting';
import { ActionPanel } from '../../components/panels/action-panel';
import type { Action, Heading } from '../../components/actions';
import { pages } from '../../components/pages';
import { renewWhenOld } from '../../components/renew-when-changed';
import {
  bindings,
  type Component,
  Container,
  create,
  define,
  Display,
  element,
  html,
  named,
  nothing,
} from '../../foundation/component';
import { writeDate } from '../../foundation/date-pattern';
import { dateFormats } from '../../foundation/settings';
import { formatDollars, formatPercent } from '../../foundation/number';
import { areEqual } from '../../foundation/values';
import { goToCreateActivity } from '../../activities/links';
import { rounded } from '../figures';
import { goToCreate, goToPending, goToSummary } from '../links';
import { CorporationList, locationFor } from '../lists/account-lists';
import { CorporateAccount, LocalAccount } from '../records/account';
import { dashed } from '../../foundation/text';

const yesNo = (isSo: boolean) => (isSo ? 'Yes' : 'No');

/**
 * Fields that just one of the two records has are reached by a cast in the subclass that makes
 * that record.
 */
type AnyAccount = CorporateAccount | LocalAccount;

/**
 * Its data is the page itself and not the account, because the numbers and the way of writing
 * dollars differ by subclass.
 */
class Figures extends define(Display, { type: 'cost_savings_account_figures' }) {
  override template(page: AccountDetail) {
    const account = page.getAccount();
    // The account can be null here by its type, and everything below reads its fields.
    if (!account) return nothing;
    const { COMMIT_START_DATE: start, COMMIT_END_DATE: end } = account;
    // Can be taken off the page because both subclasses hold a plain function there that doesn't
    // use this.
    const { dollars } = page;
    // Both dates are needed: with one of them missing, days is falsy and the paragraph with the
    // period is left out.
    const days = start && end && [start, end].map((day) => writeDate(day, dateFormats.date)).join(' - ');
    return html`<div class="savings-section">${plate(page.numbers)}</div>
      ${section(
        'Commitment',
        html`${days ? html`<p class="savings-period">${days}</p>` : ''}${figureRow([
          { value: formatDollars(account.COMMIT_ON_CUR_SALES), label: 'CURRENT' },
          { value: formatDollars(account.PROJ_SALES), label: 'PROJECTED' },
          { value: formatPercent(account.COMMIT_PCT, 1), label: 'REQUIRED' },
          { value: formatPercent(account.ACTUAL_PCT, 1), label: 'MET' },
        ])}`,
      )}
      ${section(
        'Actual',
        figureRow([
          { value: dollars(account.APPROVED), label: 'APPROVED', tone: 'good' },
          { value: dollars(account.PENDING), label: 'PENDING' },
          { value: dollars(account.DISAPPROVED), label: 'REJECTED', tone: 'bad' },
        ]),
      )}
      ${section(
        'Approvals',
        specs([
          ['CUSTOMER REQ', yesNo(account.CUST_APPR_REQ)],
          ['TORVEK CS EQ', yesNo(account.CORP_APPR_REQ)],
          ['GUARANTEED', yesNo(account.GUARANTEE_PAID)],
        ]),
      )}`;
  }
}

/** What an account was promised, what it has got, and what leads on from there. */
abstract class AccountDetail extends define(Container, {
  type: 'cost_savings_account_detail',
  settings: {
    scrollable: true,
    account: null as AnyAccount | null,
    beside: named<Component>('cost_savings_view'),
  },
  eConfig: {
    waiting: element(Waiting, { what: 'The account' }),
    figures: element(Figures),
    actionPanel: element(ActionPanel, { title: 'Account Actions' }),
  },
}) {
  static css = 'paper savings-page';
  static bindings = bindings<AccountDetail>({
    waiting: {
      // The opposite of the condition for the figures, so one of the two is shown at a time.
      when: (me) => !me.getAccount(),
      load: (me) => {
        // Read here and not in the returned function, so that a load keeps the params it was made
        // for and can compare them with the current ones when it ends.
        const { asked } = me;
        return () => me.#load(asked);
      },
    },
    figures: { when: (me) => !!me.getAccount(), data: (me) => me },
    actionPanel: { actions: (me) => me.actions },
  });

  /**
   * Used for the amounts under Actual; those under Commitment are written by formatDollars on both
   * kinds of page.
   */
  abstract get dollars(): (amount: number) => string;
  protected abstract get asked(): Params;
  protected abstract get actions(): readonly (Action<void> | Heading)[];
  /**
   * Must give a new record at each call, since a load fills it before it is known whether it will
   * be shown.
   */
  protected abstract makeAccount(): AnyAccount;
  abstract get numbers(): readonly (readonly [string, string])[];

  /**
   * Emptying the account when what is asked changes takes the old figures away at once and brings
   * back the waiting element, which loads the new account. Without it, the figures of one customer
   * would stand under the number of another.
   */
  protected override ready() {
    super.ready();
    this.follow(
      () => this.asked,
      () => this.setAccount(null),
    );
    // Without an account there is nothing to renew, as the first load belongs to the waiting
    // element. A renewal fills a record of its own, so the old figures stay until it has
    // succeeded, and also when it fails.
    renewWhenOld(
      this,
      () => this.getAccount()?.kind.source,
      (told) => this.getAccount() && this.#load(this.asked, { told }),
    );
  }

  /** Customers may change to another account meanwhile. */
  async #load(asked: Params, texts?: FailureTexts) {
    const account = this.makeAccount();
    const isLoaded = await account.load(asked, texts);
    // Compared by value, because asked builds a new object at each reading. If customer 100 was
    // asked for and the page has gone on to 200, the answer for 100 is dropped.
    if (isLoaded && areEqual(asked, this.asked)) this.setAccount(account);
    // Tells whether loading succeeded, which is true also for an answer that came too late to be
    // shown.
    return isLoaded;
  }

  /**
   * The links to the summary that both kinds of page share. For a corporation, customerNo carries
   * its national account number and tqLoc the location worked out from that.
   */
  protected summaries(
    type: 'corp' | 'local',
    customerNo: string,
    tqLoc: string,
    corpName?: string,
  ): (Action<void> | Heading)[] {
    // Number and location go into the address in lower case. An empty or missing corpName adds no
    // key at all, and the query adds either a status or a view, or nothing for View All.
    const open = (text: string, query: { status?: string; view?: string } = {}) => ({
      text,
      handler: () =>
        goToSummary({
          type,
          customerNo: customerNo.toLowerCase(),
          tqLoc: tqLoc.toLowerCase(),
          ...(corpName && { corpName }),
          ...query,
        }),
    });
    return [
      { heading: 'View Summary' },
      open('View All'),
      open('View Pending', { status: 'P' }),
      open('View Rejected', { status: 'D' }),
      open('View Approved', { status: 'A' }),
      open('View by Business Unit', { view: 'businessUnit' }),
    ];
  }
}

/** A customer of a branch. */
export class LocalAccountDetail extends define(AccountDetail, {
  type: 'cost_savings_local_account_detail',
  settings: { tqLoc: '', customerNo: '' },
}) {
  static bindings = bindings<LocalAccountDetail>({
    // The general title stands until the account is loaded, and stays if the account has no name.
    title: (me) => (me.getAccount() as LocalAccount | null)?.CUSTOMER_NAME || 'Cost Savings',
    subTitle: (me) => dashed(me.getTqLoc(), me.getCustomerNo()),
    trackViewConfig: (me) => ({
      category: 'Cost Savings/Local Account',
      linker: [me.getTqLoc(), me.getCustomerNo()],
    }),
  });

  /**
   * Rounded, unlike the amounts on the corporate page.
   */
  readonly dollars = rounded;

  protected makeAccount() {
    return new LocalAccount();
  }

  /**
   * The location of the customer is also the one in whose name is asked; the corporate page puts
   * its location through locationFor for that.
   */
  protected get asked() {
    const tqLoc = this.getTqLoc();
    return { TQ_LOC: tqLoc, EMULATION_LOC: tqLoc, CUSTOMER_NO: this.getCustomerNo() };
  }

  get numbers() {
    // The defaults cover a missing account, the N/A below an empty or null number.
    const { CA_CTL_NO = '', CORP_ACCT_NO = '' } = this.getAccount() ?? {};
    return [
      ['Control Number', CA_CTL_NO || 'N/A'],
      ['TQ Location', this.getTqLoc()],
      ['Customer Number', this.getCustomerNo()],
      ['Corporate Account Number', CORP_ACCT_NO || 'N/A'],
    ] as const;
  }

  protected get actions() {
    const [tqLoc, customerNo] = [this.getTqLoc(), this.getCustomerNo()];
    // Lower case is for the addresses of the savings pages. Create Activity below gets location
    // and number as they are.
    const place = { tqLoc: tqLoc.toLowerCase(), customerNo: customerNo.toLowerCase() };
    return [
      { text: 'Create Cost Savings', handler: () => goToCreate(place) },
      {
        text: 'Create Activity',
        when: () => user.isUldaUser,
        handler: () => {
          // Read at the tap, so a name that was loaded after the actions were made is still used.
          // Without a name the key is left out.
          const { CUSTOMER_NAME } = (this.getAccount() as LocalAccount | null) ?? {};
          return goToCreateActivity(
            { ACCT_TQ_LOC: tqLoc, ACCT: customerNo, ...(CUSTOMER_NAME && { CUSTOMER_NAME }) },
            { force: true },
          );
        },
      },
      ...this.summaries('local', customerNo, tqLoc),
      { text: 'View My Pending', handler: () => goToPending(place) },
    ];
  }
}

/** A corporation with its customers at many branches. */
export class CorporateAccountDetail extends define(AccountDetail, {
  type: 'cost_savings_corporate_account_detail',
  settings: { title: 'Corporate Account', natlAcctNo: '' },
}) {
  static bindings = bindings<CorporateAccountDetail>({
    title: (me) => (me.getAccount() as CorporateAccount | null)?.CORP_ACCT_NAME || 'Corporate Account',
    subTitle: (me) => me.getNatlAcctNo(),
    trackViewConfig: (me) => ({ category: 'Cost Savings/Corporate Account', linker: [me.getNatlAcctNo()] }),
  });

  readonly dollars = formatDollars;

  protected makeAccount() {
    return new CorporateAccount();
  }

  /**
   * This page has no setting for a location, so it is derived from the account number, for loading
   * as well as for the summaries.
   */
  get tqLoc() {
    return Account.keyed(this.getNatlAcctNo(), true).location;
  }

  /**
   * Depends on the account number alone, so a change of that number is what makes the page load
   * again.
   */
  protected get asked() {
    const { tqLoc } = this;
    return { NATL_ACCT_NO: this.getNatlAcctNo(), TQ_LOC: tqLoc, EMULATION_LOC: locationFor(tqLoc) };
  }

  get numbers() {
    const { CA_CTL_NO = '' } = this.getAccount() ?? {};
    return [
      ['Control Number', CA_CTL_NO || 'N/A'],
      ['Corporate Account Number', this.getNatlAcctNo()],
    ] as const;
  }

  protected get actions() {
    const natlAcctNo = this.getNatlAcctNo();
    const account = this.getAccount() as CorporateAccount | null;
    // The title of this page, which is the name of the corporation once loaded, goes along as the
    // sub title of the list and as corpName of a new saving.
    const subTitle = this.getTitle();
    return [
      {
        text: 'Create Cost Savings',
        when: () => user.hasAccess('CM_COST_SAVINGS_ADD'),
        handler: () => goToCreate({ corp: natlAcctNo.toLowerCase(), corpName: subTitle }),
      },
      {
        text: 'View Local Accounts',
        // Opened as a page in the tab and not through a link. It takes over what stands beside
        // this page, and begins with the current location of the person.
        handler: () =>
          pages.addItemToTab(
            create(CorporationList, {
              natlAcctNo,
              subTitle,
              tqLoc: user.currentRollup?.id ?? '',
              beside: this.getBeside(),
            }),
          ),
      },
      ...this.summaries('corp', natlAcctNo, this.tqLoc, account?.CORP_ACCT_NAME),
      {
        text: 'View Pending',
        handler: () => goToPending({ corp: natlAcctNo.toLowerCase() }),
      },
    ];
  }
}
