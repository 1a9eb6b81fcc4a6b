// Runs one of the project's commands: node scripts/run.mjs start | test | check | bench | sheet
import { spawnSync } from 'node:child_process';
import { ensureChromium } from './chromium.mjs';
import { ensurePackages } from './installed.mjs';

const format = ['oxfmt', '--check'];
const lint = ['oxlint', '--type-aware', '--deny-warnings'];
const types = ['tsc', '-p', '.'];
const commands = {
  start: [['vite']],
  bench: [
    ['tsc', '-p', 'bench'],
    ['node', 'scripts/bench.mjs'],
  ],
  sheet: [['node', 'scripts/sheet.mjs']],
  test: [format, lint, types, ['vitest', 'run']],
  check: [
    format,
    lint,
    types,
    ['vitest', 'run', '--changed', '--project', 'logic', '--project', 'components', '--passWithNoTests'],
  ],
};

const [name, ...rest] = process.argv.slice(2);
ensurePackages();
if (name === 'bench') ensurePackages('bench');
if (name !== 'start') ensureChromium();
for (const [tool, ...args] of commands[name]) {
  const isLast = tool === commands[name].at(-1)[0];
  const started = Date.now();
  const { status } = spawnSync('npx', ['--no-install', tool, ...args, ...(isLast ? rest : [])], {
    stdio: 'inherit',
  });
  if (status !== 0) process.exit(status ?? 1);
  if (name !== 'start') console.log(`${tool}: passed in ${((Date.now() - started) / 1000).toFixed(1)} s`);
}
