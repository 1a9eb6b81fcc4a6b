/*
 * Draws markup through safeHtml in a real browser and checks what is left of it, and that none of
 * it lies over the heading above. Both tables share one helper, which leaves its page in the
 * document, so the second can go on to click and measure there.
 */
import { render } from 'lit-html';
import { html } from './template';
import { expect, test } from 'vitest';
import { safeHtml } from './safe-html';

function shown(markup: string) {
  const page = document.createElement('main');
  document.body.replaceChildren(page);
  render(
    html`<h1 style="height: 50px">Page</h1>
      ${safeHtml(markup)}`,
    page,
  );
  // Lit's own comment markers are cut out, or the comparison with plain markup would fail.
  return document.body.querySelector('.marked-up')!.innerHTML.replaceAll(/<!--.*?-->/g, '');
}

const elsewhere = 'target="_blank" rel="noopener"';

// Null stands for markup that comes out unchanged.
test.each([
  ['<p id="a" style="color: red">Read <b>this</b><br></p>', null],
  [
    '<img src="x" onerror="alert(1)"><script>alert(1)</script><style>*{display:none}</style>',
    '<img src="x">',
  ],
  ['<a href="javascript:alert(1)">a</a>', '<a>a</a>'],
  ['<form>Password <input type="password"><textarea></textarea></form>', 'Password '],
  ['<p class="ask-back button">a</p>', '<p>a</p>'],
  ['<a href="https://a.example/x">a</a>', `<a href="https://a.example/x" ${elsewhere}>a</a>`],
  ['<a href="/slides.pdf">a</a>', `<a href="/slides.pdf" ${elsewhere}>a</a>`],
  [`<a href="//a.example" target="_top">a</a>`, `<a href="//a.example" ${elsewhere}>a</a>`],
  ['<a href="#products">a</a><a href="mailto:a@b.example">b</a><a href="tel:+1555">c</a>', null],
  ['<a href="#privacy" class="system-link">a</a>', null],
])('of %s stays what a text may hold', (markup, expected) => {
  expect(shown(markup)).toBe(expected ?? markup);
});

test.each([
  '<a href="#x" style="position: fixed; inset: 0; z-index: 99999">a</a>',
  '<a href="#x" style="display: block; margin-top: -500px; height: 900px">a</a>',
  '<a href="#x" style="display: block; transform: scale(50)">a</a>',
  '<button popovertarget="x">a</button><a href="#x" id="x" popover style="inset: 0">a</a>',
  '<button command="show-modal" commandfor="x">a</button><dialog id="x" style="inset: 0">a</dialog>',
])('%s covers nothing of the page', (markup) => {
  shown(markup);
  // Had the attributes survived, this click would open the popover or the dialog above the page;
  // cases without a button skip it.
  document.body.querySelector<HTMLElement>('.marked-up button')?.click();
  const { x, y, height } = document.body.querySelector('h1')!.getBoundingClientRect();
  // The topmost element halfway down the heading must be the heading itself.
  expect(document.elementFromPoint(x + 5, y + height / 2)?.tagName).toBe('H1');
});
