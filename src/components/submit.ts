import type { Component } from '../foundation/component';
import { notice, type Message } from '../data/request/notice';
import { checkValidation } from '../data/validation';
import { leavePage } from './navigation';

/** What a button such as "Save" or "Delete" does, step after step. */
export interface Submission {
  /** What has to be filled in rightly; the person reads what isn't. */
  readonly check?: Pick<Component, 'validate'>;
  /** Asked before anything is sent. */
  readonly confirm?: Message;
  /** The request, which tells of its failure itself. */
  readonly send: () => Promise<{ readonly success: boolean }>;
  /** What the person reads afterwards; "Success" stands above a mere text. */
  readonly done?: string | Message;
  /** The page that has served its purpose. */
  readonly leave?: Component;
}

/** True when all of it was done; the first step that fails is the last. */
export async function submit({ check, confirm, send, done, leave }: Submission): Promise<boolean> {
  if (check && !checkValidation(check.validate())) return false;
  if (confirm && !(await notice.confirm(confirm))) return false;
  if (!(await send()).success) return false;
  if (done) void notice.alert(typeof done === 'string' ? { title: 'Success', message: done } : done);
  if (leave) await leavePage(leave);
  return true;
}
