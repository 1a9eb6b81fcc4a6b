/*
 * Sets, reads and deletes cookies in the browser's own store, so the test removes what it has set.
 */
import { expect, test } from 'vitest';
import { checkCookie, deleteCookie, getCookie, setCookie } from './cookies';

test('a cookie is told from one with a longer name, and goes', () => {
  // Contains both "place" and "holder", and a second equals sign that has to stay in the value.
  document.cookie = 'placeholder=b=c; path=/';
  document.cookie = 'place=a; path=/';
  expect([getCookie('place'), getCookie('placeholder'), getCookie('holder')]).toEqual(['a', 'b=c', '']);
  deleteCookie('place');
  deleteCookie('placeholder');
  expect([checkCookie('place'), checkCookie('placeholder')]).toEqual([false, false]);
  setCookie('kept', 'x', 1);
  expect(checkCookie('kept')).toBe(true);
  setCookie('kept', '', -1);
  expect(checkCookie('kept')).toBe(false);
});
