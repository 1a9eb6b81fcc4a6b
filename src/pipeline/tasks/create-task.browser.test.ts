/*
 * Saves a task while the fake server loses the answer, and checks what the user is told. The page
 * has to find out by itself whether the task has arrived, by comparing the tasks on the server
 * with those it knew before. The request that creates a task must not be sent twice without a
 * question, which two of the tests check by counting it.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { fakeServer, fakeSession, recordedNotices } from '../../data/request/testing';
import { mount } from '../../foundation/testing/mount';
import { CreateTask } from './create-task';

test.each([
  ['has arrived', 'Success'],
  ['was lost on its way', 'No Answer'],
])('a task without an answer is looked for behind those that say the same: it %s', async (fate, told) => {
  const task = { TASK_DESCRIPTION: 'Order the guards', ASSIGNED_TO: '10017' };
  // A task with the same words and assignee is already there, so nothing but a new TASK_ID can
  // show that another one has arrived.
  const rows = [{ ...task, TASK_ID: '1-01' }];
  const server = fakeServer(({ name }) => {
    // Answers with a copy, so that a row added later doesn't slip into a list that was delivered
    // before.
    if (name !== 'ProjectTrackingCommon.CreateTask') return { rows: [...rows] };
    if (fate === 'has arrived') rows.push({ ...task, TASK_ID: '1-02' });
    // The answer is lost in both cases; they differ in whether the row was stored first.
    return new Error('lost');
  });
  fakeSession();
  const notices = recordedNotices();
  const create = mount(CreateTask, { projectNo: '1', height: 900 });
  await expect.element(page.getByPlaceholder('Select Predecessor')).toBeVisible();
  create.getForm()!.getValue().set(task);
  await page.getByRole('button', { name: 'Save' }).click();
  await expect.poll(() => notices.shown).toEqual([expect.stringContaining(told)]);
  // Looking for the task may take more requests, but not another one that creates it.
  expect(server.names().filter((name) => name.endsWith('CreateTask'))).toHaveLength(1);
});

test('one that was there before isn’t taken for the new one where it didn’t come with the page', async () => {
  const task = { TASK_DESCRIPTION: 'Order the guards', ASSIGNED_TO: '10017' };
  let isReached = false;
  fakeServer(({ name }) => {
    // The list first works after the attempt to save. The page then sees 1-01 but never knew what
    // was there before, so it can't claim it as the new task.
    if (name !== 'ProjectTrackingCommon.CreateTask' && isReached)
      return { rows: [{ ...task, TASK_ID: '1-01' }] };
    isReached ||= name === 'ProjectTrackingCommon.CreateTask';
    return new Error('no connection');
  });
  fakeSession();
  const notices = recordedNotices();
  const create = mount(CreateTask, { projectNo: '1', height: 900 });
  // Waits until loading has failed for good, so that the save begins without a known list.
  await expect.poll(() => create.getForm()!.getTasks()!.hasFailed).toBe(true);
  create.getForm()!.getValue().set(task);
  await page.getByRole('button', { name: 'Save' }).click();
  await expect.poll(() => notices.shown.at(-1)).toContain('No Answer');
});

test('one that has arrived without an answer is planned again on a new page only after a question', async () => {
  const task = { TASK_DESCRIPTION: 'Order the guards', ASSIGNED_TO: '10017' };
  const rows: object[] = [];
  let isBroken = false;
  const server = fakeServer(({ name }) => {
    if (name === 'ProjectTrackingCommon.CreateTask') {
      rows.push({ ...task, TASK_ID: '1-01' });
      // The task is stored and the connection breaks in the same moment, so looking for it fails
      // as well and the page can only say that it got no answer.
      isBroken = true;
    }
    return isBroken ? new Error('lost') : { rows: [...rows] };
  });
  fakeSession();
  const notices = recordedNotices();
  const plan = async () => {
    const create = mount(CreateTask, { projectNo: '1', height: 900 });
    // The list has to be there before saving, since on the second page it holds the task from the
    // first attempt.
    await expect.poll(() => create.getForm()!.getTasks()!.hasLoaded).toBe(true);
    create.getForm()!.getValue().set(task);
    await page.getByRole('button', { name: 'Save' }).click();
    return create;
  };
  const first = await plan();
  await expect.poll(() => notices.shown.at(-1)).toContain('No Answer');
  // The first page goes before the second comes, so that there is one Save button to find.
  first.end();
  isBroken = false;
  await plan();
  await expect.poll(() => notices.shown.at(-1)).toContain('Send Again?');
  // The second save has stopped at the question, so the count still stands at the first attempt.
  expect(server.names().filter((name) => name.endsWith('CreateTask'))).toHaveLength(1);
});
