/*
 * Checks that values become a query and are read back, flat or with bracketed names, and also by
 * way of Base64.
 */
import { expect, test } from 'vitest';
import { fromBase64QueryString, fromQueryString, toBase64QueryString, toQueryString } from './query-string';

// An empty list makes no pair and vanishes, while null keeps its name. Without recursion an
// object's keys are lost.
test.each([
  [{ a: 'x.y', b: [1, 2] }, false, 'a=x%2ey&b=1&b=2'],
  [{ none: null, empty: '', list: [], no: false }, false, 'none=&empty=&no=false'],
  [{ a: "~-!'()* &=é" }, false, 'a=%7e%2d%21%27%28%29%2a%20%26%3D%C3%A9'],
  [{ at: new Date(2024, 2, 5, 9, 7) }, false, 'at=2024%2d03%2d05T09%3A07%3A00'],
  [{ a: { x: 1, y: 2 } }, false, 'a=1&a=2'],
  [{ a: { x: [1] } }, true, 'a%5Bx%5D%5B0%5D=1'],
])('%o becomes a query', (values, isRecursive, text) => {
  expect(toQueryString(values, isRecursive)).toBe(text);
  expect(text).toMatch(/^[\w%=&]*$/);
});

// The name ends at the first "=". Index 999999999 lies beyond the list's length of 1, so its value
// is appended and leaves no gap.
test.each([
  ['?a=x%2ey&b=1&b=2&c', false, { a: 'x.y', b: ['1', '2'], c: '' }],
  ['a=1=2&b=%zz', false, { a: '1=2', b: '%zz' }],
  ['a[b][0][c]=1&a[b][0][d]=2&a[b][1][c]=3', true, { a: { b: [{ c: '1', d: '2' }, { c: '3' }] } }],
  ['a[]=1&a[999999999]=2', true, { a: ['1', '2'] }],
  [7, false, {}],
])('%s is read', (text, isRecursive, values) => {
  expect(fromQueryString(text, isRecursive)).toEqual(values);
});

test('a query changes no other object', () => {
  fromQueryString('__proto__[spoilt]=1&constructor[prototype][spoilt]=1&a[__proto__][spoilt]=1', true);
  // A new object inherits from Object.prototype, so a member written there would show up here.
  expect(({} as { spoilt?: string }).spoilt).toBeUndefined();
});

test('Base64 goes there and back, and nowhere when it is broken', () => {
  const values = { name: 'Müller & Co', list: ['1', '2'] };
  expect(fromBase64QueryString(toBase64QueryString(values))).toEqual(values);
  // atob throws on this text, which is answered with no values.
  expect(fromBase64QueryString('%')).toEqual({});
});
