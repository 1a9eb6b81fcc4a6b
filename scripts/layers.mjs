// Fails where running code is imported from a layer above its own. Types may come from anywhere.
import { readdirSync, readFileSync } from 'node:fs';
import { join, posix } from 'node:path';

const top = 'app';
/** Each may use those before it; whatever else stands in src is a feature, between these and the top. */
const layers = ['resources', 'device', 'foundation', 'data', 'components'];

const source = join(import.meta.dirname, '../src');
const imports = /^(?:import|export) (?!type )(?:([^'"]*?) from )?'(\.[^']+)'|\bimport\('(\.[^']+)'\)/gm;

/** "{ type A, type B }" leaves nothing to load. */
const isOnlyTypes = (names = '') => /^\{(\s*type [^,}]+,?)+\s*\}$/.test(names);

function heightOf(path) {
  const [folder] = path.split('/');
  if (['main.ts', 'start.ts'].includes(path)) return Infinity;
  if (folder === top) return layers.length + 1;
  return layers.includes(folder) ? layers.indexOf(folder) : layers.length;
}

const files = readdirSync(source, { recursive: true, encoding: 'utf8' }).filter((file) =>
  /(?<!\.test|\.sheet)\.ts$/.test(file),
);
const wrong = files.flatMap((file) =>
  [...readFileSync(join(source, file), 'utf8').matchAll(imports)]
    .filter(([, names]) => !isOnlyTypes(names))
    .map(([, , path, lazyPath]) => posix.join(posix.dirname(file), path ?? lazyPath))
    .filter((path) => !path.startsWith('..') && heightOf(path) > heightOf(file))
    .map((path) => `src/${file} uses src/${path} of a higher layer`),
);
if (!files.length) wrong.push('Nothing to check');
for (const each of wrong) console.error(each);
process.exit(wrong.length ? 1 : 0);
