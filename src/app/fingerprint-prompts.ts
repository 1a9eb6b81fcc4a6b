/*
 * Puts the questions about fingerprints on the screen with `ask` and gives back the value of the
 * chosen answer: for `offer` one of three words, for `chooseUser` a user name, or null after
 * Cancel.
 */
import { ask } from '../foundation/controls';
import type { FingerprintPrompts, OfferAnswer } from '../data/local/fingerprint-prompts';

export const screenFingerprintPrompts: FingerprintPrompts = {
  async offer() {
    const answer = await ask<OfferAnswer>({
      title: 'Notice',
      message: 'Would you like to enable TouchID for this user?',
      isStacked: true,
      answers: [
        { text: 'Ask Later', value: 'later' },
        { text: 'No', value: 'decline' },
        { text: 'Yes', value: 'accept', kind: 'steel' },
      ],
    });
    // A question closed without an answer, as by a logout, counts as "later".
    return answer ?? 'later';
  },

  /** Whoever types their password instead has no key that leads back on every device. */
  chooseUser: (userNames) =>
    ask<string | null>({
      title: 'Sign In',
      message: 'Whose fingerprint is it?',
      isStacked: true,
      answers: [...userNames.map((name) => ({ text: name, value: name })), { text: 'Cancel', value: null }],
    }),
};
