import { device } from '../../device/device';
import { bindings, type Component, create, define, Display, element } from '../../foundation/component';
import { picture } from '../../foundation/controls';
import { router } from '../../foundation/router';
import type { Action } from '../../components/actions';
import { accountKey, isOtherAccount, leavePage, NavContainer, TitleBar } from '../../components/navigation';
import { pages } from '../../components/pages';
import { notice } from '../../data/request/notice';
import { holdMask } from '../../data/request/view-mask';
import { session, signIn } from '../../data/session/current';
import { silent } from '../../data/session/silent';
import { removeCount, saveCount } from '../group-content';
import type { Group } from '../records/group';
import type { Item } from '../records/item';
import { CountingView } from './counting-view';
import { DoneTray } from './done-tray';
import { EmailPage } from './email-page';
import './group-page.css';
import { findItem } from './find-item';
import { ManualItemTray } from './manual-item-tray';
import { RecentActivityPage } from './recent-activity-page';
import { ReviewPage } from './review-page';
import { isCompletedElsewhere, uploadCountGroup } from './upload';

/** As long as somebody counts, the server hears this often that they are still there. */
const pingEvery = 300_000;

const unevenBelt = {
  title: 'Error',
  message: 'Both the length and width must be either both greater than 0 or both 0',
};
const notSaved = {
  title: 'Error',
  message: 'There was a problem saving the count. Please try again later.',
};
const zeroes = {
  title: 'Add Zero Count to Uncounted',
  message: 'Are you sure you want to set all uncounted items to 0?',
};
const completed = {
  title: 'Count Completed',
  message: 'This count has been completed from another device. What is counted here will not be taken.',
};
const elsewhere = {
  title: 'Account Changed',
  message:
    'You have changed to another account in another tab. Please change back to the account whose stock this is, and upload the count then.',
};
const notFound = 'No items matched your search';
const hidden = { title: 'Item Added', message: 'The item is in the count. The filter of the list hides it.' };
const losing = {
  title: 'Exit Count',
  message: 'Any data will be lost unless it is uploaded. Are you sure you want to leave?',
};

class Mark extends define(Display, { type: 'count_mark' }) {
  override template() {
    return picture('mark');
  }
}

class CountTitleBar extends define(TitleBar, {
  type: 'count_page_title_bar',
  eConfig: { mark: element(Mark) },
  eLayout: ['mark', '...'],
}) {}

/**
 * One group being counted. It covers the tabs until the count is sent, kept for later or given up: going back alone
 * doesn't leave it, and no change of the connection takes it away.
 */
