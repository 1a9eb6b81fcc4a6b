import { ask, type MessageText } from './ask';
import { unmask } from './mask';

export interface Message {
  readonly title?: string;
  readonly message?: MessageText;
  /** Takes the message back, unread or unanswered. */
  readonly signal?: AbortSignal;
  /** Stays also when somebody signs out meanwhile. */
  readonly isForAnybody?: boolean;
}

/** Shows a message; settles when the person has read it. */
export async function alert(message: Message): Promise<void> {
  await ask({ ...message, answers: [{ text: 'OK', value: true, kind: 'steel' }] });
}

/** Asks for yes or no; true only for yes. */
export async function confirm(message: Message & { yes?: string; no?: string }): Promise<boolean> {
  const { yes = 'Yes', no = 'No', ...texts } = message;
  const answers = [
    { text: no, value: false },
    { text: yes, value: true, kind: 'steel' as const },
  ];
  return (await ask({ ...texts, answers })) === true;
}

/** What went wrong, one text a line; nothing waits behind it any more. */
export function showError(texts: readonly string[]): Promise<void> {
  unmask();
  return alert({ title: 'Error', message: texts });
}
