/*
 * Shows one account's snapshot as a scrolling page of headers, tools and cards, and leads on from
 * it to the pages behind them. The bindings feed the cards from the one `snapshot` setting, so a
 * renewal replaces that setting as a whole, while the counts and the found position arrive later
 * in settings of their own. `ready` joins a list shared by the open pages, attaches the listeners
 * and then starts the renewal, the counts and the search for a position. The getters on which most
 * methods build need a snapshot to be set.
 */
import type { Point } from '../../device/abilities';
import { user } from '../../data/session/current';
import type { AnyReply } from '../../data/request/operation';
import type { RequestOptions } from '../../data/request/request';
import type { Params } from '../../data/store';
import { goToActivities } from '../../activities/links';
import { goToAlerts } from '../../alerts/links';
import { activityService } from '../../activities/operations';
import { CLASS, STATUS } from '../../activities/records/activity';
import { bookmarks } from '../../customers/bookmarks';
import { CustomerNotebook } from '../../customers/notebook/customer-notebook';
import { loadWhenSeen } from '../../components/cards/load-when-seen';
import { Parts } from '../../components/contributions';
import { positionOf } from '../../components/directions';
import { cityLine } from '../../components/displays/contact';
import { order } from '../../components/order';
import { renewWhenOld } from '../../components/renew-when-changed';
import { Tools } from '../../components/tools/tools';
import { bindings, Container, create, define, element } from '../../foundation/component';
import { Button } from '../../foundation/controls';
import { trackEvent } from '../../foundation/analytics';
import { screen } from '../../foundation/screen';
import { pruneEmpty } from '../../foundation/values';
import { goToProducts } from '../../products/links';
import { SalesInsightSummary } from '../../sales/cards/insight-card';
import { SalesPerformanceSummary } from '../../sales/cards/performance-card';
import { AccountPerformance } from '../../sales/records/figures';
import { goToCorporateAccount, goToLocalAccount } from '../../savings/links';
import { customerCards, type SnapshotPlace } from '../contributions';
import { GroupCard } from '../groups/group-list';
import {
  goToCustomer,
  goToCustomerOfPlan,
  goToFoundCustomer,
  goToPart,
  type SnapshotAddress,
} from '../links';
import type { CustomerView } from '../customer-view';
import { customerData, waiting } from '../operations';
import { loadSnapshot, nameOf, type Snapshot } from '../snapshot';
import { AccountHeader, Representative, streetOf } from './account-header';
import { firstTools, lastTools } from './account-tools';
import { hasInventory, InventoryCard, ReceivablesCard, SavingsCard, ShippingCard } from './cards';
import './customer-detail.css';

/** Where nobody has found the address, the server writes nothing or zeros. */
const pointOf = ({ LATITUDE, LONGITUDE }: AnyReply): Point | null => {
  // Nothing becomes 0 or NaN here, and both are falsy, so one missing half is enough for null: "0"
  // with "-97.1" gives null, "32.7" with "-97.1" gives a point.
  const [latitude, longitude] = [Number(LATITUDE), Number(LONGITUDE)];
  return latitude && longitude ? { latitude, longitude } : null;
};

/** Activities of all kinds that aren't closed. */
const unfinished = {
  ACTIVITY_CLASSF_CD: JSON.stringify(Object.values(CLASS)),
  STATUS_CD: JSON.stringify([STATUS.open, STATUS.active]),
};

/** Those that are open, the latest last. */
const open: CustomerDetail[] = [];

