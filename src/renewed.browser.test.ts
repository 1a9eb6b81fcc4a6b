import { expect, test } from 'vitest';
import { ActivityCount } from './activities/count-card';
import { ActivityDetail } from './activities/detail/activity-detail';
import { Activity } from './activities/records/activity';
import { AlertPage } from './alerts/detail/alert-page';
import { changes, type Subject } from './data/changes';
import { fakeServer, fakeSession, recordedNotices } from './data/request/testing';
import type { Component } from './foundation/component';
import { mount } from './foundation/testing/mount';
import { LeadDetail } from './leads/detail/lead-detail';
import { TaskDetail } from './pipeline/tasks/task-detail';
import { LocalAccountDetail } from './savings/account/account-detail';
import { ItemDetail } from './savings/item/item-detail';

const height = 600;

test.each<[Subject, () => Component]>([
  ['activities', () => mount(ActivityCount, { tqLoc: 'TX13' })],
  ['activities', () => mount(ActivityDetail, { activity: Activity.read({ ACTIVITY_CTL_NO: '7' }), height })],
  ['alert rules', () => mount(AlertPage, { alertId: '7', height })],
  ['leads', () => mount(LeadDetail, { leadId: '7', height })],
  ['savings', () => mount(LocalAccountDetail, { tqLoc: 'TX13', customerNo: '10000100', height })],
  ['savings', () => mount(ItemDetail, { tqLoc: 'TX13', vasCtlNo: '7', height })],
  ['tasks', () => mount(TaskDetail, { projectNo: '7', taskId: '7', height })],
])(
  'what shows %s and fails to load again after a save says so, and not only that there was a problem',
  async (subject, open) => {
    fakeSession();
    const notices = recordedNotices();
    let isDown = false;
    const row = { ID: 7, ACTIVITY_CTL_NO: '7', LEAD_ID: '7', TASK_ID: '7', VAS_CTL_NO: '7', TQ_LOC: 'TX13' };
    const { sent } = fakeServer(() => (isDown ? new Response('', { status: 500 }) : row));
    open();
    await new Promise((resolve) => setTimeout(resolve, 300));
    const before = sent.length;
    isDown = true;
    changes.tell(subject);
    await expect.poll(() => sent.length).toBeGreaterThan(before);
    await expect.poll(() => notices.shown).toEqual([expect.stringContaining('could not be loaded again')]);
  },
);
