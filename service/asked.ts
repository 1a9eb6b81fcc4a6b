import type { Call } from './operation.ts';

/** One code, several fields of one name, or a list as JSON text. */
export function codes(call: Call, name: string): string[] {
  const [first = '', ...others] = call.list(name);
  if (!first.startsWith('[')) return [first, ...others].filter(Boolean);
  return JSON.parse(first) as string[];
}

/** A day, or a span with its ends, as filters send them. */
export function isWithinDays(day: string, filter: string | undefined): boolean {
  if (!filter) return true;
  const given: unknown = filter.startsWith('{') ? JSON.parse(filter) : filter;
  const { start = '', end = '' } =
    typeof given === 'string' ? { start: given, end: given } : (given as Record<string, string>);
  return !!day && (!start || day >= start) && (!end || day <= end);
}
