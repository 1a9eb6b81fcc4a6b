import { execFile } from 'node:child_process';
import { promisify } from 'node:util';

/** Builds the application with other settings than all tests use; a process of its own has them in its environment. */
export function buildWith(settings: Readonly<Record<string, string>>, outDir: string): Promise<unknown> {
  const env = { ...process.env, NODE_ENV: 'production', ...settings };
  const options = { envDir: false, logLevel: 'error', build: { outDir } };
  const script = `import('vite').then(({ build }) => build(${JSON.stringify(options)}))`;
  return promisify(execFile)(process.execPath, ['-e', script], { env });
}
