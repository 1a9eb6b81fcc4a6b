import { record, text } from '../record';
import { store } from '../store';

/** The name that a zone has now, such as "CST"; empty for one that nobody knows. */
export function shortZone(timeZone: string): string {
  // Each country's English has names for its own zones only, and says "GMT+11" of others. That of Canada has those of the
  // United States, too.
  const locale = timeZone.startsWith('Australia/') ? 'en-AU' : 'en-CA';
  try {
    const parts = new Intl.DateTimeFormat(locale, { timeZone, timeZoneName: 'short' }).formatToParts();
    return parts.find(({ type }) => type === 'timeZoneName')?.value ?? '';
  } catch {
    return '';
  }
}

/** Asking for one takes its time, and there are hundreds. */
const labels = new Map<string, string>();

/** As people say it now: "America/New York (EST)". */
function labelOf(name: string): string {
  if (!labels.has(name)) {
    const short = shortZone(name);
    labels.set(name, short && `${name.replace('_', ' ')} (${short})`);
  }
  return labels.get(name)!;
}

/** Also one that isn't in the list of all, such as "US/Central". */
export class Timezone extends record('time zone', {
  /** As the server stores it: "America/New_York". */
  name: text(),
}) {
  get display() {
    return labelOf(this.name);
  }
}

const AnyTimezones = store({ model: Timezone });

/** All time zones, and the one that somebody has chosen before. */
export function timezones(chosen?: string) {
  const names = Intl.supportedValuesOf('timeZone');
  const others = chosen && !names.includes(chosen) && labelOf(chosen) ? [chosen] : [];
  return new AnyTimezones({ data: [...others, ...names].map((name) => ({ name })) });
}
