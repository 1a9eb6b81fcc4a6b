/*
 * Loads tax jurisdictions from the server and gives each one the texts by which a person can tell
 * it from others.
 */
import { dashed, toProperCase } from '../../foundation/text';
import * as server from '../operations';
import { each, number, record, text } from '../record';
import { serverSource } from '../request/server-source';
import { store } from '../store';

/** A tax jurisdiction in which an address may lie. */
export class CountyGeocode extends record('county geocode', {
  ...each(text({ convert: toProperCase }), ['CITY', 'COUNTY', 'DISTRICT', 'STATE']),
  ...each(text(), ['CLEANSED_ADDRESS', 'CLEANSED_CITY', 'CLEANSED_POSTAL_CODE', 'CLEANSED_STATE']),
  ...each(text(), ['GEOCODE', 'TAID']),
  CONFIDENCE: number(),
}) {
  get DISPLAY() {
    return dashed(this.COUNTY, this.TAID);
  }

  get INFO_DISPLAY() {
    // Empty parts are dropped before joining, so a hyphen appears only between two names: "Paris -
    // North, Tx" with a district, "Paris, Tx" without.
    return `${[this.CITY, this.DISTRICT].filter(Boolean).join(' - ')}, ${this.STATE}`;
  }
}

export const CountyGeocodes = store({
  model: CountyGeocode,
  source: serverSource(server.geoCodes),
  autoLoad: true,
  loadDefer: 250,
});
