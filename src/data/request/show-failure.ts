import { onceOnline } from '../connection';
import { ERROR_NO_CONNECTION } from './error-codes';
import { getErrorPopupConfig, type FailureFacts, type FailureTexts } from './failure-message';
import { notice, type Message } from './notice';

/** Messages that the person has not closed yet. */
const open = new Map<string, Promise<void>>();

/** Goes by itself when there is a connection again. */
async function tellCutOff(message: Message) {
  const over = new AbortController();
  const waitNoMore = onceOnline(() => over.abort());
  await notice.alert({ ...message, signal: over.signal });
  waitNoMore();
}

/**
 * Shows the standard message for a failure, unless its options keep it silent; the same message only once, and one only
 * for whatever fails for want of a connection.
 */
export function showFailure(failed: FailureFacts, options: FailureTexts = {}) {
  const message = getErrorPopupConfig(failed, options);
  if (!message) return;
  if (options.tell) return options.tell(message);
  const isCutOff = failed.code === ERROR_NO_CONNECTION;
  const key = isCutOff ? 'no connection' : JSON.stringify(message);
  const tell = () => (isCutOff ? tellCutOff(message) : notice.alert(message));
  const closed = open.get(key) ?? tell().finally(() => open.delete(key));
  open.set(key, closed);
  void closed.then(options.popupCallback);
}
