import { build, preview } from 'vite';
import type { TestProject } from 'vitest/node';

declare module 'vitest' {
  interface ProvidedContext {
    address: string;
  }
}

/** Builds the application as it is delivered and serves it with its practice service for all tests. */
export default async function serve(project: TestProject) {
  await build({ logLevel: 'error' });
  const server = await preview({ logLevel: 'error', preview: { port: 0, open: false } });
  project.provide('address', server.resolvedUrls!.local[0]!);
  return () => server.close();
}
