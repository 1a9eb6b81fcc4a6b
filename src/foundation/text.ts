import { phoneFormat } from './settings';

const lower = new Set(['AND', 'TO', 'FOR', 'OF', 'A', 'IS']);
const upper = new Set(['TQ', 'ZIDO', 'LLC', 'PO', 'PI', 'VOI']);
/** A location such as "AB12", which may be followed by a customer number. */
const location = /^[A-Z]{2}(\d{2}|\d{10})$/;

function properWord(word: string) {
  const capitals = word.toUpperCase();
  if (lower.has(capitals)) return word.toLowerCase();
  if (upper.has(capitals) || location.test(capitals)) return capitals;
  return capitals[0] + word.slice(1).toLowerCase();
}

/** Names and addresses that come in capitals, as people write them. */
export function toProperCase(text: string): string {
  const words = text.replace(/[\w']+/g, properWord);
  return (words.charAt(0).toUpperCase() + words.slice(1)).trim();
}

export const digitsOf = (text: string | null | undefined) => (text ?? '').replace(/\D/g, '');

/** In the pattern each "#" stands for one digit; digits and marks that are left over are dropped. */
export function formatPhoneNumber(text: string | null | undefined, pattern = phoneFormat): string {
  const digits = digitsOf(text).split('');
  return digits.length ? pattern.replace(/#/g, () => digits.shift() ?? '') : '';
}
