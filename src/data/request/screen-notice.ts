/*
 * Puts the app's notices on the page with the foundation's controls. Messages pass through
 * wordsOnScreen first: a string stays as it is, while a list of words becomes a template with its
 * links.
 */
import { html } from '../../foundation/template';
import { alert, confirm, mask, unmask } from '../../foundation/controls';
import type { Notice, Words } from './notice';

/** Texts with their links as the screen shows them. */
export const wordsOnScreen = (words: Words) =>
  typeof words === 'string'
    ? words
    : html`${words.map((each) => (typeof each === 'string' ? each : html`<a class="link" href=${each.href}>${each.text}</a>`))}`;

/** Shows masks and messages on the page. */
export const screenNotice: Notice = {
  mask,
  unmask,
  alert: ({ message, ...more }) => alert({ ...more, message: wordsOnScreen(message) }),
  confirm: ({ message, ...more }) => confirm({ ...more, message: wordsOnScreen(message) }),
  // The control is fetched at the call; isRequired follows the spread, so callers can't override
  // it.
  prompt: async ({ message, isPassword, ...more }) => {
    const { prompt } = await import('../../foundation/controls/prompt');
    return prompt({
      ...more,
      message: wordsOnScreen(message),
      type: isPassword ? 'password' : 'text',
      isRequired: true,
    });
  },
};
