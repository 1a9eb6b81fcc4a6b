import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import type axe from 'axe-core';
import type { BrowserContext } from 'playwright-core';

const checker = readFileSync(createRequire(import.meta.url).resolve('axe-core/axe.min.js'), 'utf8');

/** Titles and classes of the pages that were found to be good. */
const known = new Set<string>();

declare global {
  interface Window {
    axe?: typeof axe;
    loadChecker: () => void;
    finishChecks?: () => Promise<void>;
    readKnown: () => Promise<string[]>;
    report: (marks: string[], findings: string[]) => Promise<void>;
  }
}

/** Runs in the page: looks at it whenever somebody is about to do something there and it shows anything new. */
function watch() {
  const seen = new Set<string>();
  let running: Promise<void> | undefined;

  /** What fades in has no contrast yet. */
  const moving = () =>
    document
      .getAnimations()
      .filter(
        (each) => each.playState === 'running' && isFinite(Number(each.effect?.getComputedTiming().endTime)),
      );

  async function run(marks: string[]) {
    if (!window.axe) {
      window.loadChecker();
      // A page has the keyboard from its beginning, and scrolls by that.
      const selector = ':not([role=group])';
      window.axe!.configure({ rules: [{ id: 'scrollable-region-focusable', selector }] });
    }
    const { violations } = await window.axe!.run(document, { preload: false, resultTypes: ['violations'] });
    running = undefined;
    const findings = violations
      .filter(({ impact }) => impact === 'serious' || impact === 'critical')
      .map(
        ({ nodes }) =>
          `${document.title}: ${nodes[0]!.html}\n${nodes[0]!.failureSummary} (${nodes.length} times)`,
      );
    await window.report(marks, findings);
  }

  function check() {
    if (running || moving().length || !document.querySelector('main')) return;
    const shown = [...document.querySelectorAll('[class]')].filter((each) => each.getClientRects().length);
    const marks = new Set([document.title, ...shown.flatMap((each) => [...each.classList])]);
    const fresh = [...marks].filter((each) => !seen.has(each));
    if (!fresh.length) return;
    for (const each of fresh) seen.add(each);
    running = run(fresh);
  }

  for (const event of ['pointerdown', 'keydown', 'hashchange']) window.addEventListener(event, check, true);
  window.finishChecks = async () => {
    await running;
    await Promise.allSettled(moving().map(({ finished }) => finished));
    check();
    await running;
  };
  void window.readKnown().then((all) => all.forEach((each) => seen.add(each)));
}

/** Lets a checker look at all pages; answers how to end that, and learn what keeps people from using them. */
export async function checkAccessibility(context: BrowserContext) {
  const findings = new Set<string>();
  await context.exposeFunction('readKnown', () => [...known]);
  await context.exposeFunction('report', (marks: string[], found: string[]) => {
    for (const each of found) findings.add(each);
    for (const each of marks) known.add(each);
  });
  await context.addInitScript(`window.loadChecker = () => { ${checker} };\n(${watch.toString()})();`);
  return async () => {
    // A page may be on its way elsewhere.
    for (const page of context.pages()) await page.evaluate(() => window.finishChecks?.()).catch(() => {});
    return [...findings];
  };
}
