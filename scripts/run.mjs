// Runs one of the project's commands: node scripts/run.mjs start | build | build:device | test | check | forms | bench | sheet
import { spawn } from 'node:child_process';
import { join } from 'node:path';
import { ensureChromium } from './chromium.mjs';
import { ensurePackages } from './installed.mjs';

const root = join(import.meta.dirname, '..');

/** Tools that leave the code as it is, all at once. */
const looking = [
  ['oxfmt', '--check'],
  ['oxlint', '--type-aware', '--deny-warnings'],
  ['tsc', '-p', '.'],
  ['node', 'scripts/layers.mjs'],
  // What lies in `dist/browser` may be another edition, about to be delivered.
  ['vite', 'build', '--logLevel', 'error', '--outDir', 'dist/check'],
];
const changed = ['--changed', '--project', 'logic', '--project', 'components', '--passWithNoTests'];
/** Steps one after the other, each of tools that run together. */
const commands = {
  start: [[['vite']]],
  build: [[['vite', 'build']]],
  'build:device': [[['vite', 'build', '--mode', 'device']]],
  bench: [[['tsc', '-p', 'bench']], [['node', 'scripts/bench.mjs']]],
  sheet: [[['node', 'scripts/sheet.mjs']]],
  test: [looking, [['vitest', 'run', '--project', '!forms']]],
  forms: [[['vitest', 'run', '--project', 'forms']]],
  check: [looking, [['vitest', 'run', ...changed]]],
};

/** Answers whether the tool passed. Of several that run together, each shows what it has to say at its end. */
function run([tool, ...args], isAlone) {
  const started = Date.now();
  const command = tool === 'node' ? process.execPath : join(root, 'node_modules/.bin', tool);
  const running = spawn(command, args, {
    cwd: root,
    stdio: isAlone ? 'inherit' : ['ignore', 'pipe', 'pipe'],
  });
  const said = [];
  for (const stream of [running.stdout, running.stderr]) stream?.on('data', (text) => said.push(text));
  return new Promise((done) => {
    running.on('close', (status) => {
      const name = tool === 'node' ? args[0] : tool;
      const verdict = status === 0 ? 'passed' : 'FAILED';
      if (status !== 0) process.stdout.write(Buffer.concat(said));
      console.log(`${name}: ${verdict} in ${((Date.now() - started) / 1000).toFixed(1)} s`);
      done(status === 0);
    });
  });
}

const [name, ...rest] = process.argv.slice(2);
ensurePackages();
if (name === 'bench') ensurePackages('bench');
if (name === 'test') ensurePackages('shell');
if (!/^(start|build)/.test(name)) ensureChromium();
const steps = commands[name];
steps.at(-1)[0].push(...rest);
for (const step of steps) {
  const passed = await Promise.all(step.map((tool) => run(tool, step.length === 1)));
  if (passed.includes(false)) process.exit(1);
}
