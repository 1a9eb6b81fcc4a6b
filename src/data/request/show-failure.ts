import { onceOnline } from '../connection';
import { ERROR_NO_CONNECTION } from './error-codes';
import { getErrorPopupConfig, type FailureFacts, type FailureTexts } from './failure-message';
import { notice, type Message } from './notice';

/** Messages that the person has not closed yet. */
const open = new Map<string, Promise<void>>();

/** Goes by itself when there is a connection again. */
function tellCutOff(message: Message) {
  const over = new AbortController();
  return notice.alert({ ...message, signal: over.signal }).finally(onceOnline(() => over.abort()));
}

/**
 * Shows the standard message for a failure, unless its options keep it silent; the same message only once, and one only
 * for whatever fails for want of a connection.
 */
export function showFailure(failed: FailureFacts, options: FailureTexts = {}) {
  const message = getErrorPopupConfig(failed, options);
  if (!message) return;
  if (options.tell) return options.tell(message);
  // That something may have arrived has to be read.
  const isCutOff = failed.code === ERROR_NO_CONNECTION && (options.isRead || failed.fate !== 'unknown');
  const key = isCutOff ? '' : JSON.stringify(message);
  const closed =
    open.get(key) ?? (isCutOff ? tellCutOff(message) : notice.alert(message)).finally(() => open.delete(key));
  open.set(key, closed);
  void closed.then(options.popupCallback);
}
