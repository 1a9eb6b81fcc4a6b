import type { Fingerprint } from '../abilities';
import { pluginCall } from './plugin-call';
import type { FingerprintPlugin, TouchPlugin } from './shell-page';

const clientId = 'TorvekMobile';
const dialogMessage = 'Please scan your fingerprint';

/** Android encrypts the secret with a key that the sensor guards; what comes out is stored by us. */
export const fingerprintOfAndroid = (plugin: FingerprintPlugin): Fingerprint => ({
  async isAvailable() {
    try {
      const found = await pluginCall<{ isHardwareDetected: boolean; hasEnrolledFingerprints: boolean }>(
        (answer, fail) => plugin.isAvailable(answer, fail),
      );
      return found.isHardwareDetected && found.hasEnrolledFingerprints;
    } catch {
      return false;
    }
  },
  async protect(username, password) {
    const request = { clientId, username, password, encryptNoAuth: true };
    const { token } = await pluginCall<{ token: string }>((answer, fail) =>
      plugin.encrypt(request, answer, fail),
    );
    return token;
  },
  async reveal(username, token) {
    const request = { clientId, username, token, dialogMessage };
    const { password } = await pluginCall<{ password: string }>((answer, fail) =>
      plugin.decrypt(request, answer, fail),
    );
    return password;
  },
  async forget(username) {
    await pluginCall((answer, fail) => plugin.delete({ clientId, username }, answer, fail));
  },
});

/** iOS stores the secret itself; we keep the name under which it stands. */
export const fingerprintOfIos = (plugin: TouchPlugin): Fingerprint => ({
  async isAvailable() {
    try {
      await pluginCall((answer, fail) => plugin.isAvailable(answer, fail));
      return true;
    } catch {
      return false;
    }
  },
  async protect(user, secret) {
    await pluginCall((answer, fail) => plugin.save(user, secret, true, answer, fail));
    return user;
  },
  reveal: (_user, token) =>
    pluginCall<string>((answer, fail) => plugin.verify(token, dialogMessage, answer, fail)),
  async forget(user) {
    await pluginCall((answer, fail) => plugin.delete(user, answer, fail));
  },
});
