import { constants, generateKeyPairSync, privateDecrypt } from 'node:crypto';

/** The key pair with which passwords travel: made when first asked for, another one at every start. */
let pair: ReturnType<typeof makePair> | undefined;

function makePair() {
  const { publicKey, privateKey } = generateKeyPairSync('rsa', { modulusLength: 2048 });
  const { n = '', e = '' } = publicKey.export({ format: 'jwk' });
  return { privateKey, modulus: hex(n), exponent: hex(e) };
}

export function publicKey(): { keyMod: string; keyExp: string } {
  pair ??= makePair();
  return { keyMod: pair.modulus, keyExp: pair.exponent };
}

/**
 * The clear text of a Base64 text encrypted with PKCS #1 v1.5, or nothing when it isn't one. Recent builds of Node
 * refuse that padding, so it is taken off here.
 */
export function decrypt(text = ''): string | undefined {
  pair ??= makePair();
  try {
    const key = { key: pair.privateKey, padding: constants.RSA_NO_PADDING };
    const block = privateDecrypt(key, Buffer.from(text, 'base64'));
    const end = block.indexOf(0, 2);
    return block[0] === 0 && block[1] === 2 && end >= 10
      ? block.subarray(end + 1).toString('utf8')
      : undefined;
  } catch {
    return undefined;
  }
}

function hex(base64url: string): string {
  return Buffer.from(base64url, 'base64url').toString('hex');
}
