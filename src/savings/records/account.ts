/*
 * Holds the savings accounts of corporations and of branch customers, and the lists that show
 * them. Both kinds extend one base with the sums and the terms of the agreement, and both load a
 * single record through the same operation. The three stores differ in model and list operation
 * but share paging and sorting.
 */
import { Account } from '../../data/common/account';
import { boolean, date, each, number, record, text } from '../../data/record';
import { serverSource } from '../../data/request/server-source';
import { store } from '../../data/store';
import { toProperCase } from '../../foundation/text';
import { accountsOfCorporation, corporateAccounts, costSavings, localAccounts } from '../operations';

/**
 * The terms lie in a nested object of the server's answer: agreed('commitPercent') maps COMMIT_PCT
 * to AGREEMENT_INFO.commitPercent.
 */
const agreed = (name: string) => ({ mapping: `AGREEMENT_INFO.${name}` });
const source = serverSource(costSavings.customerDetail.operation);

/** What was promised to an account, and what it has got. */
class SavingsAccount extends record('cost savings account', {
  ...each(number(), ['APPROVED', 'COMMIT_ON_CUR_SALES', 'DISAPPROVED', 'PENDING', 'PROJ_SALES', 'SALES']),
  CORP_ACCT_NO: text(),
  CA_CTL_NO: text(agreed('caCtlNo')),
  COMMIT_DOLLAR: number(agreed('commitDollar')),
  COMMIT_END_DATE: date('Y-m-d', agreed('commitEndDate')),
  COMMIT_PCT: number(agreed('commitPercent')),
  COMMIT_START_DATE: date('Y-m-d', agreed('commitStartDate')),
  COMMIT_STATUS: text(agreed('commitStatus')),
  CORP_APPR_REQ: boolean(agreed('corpApprReq')),
  CUST_APPR_REQ: boolean(agreed('custApprReq')),
  GUARANTEE_PAID: boolean(agreed('guaranteePaid')),
  REPORTS_REQUIRED: boolean(agreed('reportsRequired')),
  REPORT_TITLE: text(agreed('reportTitle')),
  SEQ_NO: text(agreed('seqNo')),
  VAS_CRP_CTL_NO: text(agreed('vascrpCtlNo')),
  VAS_CRP_TQ_LOC: text(agreed('vascrpTqLoc')),
}) {
  get ACTUAL_PCT() {
    return actualPercent(this.APPROVED, this.COMMIT_ON_CUR_SALES);
  }
}

/**
 * 50 approved of 200 committed gives 25, and 300 of 200 gives 150, as nothing caps it. Without a
 * commitment the answer is 0, where dividing would give Infinity or NaN.
 */
export const actualPercent = (approved: number, committed: number) =>
  committed ? (100 * approved) / committed : 0;

export class CorporateAccount extends record(
  'corporate cost savings account',
  { CORP_ACCT_NAME: text({ convert: toProperCase }) },
  { base: SavingsAccount, source },
) {
  static override readonly keyNames = ['CORP_ACCT_NO'];

  /** The account's number begins with it. */
  get CORP_ACCT_LOC() {
    return Account.keyed(this.CORP_ACCT_NO, true).location;
  }
}

/** A customer of a branch; without a number a location with its customers. */
export class LocalAccount extends record(
  'local cost savings account',
  {
    ...each(text({ convert: toProperCase }), ['CUSTOMER_NAME', 'SHORT_NAME']),
    ...each(text(), ['CUSTOMER_NO', 'DISPLAY_LOC', 'TQ_LOC']),
  },
  { base: SavingsAccount, source },
) {
  /**
   * A location's own row has no customer number, so the locations must be part of the key to tell
   * such rows apart.
   */
  static override readonly keyNames = ['TQ_LOC', 'CUSTOMER_NO', 'DISPLAY_LOC'];
}

/**
 * The server sorts, because the client holds pages and not the whole list; the largest approved
 * sums come first.
 */
const paged = {
  paging: true,
  remoteSort: true,
  sorters: [{ property: 'APPROVED', direction: 'DESC' }],
} as const;

export const CorporateAccounts = store({
  model: CorporateAccount,
  source: serverSource(corporateAccounts),
  ...paged,
});
export const LocalAccounts = store({ model: LocalAccount, source: serverSource(localAccounts), ...paged });
export const AccountsOfCorporation = store({
  model: LocalAccount,
  source: serverSource(accountsOfCorporation),
  ...paged,
});
