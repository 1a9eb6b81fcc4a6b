import { typedField } from '../keyboard';

/** Nobody who is within a number or a word takes so long for the next key. */
const longest = 1000;

let typedAt = -longest;

const isTyping = () => !!typedField() && performance.now() - typedAt < longest;

/** Null while nobody types, else what settles once they pause. */
export function typingPause(): Promise<void> | null {
  if (!isTyping()) return null;
  return new Promise((resolve) => {
    const looking = setInterval(() => {
      if (isTyping()) return;
      clearInterval(looking);
      resolve();
    }, 100);
  });
}

/** They want to know what comes of it. */
const end = () => (typedAt = -longest);

globalThis.addEventListener?.('input', () => (typedAt = performance.now()), true);
globalThis.addEventListener?.('keydown', ({ key }) => key === 'Enter' && end(), true);
globalThis.addEventListener?.('popstate', end, true);
globalThis.addEventListener?.('click', ({ target }) => target !== typedField() && end(), true);
