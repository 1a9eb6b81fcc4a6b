import type { Point } from '../../device/abilities';
import { mapService } from '../settings';
import type { Zone } from './hours';

async function ask(address: string, params: Readonly<Record<string, string>>): Promise<any> {
  const query = new URLSearchParams({ ...params, key: mapService.key });
  return (await fetch(`${address}?${query}`, { credentials: 'omit' })).json();
}

const pair = ({ latitude, longitude }: Point) => `${latitude},${longitude}`;

/** Null when the service can't be reached, or doesn't know it. */
export async function zoneAt(point: Point, now: Date): Promise<Zone | null> {
  const timestamp = String(Math.round(now.getTime() / 1000));
  const reply = await ask(mapService.timeZones, { location: pair(point), timestamp }).catch(() => null);
  if (typeof reply?.rawOffset !== 'number') return null;
  const { rawOffset, dstOffset } = reply;
  return { standard: rawOffset, summerTime: typeof dstOffset === 'number' ? dstOffset : null };
}

interface Component {
  readonly short_name: string;
  readonly types: readonly string[];
}

/** The postal code of the place that lies nearest, and the code of its country; each is empty where nobody tells. */
export async function postalCodeAt(point: Point) {
  const reply = await ask(mapService.postalCodes, { latlng: pair(point) });
  const parts: readonly Component[] =
    (reply?.status === 'OK' && reply.results?.[0]?.address_components) || [];
  const nameOf = (type: string) => parts.find(({ types }) => types[0] === type)?.short_name ?? '';
  return { zip: nameOf('postal_code'), country: nameOf('country') };
}
