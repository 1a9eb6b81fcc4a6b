import { trackEvent } from '../../foundation/analytics';
import { report } from '../../foundation/reactive';
import { areEqual } from '../../foundation/values';
import { recallSent, sendNew } from '../../components/send-new';
import { changes } from '../../data/changes';
import { notice } from '../../data/request/notice';
import { mayHaveArrived } from '../../data/request/outcome';
import { failureMessage } from '../../data/request/service';
import { showFailure } from '../../data/request/show-failure';
import { holdMask, uncovered } from '../../data/request/view-mask';
import type { RequestOptions } from '../../data/request/request';
import { session, user } from '../../data/session/current';
import { unnoticed } from '../../data/session/silent';
import { keepGroup, keepItems, removeCountItems, saveCount } from '../group-content';
import { isHeardOr } from '../heard';
import { torvekMobileInventory } from '../operations';
import { keyOf, type Group, type GroupKey } from '../records/group';
import type { CountedTwice } from '../records/items';

const offline = {
  title: 'No Connection',
  message: 'No connection to Torvek found. Unable to upload the count.',
};
const unchanged = { title: 'No Changes', message: 'No items have been changed in this count.' };
const unanswered = {
  title: 'No Answer',
  message:
    'The server has not answered. The count may have arrived all the same. Please upload it again: only what is missing will be sent.',
};
const uncleared = {
  title: 'Error',
  message: 'The count has been uploaded, but this device still holds it. Please try again to finish it.',
};
/** What was sent without an answer may be in it: whoever orders the same by hand would have it twice. */
const closedWithout = ({ LOCAL_SENT }: Group, closed: string) => ({
  title: 'Count Completed',
  message: `${closed} ${
    LOCAL_SENT
      ? 'What was uploaded here without an answer may be in it. What has been counted since is not.'
      : 'What was counted here has not been taken.'
  }`,
});
const closedBefore = {
  title: 'Count Completed',
  message: 'The count was completed when it was first uploaded. What has been changed since is not in it.',
};
/** Nobody knows which of several uploads it was, or what this device couldn't note of it. */
const closedEarlier = {
  title: 'Count Completed',
  message: 'The count was completed by an earlier upload. What has been changed since may not be in it.',
};
const closedUnder = (name: string) => ({
  title: 'Count Completed',
  message: `This count has been completed under the name ${name}. Was it uploaded from this device?`,
});
const done = { title: 'Success!', message: 'The count has been uploaded.' };

/** The device remembers what the server has, so that nothing is sent twice; it goes on also when it can't. */
async function note(group: Group, known: Partial<Pick<Group, 'LOCAL_SENT' | 'LOCAL_UPLOADED'>>) {
  group.set(known);
  await keepGroup(group).catch(report);
}

/** What a refusal means is found out before the person reads of it; the rest they are told at once. */
const untold = { mask: false, showErrorPopup: false };
const toldBefore = { showExpirePopup: false, showNoConnectionPopup: false };

/** The server's reason for giving out no items of a count that is completed. */
const COMPLETED = 413;

/**
 * A name may be in use on several devices: what was sent from here without an answer may not have arrived, and a full
 * device doesn't note that it has sent a count.
 */
async function isFromHere(group: Group, name: string): Promise<boolean> {
  const isOwn = await uncovered(() => notice.confirm(closedUnder(name)));
  if (!isOwn) void notice.alert(closedWithout(group, 'The count has been completed from another device.'));
  return isOwn;
}

/** What the server says of the count among those that are completed; null where it doesn't answer. */
async function findCompleted({ id, TQ_LOC: tqLoc }: Group, options: RequestOptions = { mask: false }) {
  const { success, data } = await torvekMobileInventory.groups({ tqLoc, COUNT_COMPLETED: 'Y' }, options);
  const rows = success ? (data.rows as (GroupKey & { COMPLETED_BY?: string })[]) : null;
  return rows && { completed: rows.find((each) => keyOf(each) === id) };
}

