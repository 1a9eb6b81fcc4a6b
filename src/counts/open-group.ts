import { create } from '../foundation/component';
import { report } from '../foundation/reactive';
import { pages } from '../components/pages';
import { notice } from '../data/request/notice';
import { holdMask } from '../data/request/view-mask';
import { user } from '../data/session/current';
import { ofTeam } from '../data/session/place-of-page';
import { keepGroup, loadCountItems } from './group-content';
import { goToCountGroup } from './links';
import { GroupPage } from './page/group-page';
import type { Group } from './records/group';

async function prepare(group: Group) {
  // Its list may have come before it was downloaded, by way of another page.
  if (group.phantom && !group.isJustCreated) await group.load();
  group.noteUser();
  group.set({
    USER_ID: user.userId,
    ...ofTeam(user),
  });
  if (!group.isJustCreated && !(await loadCountItems(group))) return false;
  const { mail } = group.LOCAL_UPLOADED ?? {};
  if (mail)
    group.set({
      EMAIL_RECIPIENTS: mail.emailTo.split(';').map((EMAIL) => ({ EMAIL })),
      EMAIL_BODY: mail.emailBody,
      EMAIL_CLOSE_COUNT: mail.closeCountGroup,
    });
  group.isJustCreated = false;
  group.ITEMS.offerChoices(group.SORT_FIELDS ?? []);
  // Also a device that can store nothing more lets people send what it has.
  await keepGroup(group).catch(report);
  return true;
}

/** Covers the tabs with the page on which a group is counted, once its items are here. */
export async function openCountGroup(group: Group): Promise<void> {
  // Another count may be open, which a link doesn't end.
  if ((await pages.goBackToTabs()) === false) return;
  let isWanted = true;
  const unmask = holdMask(undefined, () => {
    isWanted = false;
    group.ITEMS.endLoading();
  });
  try {
    if (!(await prepare(group)) || !isWanted) return;
    const { TQ_LOC: tqLoc, GROUP_ID: groupId, COUNT_PLAN_ID: planId, STOREROOM_NO: storeroomNo } = group;
    const route = goToCountGroup.hash({ tqLoc, groupId, planId, storeroomNo });
    await pages.cover(create(GroupPage, { countGroup: group, route }));
  } catch (error) {
    report(error);
    void notice.alert({ title: 'Error', message: 'Unable to save count group' });
  } finally {
    unmask();
  }
}
