import * as server from '../operations';
import { ERROR_GENERAL } from '../request/error-codes';
import type { Failure, Success } from '../request/outcome';
import { request, type RequestOptions } from '../request/request';
import { showFailure } from '../request/show-failure';

export interface PublicKey {
  /** Modulus and public exponent in hexadecimal digits. */
  readonly keyMod: string;
  readonly keyExp: string;
}

const encryption = () => import('jsencrypt');

const isHexadecimal = (digits: unknown) => typeof digits === 'string' && /^[\da-f]+$/i.test(digits);

/** RSA with PKCS #1 v1.5 padding, in Base64; another result each time. */
export async function encrypt({ keyMod, keyExp }: PublicKey, text: string) {
  if (![keyMod, keyExp].every(isHexadecimal)) throw new Error('The key of the server is no use');
  const { JSEncrypt } = await encryption();
  const encryptor = new JSEncrypt();
  // Without an empty one it would first make a key of its own, which holds up a phone for seconds.
  encryptor.setKey({} as never);
  encryptor.getKey().setPublic(keyMod, keyExp);
  const encrypted = encryptor.encrypt(text);
  if (!encrypted) throw new Error('The text could not be encrypted');
  return encrypted;
}

/** Fails where the code that uses the key can't be had. */
export async function fetchPublicKey(options?: RequestOptions) {
  const [outcome] = await Promise.all([request(server.publicKey, {}, options), encryption()]);
  return outcome;
}

export interface EncryptedPassword {
  readonly enPassword: string;
  readonly enConfirm: string;
  /** As many asterisks as the password has letters: what the clear fields are filled with. */
  readonly asPassword: string;
  readonly asConfirm: string;
}

/** Encrypts a password and its confirmation for the server. */
export async function encryptPassword(
  password: string,
  confirm: string,
): Promise<Success<EncryptedPassword> | Failure> {
  const outcome = await fetchPublicKey({ mask: false });
  if (!outcome.success) return outcome;
  try {
    const data = {
      enPassword: await encrypt(outcome.data, password),
      enConfirm: await encrypt(outcome.data, confirm),
      asPassword: '*'.repeat(password.length),
      asConfirm: '*'.repeat(confirm.length),
    };
    return { ...outcome, data };
  } catch {
    const failed: Failure = { ...outcome, success: false, fate: 'unsent', code: ERROR_GENERAL };
    showFailure(failed);
    return failed;
  }
}
