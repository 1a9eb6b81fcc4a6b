import { alert } from '../../foundation/controls';
import { encrypt, fetchPublicKey } from '../../data/session/encrypt';
import { silent } from '../../data/session/silent';
import { hasSucceeded } from './operations';

const tell = (title: string) =>
  alert({ title, message: ['Please contact Systems Support', 'if problem persists.'] });

/** The texts as only the server can read them; null when that failed, which the person has been told. */
export async function encryptForServer(texts: readonly string[]): Promise<readonly string[] | null> {
  const key = await fetchPublicKey(silent);
  if (!key.success || !hasSucceeded(key)) {
    void tell('Server Error: Verify Password');
    return null;
  }
  try {
    return await Promise.all(texts.map((text) => encrypt(key.data, text)));
  } catch {
    void tell('Error: Verify Password');
    return null;
  }
}
