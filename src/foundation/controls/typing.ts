import { typedField } from '../keyboard';

/** In milliseconds; nobody takes so long for the next key. */
const longest = 1000;

let typedAt = -longest;

/** Somebody is within a number or a word. */
export const isTyping = () => !!typedField() && performance.now() - typedAt < longest;

/** They want to know what comes of it. */
const end = () => (typedAt = -longest);

globalThis.addEventListener?.('input', () => (typedAt = performance.now()), true);
globalThis.addEventListener?.('keydown', ({ key }) => key === 'Enter' && end(), true);
globalThis.addEventListener?.('popstate', end, true);
globalThis.addEventListener?.('click', ({ target }) => target !== typedField() && end(), true);
