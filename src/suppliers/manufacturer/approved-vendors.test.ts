/*
 * Takes the address of a message apart again to show that `&`, `?` and `@` survive in it.
 * Unescaped, the `&` in the name would end the body early.
 */
import { expect, test } from 'vitest';
import { ApprovedVendor } from '../records/manufacturer';
import { mailTo } from './approved-vendors';

test('a buyer is asked about the manufacturer, whatever its name holds', () => {
  const row = new ApprovedVendor({
    EMP_EMAIL: 'a&b@torvek.example',
    MFR_CTL_NO: '10013',
    MFR_NAME: 'NUT & BOLT?',
  });
  const link = new URL(mailTo(row));
  expect(decodeURIComponent(link.pathname)).toBe('a&b@torvek.example');
  const body = link.searchParams.get('body')!.split('\n');
  expect([body.length, body[1]]).toEqual([4, 'Manufacturer Name: NUT & BOLT?']);
});
