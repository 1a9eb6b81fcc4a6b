import { build, preview } from 'vite';
import type { TestProject } from 'vitest/node';

declare module 'vitest' {
  interface ProvidedContext {
    address: string;
  }
}

/**
 * Builds the application as it is delivered, but for the simulated device that "?device=simulated" switches on,
 * and serves it with its practice service for all tests.
 */
export default async function serve(project: TestProject) {
  const { env } = process;
  const before = env.NODE_ENV;
  Object.assign(env, { VITE_SIMULATED_DEVICE: 'on', NODE_ENV: 'production' });
  const outDir = 'dist/tests';
  await build({ envDir: false, logLevel: 'error', build: { outDir } });
  env.NODE_ENV = before;
  delete env.VITE_SIMULATED_DEVICE;
  const server = await preview({ logLevel: 'error', build: { outDir }, preview: { port: 0, open: false } });
  project.provide('address', server.resolvedUrls!.local[0]!);
  return () => server.close();
}
