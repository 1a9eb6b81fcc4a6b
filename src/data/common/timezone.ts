import { record, text } from '../record';
import { store } from '../store';

/** Asking for one takes its time, and there are hundreds. */
const labels = new Map<string, string>();

function labelOf(name: string): string {
  if (!labels.has(name)) labels.set(name, writeLabel(name));
  return labels.get(name)!;
}

/** As people say it now: "America/New York (EST)"; empty for a zone that nobody knows. */
function writeLabel(name: string): string {
  try {
    const parts = new Intl.DateTimeFormat('en-US', { timeZone: name, timeZoneName: 'short' }).formatToParts();
    const short = parts.find(({ type }) => type === 'timeZoneName')?.value;
    const label = name.replace('_', ' ');
    return short ? `${label} (${short})` : label;
  } catch {
    return '';
  }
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
