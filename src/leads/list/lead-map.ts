import { cityLine } from '../../components/displays/contact';
import { ListState } from '../../components/list/list-state';
import { MapView, type Place } from '../../components/map/map-view';
import type { Store } from '../../data/store';
import { bindings, define, element, html } from '../../foundation/component';
import { goToLead } from '../links';
import type { LeadsFilter } from '../records/filter';
import type { Lead } from '../records/lead';

function placeOf(lead: Lead): Place | null {
  const { LATITUDE, LONGITUDE, COMPANY_NAME, COMPANY_CITY, COMPANY_STATE, STATUS_DESC } = lead;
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

/** Where the leads of a list are; it moves to the place from which a distance is measured. */
export class LeadMap extends define(MapView, {
  type: 'leads_map',
  settings: { title: 'Map View', store: null as Store<Lead> | null },
  // Without them it would say that there are none.
  eConfig: { state: element(ListState) },
}) {
  static bindings = bindings<LeadMap>({
    state: { store: (me) => me.getStore() },
    places: (me) => (me.getStore()?.rows ?? []).flatMap((each) => placeOf(each) ?? []),
  });

  protected override ready() {
    super.ready();
    this.follow(
      () => (this.getStore()?.filterModel as LeadsFilter | null)?.MIDDLE,
      (middle) => middle && this.moveTo(middle.latitude, middle.longitude),
    );
  }
}
