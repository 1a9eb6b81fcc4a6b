import type { Point } from '../device/abilities';
import { device } from '../device/device';

// What a build may set for itself. It stands here since the first screen does without it.

/** The map service's web site, which takes a place to show or a way to find as its query. */
const webMap: string = import.meta.env.VITE_WEB_MAP;

/** Answers "[{ lat, lon }]" for the address that is written behind it; none without it. */
const geocoder: string = import.meta.env.VITE_GEOCODER;

/** Where a person wants to go; an address for want of a position. */
export type Destination = Point | string;

/**
 * By what the device knows the map service's application: package names, or the scheme of its addresses. Android tells
 * only of packages that `shell/config.xml` names, too.
 */
export const mapsApps = {
  Android: ['com.google.android.apps.maps', 'com.google.android.maps'],
  others: ['comgooglemaps://'],
};

const pair = ({ latitude, longitude }: Point) => `${latitude},${longitude}`;

/** Blanks become "+", and whatever else would end the text early is encoded. */
const written = (address: string) => address.trim().split(/\s+/).map(encodeURIComponent).join('+');

async function hasMapsApp(identifiers: readonly string[]): Promise<boolean> {
  const [first, ...others] = identifiers;
  if (!first || !device.apps) return false;
  return (await device.apps.isInstalled(first).catch(() => false)) || hasMapsApp(others);
}

/**
 * Opens the way to a place in the map service's application, else in the device's own one or on the map service's
 * web site. Without an origin it begins where the person is.
 */
export async function showDirections(to: Destination, from?: Point): Promise<void> {
  const destination = typeof to === 'string' ? `?q=${written(to)}` : `?daddr=${pair(to)}`;
  const query = destination + (from ? `&saddr=${pair(from)}` : '');
  const isIos = device.info.platform === 'iOS';
  const identifiers = mapsApps[device.info.platform === 'Android' ? 'Android' : 'others'];
  const system = { isSystem: true };
  if (await hasMapsApp(identifiers))
    device.browser.open((isIos ? mapsApps.others[0] : webMap) + query, system);
  else if (isIos) device.browser.open(`maps://${query}`, system);
  else device.browser.open(webMap + query, { features: { location: false, closebuttoncaption: 'Done' } });
}

/** Shows a place on the map service's web site. */
export const showOnMap = (text: string) => device.browser.open(`${webMap}?q=${written(text)}`);

/** Where an address lies; null without a geocoder, and where it knows no answer. */
export async function positionOf(address: string, signal?: AbortSignal): Promise<Point | null> {
  if (!geocoder) return null;
  try {
    const reply = await fetch(geocoder + encodeURIComponent(address), { signal });
    const [first] = (await reply.json()) as { lat: string | number; lon: string | number }[];
    const point = first && { latitude: Number(first.lat), longitude: Number(first.lon) };
    return point && Number.isFinite(point.latitude + point.longitude) ? point : null;
  } catch {
    return null;
  }
}
