/*
 * Mounts a task's page that is already being edited, in a session granted nothing but the inquiry
 * code, and presses Done. It expects one notice of insufficient access.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { fakeServer, fakeSession, recordedNotices } from '../../data/request/testing';
import { mount } from '../../foundation/testing/mount';
import { Task } from '../records/task';
import { TaskDetail } from './task-detail';

test('whoever edits a task and goes where they may only look reads that it can’t be saved there', async () => {
  fakeServer(() => ({ rows: [] }));
  fakeSession({ userHasAccess: (codes) => codes.includes('PT_PROJECT_TRACKING_INQ') });
  const notices = recordedNotices();
  const task = new Task({ TASK_ID: '1-01', TASK_DESCRIPTION: 'Order the guards', ASSIGNED_TO: '10017' });
  const detail = mount(TaskDetail, { projectNo: '1', taskId: '1-01', task, isEditing: true, height: 900 });
  await page.getByRole('button', { name: 'Done' }).click();
  await expect.poll(() => notices.shown).toEqual([expect.stringContaining('Insufficient Access')]);
  // Editing ends only after a successful save, so the form is still open with what was typed in
  // it.
  expect(detail.getIsEditing()).toBe(true);
});
