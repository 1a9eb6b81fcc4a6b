import { changes } from '../data/changes';
import { notice } from '../data/request/notice';
import type { AnyReply } from '../data/request/operation';
import type { Outcome } from '../data/request/outcome';
import type { RequestOptions } from '../data/request/request';
import type { NewOptions } from '../data/request/service';
import { user } from '../data/session/current';
import { TqCom } from '../data/session/tq-com';
import { answered } from '../components/answered';
import { latestOrGiveUp, takeTheirs } from '../components/catch-up';
import { plain } from '../components/find-created';
import { leavePage } from '../components/navigation';
import { pages } from '../components/pages';
import { sendNew } from '../components/send-new';
import { submit } from '../components/submit';
import { unlessLeft } from '../components/unless-left';
import { trackEvent } from '../foundation/analytics';
import { type Component, create, gathered } from '../foundation/component';
import { ask } from '../foundation/controls';
import { writeDate } from '../foundation/date-pattern';
import { formatMoney } from '../foundation/number';
import { dateFormats } from '../foundation/settings';
import { costSavings } from './operations';
import { Item } from './records/item';
import type { SignItem } from './signing/sign-item';

/** Without a customer number nothing can be signed or mailed. */
const hasCustomer = ({ CUSTOMER_NO }: Item) => !!CUSTOMER_NO;

function refuseWithoutCustomer() {
  void notice.alert({
    title: 'Unavailable',
    message: 'Cost savings of a corporate account can’t be signed or mailed.',
  });
}

export async function openSigning(item: Item) {
  if (!hasCustomer(item)) return refuseWithoutCustomer();
  const seen = seenOf(item);
  // On a slow line people would go on meanwhile, and it would open above something else.
  const code = await unlessLeft(import('./signing/sign-item'));
  if (code) await pages.addItemToTab(create(code.SignItem, { item, seen }));
}

export async function openReceipt(item: Item) {
  if (!hasCustomer(item)) return refuseWithoutCustomer();
  const seen = seenOf(item);
  const code = await unlessLeft(import('./signing/email-receipt'));
  if (code) await pages.addItemToTab(create(code.EmailReceipt, { item, seen }));
}

const offerReceipt = async (title: string, item: Item) => {
  const message = 'Would you like to email a receipt of this cost savings?';
  if (hasCustomer(item) && (await notice.confirm({ title, message }))) await openReceipt(item);
};

/** What people have read before they go on: their page may renew itself until the server has answered. */
export interface Seen {
  worth: string;
  solution: string;
}

const seenOf = ({ VAS_EXT_PRICE, PROBLEM_SOLUTION }: Item): Seen => ({
  worth: formatMoney(VAS_EXT_PRICE ?? 0),
  solution: PROBLEM_SOLUTION,
});

/**
 * Nobody decides about a worth or words, signs or mails them, that a colleague has given the saving since: they see them
 * first. What is `done` already, by whomever, isn't done again.
 */
export async function isAsSeen(
  item: Item,
  seen: Seen,
  done: () => string | false = () => false,
): Promise<boolean> {
  const { TQ_LOC, VAS_CTL_NO } = item;
  const view = latestOrGiveUp((options) =>
    costSavings.viewCostSavingsDetail({ TQ_LOC, VAS_CTL_NO }, options),
  );
  const outcome = await view.catch(() => null);
  if (!outcome) return false;
  takeTheirs(item, outcome.data, { TQ_LOC, VAS_CTL_NO });
  const already = done();
  if (already) {
    void notice.alert({ title: 'Cost Savings Changed', message: already });
    return false;
  }
  const now = seenOf(item);
  const news = [
    now.worth !== seen.worth && `They come to ${now.worth} now, not to ${seen.worth}.`,
    plain(now.solution) !== plain(seen.solution) && `Their "Problem Solution" is “${now.solution}” now.`,
  ].filter(Boolean);
  if (!news.length) return true;
  Object.assign(seen, now);
  const message = ['Somebody else has changed these cost savings meanwhile.', ...news].join(' ');
  void notice.alert({ title: 'Cost Savings Changed', message });
  return false;
}

/** Looks whether it has arrived at the server, which hasn't answered: it could be neither signed nor decided on again. */
const findDone =
  ({ TQ_LOC, VAS_CTL_NO }: Item, isDone: (now: Item) => boolean) =>
  async (options: RequestOptions) => {
    const { success, data } = await costSavings.viewCostSavingsDetail({ TQ_LOC, VAS_CTL_NO }, options);
    if (!success) return null;
    return isDone(Item.read(data)) ? {} : undefined;
  };

interface Step {
  readonly name: 'decision' | 'signature';
  readonly isDone: (now: Item) => boolean;
  /** Says so where it is settled, by whomever. */
  readonly settled: () => string | false;
  readonly send: (options: NewOptions) => Promise<Outcome<AnyReply>>;
}

/** Pages whose decision or signature got no answer. */
const unheard = new WeakSet<Component>();

