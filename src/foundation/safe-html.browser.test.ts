import { render } from 'lit-html';
import { html } from './template';
import { expect, test } from 'vitest';
import { safeHtml } from './safe-html';

test('marked-up texts keep their shape and lose what could act', () => {
  const shown = (markup: string) => {
    render(html`<div>${safeHtml(markup)}</div>`, document.body);
    return document.body.querySelector('div')!.innerHTML.replaceAll(/<!--.*?-->/g, '');
  };
  expect(shown('<p>Read <b>this</b><br><a href="https://a.example/x" target="_blank">more</a></p>')).toBe(
    '<p>Read <b>this</b><br><a href="https://a.example/x" target="_blank" rel="noopener">more</a></p>',
  );
  expect(
    shown(
      `<img src="x" onerror="alert(1)"><script>alert(1)</script><a href="javascript:alert(1)">a</a><style>*{display:none}</style>`,
    ),
  ).toBe('<img src="x"><a>a</a>');
});
