/*
 * Shows the list of a plan's activities as the master, with the page of one activity next to it.
 * The subject is handed down to the list, and the page shown on the other side decides which row
 * is marked. A page is accepted only if it belongs to the same subject.
 */
import { MasterNavContainer } from '../components/navigation';
import { bindings, type Component, define, element } from '../foundation/component';
import { ActivityDetail } from './activity/detail-page';
import { EditActivity } from './activity/edit-pages';
import { ActivityList } from './lists/activity-lists';
import type { PlanActivity } from './records/activity';
import { isSameSubject, type PlanSubject } from './subject';

/** The activities of a plan, beside the one that was chosen. */
export class PlanView extends define(MasterNavContainer, {
  type: 'sales_plans_view',
  settings: { subject: null as PlanSubject | null },
  eConfig: { titlebar: null, master: element(ActivityList) },
}) {
  static bindings = bindings<PlanView>({
    master: {
      subject: (me) => me.getSubject(),
      // Gives the list a test for its rows. Only the detail and edit pages have an activity
      // number; with any other page, such as the form for a new activity, the number is null and
      // no row that has one is marked.
      marked: ({ shown }) => {
        const isActivity = shown instanceof ActivityDetail || shown instanceof EditActivity;
        const number = isActivity ? shown.getActivityCtlNo() : null;
        return ({ ACTIVITY_CTL_NO }: PlanActivity) => ACTIVITY_CTL_NO === number;
      },
    },
  });

  /** Those of another plan stand beside a list of their own. */
  override takes(page: Component) {
    // The subject is read from what the page wants beside it, before any such view exists. A page
    // that wants nothing there gives undefined, which is compared as null.
    const subject = page.getBeside()?.given.subject as PlanSubject | undefined;
    return super.takes(page) && isSameSubject(subject ?? null, this.getSubject());
  }
}
