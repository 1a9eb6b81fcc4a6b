import { cities, type City } from './company/places.ts';

/** Answers in place of the map service, which knows the time zone and the postal code of a position. */
export const maps: Readonly<Record<string, (query: URLSearchParams) => object>> = {
  timezone(query) {
    const city = nearest(query.get('location'));
    if (!city) return { status: 'ZERO_RESULTS' };
    const timeZoneId = zoneOf(city);
    const now = new Date(Number(query.get('timestamp')) * 1000);
    const year = now.getUTCFullYear();
    const rawOffset = Math.min(...[0, 6].map((month) => offset(timeZoneId, new Date(Date.UTC(year, month)))));
    return { status: 'OK', timeZoneId, rawOffset, dstOffset: offset(timeZoneId, now) - rawOffset };
  },
  geocode(query) {
    const city = nearest(query.get('latlng'));
    if (!city) return { status: 'ZERO_RESULTS', results: [] };
    const code = city.country === 'CA' ? `${city.postal} 1A1` : `${city.postal}01`;
    const parts = [
      { short_name: city.name, types: ['locality', 'political'] },
      { short_name: city.country, types: ['country', 'political'] },
      { short_name: code, types: ['postal_code'] },
    ];
    return { status: 'OK', results: [{ address_components: parts }] };
  },
};

function nearest(position: string | null): City | undefined {
  const [latitude = NaN, longitude = NaN] = (position ?? '').split(',').map(Number);
  const distance = (city: City) => Math.hypot(city.latitude - latitude, city.longitude - longitude);
  return cities.filter((city) => distance(city) < 5).sort((a, b) => distance(a) - distance(b))[0];
}

/** Of the states that are named, each with its country; all others have the zone of their country's capital or middle. */
const ZONES: Readonly<Record<string, string>> = {
  'America/New_York':
    'US-ME US-NH US-VT US-MA US-RI US-CT US-NY US-NJ US-PA US-DE US-MD US-WV US-VA US-NC US-SC US-GA US-FL US-OH US-MI US-IN US-KY',
  'America/Denver': 'US-CO US-UT US-ID US-MT US-WY US-NM CA-AB',
  'America/Phoenix': 'US-AZ MX-SO',
  'America/Los_Angeles': 'US-NV US-CA US-WA US-OR CA-BC',
  'America/Anchorage': 'US-AK',
  'America/Toronto': 'CA-ON CA-QC',
  'America/Halifax': 'CA-NB',
  'America/St_Johns': 'CA-NL',
  'America/Regina': 'CA-SK',
};

function zoneOf({ country, state }: City): string {
  const name = `${country}-${state}`;
  const found = Object.entries(ZONES).find(([, states]) => states.split(' ').includes(name));
  return found?.[0] ?? (country === 'MX' ? 'America/Mexico_City' : 'America/Chicago');
}

/** Seconds by which the clocks of a zone are ahead of Greenwich at a moment. */
function offset(timeZone: string, at: Date): number {
  const parts = new Intl.DateTimeFormat('en-US', { timeZone, timeZoneName: 'longOffset' }).formatToParts(at);
  const [, sign, hours, minutes] =
    /GMT([+-])(\d\d):(\d\d)/.exec(parts.find(({ type }) => type === 'timeZoneName')!.value) ?? [];
  return (sign === '-' ? -1 : 1) * (Number(hours ?? 0) * 3600 + Number(minutes ?? 0) * 60);
}
