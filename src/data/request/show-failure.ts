import { getErrorPopupConfig, type FailureFacts, type FailureTexts } from './failure-message';
import { notice } from './notice';

/** Messages that the person has not closed yet. */
const open = new Map<string, Promise<void>>();

/** Shows the standard message for a failure, unless its options keep it silent; the same message only once. */
export function showFailure(failed: FailureFacts, options: FailureTexts = {}) {
  const message = getErrorPopupConfig(failed, options);
  if (!message) return;
  if (options.tell) return options.tell(message);
  const key = JSON.stringify(message);
  const closed = open.get(key) ?? notice.alert(message).finally(() => open.delete(key));
  open.set(key, closed);
  void closed.then(options.popupCallback);
}
