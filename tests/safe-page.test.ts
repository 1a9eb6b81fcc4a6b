/*
 * Tries an inline handler, an inline script and a request to a foreign host inside the page, and
 * expects the content security policy to refuse all three.
 */
import { expect, test } from 'vitest';
import { open } from './application';

test('the page runs no script but its own and asks no host that no setting names', async () => {
  const page = await open('phone');
  const refused = await page.evaluate(async () => {
    const rules: string[] = [];
    // Listens before the first attempt, as events are not repeated for a late listener.
    document.addEventListener('securitypolicyviolation', (event) => rules.push(event.effectiveDirective));
    document.body.insertAdjacentHTML('beforeend', '<i onclick="window.hasRun = true"></i>');
    (document.body.lastChild as HTMLElement).click();
    const script = document.createElement('script');
    script.textContent = 'window.hasRun = true';
    document.body.append(script);
    // The refused request rejects, which is expected and must not end the function.
    await fetch('https://elsewhere.example/').catch(() => {});
    // Violations are reported a little later.
    for (let wait = 0; rules.length < 3 && wait < 100; wait++)
      await new Promise((done) => setTimeout(done, 20));
    return { rules, hasRun: 'hasRun' in window };
  });
  expect(refused).toEqual({ rules: ['script-src-attr', 'script-src-elem', 'connect-src'], hasRun: false });
});