export class GroupPage extends define(NavContainer, {
  type: 'count_page_group',
  settings: {
    hideMainToolbar: true,
    countGroup: null as Group | null,
    item: null as Item | null,
  },
  eConfig: {
    titlebar: element(CountTitleBar),
    counting: element(CountingView),
    doneTray: element(DoneTray),
  },
}) {
  static bindings = bindings<GroupPage>({
    counting: {
      group: (me) => me.getCountGroup(),
      item: (me) => me.getItem(),
      actions: (me) => me.#groupActions,
      leaveItem: (me) => () => me.leaveItem(),
    },
    doneTray: { actions: (me) => me.#doneActions },
  });

  readonly #account = accountKey();
  /** The place of the item among those that the list shows; −1 when a filter hides it. */
  #at = 0;
  /** Stays also while a filter hides it: somebody has looked for it. */
  #found: Item | null = null;
  #cameFromList = false;
  #isLeaving = false;
  /** Somebody has sent the mail from its page. */
  #isMailMeant = false;
  #hasToldOfFailure = false;
  #hasToldOfCompletion = false;

  get group(): Group {
    return this.getCountGroup()!;
  }
  get items() {
    return this.group.ITEMS;
  }

  /** In a browser nothing else holds the count; a device keeps it. */
  get isChanged(): true | undefined {
    return (!this.group.LOCAL_COUNT_DOWNLOADED && this.group.hasLocalUpdates()) || undefined;
  }

  protected override ready() {
    super.ready();
    const view = this.getCounting()!;
    view.getSearchBox()!.setHandler((text) => this.search(text));
    view.getList()!.on('list_item_tap', (_list, item) => this.#tapItem(item));
    const detail = view.getDetail()!;
    detail.on('action_next', () => this.#step(1));
    detail.on('action_prev', () => this.#step(-1));
    detail.on('action_done', () => this.#offerWaysOut());
    this.on('before_go_back_from', () => this.#isLeaving || this.#offerWaysOut());
    this.keep(this.items.on('data_changed', () => this.#followItems()));
    this.#followItems();
    this.follow(
      () => session.isOnline,
      (isOnline) => void (isOnline && this.#tellIfCompleted()),
    );
    // The application may be ended while nobody sees it.
    const saveUnseen = () => void (document.hidden && this.save());
    document.addEventListener('visibilitychange', saveUnseen);
    this.keep(() => document.removeEventListener('visibilitychange', saveUnseen));
    session.deferModeTransition = true;
    session.suppressTimeoutNotification = true;
    const ping = setInterval(
      () => void this.#ping().then((isHeard) => (isHeard ? this.#tellIfCompleted() : clearInterval(ping))),
      pingEvery,
    );
    this.keep(() => clearInterval(ping));
  }

  /** Whoever goes on with such a count would learn at its end that nothing of it is taken. */
  async #tellIfCompleted() {
    if (this.#hasToldOfCompletion || !(await isCompletedElsewhere(this.group))) return;
    if (this.#isLeaving || this.isEnded) return;
    this.#hasToldOfCompletion = true;
    void notice.alert(completed);
  }

  async #ping(): Promise<boolean> {
    return session.isOnline && (await signIn.checkStatus({ ...silent, mask: false })).success;
  }

  // --- the item that is counted

  /** It stays when the list changes; when a filter hides it, the first one takes its place or the person chooses. */
  #followItems() {
    const { rows } = this.items;
    const item = this.getItem();
    const at = item ? rows.indexOf(item) : -1;
    if (at >= 0) this.#at = at;
    else if (!item || item !== this.#found) this.#show(!item || this.#at === 0 ? 0 : -1);
  }

  #show(at: number) {
    this.#at = at;
    this.setItem(this.items.rows[at] ?? null);
  }

  /** The filter stays, which says what is counted as 0 at the end. */
  #showFound(item: Item) {
    this.#at = this.items.indexOf(item);
    this.#found = this.#at < 0 ? item : null;
    this.setItem(item);
    // The list doesn't show that it is there.
    if (this.#found) this.#leaveList();
  }

  /** Where the list has a tab of its own, "Next" leads back to it. */
  #leaveList() {
    const view = this.getCounting()!;
    const tabs = view.getTabs()!;
    if (tabs.activeItem !== view.getList()) return;
    this.#cameFromList = true;
    void tabs.activate(view.getDetail());
  }

  /** A belt has both a width and a length, or neither. */
  #isWhole(): boolean {
    const item = this.getItem();
    if (!item || !this.group.IS_PI_BELTING) return true;
    const { ACTUAL_ITEM_WIDTH: width, ACTUAL_ITEM_LENGTH: length } = item;
    const isWhole = !width === !length && (width === null) === (length === null);
    if (!isWhole) void notice.alert(unevenBelt);
    return isWhole;
  }

  /** Keeps what was typed before the person goes on; false when it can't stay so. */
  leaveItem(): boolean {
    const isCountable = this.getCounting()!.getDetail()!.getKeypad()?.isCountable() ?? true;
    if (!isCountable || !this.#isWhole()) return false;
    void this.save();
    return true;
  }

  /** The device has what was counted so far; when it can't keep it, the person hears so once until it can again. */
  async save(): Promise<boolean> {
    const isSaved = await saveCount(this.group);
    if (!isSaved && !this.#hasToldOfFailure) void notice.alert(notSaved);
    this.#hasToldOfFailure = !isSaved;
    return isSaved;
  }

  #step(by: 1 | -1) {
    if (!this.leaveItem()) return;
    const view = this.getCounting()!;
    const isBackToList = this.#cameFromList && view.isFolded;
    this.#cameFromList = false;
    view.isDone = isBackToList;
    if (isBackToList) void view.getTabs()!.activate(view.getList());
    else if (this.items.rows[this.#at + by]) this.#show(this.#at + by);
  }

  #tapItem(item: Item) {
    if (!this.leaveItem()) {
      this.getCounting()!.getList()!.setSelected(this.getItem());
      return;
    }
    this.#show(this.items.indexOf(item));
    this.#leaveList();
    this.#takeKeyboard();
  }

  /** On a keyboard, what is typed next is the count of the item that was chosen, and Enter goes on to the next one. */
  #takeKeyboard() {
    const view = this.getCounting()!;
    view.isDone = false;
    // On a phone it may be the list that is shown.
    const { el } = view.getTabs()!.activeItem!;
    el.tabIndex = -1;
    el.focus({ preventScroll: true });
  }

  async search(text: string) {
    const found = findItem(this.group, text);
    if (found) {
      if (!this.leaveItem()) return;
      this.#showFound(found);
      this.#takeKeyboard();
    } else if (!this.#takesItems) {
      await notice.alert({ title: 'Not Found', message: notFound });
    } else if (
      await notice.confirm({
        title: 'Not Found',
        message: `${notFound}. Would you like to manually enter one?`,
      })
    )
      this.#addItem();
  }

  // --- what can be done with the group

  /** Once the server has the count, nothing more can be entered. */
  get #takesItems() {
    return this.group.ALLOW_MANUAL_ITEMS && !this.group.LOCAL_UPLOADED;
  }

  get #groupActions(): readonly Action<void>[] {
    const { IS_PI_CONSIGNMENT, IS_INVENTORY_VALUATION, LOCAL_UPLOADED } = this.group;
    return [
      { text: 'Add Item', icon: 'plus-circle', when: () => this.#takesItems, handler: () => this.#addItem() },
      {
        text: 'Recent Activity',
        icon: 'clock',
        when: () => IS_PI_CONSIGNMENT && !LOCAL_UPLOADED && !!this.getItem(),
        handler: () => this.#showRecentActivity(),
      },
      {
        text: 'Add Zero Count to Uncounted',
        icon: 'check',
        when: () => (IS_PI_CONSIGNMENT || IS_INVENTORY_VALUATION) && !LOCAL_UPLOADED,
        handler: () => this.#markItemsAsZero(),
      },
    ];
  }

  #addItem() {
    const tray = create(ManualItemTray, { group: this.group }, this);
    tray.on('added', (_tray, item) => {
      void this.save();
      // Whoever doesn't find it would add it again.
      if (!this.items.rows.includes(item)) void notice.alert(hidden);
    });
    tray.show();
  }

  #showRecentActivity() {
    const page = create(RecentActivityPage, { item: this.getItem(), subTitle: this.group.NAME });
    page.on('action_done', () => {
      if (this.leaveItem()) void leavePage(page);
    });
    // The person is at the next shelf.
    page.on('scanned', (_page, text) => void leavePage(page).then(() => this.search(text)));
    void this.#push(page);
  }

  /** Whoever goes back from the page is at the items again. */
  #push(page: Component) {
    router.leavePlace();
    return this.addItem(page, { animation: 'left' });
  }

  async #markItemsAsZero() {
    if (!(await notice.confirm(zeroes))) return;
    this.items.countRestAsZero();
    await this.save().finally(holdMask());
  }

  // --- the ways out

  /** Going back leads here, too: a count is only left on purpose. */
  #offerWaysOut(): false {
    if (this.leaveItem()) this.getDoneTray()!.show();
    return false;
  }

  get #doneActions(): readonly Action<void>[] {
    const { IS_QUARN, USE_EMAIL } = this.group;
    const isOffline = () => !session.isOnline;
    return [
      {
        text: 'Upload Count',
        icon: 'cloud-upload-alt',
        when: () => !IS_QUARN,
        disabled: isOffline,
        handler: () => this.#submit(),
      },
      { text: 'Review Count', icon: 'file-alt', when: () => IS_QUARN, handler: () => this.#review() },
      {
        text: 'Send Email',
        icon: 'envelope',
        when: () => !IS_QUARN && USE_EMAIL,
        disabled: isOffline,
        handler: () => this.#writeMail(),
      },
      {
        text: 'Save for Later',
        icon: 'clock',
        when: () => device.isNative,
        handler: () => this.#saveForLater(),
      },
      {
        text: 'Exit and Lose Count',
        icon: 'trash-alt',
        kind: 'stop',
        when: () => this.group.isRemovable,
        handler: () => this.#exit(),
      },
    ];
  }

  #review() {
    const submit = () => (this.group.USE_EMAIL ? this.#writeMail() : this.#submit());
    return this.#open(ReviewPage, 'Review', submit);
  }

  #writeMail() {
    return this.#open(EmailPage, 'Email', () => this.#submit(true));
  }

  /** A page of its own before the count is sent. */
  #open(kind: typeof ReviewPage | typeof EmailPage, name: string, submit: () => unknown) {
    this.getDoneTray()!.hide();
    const { group } = this;
    const given = { group, title: `${group.PLAN_TITLE} ${name}`, subTitle: group.NAME, submit };
    return this.#push(create<ReviewPage | EmailPage>(kind, given));
  }

  /** A mail that was only begun goes nowhere, and closes nothing. */
  async #submit(hasMail = false) {
    // The server doesn't know a count of a customer's other accounts.
    if (isOtherAccount(this.#account)) return void notice.alert(elsewhere);
    if (!(await notice.confirm({ title: 'Upload Count?', message: '' }))) return;
    this.#isMailMeant ||= hasMail;
    if (!this.#isMailMeant && !this.group.LOCAL_UPLOADED)
      this.group.set({ EMAIL_RECIPIENTS: [], EMAIL_CLOSE_COUNT: true });
    if (await uploadCountGroup(this.group)) await this.#leave();
  }

  async #saveForLater() {
    const unmask = holdMask();
    this.#hasToldOfFailure = false;
    const isSaved = await this.save().finally(unmask);
    if (isSaved) await this.#leave();
  }

  /** Also a device that can store nothing more lets people go. */
  async #exit() {
    if (!(await notice.confirm(losing))) return;
    this.#hasToldOfFailure = true;
    await removeCount(this.group);
    await this.#leave();
  }

  async #leave() {
    this.#isLeaving = true;
    this.getDoneTray()!.hide();
    await pages.goBackToTabs();
  }

  override end() {
    if (this.isEnded) return;
    // Whoever signs out finds the count again.
    void this.save();
    session.deferModeTransition = false;
    session.suppressTimeoutNotification = false;
    super.end();
  }
}
