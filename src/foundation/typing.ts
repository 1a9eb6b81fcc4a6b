import { typedField } from './keyboard';
import { since } from './since';

/** In milliseconds; nobody takes so long for the next key. */
const longest = 1000;

let typedAt = 0;

/** Somebody has not ended what they type, though they may have paused: what comes now isn't what they have asked for. */
export const isWithinText = () => !!typedAt && !!typedField();

/** Somebody is within a number or a word. A device that has slept stops all but this clock, which may have been put back. */
export const isTyping = () => since(typedAt) < longest && isWithinText();

/** They want to know what comes of it. */
const end = () => (typedAt = 0);

const listen = <K extends keyof WindowEventMap>(type: K, heard: (event: WindowEventMap[K]) => unknown) =>
  globalThis.addEventListener?.(type, heard, true);

listen('input', () => (typedAt = Date.now()));
listen('keydown', ({ key }) => /^(Enter|Escape)$/.test(key) && end());
listen('popstate', end);
listen('click', ({ target }) => target !== typedField() && end());
