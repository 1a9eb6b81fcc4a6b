import { MasterNavContainer } from '../../components/navigation';
import { bindings, define, element } from '../../foundation/component';
import { screen } from '../../foundation/screen';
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
    // A page that has nothing to offer leaves the button to the list.
    masterControlsActions: (me) => !(me.activeItem instanceof ActivityDetail),
    master: {
      asked: (me) => me.getAsked(),
      openFirst: (me) => me.isFree,
      marked: (me) => {
        const [page] = screen.isWide ? me.pages : [];
        const isShown = page instanceof ActivityDetail || page instanceof EditActivity;
        const shown = isShown ? page.getActivity()?.ACTIVITY_CTL_NO : null;
        return ({ ACTIVITY_CTL_NO }: Activity) => ACTIVITY_CTL_NO === shown;
      },
    },
  });
}
