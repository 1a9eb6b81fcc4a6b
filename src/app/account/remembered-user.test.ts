/*
 * Checks how remembered names are read from cookie text: fewer than two pairs give null, the last
 * USERNAME wins, and a value may contain "=".
 */
import { expect, test } from 'vitest';
import { rememberedUser } from './remembered-user';

test.each([
  ['', null],
  ['USERNAME=ANN', null],
  [
    'CONTACT_NAME=Ann Lee;USERNAME=ANN=1;LANG=en',
    { contactName: 'Ann Lee', userName: 'ANN=1', cookies: ['CONTACT_NAME', 'USERNAME', 'LANG'] },
  ],
  [
    'A=1;USERNAME=ANN; USERNAME=BEA',
    { contactName: '', userName: 'BEA', cookies: ['A', 'USERNAME', 'USERNAME'] },
  ],
])('the sign-in page greets whom "%s" names', (text, known) => {
  expect(rememberedUser(text)).toEqual(known);
});
