import { isObject } from '../request/error-codes';
import { any, boolean, flag, number, record, text } from '../record';
import type { AnyReply } from '../request/operation';
import { USER, VIRTUAL_BRANCH } from '../constants';
import { Organisation } from './organisation';
import { homeOf } from './rollup-info';
import type { SignInReply } from './sign-in-reply';
import { userStorage } from './user-storage';

const trim = (value: unknown) => (typeof value === 'string' ? value.trim() : value);

function trimMembers(value: any): any {
  if (Array.isArray(value)) return value.map((each) => (Array.isArray(each) ? each.map(trim) : trim(each)));
  if (!isObject(value)) return value;
  return Object.fromEntries(Object.entries(value).map(([name, each]) => [name, trim(each)]));
}

/** An object or a list whose texts lose the blanks around them. */
const trimmed = () => any<any>({ convert: trimMembers });

const identity = {
  cookie: text({ allowNull: true }),
  sessionId: text({ allowNull: true }),
};

/** Nobody has signed in. */
export class Guest extends record('user_guest', { ...identity, userId: text(), userName: text() }) {
  readonly type = USER.GUEST;
}

/** A member of staff. */
export class Ulda extends record('user_ulda', {
  ...identity,
  /** Rights by their codes, and the person's id. */
  accessControl: any<AnyReply>({ default: {} }),
  active: boolean(),
  attribute: any<AnyReply>({ default: {} }),
  commissionSecurity: trimmed(),
  contactInfo: trimmed(),
  /** Ids of locations. */
  currentRollup: text(),
  defaultRollup: text(),
  previousRollup: text(),
  features: any<unknown>(),
  notifications: any<AnyReply | null>(),
  prospectsUser: flag(),
  /** The organisation as the server sends it. */
  rolluptree: any<readonly AnyReply[]>({ default: [] }),
  team: boolean(),
  userRealm: trimmed(),
}) {
  readonly type = USER.ULDA;
  #organisation: Organisation | null = null;

  get userId(): string {
    return this.accessControl.USERID ?? '';
  }

  get userName() {
    return this.userId;
  }

  /** The locations that the person may see. */
  get organisation() {
    const { rolluptree } = this;
    if (this.#organisation?.source !== rolluptree) this.#organisation = new Organisation(rolluptree);
    return this.#organisation!;
  }

  /** Begins at the default location unless one that the person may see has been chosen. */
  settleLocations() {
    const known = (id: string | null) => this.organisation.find(id)?.id ?? null;
    const defaultRollup = known(this.defaultRollup) ?? known(homeOf(this.attribute));
    this.set({ defaultRollup, currentRollup: known(this.currentRollup) ?? defaultRollup });
  }
}

/** Which of the customer's accounts was chosen, as the server wants to hear it. */
export interface Account {
  readonly branchNum: string;
  readonly customerNum: string;
  /** Its place in the list of accounts. */
  readonly defaultCustomerNum: number;
}

/** A customer of the web store. */
export class TqCom extends record('user_tq_com', {
  ...identity,
  account: any<Account | null>(),
  allowARCreditCard: flag(),
  allowARDownload: flag(),
  allowAcctStatus: flag(),
  allowQelNatlAcct: flag(),
  allowQelNotesUpdate: flag(),
  allowQelWarrUpdate: flag(),
  allowOrder: flag(),
  allowParm: flag(),
  allowQUARN: flag(),
  allowUpdateAsset: flag(),
  approverRules: any<unknown>(),
  branchInfo: trimmed(),
  branchNum: text(),
  corpCd: text(),
  corpView: text(),
  courionRegStatus: text(),
  creditCardOnly: flag(),
  currentBalance: number({ allowNull: true }),
  customerFilters: any<unknown>(),
  customerFullInfo: trimmed(),
  customerList: trimmed(),
  customerName: text(),
  customerNum: text(),
  customerSolrFilters: any<unknown>(),
  customerType: text(),
  department: text(),
  email: text(),
  filterCustomer: flag(),
  formItemCount: number({ allowNull: true }),
  itemMatGroup: text(),
  mfrCtlNo: text(),
  name: text(),
  natlAcctNo: flag(),
  needingApprovalCount: text(),
  ocnNo: text(),
  openOrderCount: number({ allowNull: true }),
  openQuoteCount: number({ allowNull: true }),
  orderForm: flag(),
  orderTemplateList: any<unknown>(),
  pastDueBalance: number({ allowNull: true }),
  pendingApprovalCount: number({ allowNull: true }),
  porProcessType: text(),
  productConfig: flag(),
  PROJECT_TRACKING_INQ: flag(),
  PROJECT_TRACKING_UPD: flag(),
  punchout: text(),
  punchoutType: text(),
  qelTqLoc: text(),
  quoteOnly: flag(),
  sc50Flag: flag(),
  showAllDcInv: flag(),
  showCorpInv: flag(),
  showDcInv: flag(),
  showLocInv: flag(),
  siteCode: text(),
  storeroomReport: flag(),
  submitterRules: any<unknown>(),
  tqCorpLoc: text(),
  unfinishedOrderCount: number({ allowNull: true }),
  userID: text(),
  userName: text(),
  viewCSM: flag(),
  viewHazMat: flag(),
  viewIndustrial: flag(),
  viewIntchg: flag(),
  viewInventory: text(),
  viewLocIntchgInv: flag(),
  viewPrice: flag(),
  viewReport: flag(),
  viewSrvDcIntchgInv: flag(),
  viewTqno: flag(),
}) {
  readonly type = USER.TQ_COM;

  get userId() {
    return this.userID;
  }

  get isVirtualUser() {
    return this.branchNum === VIRTUAL_BRANCH;
  }

  get isBranchUser() {
    return !this.isVirtualUser;
  }
}

export type UserRecord = Guest | Ulda | TqCom;

/** A customer as the server describes them, for one of their accounts. */
export const customerFrom = (reply: SignInReply, sessionId: string | null, account: Account | null) =>
  new TqCom({ sessionId, ...reply.userInfo, account });

/** Whoever a sign-in reply names; a guest when it names nobody. Without a connection staff have no session. */
export function userFrom(reply: SignInReply | null, isOffline = false): UserRecord {
  const { user, userInfo, sessionId, ...rest } = reply ?? {};
  const { cookie, features, notifications } = rest;
  if (isObject(user) && (sessionId || isOffline))
    return new Ulda({ sessionId, cookie, features, notifications, ...user });
  if (isObject(userInfo) && sessionId) return new TqCom({ sessionId, cookie, ...userInfo });
  return new Guest();
}

const kinds = { [USER.ULDA]: Ulda, [USER.TQ_COM]: TqCom, [USER.GUEST]: Guest };

/** The person as they were before a reload; null when nothing usable is stored. */
export function storedUser(): UserRecord | null {
  const data = userStorage.readUser();
  return isObject(data) ? new (kinds[data.type as keyof typeof kinds] ?? Guest)(data) : null;
}

export const storeUser = (user: UserRecord) => userStorage.writeUser({ ...user.getData(), type: user.type });
