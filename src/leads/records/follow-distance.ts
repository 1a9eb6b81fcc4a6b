import { unlessLeft } from '../../components/unless-left';
import { notice } from '../../data/request/notice';
import type { Store } from '../../data/store';
import type { Point } from '../../device/abilities';
import { device } from '../../device/device';
import { leadsManagement } from '../operations';
import { areaAround } from './area';
import type { LeadsFilter } from './filter';
import type { Lead } from './lead';

async function positionOf(ZIPCODE: string): Promise<Point | null> {
  const { success, data } = await leadsManagement.geocodeZip({ ZIPCODE });
  return success ? { latitude: Number(data.LATITUDE), longitude: Number(data.LONGITUDE) } : null;
}

async function ownPosition(): Promise<Point | null> {
  const position = await unlessLeft(Promise.resolve(device.position?.get(10_000)).catch(() => undefined));
  if (position === undefined)
    void notice.alert({ title: 'Error', message: 'There was an error fetching your current location' });
  return position ?? null;
}

/** What is written here; people have chosen the rest. */
const own: readonly string[] = ['MIDDLE', 'LATITUDES', 'LONGITUDES'] satisfies (keyof LeadsFilter)[];

/**
 * Keeps the box of the map in which leads are looked for in line with the postal code, the person's position and the
 * distance that they have chosen. Whatever is answered late counts only while it is still asked, and the leads wait for
 * the box that they are asked with. Answers how to end it.
 */
export function followDistance(leads: Store<Lead>): () => void {
  const filter = leads.filterModel as LeadsFilter;
  let asked = 0;
  let isBoxAwaited = false;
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
    const { COMPANY_ZIP, USE_CURRENT_LOCATION, RADIUS } = filter;
    const isPlaced = !!COMPANY_ZIP || USE_CURRENT_LOCATION;
    isBoxAwaited = isPlaced && RADIUS > 0;
    if (!isPlaced) {
      take(null);
      return;
    }
    if (!RADIUS) take(filter.MIDDLE);
    const middle = await (COMPANY_ZIP ? positionOf(COMPANY_ZIP) : ownPosition());
    if (turn !== asked) return;
    if (middle) take(middle);
    if (isBoxAwaited) void leads.load();
    isBoxAwaited = false;
  };
  const stops = [
    leads.on('beforeload', () => !isBoxAwaited),
    filter.on('data_modified', (_filter, _data, names) => {
      if (names?.some((name) => !own.includes(name))) void find();
    }),
    // They may have driven on.
    filter.on('data_confirmed', () => void find()),
    // "Clear Filter": what is still on its way was for the choices before.
    filter.on('data_reject', () => {
      asked++;
      isBoxAwaited = false;
    }),
  ];
  return () => {
    asked++;
    for (const stop of stops) stop();
  };
}
