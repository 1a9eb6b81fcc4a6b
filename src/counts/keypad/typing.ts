import { calculate } from '../../foundation/arithmetic';
import { formatNumber } from '../../foundation/number';

export interface Limits {
  /** What would be more becomes this. */
  readonly most?: number;
  /** So many digits after the decimal point; further ones are ignored. */
  readonly decimals?: number;
}

/** What a text counts, also while a sum goes on: "12+" is 12. Null for nothing, and for what is neither number nor sum. */
export function valueOf(text: string): number | null {
  const typed = text.replace(/[^\d.]$/, '');
  return /\d[^\d.+]/.test(typed) ? null : calculate(typed);
}

export const textOf = (value: number | null): string => (value === null ? '' : formatNumber(value));

function withDigit(text: string, digit: string, { most, decimals }: Limits): string {
  const next = (text === '0' ? '' : text) + digit;
  if (most !== undefined && Number(valueOf(next)) > most) return String(most);
  const [, fraction] = /\.(\d*)$/.exec(text) ?? [];
  return decimals !== undefined && fraction !== undefined && fraction.length >= decimals ? text : next;
}

/** The text after a key: a digit, "+", ".", "=", "delete", or another mark that a keyboard has. */
export function press(text: string, key: string, limits: Limits = {}): string {
  if (key === 'delete') return text.slice(0, -1);
  if (key === '=') return textOf(valueOf(text));
  if (/\d/.test(key)) return withDigit(text, key, limits);
  const before = key === '.' ? /\.$/ : /\D$/;
  return before.test(text) ? text : text + key;
}
