import type { FingerprintPlugin } from '../native/shell-page';
import type { Answers } from './answers';
import type { Disk } from './disk';
import { vault } from './vault';

const secretName = 'secret behind the finger';
const owner = 'finger';

/** Keeps the application's one secret and plays the person with the finger. */
export function fingerprintPlugin(answers: Answers, disk: Disk): FingerprintPlugin {
  const secrets = vault(disk);

  async function scanFinger() {
    if (answers.fingerprint === 'accept') return;
    throw answers.fingerprint === 'cancel'
      ? { code: -108, message: 'BIOMETRIC_DISMISSED' }
      : { code: -102, message: 'Authentication failed' };
  }

  return {
    isAvailable: (answer, fail) =>
      answers.fingerprint === 'not enrolled'
        ? fail({ code: -106, message: 'BIOMETRIC_NOT_ENROLLED' })
        : answer('biometric'),
    registerBiometricSecret: ({ secret }, answer, fail) =>
      void scanFinger()
        .then(() => secrets.close(owner, secret))
        .then((closed) => disk.write(secretName, closed))
        .then(answer, fail),
    loadBiometricSecret: (_request, answer, fail) =>
      void disk
        .read<string>(secretName)
        .then(async (closed) => {
          if (!closed) throw { code: -113, message: 'BIOMETRIC_NO_SECRET_FOUND' };
          await scanFinger();
          return secrets.open(owner, closed);
        })
        .then(answer, fail),
  };
}
