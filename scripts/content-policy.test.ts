/*
 * Builds a one-page site in memory with the policy plugin and reads back the policy that it wrote,
 * to check which hosts may serve scripts and which may be asked for pictures and data.
 */
import { build } from 'vite';
import { expect, test } from 'vitest';
import { contentPolicy } from './content-policy.ts';
import { settingsFrom } from './settings.ts';

test('the tags of the tag manager load their scripts and report visits, and nobody else runs scripts', async () => {
  // The comma in the tiles' address splits it in two for the policy; the piece "names" has no
  // scheme, so it adds no host.
  const values = settingsFrom(
    {
      VITE_TAG_MANAGER_SCRIPT: 'https://tags.example/load.js?id=',
      VITE_TAG_MANAGER_HOSTS: 'stats.example, *.ads.example',
      VITE_MAP_TILES: 'https://{s}.tiles.example/{z}/{x}/{y}.png?layers=roads,names',
    },
    () => {},
  );
  const entry = 'virtual.html';
  const page = {
    name: 'page',
    resolveId: (id: string) => (id.endsWith(entry) ? id : null),
    load: () => '<p></p>',
  };
  const built = await build({
    configFile: false,
    logLevel: 'silent',
    plugins: [page, contentPolicy({ values })],
    build: { write: false, rolldownOptions: { input: entry } },
  });
  const [{ source }] = (built as any).output;
  const policy: string = source.replaceAll('&#39;', "'");
  // Sources such as 'self' are no hosts and fall away here.
  const hostsIn = (rule: string) => new RegExp(`${rule} ([^;]*)`).exec(policy)![1]!.match(/https:\S+/g);
  const tags = ['https://tags.example', 'https://stats.example', 'https://*.ads.example'];
  const all = ['https://*.tiles.example', ...tags];
  expect(hostsIn('script-src')).toEqual(tags);
  for (const rule of ['connect-src', 'img-src']) expect(hostsIn(rule)).toEqual(expect.arrayContaining(all));
});
