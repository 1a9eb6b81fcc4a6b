import { writeMoment } from './date-pattern';

/** Encodes everything but letters, digits and "_": the queries of routes take nothing else. */
const encode = (text: string) =>
  encodeURIComponent(text).replace(/[.\-!'()*~]/g, (letter) => `%${letter.charCodeAt(0).toString(16)}`);

function valueText(value: unknown) {
  if (value == null) return '';
  return value instanceof Date ? writeMoment(value) : String(value as string);
}

type Pair = readonly [name: string, value: unknown];

function pairsOf([name, value]: Pair, isRecursive: boolean): Pair[] {
  if (typeof value !== 'object' || value === null || value instanceof Date) return [[name, value]];
  const members = Object.entries(value) as Pair[];
  return isRecursive
    ? members.flatMap(([key, each]) => pairsOf([`${name}[${key}]`, each], true))
    : members.map(([, each]) => [name, each]);
}

/** Lists and objects repeat the name, or with `isRecursive` name each member in square brackets. */
export const toQueryString = (values: object, isRecursive = false) =>
  (Object.entries(values) as Pair[])
    .flatMap((pair) => pairsOf(pair, isRecursive))
    .map(([name, value]) => `${encode(name)}=${encode(valueText(value))}`)
    .join('&');

/** People edit addresses: what can't be decoded stays as it is. */
function decode(text: string) {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}

type Members = Record<string, any>;

/** Puts a value where the keys lead, through objects and, for numbers and empty keys, lists. */
function place(into: Members, [key = '', ...rest]: readonly string[], value: string) {
  const at = Array.isArray(into) && !(Number(key) < into.length && key) ? String(into.length) : key;
  if (!rest.length) into[at] = value;
  else {
    if (typeof into[at] !== 'object') into[at] = /^\d*$/.test(rest[0]!) ? [] : Object.create(null);
    place(into[at], rest, value);
  }
}

const keysOf = (name: string) => [
  name.replace(/\[.*/s, ''),
  ...Array.from(name.matchAll(/\[([^\]]*)\]/g), ([, key]) => key!),
];

/** A name given twice becomes a list; with `isRecursive` names with square brackets build objects and lists. */
export function fromQueryString(text: unknown, isRecursive = false): Record<string, any> {
  const values: Members = Object.create(null);
  if (typeof text !== 'string') return {};
  for (const pair of text.replace(/^\?/, '').split('&').filter(Boolean)) {
    const [, rawName = '', rawValue = ''] = /^([^=]*)=?(.*)$/s.exec(pair)!;
    const name = decode(rawName);
    const value = decode(rawValue);
    if (isRecursive && name.includes('[')) place(values, keysOf(name), value);
    else values[name] = name in values ? [values[name], value].flat() : value;
  }
  return { ...values };
}

export const toBase64QueryString = (values: object, isRecursive = false) =>
  btoa(toQueryString(values, isRecursive));

export function fromBase64QueryString(text: string, isRecursive = false): Record<string, any> {
  try {
    return fromQueryString(atob(text), isRecursive);
  } catch {
    return {};
  }
}
