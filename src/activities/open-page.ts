/*
 * Builds what each activity address opens: the list, the detail of one activity, and the forms for
 * a new or an existing one. The detail and edit pages first load their activity by its control
 * number and are created with the list beside them; when that load fails they give undefined
 * instead of a page. An integrated activity gets no page here but the hash of its count group.
 */
import { user } from '../data/session/current';
import { create, element } from '../foundation/component';
import type { AddressOf } from '../foundation/router';
import { pruneEmpty } from '../foundation/values';
import { goToCountGroup } from '../counts/links';
import './code-lists';
import { ActivityDetail } from './detail/activity-detail';
import { EditActivity } from './edit/edit-page';
import type { ActivitiesQuery, goToCreateActivity, goToActivity } from './links';
import { ActivitiesView } from './list/activities-view';
import { activityService } from './operations';
import { Activity, PICKING } from './records/activity';

/** A team sees its own; everybody those of the place where they are when the page opens. */
function askedHere(asked: ActivitiesQuery = {}): ActivitiesQuery {
  const here = user.currentRollup?.id;
  // What was asked comes last and wins over the defaults. It is pruned first, so that an empty
  // teamId in it can't wipe out the one that a team gets from its own rollup.
  return pruneEmpty({ teamId: user.isTeam ? here : undefined, tqLoc: here, ...pruneEmpty(asked) });
}

/**
 * A function and not a constant, so that the place is looked up for each page and not once when
 * the module loads.
 */
const beside = () => element(ActivitiesView, { asked: askedHere() });

export const activitiesPage = (asked: ActivitiesQuery) => create(ActivitiesView, { asked: askedHere(asked) });

async function activityOf({ activity: number = '' }: { readonly activity?: string }) {
  const activity = new Activity();
  return (await activity.load({ ACTIVITY_CTL_NO: number })) ? activity : undefined;
}

export async function detailPage(address: AddressOf<typeof goToActivity>) {
  const activity = await activityOf(address);
  return activity && create(ActivityDetail, { activity, beside: beside() });
}

export function createPage(address: AddressOf<typeof goToCreateActivity>) {
  const { ACCT_TQ_LOC, TEAM_ID, ACCT, CUSTOMER_NAME, LEAD_ID, LEAD_NAME } = address;
  const given = pruneEmpty({ ACCT_TQ_LOC, TEAM_ID, ACCT, CUSTOMER_NAME, LEAD_ID, LEAD_NAME });
  // Fields that the address leaves empty are pruned before this, so the record's own defaults hold
  // for them.
  const activity = new Activity({ ...given, COMMENTS: [{ DESCRIPTION: '' }] });
  return create(EditActivity, { activity, beside: beside() });
}

export async function editPage(address: AddressOf<typeof goToActivity>) {
  const activity = await activityOf(address);
  if (!activity) return undefined;
  // Starts with one blank comment row, as createPage does; comments that came with the activity
  // are left alone.
  if (!activity.COMMENTS.count) activity.COMMENTS.loadData([{}]);
  return create(EditActivity, { activity, beside: beside() });
}

/** The page where an integrated activity is done; null where there is none. */
export async function integrationPage({ activity = '' }: AddressOf<typeof goToActivity>) {
  const { success, data } = await activityService.associationInfo({ ACTIVITY_CTL_NO: activity });
  // Failure gives undefined and so stays apart from null, the answer for an activity that was
  // found but is not a count.
  if (!success) return undefined;
  if (data.ACTV_TYPE_CD !== PICKING) return null;
  const { TQ_LOC, GROUP_ID, COUNT_PLAN_ID, STOREROOM_NO } = data;
  return goToCountGroup.hash({
    tqLoc: TQ_LOC,
    groupId: GROUP_ID,
    planId: COUNT_PLAN_ID,
    storeroomNo: STOREROOM_NO,
  });
}
