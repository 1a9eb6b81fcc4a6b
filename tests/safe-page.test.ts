import { expect, test } from 'vitest';
import { open } from './application';

test('the page runs no script but its own and asks no host that no setting names', async () => {
  const page = await open('phone');
  const refused = await page.evaluate(async () => {
    const rules: string[] = [];
    document.addEventListener('securitypolicyviolation', (event) => rules.push(event.effectiveDirective));
    document.body.insertAdjacentHTML('beforeend', '<i onclick="window.hasRun = true"></i>');
    (document.body.lastChild as HTMLElement).click();
    const script = document.createElement('script');
    script.textContent = 'window.hasRun = true';
    document.body.append(script);
    await fetch('https://elsewhere.example/').catch(() => {});
    return { rules, hasRun: 'hasRun' in window };
  });
  expect(refused).toEqual({ rules: ['script-src-attr', 'script-src-elem', 'connect-src'], hasRun: false });
});
