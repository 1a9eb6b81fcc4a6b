/*
 * Shows the map for a look at it in two states: with three places, each of which tells its name in
 * a link once tapped, and without places.
 */
import { html } from '../../foundation/component';
import { specimen } from '../../foundation/testing/specimen';
import { MapView } from './map-view';

const places = [
  { name: 'Dunmore Quarry', latitude: 33.1, longitude: -96.2 },
  { name: 'Larkfield Paper Co', latitude: 32.7, longitude: -97.1 },
  { name: 'Ostley Aggregates', latitude: 32.2, longitude: -96.6 },
].map((place) => ({ ...place, content: () => html`<a class="onward" href="#map">${place.name}</a>` }));

export default [specimen('Map', MapView, { height: 320, places }, { empty: { height: 320, places: [] } })];
