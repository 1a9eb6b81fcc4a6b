export interface NumberFormat {
  /** Groups the digits before the decimal mark in threes. */
  readonly separators?: boolean;
  readonly separatorChar?: string;
  readonly decimalChar?: string;
  /** Exactly so many digits after the decimal mark; as many as there are without it. */
  readonly decimals?: number;
  /** Rounds halves away from zero; false cuts the digits off. */
  readonly round?: boolean;
  readonly useParenthesis?: boolean;
  /** Thousands, millions and so on are written with a letter. */
  readonly shorten?: boolean;
}

interface Digits {
  readonly whole: string;
  readonly fraction: string;
}

/** The letter for a number of so many groups of three digits. */
export const getShortNumberSymbol = (groups: number) => ({ 2: 'K', 3: 'M', 4: 'B', 5: 'T' })[groups] ?? '';

/** A number, also from a text such as "$1,250.00" or "(1,250.00)"; 0 for anything else. */
export function readNumber(value: unknown): number {
  if (typeof value === 'number') return Number.isFinite(value) ? value : 0;
  const text = (typeof value === 'string' ? value : '').replace(/[$,%]/g, '').trim();
  const number = Number(text.replace(/^\(\s*(.+)\)$/, '-$1'));
  return Number.isFinite(number) ? number : 0;
}

/**
 * A sum or product without what binary fractions add to it: 3 times 1.15 is 3.45. Of two large amounts that nearly cancel
 * out, that is more than its last digits.
 */
export const exact = (value: number) => Number(Number(value.toFixed(8)).toPrecision(15));

/** What is missing counts as nothing. Each step is made exact: sixty times ten cents would be a cent less. */
export const sumOf = (values: readonly (number | null)[]) =>
  values.reduce<number>((sum, value) => exact(sum + (value ?? 0)), 0);

/** The shortest decimal text of a size, never with an exponent. */
function digitsOf(size: number): Digits {
  const [mantissa = '', exponent = '0'] = String(size).split('e');
  const [whole = '', fraction = ''] = mantissa.split('.');
  const shift = Number(exponent);
  const digits = shift < 0 ? '0'.repeat(-shift) + whole + fraction : whole + fraction.padEnd(shift, '0');
  const point = shift < 0 ? whole.length : whole.length + shift;
  return { whole: digits.slice(0, point).replace(/^0+(?=\d)/, ''), fraction: digits.slice(point) };
}

function cut({ whole, fraction }: Digits, decimals: number, round: boolean): Digits {
  const kept = fraction.slice(0, decimals).padEnd(decimals, '0');
  if (!round || !(fraction.charAt(decimals) >= '5')) return { whole, fraction: kept };
  const next = String(BigInt(whole + kept) + 1n).padStart(whole.length + decimals, '0');
  return { whole: next.slice(0, next.length - decimals), fraction: decimals ? next.slice(-decimals) : '' };
}

const groupsOf = (whole: string) => whole.match(/\d{1,3}(?=(\d{3})*$)/g) ?? [whole];

export function formatNumber(value: unknown, format: NumberFormat = {}): string {
  const { separators, separatorChar = ',', decimalChar = '.', decimals, round = true, shorten } = format;
  const number = readNumber(value);
  // Whoever has worked it out may have left a hair less than a cent.
  let digits = digitsOf(Math.abs(Number.isInteger(number) ? number : exact(number)));
  const [first, ...others] = groupsOf(digits.whole);
  const symbol = shorten ? getShortNumberSymbol(others.length + 1) : '';
  if (symbol) {
    digits = { whole: first!, fraction: decimals === undefined ? '' : others.join('') + digits.fraction };
  }
  if (decimals !== undefined) digits = cut(digits, decimals, round);
  const whole = separators ? groupsOf(digits.whole).join(separatorChar) : digits.whole;
  const fraction = shorten && !Number(digits.fraction) ? '' : digits.fraction;
  const text = whole + (fraction && decimalChar + fraction) + symbol;
  // What little there is may have been cut off.
  if (number >= 0 || !/[1-9]/.test(text)) return text;
  return format.useParenthesis ? `(${text})` : `-${text}`;
}

/** How many there are: "1,250". */
export const formatCount = (value: unknown) => formatNumber(value, { separators: true, decimals: 0 });

/** How much there is of something, which may be sold by length: "1,250" or "12.5". */
export const formatQuantity = (value: unknown) => formatNumber(value, { separators: true });

/** "12.5%" */
export const formatPercent = (value: unknown, decimals = 1) =>
  `${formatNumber(value, { separators: true, decimals })}%`;

/** An amount of money with cents, which are cut and not rounded. */
export const formatMoney = (value: unknown, format: NumberFormat = {}) =>
  `$${formatNumber(value, { separators: true, decimals: 2, round: false, ...format })}`;

/** An amount in whole dollars, whose cents are cut off. */
export const formatDollars = (value: unknown, format: NumberFormat = {}) =>
  formatMoney(value, { decimals: 0, ...format });
