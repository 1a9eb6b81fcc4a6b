/*
 * Encrypts passwords with a fixed RSA key that a faked server hands out, and reads them back with
 * arithmetic written here. The decryption shares no code with the library, so a mistake in
 * padding, encoding or key handling can't cancel itself out. The last test feeds in unusable keys,
 * which are turned down before the library is loaded.
 */
import { expect, test } from 'vitest';
import { fakeServer, fakeSession } from '../request/testing';
import { encrypt, encryptPassword, type PublicKey } from './encrypt';

const modulus =
  'ad47b605e5d1d24545dd31d7c4431bda3ba5838ba2b98e1f8fdee1137000770b4c07cffad0757b62f40f0aa0d0207a6c' +
  '5a850314eb493f3691adf8a34f3e0a1e9b7d121ca126f7feca9ba6e546551eb9c7c820b5ce5765013f3a688b25b7977a' +
  '343055ebc573fe60401be56096fd2a654c6d597624e5e25b79c793b0a6472829';
const privateExponent =
  '4d54f3a72e29b5edb48042fe4858aad57a4923abedb361fa33fb03f7e8c44c5c7e51fe3fb148bd082c638a1abac7c3db' +
  '178ac51550ec1f89faf9e93cf8e07722f5ba6d16b3059812a9e6b1d1ca48c4c028ab2c395927d0e2df2fbe7a7f1d11af' +
  'a105e8abc76816a75ccb2484f3f5e63641b183855f1b0ba99376bcee5263fd01';
const keyExp = '010001';

const number = (hex: string) => BigInt(`0x${hex}`);

/** The textbook way, without the library: c to the power d modulo n, then the padding is taken off. */
function decrypt(encrypted: string) {
  // Each byte needs both digits: 10 must become "0a", since a bare "a" would shift all the digits
  // after it.
  const digits = Array.from(atob(encrypted))
    .map((each) => each.charCodeAt(0).toString(16).padStart(2, '0'))
    .join('');
  const n = number(modulus);
  let [result, base, exponent] = [1n, number(digits), number(privateExponent)];
  // Squares the base for each bit of the exponent and multiplies it in where the bit is 1:
  // exponent 5, binary 101, takes the first and fourth powers.
  for (; exponent; exponent >>= 1n, base = (base * base) % n) if (exponent & 1n) result = (result * base) % n;
  // The block starts with a zero byte, which a number drops; without the padding the pairs of
  // digits would be cut in the wrong places.
  const block = result.toString(16).padStart(modulus.length, '0');
  const bytes = new Uint8Array(block.match(/../g)!.map((each) => parseInt(each, 16)));
  expect([bytes[0], bytes[1]]).toEqual([0, 2]);
  // The search starts at index 2 because byte 0 is zero itself. The filler holds no zero byte, so
  // the first one found ends it and the text follows.
  return new TextDecoder().decode(bytes.slice(bytes.indexOf(0, 2) + 1));
}

test('the server can read an encrypted password, and nobody can tell that two are the same', async () => {
  fakeServer(() => ({ keyMod: modulus, keyExp, success: true }));
  fakeSession();
  const outcome = await encryptPassword('Zürich & 42', 'abc');
  if (!outcome.success) throw new Error('not encrypted');
  const { enPassword, enConfirm, asPassword, asConfirm } = outcome.data;
  expect([decrypt(enPassword), decrypt(enConfirm)]).toEqual(['Zürich & 42', 'abc']);
  expect([asPassword, asConfirm]).toEqual(['***********', '***']);
  const again = await encryptPassword('Zürich & 42', 'abc');
  expect(again.success && again.data.enPassword).not.toBe(enPassword);
});

test.each([{}, { keyMod: '', keyExp }, { keyMod: modulus, keyExp: '?' }])(
  'nothing is encrypted with the key %o',
  async (key) => {
    await expect(encrypt(key as PublicKey, 'abc')).rejects.toThrow('no use');
  },
);
