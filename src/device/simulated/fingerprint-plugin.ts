import type { FingerprintPlugin, TouchPlugin } from '../native/shell-page';
import type { Answers } from './answers';
import type { Disk } from './disk';
import { vault } from './vault';

export function fingerprintPlugins(answers: Answers, disk: Disk) {
  const secrets = vault(disk);

  /** Plays the person with the finger. */
  async function scanFinger() {
    if (answers.fingerprint === 'accept') return;
    throw answers.fingerprint === 'cancel' ? 'FINGERPRINT_CANCELLED' : 'FINGERPRINT_ERROR';
  }

  const android: FingerprintPlugin = {
    isAvailable: (answer) =>
      answer({
        isHardwareDetected: answers.fingerprint !== 'missing',
        hasEnrolledFingerprints: answers.fingerprint !== 'not enrolled',
      }),
    encrypt: ({ username, password }, answer, fail) =>
      void secrets.close(username, password).then((token) => answer({ token }), fail),
    decrypt: ({ username, token }, answer, fail) =>
      void scanFinger()
        .then(() => secrets.open(username, token))
        .then((password) => answer({ password }), fail),
    delete: ({ username }, answer, fail) => void secrets.forget(username).then(answer, fail),
  };

  const ios: TouchPlugin = {
    isAvailable: (answer, fail) =>
      answers.fingerprint === 'not enrolled' ? fail('No fingerprints enrolled') : answer('TouchID'),
    save: (key, secret, _needsFinger, answer, fail) =>
      void secrets
        .close(key, secret)
        .then((token) => disk.write(`secret of ${key}`, token))
        .then(answer, fail),
    verify: (key, _message, answer, fail) =>
      void scanFinger()
        .then(() => disk.read<string>(`secret of ${key}`))
        .then((token) => secrets.open(key, token ?? ''))
        .then(answer, fail),
    delete: (key, answer, fail) => void disk.write(`secret of ${key}`, undefined).then(answer, fail),
  };

  return { android, ios };
}
