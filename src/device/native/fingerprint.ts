import type { Fingerprint } from '../abilities';
import { toBytes, toText } from '../base64';
import { DeviceError } from '../device-error';
import { pluginCall } from './plugin-call';
import type { FingerprintPlugin, ShellPage } from './shell-page';

/** Without a way round it: a PIN opens no secret, and the plugin would say that it kept one. */
const prompt = { description: 'Please scan your fingerprint', disableBackup: true };

/** What closes secrets may be known; it stands in the page's storage. What opens them only a finger gives back. */
const closingKey = 'fingerprintKey';

/** The plugin's words when new fingers have closed the secret for good, or another device has. */
const goneForGood = [-113, -100];

const algorithm = { name: 'RSA-OAEP', hash: 'SHA-256' };

/** Secrets of any number of people under one pair of keys, since the plugin keeps a single secret. */
export function fingerprintOf(plugin: FingerprintPlugin, { localStorage }: ShellPage): Fingerprint {
  async function makeKeys() {
    const size = { modulusLength: 2048, publicExponent: new Uint8Array([1, 0, 1]) };
    const keys = await crypto.subtle.generateKey({ ...algorithm, ...size }, true, ['encrypt', 'decrypt']);
    const [opening, closing] = await Promise.all([
      crypto.subtle.exportKey('pkcs8', keys.privateKey),
      crypto.subtle.exportKey('spki', keys.publicKey),
    ]);
    const secret = toText(new Uint8Array(opening));
    const request = { ...prompt, secret, invalidateOnEnrollment: true };
    await pluginCall((answer, fail) => plugin.registerBiometricSecret(request, answer, fail));
    const kept = toText(new Uint8Array(closing));
    localStorage.setItem(closingKey, kept);
    return kept;
  }

  return {
    isAvailable: () =>
      pluginCall((answer, fail) => plugin.isAvailable(answer, fail, { requireStrongBiometrics: true })).then(
        () => true,
        () => false,
      ),
    async protect(secret) {
      const closing = toBytes(localStorage.getItem(closingKey) ?? (await makeKeys()));
      const key = await crypto.subtle.importKey('spki', closing, algorithm, false, ['encrypt']);
      const closed = await crypto.subtle.encrypt(algorithm, key, new TextEncoder().encode(secret));
      return toText(new Uint8Array(closed));
    },
    async reveal(token) {
      if (!localStorage.getItem(closingKey)) throw new DeviceError('The secret is gone');
      const opening = await pluginCall<string>((answer, fail) =>
        plugin.loadBiometricSecret(prompt, answer, fail),
      ).catch((error: Error) => {
        // The next secret begins with new keys.
        if (goneForGood.includes((error.cause as { code: number }).code)) localStorage.removeItem(closingKey);
        throw error;
      });
      const key = await crypto.subtle.importKey('pkcs8', toBytes(opening), algorithm, false, ['decrypt']);
      return new TextDecoder().decode(await crypto.subtle.decrypt(algorithm, key, toBytes(token)));
    },
  };
}
