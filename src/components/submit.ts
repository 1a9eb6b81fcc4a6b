import type { DataRecord } from '../data/record';
import { notice, type Message } from '../data/request/notice';
import type { Outcome } from '../data/request/outcome';
import { isRefusedRight } from '../data/request/request';
import { signIn, user } from '../data/session/current';
import { checkValidation } from './validation';
import type { Component } from '../foundation/component';
import type { Form } from './fields/form';
import { leavePage } from './navigation';

interface Sent<Reply> {
  readonly success: boolean;
  readonly fate?: Outcome['fate'];
  readonly code?: Outcome['code'];
  readonly response?: Outcome['response'];
  readonly data?: Reply;
}

/** What a button such as "Save" or "Delete" does, step after step. */
export interface Submission<Edited extends DataRecord, Reply> {
  /** Whose record is sent. Its original takes over what was saved; after a failure all that was typed is still there. */
  readonly form?: Form<Edited>;
  /** What has to be filled in rightly; the person reads what isn't. The form, unless it is null. */
  readonly check?: Pick<Component, 'validate'> | null;
  /** Asked before anything is sent. */
  readonly confirm?: Message;
  /** The request, which tells of its failure itself. */
  readonly send: (edited: Edited) => Promise<Sent<Reply>>;
  /** What the server has made of the record, such as the number that a new one was given. */
  readonly made?: (reply: NonNullable<Reply>) => object;
  /** Who else has to know, such as the lists that show it. */
  readonly saved?: (reply: NonNullable<Reply>) => unknown;
  /** What the person reads afterwards; "Success" stands above a mere text. */
  readonly done?: string | Message;
  /** The page that has served its purpose. */
  readonly leave?: Component;
}

/** Thrown where sending ends without an outcome, while the person stays. */
export class GivenUp extends Error {}

/** Forms and pages that are sending something: a second tap sends nothing. */
const underway = new Set<Component>();

/** What a guest has sent stands, also when somebody signs in in another tab before they have read it. */
const messageOf = (done: string | Message): Message => ({
  ...(typeof done === 'string' ? { title: 'Success', message: done } : done),
  isForAnybody: !user.isLoggedIn,
});

/** What whoever lacks a right where they act reads. */
export const notHere = (): Message => ({
  title: 'Insufficient Access',
  message: `You do not have sufficient access at ${user.currentRollup?.id ?? 'this account'}.`,
});

/** True when all of it was done; the first step that fails is the last. */
export async function submit<Edited extends DataRecord = any, Reply = any>(
  submission: Submission<Edited, Reply>,
): Promise<boolean> {
  const { form, check = form, confirm, done, leave } = submission;
  if (check && !checkValidation(check.validate())) return false;
  if (form && !checkValidation(form.unanswered())) return false;
  if (confirm && !(await notice.confirm(confirm))) return false;
  if (!(await sendOnce(submission))) return false;
  if (done) void notice.alert(messageOf(done));
  if (leave) await leavePage(leave);
  return true;
}

async function sendOnce<Edited extends DataRecord, Reply>(submission: Submission<Edited, Reply>) {
  const { form, send, made, saved, leave } = submission;
  const sender = form ?? leave;
  if (sender && underway.has(sender)) return false;
  if (sender) underway.add(sender);
  try {
    const takeOver = form?.beginSave();
    const sending = send(form?.getValue() as Edited);
    // Whoever puts the device away now still reads how it went.
    signIn.stayFor(sending);
    const sent = await sending;
    const { success, fate, data } = sent;
    if (fate === 'unknown') form?.getValue().noteUnheard();
    // The request itself says nothing then: the page was opened at a location where the person had the right.
    if (isRefusedRight(sent)) void notice.alert(notHere());
    if (success) {
      takeOver?.(made?.(data!));
      saved?.(data!);
    }
    return success;
  } catch (error) {
    if (error instanceof GivenUp) return false;
    throw error;
  } finally {
    if (sender) underway.delete(sender);
  }
}
