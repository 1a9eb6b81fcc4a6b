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
    return answer ?? 'later';
  },

  chooseUser: (userNames) =>
    ask({
      title: 'Sign In',
      message: 'Whose fingerprint is it?',
      isStacked: true,
      answers: userNames.map((name) => ({ text: name, value: name })),
    }),
};
