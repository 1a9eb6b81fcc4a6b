import { cdp } from 'vitest/browser';

const browser = cdp() as unknown as { send(name: string, given: object): Promise<unknown> };

/**
 * Brings a text into the focused field at once, as pasting does and the keyboard of a phone. The clipboard itself is
 * one for all tests that run at the time.
 */
export const paste = (text: string) => browser.send('Input.insertText', { text });
