import { execFileSync } from 'node:child_process';
import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';

/** Installs the packages of a folder's lock file when they are missing or out of date. */
export function ensurePackages(folder = '.') {
  const root = join(import.meta.dirname, '..', folder);
  const read = (file) =>
    existsSync(join(root, file)) ? JSON.parse(readFileSync(join(root, file), 'utf8')) : null;
  const wanted = read('package-lock.json')?.packages ?? {};
  const there = read('node_modules/.package-lock.json')?.packages ?? {};
  const missing = Object.entries(wanted).some(
    ([path, entry]) =>
      path &&
      !entry.optional &&
      // The list may come from another checkout that shares its files with this one.
      (there[path]?.version !== entry.version || !existsSync(join(root, path))),
  );
  if (missing)
    execFileSync('npm', ['install', '--no-save', '--no-audit', '--no-fund', '--ignore-scripts'], {
      cwd: root,
      stdio: 'inherit',
    });
}
