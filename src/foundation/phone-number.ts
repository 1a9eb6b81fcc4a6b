import { edition, phoneFormat } from './settings';
import { digitsOf } from './text';

/** In Australia, 1 is the code of another country. */
const isAustralian = edition === 'BRELDA';

/** The digits within the country: a 1 before ten others is its own code. */
export const ownDigits = (phone: string | number | null | undefined) =>
  isAustralian ? digitsOf(phone) : digitsOf(phone).replace(/^1(?=\d{10})/, '');

const room = phoneFormat.replace(/[^#]/g, '').length;

/** Whether there are more digits than the pattern holds, as in another country's number without its +. */
export const hasMoreDigits = (phone: string | number) => ownDigits(phone).length > room;

/** In the pattern each "#" stands for one digit; digits and marks that are left over are dropped. */
export function formatPhoneNumber(text: string | number | null | undefined, pattern = phoneFormat): string {
  const digits = ownDigits(text).split('');
  return digits.length ? pattern.replace(/#/g, () => digits.shift() ?? '') : '';
}

/**
 * "Tel. +61 (0)2 …" or "(+61) 2 …" as it is dialled: the + begins it, and the zero in brackets is for calls within that
 * country.
 */
export const fromAbroad = (phone: string) =>
  phone.replace(/^\D*?\+[\s.)-]*(\d*)\)?/, '+$1').replace(/^(\+.*)\(0\)\s*/, '$1');

/**
 * What is dialled here in place of the + of another country: typed so far, or before more digits than a number of this
 * country has. In Australia the pattern has parted it.
 */
export const exitCode = isAustralian ? /^\D*00\D*11(?=$|(\D*\d){8})/ : /^\D*011(?=$|(\D*\d){8})/;

/** Whether a telephone number begins with the + of another country, which has no pattern. */
export const isForeign = (phone: string | number) =>
  (isAustralian ? /^\D*\+/ : /^\D*\+(?!\s*1)/).test(String(phone));

/** An extension such as "x12" or ", 12": its digits would belong to the number. */
const extension = /(?<=\d)[^\d/]*[\p{L}#,;].*/su;

export const withoutExtension = (phone: string) => phone.replace(extension, '');

/**
 * As servers keep it: by its digits. Another country's and one with an extension stay as they are written, since their
 * digits alone would call somebody else.
 */
export const plainPhone = (phone: string) => (/^[\d\s().-]*$/.test(phone) ? digitsOf(phone) : phone);
