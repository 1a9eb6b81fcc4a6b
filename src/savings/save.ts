import { type Message, notice } from '../data/request/notice';
import type { AnyReply } from '../data/request/operation';
import { allPages } from '../data/store/paged';
import { catchUp, joinedWith } from '../components/catch-up';
import { findListed, MadeHere } from '../components/find-created';
import { sendNew } from '../components/send-new';
import { notHere } from '../components/submit';
import { pruneEmpty } from '../foundation/values';
import { costSavings, items } from './operations';
import { Item } from './records/item';

const answers: Readonly<Record<string, string>> = {
  A: 'These cost savings have been approved',
  D: 'These cost savings have been rejected',
  I: 'More information about these cost savings has been requested',
};

/** What nobody may change unseen: the customer has signed it since it was so, or decided on it. */
function settledSince(before: Partial<Item>, item: Item): string | Message | false {
  const { SIGNATURE_IMG_PATH, CAN_UPDATE, CUST_APPROVED } = before;
  const mayNoLonger = CAN_UPDATE && !item.CAN_UPDATE;
  // Nobody has decided: another tab has gone to a location where the person only looks.
  if (mayNoLonger && CUST_APPROVED === item.CUST_APPROVED) return notHere();
  if (mayNoLonger) return 'These cost savings have been decided on meanwhile.';
  // Saved again, they would wait for another decision.
  const answer = CUST_APPROVED !== item.CUST_APPROVED && answers[item.CUST_APPROVED];
  if (answer) return [`${answer} meanwhile.`, item.CUST_REJ_REASON].filter(Boolean).join(' ');
  const isSigned = !SIGNATURE_IMG_PATH && !!item.SIGNATURE_IMG_PATH;
  return (
    isSigned && `${item.PRINT_SIGNATURE} has signed these cost savings as they were before your changes.`
  );
}

/**
 * Takes what others have saved of it since, and answers how they have it. Nothing comes, after a word about it, where that
 * is settled: whoever goes on then knows.
 */
async function follow(item: Item) {
  const { TQ_LOC, VAS_CTL_NO, SIGNATURE_IMG_PATH, CAN_UPDATE, CUST_APPROVED } = item;
  const { operation } = costSavings.viewCostSavingsDetail;
  const theirs = await catchUp(item, { operation, params: { TQ_LOC, VAS_CTL_NO } });
  const settled = settledSince({ SIGNATURE_IMG_PATH, CAN_UPDATE, CUST_APPROVED }, item);
  if (!settled) return { theirs };
  void notice.alert(
    typeof settled === 'string' ? { title: 'Cost Savings Changed', message: settled } : settled,
  );
  return null;
}

/** Whether something that goes to the server at once may be taken out of it. */
export const isUnsettled = async (item: Item) => !!(await follow(item).catch(() => null));

const recorded = new MadeHere();

const said = ({ DATE_OF_SERVICE, CUST_NAME, PROBLEM_SOLUTION, VAS_EXT_PRICE }: Item) =>
  [DATE_OF_SERVICE, CUST_NAME, PROBLEM_SOLUTION, Number(VAS_EXT_PRICE)] as const;

/** Without an answer the savings of the account say whether a new one is among them by now. */
function findRecorded(item: Item) {
  const { TQ_LOC, CUSTOMER_NO, CURR_NATL_ACCT_NO, ORDER_CTL_NO, ORDER_LINE_NO, VAS_CODE } = item;
  const account = CUSTOMER_NO ? { CUSTOMER_NO } : { NATL_ACCT_NO: CURR_NATL_ACCT_NO };
  const place = pruneEmpty({ TQ_LOC, ORDER_CTL_NO, ORDER_LINE_NO, VAS_CODE });
  return findListed<AnyReply>(items, { ...allPages, ...account, ...place }, said(item), (row) =>
    recorded.has(row.VAS_CTL_NO) ? [] : said(Item.read(row)),
  );
}

/** True once the server has it, which the record then knows too. What others have saved of it stays. */
export async function save(item: Item): Promise<boolean> {
  const followed = item.isSaved ? await follow(item) : { theirs: undefined };
  if (!followed) return false;
  const { theirs } = followed;
  const joined = theirs ? joinedWith(theirs, item, ['PROBLEM_SOLUTION']) : {};
  const outcome = await (item.isSaved
    ? costSavings.updateCostSavings({ ...item.updateBody(), ...joined })
    : sendNew<AnyReply>(
        'cost savings',
        item,
        (options) => costSavings.createCostSavings(item.createBody(), options),
        findRecorded(item),
      ));
  if (outcome.fate === 'unknown') item.noteUnheard();
  // From now on it is as others make it, also where it goes on to be signed.
  if (!outcome.success) return false;
  item.set({ ...joined, ...outcome.data }, { commit: true });
  recorded.add(item.VAS_CTL_NO);
  return true;
}
