import { Account } from '../data/common/account';
import type { AnyReply } from '../data/request/operation';
import type { RequestOptions } from '../data/request/request';
import { toProperCase } from '../foundation/text';
import { isPlainObject } from '../foundation/values';
import { customerData } from './operations';

/** What is known of an account at once. */
export interface Snapshot {
  readonly account: Account;
  /** In the server's words; any member may be missing. */
  readonly data: AnyReply;
}

/** The account's name, as people write it; empty where nobody knows it. */
export const nameOf = (snapshot: Snapshot | null) =>
  toProperCase(snapshot?.data.profile?.CUSTOMER_NAME ?? '');

/** Undefined, after a word about it, where the server tells nothing. */
export async function loadSnapshot(
  asked: Account,
  options: RequestOptions = {},
): Promise<Snapshot | undefined> {
  const { isNational, number, location, controlNo, params } = asked;
  const { success, data } = isNational
    ? await customerData.national(
        {
          ...params,
          NATL_ACCT_NO: number,
          NATL_ACCT_LOC: location,
          PA_CA_CTL_NO: controlNo,
          CUSTOMER_NAME: '',
        },
        options,
      )
    : await customerData.local({ custNo: number, tqLoc: location, EMULATION_LOC: location }, options);
  return success && isPlainObject(data) ? { account: Account.of(data.profile) ?? asked, data } : undefined;
}