/** Others may have completed a count that goes on here, where nothing else tells of it. */
export async function isCompletedElsewhere(group: Group): Promise<boolean> {
  const found = await findCompleted(group, unnoticed);
  return !!found?.completed && !group.LOCAL_SENT && !group.LOCAL_UPLOADED;
}

/** Whether it was an upload from here that has completed the count; if not, the person hears so. */
async function hasCompleted(group: Group): Promise<boolean> {
  const found = await findCompleted(group);
  if (!found) return false;
  const { completed } = found;
  const sender = (group.LOCAL_SENT && group.LOCAL_SENT_BY) || user.userId;
  const name = completed?.COMPLETED_BY?.toUpperCase();
  if (!name || name !== sender?.toUpperCase()) {
    void notice.alert(closedWithout(group, 'Somebody else has completed this count.'));
    return false;
  }
  if (!(await isFromHere(group, name))) return false;
  const isKnown = group.LOCAL_SENT && !group.LOCAL_SENT_LESS;
  if (!isKnown) void notice.alert(closedEarlier);
  else if (!areEqual(group.figuresToSend, group.LOCAL_SENT)) void notice.alert(closedBefore);
  return true;
}

/** Takes what has changed at the server; false, after a word about it, when somebody else has counted the same. */
async function takeOver(group: Group, rows: readonly object[]): Promise<boolean> {
  const twice = group.ITEMS.takeOver(rows, group.LOCAL_SENT ?? {});
  // Where the device is ended before it can keep this, or the person can read of it, all that is found out anew.
  if (twice.length) await tellOfTwice(twice);
  group.set({ LOCAL_SENT: null });
  await saveCount(group);
  return !twice.length;
}

function tellOfTwice(twice: readonly CountedTwice[]) {
  const named = twice
    .slice(0, 10)
    .map(({ item, theirs }) => `${item.SHOWN_TQNO}: ${theirs ?? 0}, here ${item.ACTUAL_COUNT ?? 0}`);
  if (twice.length > named.length) named.push(`and ${twice.length - named.length} more`);
  const message = `Somebody else has counted the same items meanwhile. Uploading again replaces their counts with yours:\n${named.join('\n')}`;
  return uncovered(() => notice.alert({ title: 'Counted Twice', message }));
}

/**
 * After an upload without an answer: what has arrived isn't sent again. Answers whether the server takes more, or null
 * when it doesn't tell.
 */
async function settleSent(group: Group): Promise<boolean | null> {
  const { LOCAL_SENT, ITEMS } = group;
  if (!LOCAL_SENT) return true;
  const outcome = await torvekMobileInventory.items(ITEMS.asked, untold);
  if (Number(outcome.code) === COMPLETED) return (await hasCompleted(group)) ? false : null;
  if (!outcome.success) {
    const texts = torvekMobileInventory.items.operation.options;
    showFailure(outcome, { ...texts, ...toldBefore, isRead: true, showTimeoutPopup: false });
    return null;
  }
  group.UPLOADED_ROWS = outcome.data.rows;
  const takesMore = await takeOver(group, outcome.data.rows);
  // A slow server may still be at it.
  if (ITEMS.hasAll(LOCAL_SENT) && !areEqual(group.figuresToSend, LOCAL_SENT)) group.LOCAL_SENT_LESS = true;
  return takesMore || null;
}

/**
 * After a refusal, which may stand for one line that has changed there, or for a count that has arrived before and could
 * not be noted here. Answers whether it has arrived, or null when the person has been told what keeps it.
 */
async function lookAgain(group: Group): Promise<boolean | null> {
  const { success, code, data } = await torvekMobileInventory.items(group.ITEMS.asked, untold);
  if (Number(code) === COMPLETED) return (await hasCompleted(group)) || null;
  if (!success) return false;
  if (!(await takeOver(group, data.rows))) return null;
  if (group.hasLocalUpdates()) return false;
  group.UPLOADED_ROWS = data.rows;
  return true;
}

