/*
 * Sends over 24,000 texts through `Base64.encode` and back, and pins a few exact results.
 */
import { expect, test } from 'vitest';
import { Base64 } from './base64';

test('gives back every text and writes only what a route accepts', () => {
  const texts = [
    'abc',
    'ab',
    '',
    ' 12 ',
    '1e5',
    '-1.50',
    '>>>???~~~',
    'Größe 5/8" – 日本 🔩',
    '\0',
    'a\0',
    'ӝӝӝ',
  ];
  // Each code unit below 0x3000, alone and before an "x"; this ends well before the surrogates,
  // which UTF-8 can't carry alone.
  for (let code = 0; code < 0x3000; code++)
    texts.push(`${String.fromCharCode(code)}x`, String.fromCharCode(code));
  const isWrong = (text: string) => {
    const segment = Base64.encode(text);
    return !/^[\w-]*$/.test(segment) || Base64.decode(segment) !== text;
  };
  expect(texts.filter(isWrong)).toEqual([]);
  expect([Base64.encode('12345'), Base64.encode('abc'), Base64.encode('ab')]).toEqual([
    '12345',
    'YWJj',
    'YWI',
  ]);
  // The second text has characters outside the alphabet, so it comes back unchanged.
  expect([Base64.decode('12345'), Base64.decode('5/8 "x"')]).toEqual(['12345', '5/8 "x"']);
});
