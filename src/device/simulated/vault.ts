/*
 * Closes texts with AES-GCM under one key per user, made at first use and kept on the disk. The
 * key can't be exported, so the disk has to store the CryptoKey object itself.
 */
import { toBytes, toText } from '../base64';
import type { Disk } from './disk';

const algorithm = 'AES-GCM';
const saltLength = 12;

/** Encrypts with a key that never leaves the browser. */
export function vault(disk: Disk) {
  async function key(user: string) {
    const name = `key of ${user}`;
    const found = await disk.read<CryptoKey>(name);
    if (found) return found;
    const made = await crypto.subtle.generateKey({ name: algorithm, length: 256 }, false, [
      'encrypt',
      'decrypt',
    ]);
    await disk.write(name, made);
    return made;
  }
  return {
    async close(user: string, secret: string) {
      // Fresh for each secret, since AES-GCM must not use the same one twice with a key.
      const iv = crypto.getRandomValues(new Uint8Array(saltLength));
      const text = new TextEncoder().encode(secret);
      const closed = await crypto.subtle.encrypt({ name: algorithm, iv }, await key(user), text);
      // The 12 bytes go in front, where `open` cuts them off again: "abc" becomes 12 + 3 + 16
      // bytes, the last being the authentication tag.
      return toText(new Uint8Array([...iv, ...new Uint8Array(closed)]));
    },
    async open(user: string, token: string) {
      const bytes = toBytes(token);
      const iv = bytes.slice(0, saltLength);
      const opened = await crypto.subtle.decrypt(
        { name: algorithm, iv },
        await key(user),
        bytes.slice(saltLength),
      );
      return new TextDecoder().decode(opened);
    },
  };
}
