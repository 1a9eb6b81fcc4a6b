/*
 * Checks how a typed number is split into location and number for each kind of search, and which
 * notice appears when it can't be. A row gives the kind, the text, the person's branch or null,
 * and then the parameters or the notice expected.
 */
import { expect, test } from 'vitest';
import { goToLines } from '../links';
import { queryFor, type SearchedBy } from './typed-number';

const both = 'Search must contain the TQ Location and Control Number.';

// Only the location is put in capitals: `al99ab12cd` gives `AL99` and `ab12cd`. A typed location
// beats the branch, so `ok02123456` typed at `TX13` asks `OK02`. The long negative date is the
// start of 1900 in UTC milliseconds.
test.each<[SearchedBy, string, string | null, string]>([
  ['OCN', 'al99ab12cd', null, 'tqLoc=AL99&orderCtlNo=ab12cd&orderTypeCd=AO'],
  ['OCN', '123456', null, both],
  ['OCN', '123456', 'TX13', 'tqLoc=TX13&orderCtlNo=123456&orderTypeCd=AO'],
  ['OCN', 'OCN 123456', 'TX13', 'tqLoc=TX13&orderCtlNo=123456&orderTypeCd=AO'],
  ['SHIPPER', 'ok02123456', 'TX13', 'tqLoc=OK02&shipperCtlNo=123456&orderTypeCd=SH'],
  ['SHIPPER', 'Shipper: OK02 123456', 'TX13', 'tqLoc=OK02&shipperCtlNo=123456&orderTypeCd=SH'],
  ['SHIPPER', '12345678', 'TX13', 'Search must contain the 6-character Control Number.'],
  [
    'TORVEK_PO',
    '42',
    'TX13',
    'tqLoc=TX13&purchCtlNo=42&orderTypeCd=PO&date=-2208988800000&orderSearchType=TORVEK_PO',
  ],
  [
    'TORVEK_PO',
    'TX13 42',
    'TX13',
    'tqLoc=TX13&purchCtlNo=42&orderTypeCd=PO&date=-2208988800000&orderSearchType=TORVEK_PO',
  ],
  ['TORVEK_PO', 'tx13', null, both],
  [
    'TORVEK_PO',
    'tx1342',
    null,
    'tqLoc=TX13&purchCtlNo=42&orderTypeCd=PO&date=-2208988800000&orderSearchType=TORVEK_PO',
  ],
])('%s %s at %s', (by, text, branch, expected) => {
  const query = queryFor(by, text, branch);
  // Queries are compared as they stand in the address, after the question mark and decoded, so the
  // order of the parameters counts too.
  const found = typeof query === 'string' ? query : decodeURIComponent(goToLines.hash(query).split('?')[1]!);
  expect(found).toBe(expected);
});
