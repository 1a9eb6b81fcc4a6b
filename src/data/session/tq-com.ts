import { USER, VIRTUAL_BRANCH } from '../constants';
import { any, each, flag, number, record, text } from '../record';
import type { CustomerLists } from './customer-lists';
import { identity, trimmed } from './user-fields';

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
  ...each(text(), [
    'branchNum',
    'corpCd',
    'corpView',
    'courionRegStatus',
    'customerName',
    'customerNum',
    'customerType',
    'department',
    'email',
    'itemMatGroup',
    'mfrCtlNo',
    'name',
    'needingApprovalCount',
    'ocnNo',
    'porProcessType',
    'punchout',
    'punchoutType',
    'qelTqLoc',
    'siteCode',
    'tqCorpLoc',
    'userID',
    'userName',
    'viewInventory',
  ]),
  ...each(number({ allowNull: true }), [
    'currentBalance',
    'formItemCount',
    'openOrderCount',
    'openQuoteCount',
    'pastDueBalance',
    'pendingApprovalCount',
    'unfinishedOrderCount',
  ]),
  /** What the customer may do and see. */
  ...each(flag(), [
    'allowARCreditCard',
    'allowARDownload',
    'allowAcctStatus',
    'allowQelNatlAcct',
    'allowQelNotesUpdate',
    'allowQelWarrUpdate',
    'allowOrder',
    'allowParm',
    'allowQUARN',
    'allowUpdateAsset',
    'creditCardOnly',
    'filterCustomer',
    'natlAcctNo',
    'orderForm',
    'productConfig',
    'PROJECT_TRACKING_INQ',
    'PROJECT_TRACKING_UPD',
    'quoteOnly',
    'sc50Flag',
    'showAllDcInv',
    'showCorpInv',
    'showDcInv',
    'showLocInv',
    'storeroomReport',
    'viewCSM',
    'viewHazMat',
    'viewIndustrial',
    'viewIntchg',
    'viewLocIntchgInv',
    'viewPrice',
    'viewReport',
    'viewSrvDcIntchgInv',
    'viewTqno',
  ]),
  ...each(trimmed(), ['branchInfo', 'customerFullInfo', 'customerList']),
  ...each(any<unknown>(), [
    'approverRules',
    'customerFilters',
    'customerSolrFilters',
    'orderTemplateList',
    'submitterRules',
  ]),
}) {
  readonly type = USER.TQ_COM;
  /** Their cards and addresses once somebody has asked for them; see `listsOf`. */
  lists: CustomerLists | null = null;

  get userId() {
    return this.userID;
  }

  /** The one for which the customer acts. */
  get currentAccount(): Account {
    const { account, branchNum, customerNum } = this;
    const list: readonly (readonly string[])[] = this.customerList ?? [];
    const place = list.findIndex(([branch, number]) => branch === branchNum && number === customerNum);
    return account ?? { branchNum, customerNum, defaultCustomerNum: Math.max(0, place) };
  }

  get isVirtualUser() {
    return this.branchNum === VIRTUAL_BRANCH;
  }

  get isBranchUser() {
    return !this.isVirtualUser;
  }

  /** Leaves no cards and addresses in memory. */
  clearSensitiveData() {
    for (const list of Object.values(this.lists ?? {})) list.end();
    this.lists = null;
  }
}
