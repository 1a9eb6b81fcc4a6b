import { ListState } from '../../components/list/list-state';
import { loadRest } from '../../components/list/load-rest';
import { MapView, type Place } from '../../components/map/map-view';
import type { Store } from '../../data/store';
import { bindings, define, element, html } from '../../foundation/component';
import { writeDate } from '../../foundation/date-pattern';
import { toProperCase } from '../../foundation/text';
import { goToActivity } from '../links';
import type { PlanActivity } from '../records/activity';

function placeOf(activity: PlanActivity): Place | null {
  const { LATITUDE, LONGITUDE, ACTIVITY_DESCRIPTION, ACTIVITY_CTL_NO, CUSTOMER_NAME, DUE_DATE } = activity;
  if (!LATITUDE || !LONGITUDE) return null;
  const isOpen = activity.STATUS === 'OPEN';
  return {
    latitude: LATITUDE,
    longitude: LONGITUDE,
    name: ACTIVITY_DESCRIPTION,
    content: () =>
      html`<a class="onward" href="#${goToActivity.hash({ activityCtlNo: ACTIVITY_CTL_NO })}"
          >${ACTIVITY_DESCRIPTION}</a
        >
        <div>${toProperCase(CUSTOMER_NAME)}</div>
        <div>Due Date: ${DUE_DATE ? writeDate(DUE_DATE, 'Y-m-d') : 'None'}</div>
        <div><b class=${isOpen ? 'good' : 'bad'}>${isOpen ? 'Open' : 'Closed'}</b></div>`,
  };
}

/** Where the activities of a list are to be done. */
export class ActivityMap extends define(MapView, {
  type: 'sales_plans_map',
  settings: { store: null as Store<PlanActivity> | null },
  // Nobody may take a part of them for all.
  eConfig: { state: element(ListState) },
}) {
  static bindings = bindings<ActivityMap>({
    state: { store: (me) => me.getStore() },
    places: (me) => (me.getStore()?.rows ?? []).flatMap((each) => placeOf(each) ?? []),
  });

  protected override ready() {
    super.ready();
    loadRest(this, () => this.getStore());
  }
}
