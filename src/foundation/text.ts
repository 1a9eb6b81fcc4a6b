const lower = new Set(['AND', 'TO', 'FOR', 'OF', 'A', 'IS']);
const upper = new Set(['TQ', 'ZIDO', 'LLC', 'PO', 'PI', 'VOI']);
/** A location such as "AB12", which may be followed by the number of a national account or a customer. */
const location = /^[A-Z]{2}\d{2}(\d{6}|\d{8})?$/;

function properWord(word: string) {
  const capitals = word.toUpperCase();
  if (lower.has(capitals)) return word.toLowerCase();
  if (upper.has(capitals) || location.test(capitals)) return capitals;
  return capitals[0] + word.slice(1).toLowerCase();
}

/** Names and addresses that come in capitals, as people write them. */
export function toProperCase(text: string): string {
  return capitalize(text.trim().replace(/[\p{L}\p{M}\d_'’]+/gu, properWord));
}

/** What is there of several texts, with a separator between them: "4004 - Bearings", but "4004" alone. */
export const dashed = (...texts: readonly (string | number | false | null | undefined)[]) =>
  texts
    .map((text) => String(text || '').trim())
    .filter(Boolean)
    .join(' - ');

/** Behind another text, which stands alone where there is none: " (EA)". */
export const inBrackets = (text: string | null | undefined) => (text ? ` (${text})` : '');

/** One address alone: lists of them, from which people copy, have commas, semicolons and brackets around it. */
export const isMailAddress = (text: string) => /^[^\s@,;<>]+@[^\s@.,;<>]+(\.[^\s@.,;<>]+)+$/.test(text);

/** Tells texts apart without giving them away to whoever opens the browser next. */
export function digest(text: string): string {
  let value = 0;
  for (const letter of text) value = (Math.imul(value, 31) + letter.codePointAt(0)!) | 0;
  return String(value);
}

export const digitsOf = (text: string | number | null | undefined) => String(text ?? '').replace(/\D/g, '');

/** Leaves whatever isn't a text as it is. */
const onText =
  (change: (text: string) => string) =>
  <T>(value: T): T =>
    typeof value === 'string' ? (change(value) as T) : value;

/**
 * Keyboards write another apostrophe than names are kept with, and other marks for inches. What is copied from a mail
 * may have other dashes and blanks, and marks that nobody sees.
 */
export const plainMarks = onText((text) =>
  text
    .replace(/[‘’]/g, "'")
    .replace(/[“”″]/g, '"')
    .replace(/[\u2010-\u2014\u2212]/g, '-')
    .replace(/\p{Cf}/gu, '')
    .replace(/\s/g, ' '),
);

const raise = (sign: string) =>
  onText((text) =>
    text.replace(new RegExp(`${sign}([a-z])`, 'g'), (_, letter: string) => letter.toUpperCase()),
  );
const exchange = (sign: string, other: string) => onText((text) => text.replaceAll(sign, other));
const lowerBehind = (sign: string) =>
  onText((text) => text.replace(/[A-Z]/g, (letter) => sign + letter.toLowerCase()));

export const dashToCamel = raise('-');
export const dashToSnake = exchange('-', '_');
export const dashToSpace = exchange('-', ' ');
export const snakeToCamel = raise('_');
export const snakeToDash = exchange('_', '-');
export const snakeToSpace = exchange('_', ' ');
export const camelToDash = lowerBehind('-');
export const camelToSnake = lowerBehind('_');
export const camelToSpace = lowerBehind(' ');
export const toUpper = onText((text) => text.toUpperCase());
export const toLower = onText((text) => text.toLowerCase());
export const capitalize = onText((text) => text.charAt(0).toUpperCase() + text.slice(1));
export const trim = onText((text) => text.trim());

const percent = (sign: string) => `%${sign.charCodeAt(0).toString(16).toUpperCase()}`;

/** Encodes an address as the browser does, and its parentheses too. */
export const encodeUri = (text: string) => encodeURI(text).replace(/[()]/g, percent);

/** Encodes a part of an address, with parentheses and full stops. */
export const encodeUriComponent = (text: string) => encodeURIComponent(text).replace(/[().]/g, percent);
