/*
 * Checks which file name is taken from a content-disposition header, and that folders are cut off.
 */
import { expect, test } from 'vitest';
import { fileNameOf } from './file-name';

test.each([
  ['attachment; filename=report.pdf', 'report.pdf'],
  ['attachment; filename="May, June; July.xlsx"; size=3', 'May, June; July.xlsx'],
  [`attachment; filename="x.txt"; filename*=UTF-8''na%C3%AFve%20plan.txt`, 'naïve plan.txt'],
  ['attachment; filename="../../etc/passwd"', 'passwd'],
  ['attachment; filename="C:\\\\temp\\\\a.doc"', 'a.doc'],
  ['inline', 'the time'],
  ['attachment; filename=".."', 'the time'],
])('a download with %s is saved as %s', (header, name) => {
  // Without a usable name the current time in milliseconds is taken; its 13 digits are replaced to
  // make it comparable.
  const saved = fileNameOf(new Headers({ 'content-disposition': header }));
  expect(saved.replace(/^\d{13}$/, 'the time')).toBe(name);
});
