import type * as Leaflet from 'leaflet';
import type { DivIconOptions, Map as LeafletMap, Marker, Popup } from 'leaflet';
import { render } from 'lit-html';
import {
  Component,
  Container,
  define,
  Display,
  element,
  html,
  type Content,
} from '../../foundation/component';
import { icon } from '../../foundation/controls';
import { mapCredits, mapTiles } from '../../foundation/settings';
import { untilFetched } from '../../foundation/until-fetched';
import './map-view.css';

/** A place on a map. */
export interface Place {
  readonly latitude: number;
  readonly longitude: number;
  /** What it is called, also for a screen reader. */
  readonly name: string;
  /** What the map's window says once it is tapped; without it the marker only stands there. */
  readonly content?: () => Content;
}

/** The map itself, without anything that stands upon it. */
class Ground extends define(Component, { type: 'map_ground' }) {
  static css = 'map-ground';
}

class Zoom extends define(Display, { type: 'map_zoom' }) {
  static css = 'zoom';
  override template() {
    const map = this.owner as MapView;
    return html`<button type="button" class="button bare" aria-label="Zoom in" @click=${() => map.zoomBy(1)}>
        ${icon('plus')}</button
      ><button type="button" class="button bare" aria-label="Zoom out" @click=${() => map.zoomBy(-1)}>
        ${icon('minus')}
      </button>`;
  }
}

/** Of the places in a square of so many pixels one marker is seen: it covers the others. */
const cell = 12;

/**
 * Shows places with a marker each, and one window that tells of the marker that was tapped. It moves until all
 * places can be seen whenever these change. Without pictures for the ground there are the markers only.
 */
