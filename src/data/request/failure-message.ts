import { helpDesk } from '../../foundation/settings';
import {
  ERROR_ABORTED,
  ERROR_BAD_CSRF,
  ERROR_BAD_SESSION,
  ERROR_INSUFFICIENT_ACCESS,
  ERROR_MISSING_PARAMS,
  ERROR_NO_CONNECTION,
  ERROR_TIMEOUT,
} from './error-codes';
import { formatHelpDeskPhone } from './help-desk';
import type { Message } from './notice';
import type { Fate, ServerErrors } from './outcome';

/** What the person is told when a request fails. */
export interface FailureTexts {
  /**
   * Changes nothing at the server: what is asked next needn't wait for the answer, going back gives it up, and whoever
   * gets no answer can simply ask again. So it is for operations that say what they show, unless they say otherwise.
   */
  readonly isRead?: boolean;
  /** What is sent, as people call it: they read that it may have arrived, where nobody knows. */
  readonly subject?: string;
  /** General failures, missing rights and a refused token. */
  readonly showErrorPopup?: boolean;
  readonly failureTitle?: string;
  readonly failureMessage?: string;
  /** Whether a lost session leads to the sign-in dialog, after which the request is sent again. */
  readonly showExpirePopup?: boolean;
  readonly expireTitle?: string;
  readonly expireMessage?: string;
  readonly showTimeoutPopup?: boolean;
  readonly timeoutTitle?: string;
  readonly timeoutMessage?: string;
  readonly showMissingErrorPopup?: boolean;
  readonly missingTitle?: string;
  readonly missingMessage?: string;
  readonly showNoConnectionPopup?: boolean;
  /**
   * Adds the server's reason: always, for these reason codes, or where it reads like this. Whoever changes something
   * reads it unless the operation says otherwise: only that tells them what they can mend.
   */
  readonly showServerError?: boolean | readonly (string | number)[] | RegExp;
  readonly showRefCode?: boolean;
  /** Runs when the person has closed the message. */
  readonly popupCallback?: () => void;
  /** Who tells of the failure in place of a box above the page. */
  readonly tell?: (message: Message) => void;
}

export const defaultTexts: Required<
  Omit<FailureTexts, 'popupCallback' | 'tell' | 'isRead' | 'subject' | 'showServerError'>
> = {
  showErrorPopup: true,
  failureTitle: 'Error',
  failureMessage: 'There was a problem loading the data. Please try again later.',
  showExpirePopup: true,
  expireTitle: 'Session Expired',
  expireMessage: 'Your sesssion has expired due to inactivity.',
  showTimeoutPopup: true,
  timeoutTitle: 'Request Timeout',
  timeoutMessage: 'The request timed out. Please try again later.',
  showMissingErrorPopup: false,
  missingTitle: 'Missing Parameters',
  missingMessage: 'Missing required parameters.',
  showNoConnectionPopup: true,
  showRefCode: false,
};

/** An option that is given as undefined counts as not given. */
export const definedOnly = <Options extends object>(options: Options): Options =>
  Object.fromEntries(Object.entries(options).filter(([, value]) => value !== undefined)) as Options;

const tokenMessage = () =>
  'For your security, we have timed-out your session. Please log in again, or you may contact the TorvekMRO ' +
  `Help Desk at ${formatHelpDeskPhone(helpDesk.accounts)} or ${formatHelpDeskPhone(helpDesk.phone)}, ` +
  'for additional assistance.';

const listMissing = (missing: readonly (string | readonly string[])[]) =>
  `[${missing.map((each) => (typeof each === 'string' ? each : `(${each.join(', ')})`)).join(', ')}]`;

const join = (separator: string, ...texts: string[]) => texts.filter(Boolean).join(separator);

function showsReason(texts: FailureTexts, { reason_code, reason = '' }: ServerErrors) {
  const { isRead, showServerError = isRead === false } = texts;
  if (showServerError instanceof RegExp) return showServerError.test(reason);
  if (typeof showServerError === 'boolean') return showServerError;
  return reason_code != null && showServerError.map(String).includes(String(reason_code));
}

