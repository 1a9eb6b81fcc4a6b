import { temporary } from '../../device/temporary';

export type OfferAnswer = 'accept' | 'decline' | 'later';

/** What the fingerprint cache asks the person. */
export interface FingerprintPrompts {
  /** Whether this person wants to sign in with a finger from now on; "later" asks again next time. */
  offer(userName: string): Promise<OfferAnswer>;
  /** Whose account it is, where several people use the device; null when the person gave up. */
  chooseUser(userNames: readonly string[]): Promise<string | null>;
}

const silent: FingerprintPrompts = {
  offer: async () => 'later',
  chooseUser: async () => null,
};

let current = silent;

export const fingerprintPrompts = () => current;

/** Who asks from now on; answers how to go back to the one before. */
export function askFingerprintsWith(prompts: FingerprintPrompts) {
  const before = current;
  current = prompts;
  return temporary(() => {
    current = before;
  });
}
