/*
 * Times zooming a map of three thousand places, once with a Leaflet marker element for each and
 * once with MapView. Both maps have holders of equal size, begin at the same centre and zoom, and
 * go through the same steps. MapView has to stay within three quarters of the markers' time.
 */
import * as tools from 'leaflet';
import '../src/resources/tokens.css';
import '../src/resources/components.css';
import '../src/foundation/component/container.css';
import { MapView } from '../src/components/map/map-view';
import { create } from '../src/foundation/component';
import { settle } from '../src/foundation/reactive';
import { race, type Figure } from './bench';

const count = 3000;
/** Around some two hundred towns, as leads are. */
const places = Array.from({ length: count }, (_, at) => {
  // Place 212 belongs to town 1, whose latitude is 28 + 12.9; its own share adds 0.144, which
  // makes 41.044. That share stays below 0.2 degrees, so the places of a town lie close together.
  const town = at % 211;
  return {
    name: `Lead ${at}`,
    latitude: 28 + ((town * 7919) % 190) / 10 + ((at * 31) % 100) / 500,
    longitude: -120 + ((town * 104_729) % 480) / 10 + ((at * 17) % 100) / 500,
  };
});

// What is measured is the work of a step, not how long it is made to last.
tools.Map.mergeOptions({ zoomAnimation: false, fadeAnimation: false });

function holder() {
  const el = document.createElement('div');
  el.style.cssText = 'inline-size: 1000px; block-size: 700px';
  document.body.append(el);
  return el;
}

/** Nearer and back again, up to what is painted. */
function steps(zoomBy: (steps: number) => void) {
  return () => {
    // As many steps out as in, so each round begins at the zoom where the last one began.
    for (const by of [1, 1, 1, -1, -1, -1]) {
      zoomBy(by);
      // Reading the height makes the browser bring its layout up to date now, within the measured
      // time.
      void document.body.offsetHeight;
    }
  };
}

function elements() {
  const map = tools.map(holder(), { center: [38, -97], zoom: 4, maxZoom: 18, zoomControl: false });
  for (const { name, latitude, longitude } of places) {
    const icon = tools.divIcon({ html: `<i title="${name}"></i>`, className: 'pin', iconSize: [44, 44] });
    tools.marker([latitude, longitude], { icon }).addTo(map);
  }
  return steps((by) => map.setZoom(map.getZoom() + by));
}

async function ours() {
  const view = create(MapView, { places, height: 700 });
  holder().append(view.el);
  // Waits until the first pin is in the document, so that the race does not begin on a map that is
  // still empty.
  while (!view.el.querySelector('.pin')) await new Promise((done) => setTimeout(done, 20));
  view.moveTo(38, -97, 4);
  settle();
  return steps((by) => view.zoomBy(by));
}

export async function run(): Promise<Figure[]> {
  const times = race({ elements: elements(), ours: await ours() });
  return [
    { name: `zooming ${count} markers of elements`, value: times.elements, unit: ' ms' },
    { name: `zooming ${count} leads`, value: times.ours, limit: times.elements * 0.75, unit: ' ms' },
  ];
}
