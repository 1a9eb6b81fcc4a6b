import DOMPurify from 'dompurify';
import { unsafeHTML } from 'lit-html/directives/unsafe-html.js';

/**
 * Scripts, handlers, forms and styles that could cover the page don't belong into texts. A link keeps its target, or it
 * would replace the application.
 */
const allowed = { USE_PROFILES: { html: true }, FORBID_TAGS: ['style', 'form'], ADD_ATTR: ['target'] };

// The page that it opens has no hold on this one.
DOMPurify.addHook('afterSanitizeAttributes', (node) => {
  if (node.hasAttribute('target')) node.setAttribute('rel', 'noopener');
});

/**
 * Marked-up text from outside, for a template. Every such text passes through here; whatever isn't meant to
 * be markup goes into the template as it is.
 */
export const safeHtml = (markup: string) => unsafeHTML(DOMPurify.sanitize(markup, allowed));