/** Everything about one account at a glance. */
export class CustomerDetail extends define(Container, {
  type: 'customer_detail',
  settings: {
    scrollable: true,
    snapshot: null as Snapshot | null,
    isOfCallPlan: false,
    isBookmarked: false,
    /** What has come since, each in its own time. */
    foundPosition: null as Point | null,
    activities: 0,
    unreadAlerts: 0,
  },
  eConfig: {
    header: element(AccountHeader),
    repHeader: element(Representative),
    actions: element(Tools, { cls: 'form', tools: firstTools }),
    btnAddOrder: element(Button, { text: 'Add Quote/Order', kind: 'go' }),
    salesPerformanceSummary: element(SalesPerformanceSummary, { list: { store: AccountPerformance } }),
    salesInsightWidget: element(SalesInsightSummary),
    cards: element(Parts, { of: customerCards }),
    customerWooWidget: element(GroupCard),
    accountsReceivableWidget: element(ReceivablesCard),
    costSavingsWidget: element(SavingsCard),
    shippingPerformanceWidget: element(ShippingCard),
    inventoryWidget: element(InventoryCard),
    actionsBottom: element(Tools, { cls: 'form', tools: lastTools }),
  },
}) {
  static bindings = bindings<CustomerDetail>({
    // The fallback also reaches whatever takes `getTitle()`, such as the notebook's `custName` and
    // the `accountName` of the activities.
    title: (me) => nameOf(me.getSnapshot()) || 'Customer Detail',
    route: (me) => me.address,
    // Read from the snapshot's data, which is why `#renew` has to write the current flag into the
    // newer data.
    isBookmarked: (me) => !!me.data.isBookmarked,
    header: { data: (me) => me },
    repHeader: { data: (me) => me },
    actions: { subject: (me) => me },
    // Orders go by customer numbers.
    btnAddOrder: {
      when: (me) => !me.account.isNational && user.hasAccess('placeOrder'),
      handler: (me) => () => me.#addOrder(),
    },
    salesPerformanceSummary: { subject: (me) => me.salesSubject },
    salesInsightWidget: { subject: (me) => me.salesSubject, custName: (me) => me.getTitle() },
    cards: {
      given: (me): SnapshotPlace => ({ account: me.account, isOfCallPlan: me.getIsOfCallPlan() }),
    },
    // So do the sums by product group.
    customerWooWidget: {
      when: (me) => !me.account.isNational,
      account: (me) => me.account,
      place: (me) => me.place,
    },
    accountsReceivableWidget: { data: (me) => me.data.receivableinfo },
    costSavingsWidget: { account: (me) => me.account },
    shippingPerformanceWidget: { data: (me) => me.data.shippingPerformance },
    inventoryWidget: {
      when: (me) => hasInventory(me.data.inventoryOverview),
      data: (me) => me.data.inventoryOverview,
    },
    actionsBottom: { subject: (me) => me },
  });

  /** The topmost one of an account. */
  static of(account: Snapshot['account']): CustomerDetail | null {
    // Pages are pushed as they become ready, so the search from the end finds the latest where one
    // account is open twice.
    return open.findLast((each) => each.account.is(account)) ?? null;
  }

  protected override ready() {
    super.ready();
    open.push(this);
    // The index is looked up only when this runs, because pages opened or ended in the meantime
    // may have shifted it.
    this.keep(() => void open.splice(open.indexOf(this), 1));
    // Neither of these cards has a `when`, so both can be reached here; the inventory card may be
    // absent and gets its listener in `updateInventoryWidget`.
    const leads = [
      [this.getAccountsReceivableWidget()!, 'accountsreceivable'],
      [this.getShippingPerformanceWidget()!, 'shippingperformance'],
    ] as const;
    for (const [card, part] of leads) card.on('footer_link_tap', () => void this.openPart(part));
    this.getCostSavingsWidget()!.on('footer_link_tap', () => void this.#openSavings());
    this.keep(
      bookmarks.on('changed', (_bookmarks, account, isBookmarked) => {
        // The event tells of whichever account was changed, so those of other accounts have to be
        // passed over.
        if (account.is(this.account)) this.setIsBookmarked(isBookmarked);
      }),
    );
    // `told` is spread last, so what it says of `mask` wins over the false given here.
    renewWhenOld(
      this,
      () => customerData.local.operation,
      (told) => this.#renew({ mask: false, ...told }),
    );
    this.#countWhatWaits();
    void this.#findPosition();
  }

  /** It may come only once the account is read again. */
  updateInventoryWidget(card: InventoryCard | null) {
    card?.on('footer_link_tap', () => void this.openPart('inventory'));
  }

  /** Its cards stay those of the same account. */
  async #renew(options: RequestOptions) {
    // Held from before the wait and put into the new snapshot instead of the account that was
    // loaded, so that only `data` differs between the old one and the new.
    const { account } = this;
    // The page may end during this wait, hence the question for `isEnded` before anything is set.
    const newer = await loadSnapshot(account, options);
    // A server in trouble may say nothing of the account: what was known of it stays.
    if (!newer?.data.profile || this.isEnded) return;
    // It may have been tapped meanwhile.
    const isBookmarked = this.getIsBookmarked();
    // The flag stands after the spread so that it overrides the one in the loaded data.
    this.setSnapshot({ account, data: { ...newer.data, isBookmarked } });
  }

  /**
   * Throws where no snapshot is set, as the `!` checks nothing at run time. The title binding has
   * to cope with null and therefore reads `getSnapshot()` itself.
   */
  get account() {
    return this.getSnapshot()!.account;
  }

  get data(): AnyReply {
    return this.getSnapshot()!.data;
  }

  /**
   * The empty object lets callers read a field as undefined where the data has no profile.
   */
  get profile(): AnyReply {
    return this.data.profile ?? {};
  }

  /** Where its address was found; the profile may only know the city. */
  get position(): Point | null {
    // Null where `#findPosition` has brought nothing and the profile has no usable coordinates
    // either.
    return this.getFoundPosition() ?? pointOf(this.profile);
  }

  /** Its address, with that of the search beside which it stands. */
  get place(): SnapshotAddress {
    // On a narrow screen, or outside a customer view, `view` is empty and spreading its search
    // adds nothing, which leaves the account's address alone.
    const view = screen.isWide ? (this.upTo('customer_view') as CustomerView | null) : null;
    return { ...this.account.address, ...view?.getSearch() };
  }

  /**
   * The call plan goes first, even beside a search. Otherwise both `type` and `value` are needed:
   * with "corp" and a text the address has the form customer/search/corp/…/detail/…, without them
   * customer/detail/….
   */
  get address() {
    const { type, value, ...account } = this.place;
    if (this.getIsOfCallPlan()) return goToCustomerOfPlan.hash(account);
    return type && value ? goToFoundCustomer.hash({ type, value, ...account }) : goToCustomer.hash(account);
  }

  /** Whose sales the cards ask for. */
  get salesSubject(): Params {
    const { isNational, numbers, location } = this.account;
    const { vasData, agreementinfo } = this.data;
    const agreed = vasData?.CA_CTL_NO || agreementinfo?.CA_CTL_NO;
    // False for an account that isn't national, and spreading false adds nothing: location "TX13"
    // then gives TQ_LOC "TX13" and the customer's numbers. A national account sends its location
    // twice, as TQ_LOC and as NATL_ACCT_LOC, and the agreement number of `vasData` goes before
    // that of `agreementinfo`.
    const national = isNational && { NATL_ACCT_LOC: location, PA_CA_CTL_NO: agreed };
    return pruneEmpty({ TQ_LOC: location, ...numbers, ...national }) as Params;
  }

  /**
   * Built on `place` and not on the account's own address, so that a search beside the snapshot
   * stays in the address of the part.
   */
  openPart(part: string) {
    return goToPart({ ...this.place, part });
  }

  /**
   * A national account is addressed by its `key` alone, any other by number and location together.
   * All of them go in lower case, "TX13" as "tx13".
   */
  #openSavings() {
    const { isNational, key, number, location } = this.account;
    if (isNational) return goToCorporateAccount({ natlAcctNo: key.toLowerCase() }, { force: true });
    const place = { customerNo: number.toLowerCase(), tqLoc: location.toLowerCase() };
    return goToLocalAccount(place, { force: true });
  }

  async #addOrder() {
    const { location: tqLoc, number: customerNo } = this.account;
    // Sent before the order is asked for, so it also counts the attempts that `orderFor` doesn't
    // report as a success; those stay on this page.
    trackEvent('Customers/Snapshot/Add Quote or Order', [tqLoc, customerNo]);
    if ((await order.orderFor({ tqLoc, customerNo })).success) await goToProducts({}, { force: true });
  }

  openAlerts() {
    const { number, location } = this.account;
    const place = { tqLoc: location.toLowerCase(), partnerId: number.toLowerCase() };
    return goToAlerts(place, { force: true });
  }

  openActivities() {
    return goToActivities({ ...this.account.query, accountName: this.getTitle() }, { force: true });
  }

  /**
   * Sets nothing here: the setting follows when `bookmarks` fires "changed", to which `ready`
   * listens.
   */
  toggleBookmark() {
    return bookmarks.toggle(this.account, this.getIsBookmarked());
  }

  /** Null, after a word about it, where its text doesn't come. */
  async notebook() {
    const { location: tqLoc, number: custNo } = this.account;
    // A page that loads belongs to the caller. One that doesn't is handed to nobody and so has to
    // be ended here.
    const page = create(CustomerNotebook, { tqLoc, custNo, custName: this.getTitle() });
    if (await page.load()) return page;
    page.end();
    return null;
  }

  /** Counts again whenever somebody comes back; a count that doesn't come leaves the one before. */
  #countWhatWaits() {
    // Taken once for all later counts, which holds because `#renew` keeps the same account. A
    // national account returns before anything is set up, and its two counts stay at 0.
    const { isNational, location, number } = this.account;
    if (isNational) return;
    loadWhenSeen(this, {
      // At the next location they may see them.
      asked: () =>
        user.hasAccess('AM_ALERTS_UPD') ? { STATUS: 'U', PARTNER: number, TQ_LOC: location } : null,
      ask: waiting.alerts,
      // A reply without UNREAD counts as 0, since Number(undefined) is NaN and therefore falsy.
      take: (reply) => this.setUnreadAlerts(Number(reply?.UNREAD) || 0),
    });
    // Unlike the alerts, activities depend on no access right, so `asked` gives a query each time.
    loadWhenSeen(this, {
      asked: () => ({ ...unfinished, ACCT_TQ_LOC: location, CUSTOMER_NO: number }),
      ask: activityService.count,
      take: (reply) => this.setActivities(Number(reply?.TOTAL_ACTIVITIES) || 0),
    });
  }

  /**
   * Called once, from `ready`: a renewed profile doesn't bring another search.
   */
  async #findPosition() {
    if (this.account.isNational) return;
    const { CITY, STATE, ZIP } = this.profile;
    // Empty pieces are dropped before joining, so a missing street leaves the city line without a
    // leading space.
    const address = [streetOf(this.profile), cityLine(CITY ?? '', STATE, ZIP)].filter(Boolean).join(' ');
    // An empty address is never looked up: `found` is then the empty string, the setting stays
    // null and `position` falls back on the profile.
    const found = address && (await positionOf(address));
    if (found) this.setFoundPosition(found);
  }
}
