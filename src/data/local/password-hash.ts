/*
 * Turns a password into a salted PBKDF2 hash, kept as one text with '$' between its parts, and
 * checks a password by deriving again with the salt and the number of rounds read from that text.
 */
import { toBytes, toText } from '../../device/base64';

const scheme = 'pbkdf2-sha256';
/**
 * Written into each new text, so changing it leaves older texts checkable.
 */
const rounds = 600_000;

async function derive(password: string, salt: Uint8Array<ArrayBuffer>, iterations: number) {
  const key = await crypto.subtle.importKey('raw', new TextEncoder().encode(password), 'PBKDF2', false, [
    'deriveBits',
  ]);
  const bits = await crypto.subtle.deriveBits(
    { name: 'PBKDF2', hash: 'SHA-256', salt, iterations },
    key,
    256,
  );
  return toText(new Uint8Array(bits));
}

/** Answers one text that holds the method, the salt and the hash. */
export async function hashPassword(password: string) {
  const salt = crypto.getRandomValues(new Uint8Array(16));
  return [scheme, rounds, toText(salt), await derive(password, salt, rounds)].join('$');
}

export async function matchesPassword(password: string, stored: string) {
  const [way, iterations, salt, hash] = stored.split('$');
  if (way !== scheme || !salt || !hash) return false;
  return (await derive(password, toBytes(salt), Number(iterations))) === hash;
}
