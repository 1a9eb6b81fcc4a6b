/*
 * Pins down what an activity sends when it is created or updated, when an assignee counts as
 * saved, and from when activity and assignee are late. The update test edits one activity step by
 * step, so each expectation rests on all the edits before it.
 */
import { expect, test } from 'vitest';
import { addDays } from '../../components/dates/calendar';
import { Activity } from './activity';

/**
 * The count has the spelling with two S here, which the record has to map to ASIGNEE_COUNT.
 */
const row = {
  ACTIVITY_CTL_NO: '700101',
  ACTIVITY_DESCRIPTION: 'walk the line',
  STATUS_CD: '01',
  ASSIGNEE_COUNT: 2,
  CHILDREN: [{ ACTIVITY_CTL_NO: '700102', EMP_ID: '10001' }],
  PRODUCT_GROUPS: [
    { EXT_PROD_TYPE: 'SEL', DESCRIPTION: 'SEALS' },
    { EXT_PROD_TYPE: 'BRG', DESCRIPTION: 'BEARINGS' },
  ],
  COMMENTS: [{ DESCRIPTION: 'a' }],
};

test('an update sends what has changed, and nothing when that is nothing', () => {
  const activity = Activity.read(row);
  const { COMMENTS, PRODUCT_GROUPS, CHILDREN } = activity;
  expect(activity.ASIGNEE_COUNT).toBe(2);
  expect(activity.updateBody).toBeNull();
  // A blank comment is no change yet; it becomes one below, when this row gets its text.
  COMMENTS.add({});
  // The store sorts by DESCRIPTION, so BEARINGS comes first although the row lists it second.
  const [bearings] = PRODUCT_GROUPS.rows;
  PRODUCT_GROUPS.remove(bearings!);
  // Putting back the very row that was removed leaves neither a created nor a removed one.
  PRODUCT_GROUPS.add(bearings!);
  expect(activity.updateBody).toBeNull();
  COMMENTS.rows[1]!.DESCRIPTION = 'b';
  PRODUCT_GROUPS.remove(bearings!);
  // A group that is added and removed before saving appears in neither list, so LUB is missing
  // from prodGrps below.
  PRODUCT_GROUPS.remove(PRODUCT_GROUPS.add({ EXT_PROD_TYPE: 'LUB' }));
  CHILDREN.add({ EMP_ID: '10002' });
  activity.STATUS_CD = '03';
  expect(activity.updateBody).toEqual({
    ACTIVITY_CTL_NO: '700101',
    STATUS_CD: '03',
    comment: 'a\nb',
    assignees: JSON.stringify({ create: [{ EMP_ID: '10002' }] }),
    prodGrps: JSON.stringify({ remove: [{ DESCRIPTION: 'BEARINGS', EXT_PROD_TYPE: 'BRG' }] }),
  });
});

test('a new activity is sent with what it was given, its files and its first words', () => {
  const activity = new Activity({ ACCT: '10000100', COMMENTS: [{}] });
  activity.ACTIVITY_DESCRIPTION = 'walk the line';
  activity.ATTACHMENTS.add({ USER_FILE: 'a.txt', CONTENT_TYPE: 'text/plain', FILE_DATA: 'YQ==' });
  expect(activity.createBody).toEqual({
    ACCT: '10000100',
    ACTIVITY_DESCRIPTION: 'walk the line',
    ACTV_CLASSF_CD: '12',
    ACTV_TYPE_CD: '01',
    SOURCE_CD: '01',
    STATUS_CD: '01',
    comment: '',
    attachments: JSON.stringify([{ USER_FILE: 'a.txt', CONTENT_TYPE: 'text/plain', FILE_DATA: 'YQ==' }]),
  });
});

test('who was given a new activity has it once that is saved', () => {
  const activity = new Activity();
  const assignee = activity.CHILDREN.add({})[0]!;
  assignee.EMP_ID = '10002';
  expect(assignee.isSaved).toBe(false);
  // The assignee still has no ACTIVITY_CTL_NO after this. It counts as saved because its EMP_ID is
  // no longer modified.
  activity.beginSave()();
  expect(assignee.isSaved).toBe(true);
});

test('an activity is late from midnight, an assignee once another day has gone', () => {
  const today = new Date();
  const late = (days: number, STATUS_CD = '01') => {
    const due = { DUE_DATE: addDays(today, -days), STATUS_CD };
    const activity = new Activity({ ...due, CHILDREN: [due] });
    return [activity.PAST_DUE, activity.CHILDREN.rows[0]!.PAST_DUE];
  };
  expect([late(0), late(2), late(2, '03')]).toEqual([
    [false, false],
    [true, true],
    [false, false],
  ]);
  // For one day just the activity is checked: the assignee needs more than 24 full hours, which
  // yesterday's date need not have reached.
  expect(late(1)[0]).toBe(true);
});
