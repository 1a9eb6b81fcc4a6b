import { execFile } from 'node:child_process';
import { rm } from 'node:fs/promises';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { build, type Plugin, type ResolvedConfig } from 'vite';
import { settings } from '../settings.ts';

const place = '<!-- first frame -->';
const sizes = { phone: [400, 800], tablet: [1024, 768] };

type Where = Pick<ResolvedConfig, 'root' | 'mode' | 'envDir'>;

/** What the application's own components draw around a guest's first page, for each size of screen. */
async function draw({ root, mode, envDir }: Where): Promise<string> {
  // Another build may be under way, as in tests, with other settings.
  const outDir = join(root, `.cache/first-frame-${process.pid}`);
  await build({
    root,
    mode,
    envDir,
    plugins: [settings()],
    configFile: false,
    publicDir: false,
    logLevel: 'error',
    ssr: { noExternal: true, external: ['happy-dom'] },
    build: {
      ssr: join(import.meta.dirname, 'draw.ts'),
      outDir,
      rolldownOptions: { checks: { bundlerTimings: false }, output: { codeSplitting: false } },
    },
  });
  const drawn = Object.entries(sizes).map(async ([name, [width, height]]) => {
    const program = [join(outDir, 'draw.js'), `${width}`, `${height}`];
    const { stdout } = await promisify(execFile)(process.execPath, program);
    // As text: only the one that is shown is read.
    return `<script type="text/html" id="first-${name}">${stdout}</script>`;
  });
  const frames = await Promise.all(drawn);
  await rm(outDir, { recursive: true });
  return frames.join('\n');
}

/**
 * Puts into the page what stands around a guest's first page, so that it is seen while the script is still on its
 * way. While developing it is drawn once; the components take its place in any case.
 */
export function firstFrame(): Plugin {
  let drawing: Promise<string> | null = null;
  let where: Where;
  return {
    name: 'first-frame',
    configResolved(config) {
      where = config;
    },
    async transformIndexHtml(html) {
      if (!html.includes(place)) return html;
      drawing ??= draw(where);
      const frame = await drawing;
      return html.replace(place, () => frame);
    },
  };
}