const signs: Readonly<Record<string, string>> = { amp: '&', lt: '<', gt: '>', quot: '"', nbsp: ' ' };

/** The server writes its reasons as markup. */
export const withoutMarkup = (reason: string) =>
  reason
    .replace(/<br ?\/?>|<\/(p|div|li)>/g, '\n')
    .replace(/<\/?[a-z]+( [^>]*)?>/g, '')
    .replace(/&#?(\w+);/g, (sign, name) => signs[name] ?? (+name ? String.fromCharCode(name) : sign))
    .trim();

function generalMessage(texts: FailureTexts, errors: ServerErrors | null) {
  const lines = [texts.failureMessage ?? ''];
  if (errors?.reason && showsReason(texts, errors)) lines.push(withoutMarkup(errors.reason));
  if (errors?.reference_code && texts.showRefCode) lines.push(`Ref #: ${errors.reference_code}`);
  return join('\n', ...lines);
}

/** The same words where the server refuses and where it doesn't answer: both leave people the same to do. */
export const sameWords = (message: string) => ({
  failureMessage: message,
  timeoutTitle: 'Error',
  timeoutMessage: message,
});

/** After a write of which nobody knows what has become. */
export const unanswered = (subject?: string) => ({
  title: 'No Answer',
  message:
    `The server has not answered. ${subject ? `The ${subject}` : 'What you sent'} may have arrived all the same: ` +
    'please check that before you send it again.',
});

export interface FailureFacts {
  readonly code: number;
  readonly fate?: Fate;
  readonly errors: ServerErrors | null;
  readonly missing?: readonly (string | readonly string[])[];
}

/** Who has given up, or left in place of signing in again, reads nothing of what came to nothing by that. */
export const isForNobody = ({ code }: Pick<FailureFacts, 'code'>) =>
  code === ERROR_ABORTED || code === ERROR_BAD_SESSION;

/** The message for a failure; none where the person isn't to be told. */
export function getErrorPopupConfig(failure: FailureFacts, options: FailureTexts = {}): Message | null {
  const texts = { ...defaultTexts, ...definedOnly(options) };
  const { failureTitle: title, failureMessage } = texts;
  const say = (isWanted: boolean, message: string, ownTitle = title) =>
    isWanted ? { title: ownTitle || title, message } : null;
  if (isForNobody(failure)) return null;
  if (failure.fate === 'unknown' && !texts.isRead) {
    const told = unanswered(texts.subject);
    return say(
      texts.showTimeoutPopup,
      options.timeoutMessage || told.message,
      options.timeoutTitle || told.title,
    );
  }
  switch (failure.code) {
    case ERROR_TIMEOUT: {
      // Whoever looks for what may have arrived themselves says nothing of what was never sent.
      const isUnsent = failure.fate === 'unsent' && !texts.isRead && texts.showErrorPopup;
      const isWanted = texts.showTimeoutPopup || isUnsent;
      return say(isWanted, texts.timeoutMessage || failureMessage, texts.timeoutTitle);
    }
    case ERROR_MISSING_PARAMS: {
      const names = failure.missing ? listMissing(failure.missing) : '';
      const message = join(' ', texts.missingMessage || failureMessage, names);
      return say(texts.showMissingErrorPopup, message, texts.missingTitle);
    }
    case ERROR_NO_CONNECTION:
      return say(texts.showNoConnectionPopup, join('. ', failureMessage, 'No network connection available.'));
    case ERROR_INSUFFICIENT_ACCESS:
      return say(texts.showErrorPopup, join('. ', failureMessage, 'Insufficient Access.'));
    case ERROR_BAD_CSRF:
      return say(texts.showErrorPopup, tokenMessage());
    default:
      return say(texts.showErrorPopup, generalMessage(texts, failure.errors));
  }
}
