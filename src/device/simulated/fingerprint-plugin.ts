/*
 * Plays the fingerprint plugin and the person at once, with `answers.fingerprint` deciding how
 * each prompt ends. Registering asks for the finger, closes the secret with the vault and writes
 * it to the disk; loading reads it, asks again and opens it. Failures are objects with a code,
 * like those of a plugin.
 */
import type { FingerprintPlugin } from '../native/shell-page';
import type { Answers } from './answers';
import type { Disk } from './disk';
import { vault } from './vault';

const secretName = 'secret behind the finger';
const owner = 'finger';
const success = 'biometric_success';

/** Keeps the application's one secret and plays the person with the finger. */
export function fingerprintPlugin(answers: Answers, disk: Disk): FingerprintPlugin {
  const secrets = vault(disk);

  /** False for who cancels where that isn't the end: they are asked for their PIN, which opens and keeps nothing. */
  async function scanFinger({ disableBackup }: { disableBackup: boolean }) {
    if (answers.fingerprint === 'accept') return true;
    if (answers.fingerprint === 'cancel' && !disableBackup) return false;
    // Who cancels without a PIN to fall back on is reported as dismissed, which `errorOf` reads as
    // 'cancelled'. Any other answer except 'accept' ends as a failed authentication.
    throw answers.fingerprint === 'cancel'
      ? { code: -108, message: 'BIOMETRIC_DISMISSED' }
      : { code: -102, message: 'Authentication failed' };
  }

  return {
    // Only missing enrolment shows here. A person who will cancel or be refused still counts as
    // available, and the failure comes with the prompt.
    isAvailable: (answer, fail) =>
      answers.fingerprint === 'not enrolled'
        ? fail({ code: -106, message: 'BIOMETRIC_NOT_ENROLLED' })
        : answer('biometric'),
    registerBiometricSecret: (request, answer, fail) =>
      void scanFinger(request)
        .then(async (isFinger) => {
          // After a PIN the disk keeps what it had, yet the answer is the same `success`, so the
          // caller can't tell from it whether the secret was stored.
          if (isFinger) await disk.write(secretName, await secrets.close(owner, request.secret));
          return success;
        })
        .then(answer, fail),
    loadBiometricSecret: (request, answer, fail) =>
      void disk
        .read<string>(secretName)
        .then(async (closed) => {
          // Checked before the prompt, so nobody is asked for a finger when there is nothing to
          // open.
          if (!closed) throw { code: -113, message: 'BIOMETRIC_NO_SECRET_FOUND' };
          // After a PIN this text arrives where the secret would be. Setting `disableBackup`
          // avoids that, as cancelling then fails.
          if (!(await scanFinger(request))) return success;
          return secrets.open(owner, closed).catch(() => {
            // Without a message, `errorOf` makes "Error -100" of it and finds no reason.
            throw { code: -100 };
          });
        })
        .then(answer, fail),
  };
}