/** Whoever tries again after a broken line goes on where their first try has arrived: what follows is still to be done. */
async function settle(
  page: Component,
  item: Item,
  seen: Seen,
  { name, isDone, settled, send }: Step,
): Promise<{ readonly success: boolean; readonly data?: AnyReply | null }> {
  const hasArrived = () => unheard.has(page) && isDone(item);
  if (!(await isAsSeen(item, seen, () => !hasArrived() && settled()))) return { success: false };
  // Lists may have been asked before the line was there again.
  if (hasArrived()) changes.tell('savings');
  const outcome = await sendNew(name, page, send, findDone(item, isDone));
  if (outcome.fate === 'unknown') unheard.add(page);
  // Whoever has changed something since, and sends no other one, goes on with the first.
  return hasArrived() && outcome.fate === 'unsent' ? { success: true, data: {} } : outcome;
}

/** Sends what was drawn; the record is signed from then on. */
export async function sign(page: SignItem) {
  const item = page.getItem()!;
  const [name, drawn] = [page.getTxtName()!, page.getSignature()!];
  const signed = () =>
    !!item.SIGNATURE_IMG_PATH && `${item.PRINT_SIGNATURE} has signed these cost savings already.`;
  const isSigned = await submit({
    check: { validate: () => gathered([name.validate(), drawn.validate()]) },
    send: () => {
      const { TQ_LOC, CUSTOMER_NO, VAS_CTL_NO } = item;
      const signature = { SIGNATURE: drawn.getValue(), PRINTED_SIGNATURE: name.getValue() };
      return settle(page, item, page.getSeen()!, {
        name: 'signature',
        isDone: ({ SIGNATURE_IMG_PATH }) => !!SIGNATURE_IMG_PATH,
        settled: signed,
        send: (options) => costSavings.signature({ TQ_LOC, CUSTOMER_NO, VAS_CTL_NO, ...signature }, options),
      });
    },
    saved: ({ customerSignatureDate, printedSignature, signature }) =>
      item.set({
        CUSTOMER_SIGN_TMSTMP: customerSignatureDate ?? '',
        PRINT_SIGNATURE: printedSignature ?? name.getValue(),
        SIGNATURE_IMG_PATH: signature ?? drawn.getValue(),
      }),
    leave: page,
  });
  if (isSigned) await offerReceipt('Request Receipt?', item);
  else if (signed()) await leavePage(page);
}

/** Tells what was saved, and by whom; asks for the signature where that can come at once. */
export async function tellSaved(item: Item, isNew: boolean) {
  const { userData } = user;
  const name = userData instanceof TqCom ? userData.name : (user.contactInfo?.name ?? '');
  const asks = isNew && hasCustomer(item);
  const question = ask({
    title: 'Cost Savings Saved',
    message: [
      'Saved',
      `by ${name}`,
      `Date: ${writeDate(new Date(), dateFormats.date)}`,
      ...(asks ? ['Would you like to sign this cost savings now?'] : []),
    ],
    answers: asks
      ? [
          { text: 'No', value: false },
          { text: 'Yes', value: true, kind: 'steel' },
        ]
      : [{ text: 'Close', value: false, kind: 'steel' }],
  });
  if (await answered(question)) await openSigning(item);
  else if (asks) await offerReceipt('Sign Cost Savings', item);
}

const decisions = {
  APPROVE: { name: 'Approve', status: 'A' },
  DENY: { name: 'Reject', status: 'D' },
  REQUEST: { name: 'Request More Info', status: 'I' },
} as const;
export type Decision = keyof typeof decisions;

/** What the approver says to a saving, always with a word about it. */
export async function decide(page: Component, item: Item, decision: Decision, comments: string) {
  if (!comments.trim()) {
    void notice.alert({ title: 'Required Fields', message: 'Comments' });
    return;
  }
  const { TQ_LOC, CUSTOMER_NO, VAS_CTL_NO } = item;
  const { name, status } = decisions[decision];
  const decided = { TQ_LOC, VAS_CTL_NO, COMMENTS: comments, APPROVAL_STATUS: decision };
  const outcome = await settle(page, item, seenOf(item), {
    name: 'decision',
    isDone: ({ CUST_APPROVED }) => CUST_APPROVED === status,
    settled: () =>
      (!item.isPending && 'These cost savings have been decided on already.') ||
      (!item.CAN_APPROVE && 'These cost savings don’t wait for your approval any more.'),
    send: (options) => {
      trackEvent(`Cost Savings/Item Detail/${name}`, [TQ_LOC, CUSTOMER_NO, VAS_CTL_NO]);
      return costSavings.setStatus(decided, options);
    },
  });
  if (!outcome.success) return;
  const signs = decision === 'APPROVE' && !user.isUldaUser && !item.SIGNATURE_IMG_PATH && hasCustomer(item);
  const done = 'The status was successfully updated.';
  const told = answered(
    notice.alert(
      signs
        ? { title: 'Success', message: `${done} Please sign the cost savings at this time.` }
        : { title: 'Succeess', message: done },
    ),
  );
  await leavePage(page);
  if (!signs) return;
  await told;
  await openSigning(item);
}
