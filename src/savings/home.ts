/*
 * Puts together the savings tab: corporate accounts, local accounts and, for those with the
 * rights, pending savings and an action panel. CostSavingsView sets this beside the opened page
 * and works out from that page which account or item is shown. These keys go down through the
 * bindings to the lists, which mark the row that matches. A location in at takes the same way
 * down, to the local accounts, which open it on top of their first list.
 */
import { user } from '../data/session/current';
import { MasterNavContainer, NavContainer } from '../components/navigation';
import { ActionPanel } from '../components/panels/action-panel';
import { bindings, bound, create, define, element } from '../foundation/component';
import { TabPanel } from '../foundation/controls';
import { router } from '../foundation/router';
import { CorporateAccountDetail, LocalAccountDetail } from './account/account-detail';
import { ItemDetail } from './item/item-detail';
import { goToCreate, goToSavings } from './links';
import type { CorporateAccount, LocalAccount } from './records/account';
import type { Item } from './records/item';
import { CorporateAccountList, LocalAccountList } from './lists/account-lists';
import { PendingList } from './lists/item-lists';

const isWriter = () => user.hasAccess(['OP_INVOICE_UPD', 'OP_ORDER_ENTRY_UPD', 'CM_COST_SAVINGS_APR']);
/**
 * An empty string stands for no current location, so those who use it needn't deal with null.
 */
const here = () => user.currentRollup?.id ?? '';

/** The customers of the location, and of those below it one after the other. */
class LocalAccounts extends define(NavContainer, {
  type: 'cost_savings_local_accounts',
  settings: {
    title: 'Local',
    shownAccount: '',
    /** The location below with which it begins. */
    at: '',
  },
  eConfig: { titlebar: null, first: element(LocalAccountList) },
}) {
  static bindings = bindings<LocalAccounts>({
    first: {
      tqLoc: here,
      // The outer function is the binding, the inner one the value that the list gets and calls
      // with a location.
      open: (me) => (tqLoc: string) => me.openLocation(tqLoc),
      marked: (me) => me.isMarked,
    },
  });

  protected override ready() {
    super.ready();
    // What was opened belongs to the location before.
    this.followChange(here, () => void this.resetToFirst({ animate: false }));
    // Goes straight to #show, so the location to begin with appears without animation and without
    // leaving the place, unlike one that is tapped.
    if (this.getAt()) void this.#show(this.getAt());
  }

  /**
   * Local accounts are known by location and number put together: B1 and 77 match the key B177.
   * Rows without a customer number are left unmarked whatever the key is.
   */
  get isMarked() {
    const shown = this.getShownAccount();
    return ({ TQ_LOC, CUSTOMER_NO }: LocalAccount) => !!CUSTOMER_NO && TQ_LOC + CUSTOMER_NO === shown;
  }

  /**
   * The place is left before the list is added, so that the router has let go of it when the new
   * page comes.
   */
  openLocation(tqLoc: string) {
    router.leavePlace();
    return this.#show(tqLoc, 'left');
  }

  /**
   * Each list gets openLocation again, so one can go down location by location. The mark is bound
   * and not passed as a value, because the shown account can change while the list stays open. The
   * route holds the location, in lower case.
   */
  #show(tqLoc: string, animation?: 'left') {
    const open = (below: string) => this.openLocation(below);
    const marked = bound(() => this.isMarked);
    const route = goToSavings.hash({ at: tqLoc.toLowerCase() });
    return this.addItem(create(LocalAccountList, { tqLoc, open, marked, route }), { animation });
  }
}

/** What was saved for the accounts of the location for which the person acts, and what waits for them. */
export class CostSavingsHome extends define(TabPanel, {
  type: 'cost_savings',
  settings: {
    title: 'Cost Savings',
    bar: 'top' as const,
    /** Location and number of the account whose page stands beside. */
    shownAccount: '',
    /** The same of the saving whose page stands beside. */
    shownItem: '',
    at: '',
  },
  eConfig: {
    corporateAccounts: element(CorporateAccountList, { title: 'Corp' }),
    localAccounts: element(LocalAccounts),
    approvals: element(PendingList, { title: 'Pending', trackViewOnCreate: false }),
    actionPanel: element(ActionPanel, { title: 'Cost Savings Actions' }),
  },
}) {
  static bindings = bindings<CostSavingsHome>({
    corporateAccounts: {
      tqLoc: here,
      marked: (me) => {
        // Read outside the returned function, so that the binding itself depends on the shown
        // account and gives a new test when it changes.
        const shown = me.getShownAccount();
        return ({ CORP_ACCT_NO }: CorporateAccount) => CORP_ACCT_NO === shown;
      },
    },
    localAccounts: { shownAccount: (me) => me.getShownAccount(), at: (me) => me.getAt() },
    approvals: {
      when: isWriter,
      // A function, so the pending list follows the current location.
      subject: () => ({ tqLoc: here() }),
      marked: (me) => {
        const shown = me.getShownItem();
        return ({ TQ_LOC, VAS_CTL_NO }: Item) => TQ_LOC + VAS_CTL_NO === shown;
      },
    },
    actionPanel: {
      when: isWriter,
      actions: () => [{ text: 'Create Cost Savings', handler: () => goToCreate() }],
    },
    trackViewConfig: () => ({ category: 'Cost Savings', linker: [here()] }),
  });

  protected override ready() {
    super.ready();
    // A visit counts each time somebody turns to it.
    this.on('active_item_changed', (_me, tab) => tab === this.getApprovals() && tab?.onTrackView());
    // Without this the location would be opened in a tab that isn't in front.
    if (this.getAt()) void this.activate(this.getLocalAccounts());
    // Tapping the tab one is already in leads back to the first list and loads it anew. Other tabs
    // are left as they are.
    this.on('same_tab_tap', (_me, tab) => {
      if (!(tab instanceof LocalAccounts)) return;
      void tab.resetToFirst();
      void tab.getFirst()?.getStore()?.reload();
    });
  }
}

/** The accounts beside what was opened of one of them. */
export class CostSavingsView extends define(MasterNavContainer, {
  type: 'cost_savings_view',
  settings: { at: '' },
  eConfig: { master: element(CostSavingsHome) },
}) {
  static bindings = bindings<CostSavingsView>({
    master: {
      at: (me) => me.getAt(),
      // The keys must be built just as the lists compare them: location and number for a local
      // account, the national number alone for a corporate one. Any other page gives an empty key.
      shownAccount: ({ shown }) => {
        if (shown instanceof LocalAccountDetail) return shown.getTqLoc() + shown.getCustomerNo();
        return shown instanceof CorporateAccountDetail ? shown.getNatlAcctNo() : '';
      },
      // Location and control number, in the order in which the pending list joins them.
      shownItem: ({ shown }) => (shown instanceof ItemDetail ? shown.getTqLoc() + shown.getVasCtlNo() : ''),
    },
  });

  /**
   * The current location, as an empty string where there is none.
   */
  override get place() {
    return here();
  }
}
