import { notice } from '../../data/request/notice';
import { holdMask } from '../../data/request/view-mask';
import type { Point } from '../../device/abilities';
import { device } from '../../device/device';
import { leadsManagement } from '../operations';
import { areaAround } from './area';
import type { LeadsFilter } from './filter';

async function positionOf(ZIPCODE: string): Promise<Point | null> {
  const { success, data } = await leadsManagement.geocodeZip({ ZIPCODE });
  return success ? { latitude: Number(data.LATITUDE), longitude: Number(data.LONGITUDE) } : null;
}

async function ownPosition(): Promise<Point | null> {
  const uncover = holdMask();
  const position = await Promise.resolve(device.position?.get(10_000)).catch(() => null);
  uncover();
  if (!position)
    void notice.alert({ title: 'Error', message: 'There was an error fetching your current location' });
  return position ?? null;
}

const chosen = ['STATUS_CD', 'REASON_CD', 'SOURCE_CD', 'COMPANY_ZIP', 'USE_CURRENT_LOCATION', 'RADIUS'];

/**
 * Keeps the box of the map that a filter sends in line with the postal code, the person's position and the distance
 * that they have chosen. Whatever is answered late counts only while it is still asked. Answers how to end it.
 */
export function followDistance(filter: LeadsFilter): () => void {
  let asked = 0;
  const take = (middle: Point | null) => {
    const area = areaAround(middle, filter.RADIUS);
    filter.set({
      MIDDLE: middle,
      LATITUDES: area?.latitudes ?? null,
      LONGITUDES: area?.longitudes ?? null,
    });
  };
  const find = async () => {
    const turn = ++asked;
    const { COMPANY_ZIP, USE_CURRENT_LOCATION } = filter;
    if (!COMPANY_ZIP && !USE_CURRENT_LOCATION) {
      take(null);
      return;
    }
    if (!filter.RADIUS) take(filter.MIDDLE);
    const middle = await (COMPANY_ZIP ? positionOf(COMPANY_ZIP) : ownPosition());
    if (middle && turn === asked) take(middle);
  };
  const stops = [
    filter.on('data_modified', (_filter, _data, names) => {
      if (names?.some((name) => chosen.includes(name))) void find();
    }),
    // "Clear Filter": what is still on its way was for the choices before.
    filter.on('data_reject', () => void asked++),
  ];
  return () => {
    asked++;
    for (const stop of stops) stop();
  };
}
