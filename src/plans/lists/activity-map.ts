/*
 * Turns the activities of a list into places on a map, each with a position and a small
 * description that links to the activity. Once ready, it also has the rows beyond the first page
 * loaded, so that the map isn't limited to what the list has fetched so far.
 */
import { loadRest } from '../../components/list/load-rest';
import { ListMap } from '../../components/map/list-map';
import type { Place } from '../../components/map/map-view';
import { define, html } from '../../foundation/component';
import { writeDate } from '../../foundation/date-pattern';
import { toProperCase } from '../../foundation/text';
import { goToActivity } from '../links';
import type { PlanActivity } from '../records/activity';

/** Where the activities of a list are to be done. */
export class ActivityMap extends define(ListMap<PlanActivity>, { type: 'sales_plans_map' }) {
  protected override placeOf(activity: PlanActivity): Place | null {
    const { LATITUDE, LONGITUDE, ACTIVITY_DESCRIPTION, ACTIVITY_CTL_NO, CUSTOMER_NAME, DUE_DATE } = activity;
    // A missing coordinate and a zero both count as no position.
    if (!LATITUDE || !LONGITUDE) return null;
    // Whatever isn't OPEN is shown as closed, COMPLETED included.
    const isOpen = activity.STATUS === 'OPEN';
    return {
      latitude: LATITUDE,
      longitude: LONGITUDE,
      name: ACTIVITY_DESCRIPTION,
      // Built only when called for, but with the status as it was when the place was made.
      content: () =>
        html`<a class="onward" href="#${goToActivity.hash({ activityCtlNo: ACTIVITY_CTL_NO })}"
            >${ACTIVITY_DESCRIPTION}</a
          >
          <div>${toProperCase(CUSTOMER_NAME)}</div>
          <div>Due Date: ${DUE_DATE ? writeDate(DUE_DATE, 'Y-m-d') : 'None'}</div>
          <div><b class=${isOpen ? 'good' : 'bad'}>${isOpen ? 'Open' : 'Closed'}</b></div>`,
    };
  }

  protected override ready() {
    super.ready();
    // Handed over as a function, so that the store is looked up when it is needed.
    loadRest(this, () => this.getStore());
  }
}
