/*
 * Puts the list of activities beside the page of a single one and keeps both in step. The query
 * goes down to the list as it is, while the page that is shown decides which row is marked.
 */
import { MasterNavContainer } from '../../components/navigation';
import { bindings, define, element } from '../../foundation/component';
import { EditActivity } from '../edit/edit-page';
import { ActivityDetail } from '../detail/activity-detail';
import type { ActivitiesQuery } from '../links';
import type { Activity } from '../records/activity';
import { ActivityList } from './activity-list';

/** The activities beside the one that was chosen. */
export class ActivitiesView extends define(MasterNavContainer, {
  type: 'activities_view',
  settings: { asked: {} as ActivitiesQuery },
  eConfig: { titlebar: null, master: element(ActivityList) },
}) {
  static bindings = bindings<ActivitiesView>({
    master: {
      asked: (me) => me.getAsked(),
      openFirst: (me) => me.isFree,
      // Other pages have no activity, so the number is null and no row with a number matches.
      marked: ({ shown }) => {
        const isActivity = shown instanceof ActivityDetail || shown instanceof EditActivity;
        const number = isActivity ? shown.getActivity()?.ACTIVITY_CTL_NO : null;
        return ({ ACTIVITY_CTL_NO }: Activity) => ACTIVITY_CTL_NO === number;
      },
    },
  });
}