export class MapView extends define(Container, {
  type: 'map_view',
  settings: {
    layout: 'fit' as const,
    places: [] as readonly Place[],
    /** How near it begins, and how near it goes by itself. */
    zoom: 2,
    nearestZoom: 14,
  },
  events: {} as { place_tap: [place: Place] },
  eConfig: { ground: element(Ground), zoomButtons: element(Zoom) },
}) {
  static css = 'map-view';
  #map: LeafletMap | null = null;
  #window: Popup | null = null;
  /** What the window says. */
  readonly #told = document.createElement('div');
  /** Of the places that can be seen now: thousands would make every step of the zoom slow. */
  readonly #markers = new Map<Place, Marker>();
  readonly #made = new WeakMap<Place, Marker>();
  /** The places have changed while nobody saw them. */
  #isFitDue = false;
  /** Around the places that it has shown last by itself. */
  #bounds: Leaflet.LatLngBounds | null = null;
  #tools: typeof Leaflet | null = null;

  protected override ready() {
    super.ready();
    // Most maps stay behind a list.
    this.onFirstSeen(() => void this.#begin());
    // A map that was made or turned while nobody saw it has measured nothing.
    this.onSeen(() => {
      this.#map?.invalidateSize({ animate: false });
      if (this.#isFitDue) this.fit();
    });
  }

  async #begin() {
    const tools = (this.#tools = await untilFetched(
      () => import('leaflet'),
      () => !this.isEnded,
    ));
    if (!tools || this.isEnded) return;
    const map = (this.#map = tools.map(this.getGround()!.el, {
      center: [20, 0],
      zoom: this.getZoom(),
      maxZoom: 18,
      zoomControl: false,
      attributionControl: mapCredits !== '',
    }));
    if (mapTiles) tools.tileLayer(mapTiles, { attribution: mapCredits }).addTo(map);
    this.#window = tools.popup({
      offset: [0, -30],
      closeButton: false,
      className: 'bubble',
      minWidth: 220,
      maxHeight: 260,
      autoPanPaddingBottomRight: [70, 10],
    });
    this.keep(() => {
      // A zoom that is still on its way would go on without the map.
      Object.assign(map, { _animatingZoom: false });
      map.remove();
      // So would the end of a move that it announces a moment later.
      map.off();
    });
    map.on('moveend', () => this.#draw());
    this.follow(
      () => this.getPlaces(),
      () => this.#show(),
    );
  }

  #show() {
    if (!this.#tell()) this.#map!.closePopup();
    this.#keepOnly(new Set());
    this.fit();
    this.#draw();
  }

  #keepOnly(wanted: ReadonlySet<Place>) {
    for (const [place, marker] of this.#markers) {
      if (wanted.has(place)) continue;
      marker.remove();
      this.#markers.delete(place);
    }
  }

  #draw() {
    const wanted = this.#visible();
    this.#keepOnly(wanted);
    for (const place of wanted) if (!this.#markers.has(place)) this.#markers.set(place, this.#mark(place));
  }

  /** Those around the view too, which come into it with a finger. */
  #visible(): ReadonlySet<Place> {
    const map = this.#map!;
    const { x: width, y: height } = map.getSize();
    const { min, max } = map.getPixelBounds();
    const isNear = ({ x, y }: Leaflet.Point) =>
      x > min!.x - width / 2 && x < max!.x + width / 2 && y > min!.y - height / 2 && y < max!.y + height / 2;
    const found = new Map<string, Place>();
    for (const place of this.getPlaces()) {
      const at = map.project([place.latitude, place.longitude]);
      const square = `${Math.floor(at.x / cell)} ${Math.floor(at.y / cell)}`;
      // A map that hasn't been seen yet has no size.
      if ((!width || isNear(at)) && !found.has(square)) found.set(square, place);
    }
    return new Set(found.values());
  }

  #mark(place: Place): Marker {
    const marker = this.#made.get(place) ?? this.#make(place);
    const el = marker.addTo(this.#map!).getElement()!;
    el.ariaLabel = place.name;
    el.role = 'button';
    return marker;
  }

  #make(place: Place): Marker {
    const tools = this.#tools!;
    const marker = tools.marker([place.latitude, place.longitude], { icon: tools.divIcon(pin()) });
    marker.on('click', () => this.open(place));
    marker.on('keypress', ({ originalEvent }) => originalEvent.key === 'Enter' && this.open(place));
    this.#made.set(place, marker);
    return marker;
  }

  /** Opens the window at a place. */
  open(place: Place) {
    this.fire('place_tap', place);
    if (!place.content || !this.#map) return;
    this.#window!.setLatLng([place.latitude, place.longitude]);
    this.#tell();
    this.#window!.setContent(this.#told).openOn(this.#map);
  }

  /** Of all that stand at the window's point, whose markers nobody could tap; false where nothing does. */
  #tell(): boolean {
    const at = this.#window!.getLatLng();
    const here = this.getPlaces().filter(({ latitude, longitude }) => at?.equals([latitude, longitude]));
    render(
      here.map((each) => html`<div>${each.content?.()}</div>`),
      this.#told,
    );
    return here.length > 0;
  }

  /** Moves until all places can be seen; where they lie as before, people go on looking at those that they have moved to. */
  fit() {
    const places = this.getPlaces();
    this.#isFitDue = !this.#map || !this.isShown;
    if (this.#isFitDue || !places.length) return;
    this.#map!.invalidateSize({ animate: false });
    const points = places.map(({ latitude, longitude }) => this.#tools!.latLng(latitude, longitude));
    const bounds = this.#tools!.latLngBounds(points);
    const seen = this.#map!.getBounds();
    if (this.#bounds?.equals(bounds) && points.some((point) => seen.contains(point))) return;
    this.#bounds = bounds;
    this.#map!.fitBounds(bounds, { padding: [40, 40], maxZoom: this.getNearestZoom(), animate: false });
  }

  moveTo(latitude: number, longitude: number, zoom?: number) {
    this.#bounds = null;
    this.#map?.setView([latitude, longitude], zoom);
  }

  zoomBy(steps: number) {
    this.#map?.setZoom(this.#map.getZoom() + steps);
  }
}

/** Its point stands at the place. */
function pin(): DivIconOptions {
  const holder = document.createElement('div');
  render(icon('map-marker-alt'), holder);
  return { html: holder, className: 'pin', iconSize: [44, 44], iconAnchor: [22, 40] };
}
