/*
 * Checks the roots that rootsFor derives from a page's address and a given mobile host.
 */
import { expect, test } from 'vitest';
import { rootsFor } from './server-roots';

test('a web page asks the host that it came from, a device the mobile host', () => {
  const host = 'https://mobile.torvek.example';
  expect(rootsFor('https://qat.torvek.example/torvek3/app/#cart', host)).toEqual({
    appRoot: 'https://qat.torvek.example/',
    samRoot: '/torvek3/tqm/json/',
    imgRoot: '/torvek3/fsdb/images/',
  });
  // The web address in the query mustn't count: the pattern looks at the start, so all three roots
  // name the host.
  expect(rootsFor('file:///android_asset/www/index.html?from=https://elsewhere.example', host)).toEqual({
    appRoot: 'https://mobile.torvek.example/',
    samRoot: 'https://mobile.torvek.example/torvek3/tqm/json/',
    imgRoot: 'https://mobile.torvek.example/torvek3/fsdb/images/',
  });
});
