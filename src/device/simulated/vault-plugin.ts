/*
 * Keeps named texts encrypted on the disk under one key for the whole application. Writing closes
 * the text before storing it; reading reverses this, and gives null for a name that was never
 * written instead of failing.
 */
import type { VaultPlugin } from '../native/shell-page';
import type { Disk } from './disk';
import { vault } from './vault';

const owner = 'application';
const placeOf = (name: string) => `protected ${name}`;

export function vaultPlugin(disk: Disk): VaultPlugin {
  const secrets = vault(disk);
  return {
    read: (name, answer, fail) =>
      void disk
        .read<string>(placeOf(name))
        .then((closed) => (closed === undefined ? null : secrets.open(owner, closed)))
        .then(answer, fail),
    write: (name, text, answer, fail) =>
      void secrets
        .close(owner, text)
        .then((closed) => disk.write(placeOf(name), closed))
        .then(answer, fail),
  };
}