async function sendCount(group: Group): Promise<boolean> {
  if (group.LOCAL_UPLOADED) return true;
  const takesMore = await settleSent(group);
  if (takesMore === null) return false;
  const hasMail = group.USE_EMAIL && group.EMAIL_RECIPIENTS.length > 0;
  if (takesMore && group.hasLocalUpdates()) {
    // The application may be ended before the answer comes. A device that can't keep the items doesn't note this either.
    group.set({
      LOCAL_SENT: group.figuresToSend,
      LOCAL_SENT_BY: user.userId ?? '',
      // They are from before.
      UPLOADED_ROWS: null,
    });
    await saveCount(group);
    const sent = group.fetchUploadData();
    const outcome = await torvekMobileInventory.updateMobileGroupItemsArray(sent, {
      ...untold,
      showTimeoutPopup: false,
    });
    if (!outcome.success) {
      if (outcome.fate === 'unknown') void notice.alert(unanswered);
      if (mayHaveArrived(outcome)) return false;
      await note(group, { LOCAL_SENT: null });
      const hasArrived = await lookAgain(group);
      // Some lines are there by now, have changed there or stand under other numbers: nothing keeps the rest.
      if (hasArrived === false && !areEqual(sent, group.fetchUploadData())) return sendCount(group);
      if (hasArrived === false)
        showFailure(outcome, { failureMessage, showServerError: true, ...toldBefore });
      if (!hasArrived) return false;
    } else group.UPLOADED_ROWS = outcome.data.groupData ?? null;
  }
  await note(group, { LOCAL_UPLOADED: { mail: hasMail ? group.fetchEmailData() : null } });
  return true;
}

/** As it was noted, to whom and with which words the person says now. */
async function sendMail(group: Group): Promise<boolean> {
  const { mail: noted, isMailSent = false } = group.LOCAL_UPLOADED!;
  if (!noted) return true;
  if (isMailSent) recallSent(group, torvekMobileInventory.countEmailPassthrough.operation);
  const { emailTo, emailBody, closeCountGroup } = group.fetchEmailData();
  const mail = { ...noted, emailTo, emailBody, closeCountGroup };
  // The application may be ended before the answer comes.
  await note(group, { LOCAL_UPLOADED: { mail, isMailSent: true } });
  const outcome = await sendNew('email', group, (options) =>
    torvekMobileInventory.countEmailPassthrough(mail, {
      ...options,
      mask: false,
      showMissingErrorPopup: true,
    }),
  );
  const left = { mail, isMailSent: isMailSent || mayHaveArrived(outcome) };
  await note(group, { LOCAL_UPLOADED: outcome.success ? { mail: null } : left });
  return outcome.success;
}

/** The group goes on with what the server made of it, or leaves the device. */
async function cleanUp(group: Group): Promise<boolean> {
  try {
    if (group.UPLOADED_ROWS) await keepItems(group, group.UPLOADED_ROWS);
    else await removeCountItems(group);
    return true;
  } catch (error) {
    report(error);
    void notice.alert(uncleared);
    return false;
  }
}

const sendAll = async (group: Group) =>
  (await isHeardOr(offline)) && (await sendCount(group)) && (await sendMail(group)) && (await cleanUp(group));

/** Sends what was counted, then its mail, and clears the device; what has succeeded isn't repeated the next time. */
export async function uploadCountGroup(group: Group): Promise<boolean> {
  if (!session.isOnline) {
    void notice.alert(offline);
    return false;
  }
  if (!group.LOCAL_UPLOADED && !group.LOCAL_SENT && !group.hasLocalUpdates()) {
    void notice.alert(unchanged);
    return false;
  }
  const isDone = await sendAll(group).finally(holdMask());
  // The customer's shelves may have been filled up by an order.
  changes.tell('counts', 'orders');
  if (!isDone) return false;
  const { TQ_LOC, COUNT_PLAN_ID, GROUP_ID, STOREROOM_NO } = group;
  trackEvent('Count/Submit-Group', [TQ_LOC, COUNT_PLAN_ID, GROUP_ID, STOREROOM_NO]);
  void notice.alert(done);
  return true;
}
