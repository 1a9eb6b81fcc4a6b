/*
 * Puts the leads of a list on a map, each with a bubble that links to its page. The leads come
 * from the store the map is given; the same store's filter tells the middle that the map follows.
 */
import { cityLine } from '../../components/displays/contact';
import { ListMap } from '../../components/map/list-map';
import type { Place } from '../../components/map/map-view';
import { define, html } from '../../foundation/component';
import { goToLead } from '../links';
import type { LeadsFilter } from '../records/filter';
import type { Lead } from '../records/lead';

/** Where the leads of a list are; it moves to the place from which a distance is measured. */
export class LeadMap extends define(ListMap<Lead>, {
  type: 'leads_map',
  settings: { title: 'Map View' },
}) {
  protected override placeOf(lead: Lead): Place | null {
    const { LATITUDE, LONGITUDE, COMPANY_NAME, COMPANY_CITY, COMPANY_STATE, STATUS_DESC } = lead;
    // A coordinate of null or 0 counts as missing, and the lead gets no place.
    if (!LATITUDE || !LONGITUDE) return null;
    return {
      latitude: LATITUDE,
      longitude: LONGITUDE,
      name: COMPANY_NAME,
      content: () =>
        html`<a class="onward" href="#${goToLead.hash({ id: lead.LEAD_ID })}">${COMPANY_NAME}</a>
          <div>${cityLine(COMPANY_CITY, COMPANY_STATE)}</div>
          <div>${STATUS_DESC}</div>`,
    };
  }

  protected override ready() {
    super.ready();
    // There may be no store or no filter yet, hence the optional steps. A middle that is missing
    // or taken away leaves the map where it is.
    this.follow(
      () => (this.getStore()?.filterModel as LeadsFilter | null)?.MIDDLE,
      (middle) => middle && this.moveTo(middle.latitude, middle.longitude),
    );
  }
}
