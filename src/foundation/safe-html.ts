import DOMPurify from 'dompurify';
import { unsafeHTML } from 'lit-html/directives/unsafe-html.js';
import './safe-html.css';
import { mobileHost } from './settings';
import { html } from './template';

/**
 * Scripts, handlers, styles for the whole page and whatever asks for a password don't belong into texts, nor what
 * would open above the page.
 */
const allowed = {
  USE_PROFILES: { html: true },
  FORBID_TAGS: ['style', 'form', 'input', 'textarea'],
  FORBID_ATTR: ['popover', 'command'],
  ADD_ATTR: ['target'],
};

/** The only class that means something in a text: its link leads out of the application. */
const systemLink = 'system-link';

const leadsElsewhere = ({ protocol, origin, pathname }: Partial<HTMLAnchorElement>) =>
  !!protocol?.startsWith('http') && (origin !== location.origin || pathname !== location.pathname);

/** Pictures and documents lie at the company's server, also where the page itself comes from a device's file. */
const server = location.protocol === 'file:' ? mobileHost : '';

DOMPurify.addHook('afterSanitizeAttributes', (node) => {
  for (const name of ['src', 'href']) {
    const path = node.getAttribute(name) ?? '';
    if (/^\/(?!\/)/.test(path)) node.setAttribute(name, server + path);
  }
  // Any other would make the text look or act like a part of the application.
  if (node.classList.contains(systemLink)) node.className = systemLink;
  else node.removeAttribute('class');
  // Another site or a document would replace the application.
  if (leadsElsewhere(node)) node.setAttribute('target', '_blank');
  // The page that it opens has no hold on this one.
  if (node.hasAttribute('target')) node.setAttribute('rel', 'noopener');
});

/**
 * Marked-up text from outside, for a template, in a box that it can't leave. Every such text passes through here;
 * whatever isn't meant to be markup goes into the template as it is.
 */
export const safeHtml = (markup: string) =>
  html`<div class="marked-up">${unsafeHTML(DOMPurify.sanitize(markup, allowed))}</div>`;
