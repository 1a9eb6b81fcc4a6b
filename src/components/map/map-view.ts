import type * as Leaflet from 'leaflet';
import type { DivIcon, DivIconOptions, Map as LeafletMap, Marker, Popup } from 'leaflet';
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
  #markers: Marker[] = [];
  /** The places have changed while nobody saw them. */
  #isFitDue = false;
  #tools: typeof Leaflet | null = null;

  protected override ready() {
    super.ready();
    void this.#begin();
    // A map that was made or turned while nobody saw it has measured nothing.
    this.onSeen(() => {
      this.#map?.invalidateSize({ animate: false });
      if (this.#isFitDue) this.fit();
    });
  }

  async #begin() {
    const tools = (this.#tools = await import('leaflet'));
    if (this.isEnded) return;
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
      autoPanPaddingBottomRight: [70, 10],
    });
    this.keep(() => map.remove());
    this.follow(
      () => this.getPlaces(),
      (places) => this.#show(places),
    );
  }

  #show(places: readonly Place[]) {
    const [tools, map] = [this.#tools!, this.#map!];
    map.closePopup();
    for (const marker of this.#markers) marker.remove();
    this.#markers = places.map((place) => this.#mark(place, tools.divIcon(pin())));
    this.fit();
  }

  #mark(place: Place, look: DivIcon): Marker {
    const marker = this.#tools!.marker([place.latitude, place.longitude], { icon: look }).addTo(this.#map!);
    const el = marker.getElement()!;
    el.ariaLabel = place.name;
    el.role = 'button';
    marker.on('click', () => this.open(place));
    marker.on('keypress', ({ originalEvent }) => originalEvent.key === 'Enter' && this.open(place));
    return marker;
  }

  /** Opens the window at a place. */
  open(place: Place) {
    this.fire('place_tap', place);
    if (!place.content || !this.#map) return;
    const content = document.createElement('div');
    render(place.content(), content);
    this.#window!.setLatLng([place.latitude, place.longitude]).setContent(content).openOn(this.#map);
  }

  /** Moves until all places can be seen. */
  fit() {
    const places = this.getPlaces();
    this.#isFitDue = !this.#map || !this.isShown;
    if (this.#isFitDue || !places.length) return;
    this.#map!.invalidateSize({ animate: false });
    const bounds = this.#tools!.latLngBounds(places.map(({ latitude, longitude }) => [latitude, longitude]));
    this.#map!.fitBounds(bounds, { padding: [40, 40], maxZoom: this.getNearestZoom(), animate: false });
  }

  moveTo(latitude: number, longitude: number, zoom?: number) {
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
