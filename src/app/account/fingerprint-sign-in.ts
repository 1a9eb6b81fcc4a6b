import { touchId } from '../../data/local/touch-id';

/** Whoever proves by a finger to be somebody that the device knows; null when nobody could or wanted to. */
export async function userByFingerprint(userName?: string) {
  const isKnown = await touchId.requestFingerprint(userName).catch(() => false);
  return isKnown ? touchId.getActiveUser() : null;
}
