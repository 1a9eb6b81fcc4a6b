import { execFileSync } from 'node:child_process';
import { playwright } from '@vitest/browser-playwright';
import { defineConfig } from 'vitest/config';
import { settings } from './scripts/settings.ts';
import { chromiumPath } from './scripts/chromium.mjs';

const launchOptions = { executablePath: chromiumPath(), args: ['--no-sandbox', '--disable-dev-shm-usage'] };

/** Where the company's servers stand: what is read as a time of Greenwich moves to the day before. */
process.env.TZ = 'America/Chicago';

const git = (...args: string[]) =>
  execFileSync('git', args, { encoding: 'utf8' }).split('\n').filter(Boolean);

/** What `npm run check` tests. Nearly every component uses the icons, and no test depends on how one looks. */
const vcsProvider = {
  findChangedFiles: async () =>
    [
      ...git('diff', '--cached', '--name-only'),
      ...git('ls-files', '--other', '--modified', '--exclude-standard'),
    ].filter((file) => !/^src\/resources\/(first-)?icons\.ts$/.test(file)),
};

/** Tests of the whole application. */
const whole = (name: string, include: string[], exclude: string[] = []) => ({
  extends: true as const,
  test: {
    name,
    environment: 'node' as const,
    include,
    exclude,
    globalSetup: ['tests/server.ts'],
    testTimeout: 300_000,
  },
});

/** It takes minutes: `npm run forms`. */
const forms = 'tests/forms.test.ts';

export default defineConfig({
  cacheDir: '.cache/vite',
  // Tests know the distributor's own settings.
  envDir: false,
  plugins: [settings()],
  // Found only while a test runs, it would start that test anew.
  optimizeDeps: {
    include: [
      'dompurify',
      'lit-html/directive.js',
      'lit-html/directives/unsafe-html.js',
      'lit-html/directives/until.js',
    ],
  },
  test: {
    experimental: { vcsProvider },
    isolate: false,
    env: { TRIALS: process.env.TRIALS ?? '' },
    // Machines that run tests are often busy with other things.
    testTimeout: 90_000,
    hookTimeout: 90_000,
    expect: { poll: { timeout: 60_000 } },
    browser: { connectTimeout: 180_000 },
    projects: [
      {
        extends: true,
        test: {
          name: 'logic',
          environment: 'node',
          include: ['{src,service,scripts}/**/*.test.ts'],
          exclude: ['src/**/*.browser.test.ts'],
          isolate: true,
          setupFiles: ['src/foundation/testing/lit.ts', 'src/foundation/testing/take-back.ts'],
        },
      },
      {
        extends: true,
        publicDir: 'src/resources/public',
        test: {
          name: 'components',
          include: ['src/**/*.browser.test.ts'],
          setupFiles: [
            ...['lit', 'take-back', 'setup'].map((name) => `src/foundation/testing/${name}.ts`),
            'src/data/testing/sign-out.ts',
          ],
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            // What slides in would be tapped where it isn't yet.
            provider: playwright({
              launchOptions,
              contextOptions: { reducedMotion: 'reduce' },
              // Typing has 30 seconds otherwise, whatever a test has.
              actionTimeout: 80_000,
            }),
            instances: [{ browser: 'chromium', viewport: { width: 400, height: 800 } }],
          },
        },
      },
      whole('application', ['tests/**/*.test.ts'], [forms]),
      whole('forms', [forms]),
    ],
  },
});
