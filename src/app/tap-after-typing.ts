import { typedField } from '../foundation/keyboard';

const options = { capture: true, once: true };

/**
 * A tap elsewhere ends the word that an on-screen keyboard is putting together, and browsers scroll back to that word:
 * the finger would leave something else than it touched.
 */
function stay() {
  const page = typedField()?.closest('.scrollable, .scroll');
  if (!page) return;
  const { scrollTop } = page;
  const restore = () => (page.scrollTop = scrollTop);
  document.addEventListener('focusout', restore, options);
  setTimeout(() => document.removeEventListener('focusout', restore, options));
}

document.addEventListener('mousedown', stay, { capture: true });
