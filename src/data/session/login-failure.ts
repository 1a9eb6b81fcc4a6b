/*
 * Turns the code of a failed sign-in into the words that the person reads. The codes come from the
 * list here and from the connection errors of the request layer, and meet in one switch. The
 * result is a plain string, or a list of text and links where the person can call or write to
 * somebody.
 */
import { helpDesk } from '../../foundation/settings';
import { ERROR_NO_CONNECTION, ERROR_TIMEOUT } from '../request/error-codes';
import { formatHelpDeskPhone } from '../request/help-desk';
import type { Words } from '../request/notice';

/** Why the server refuses a sign-in. */
export const LOGIN_ERRORS = {
  /** From another device within the last eight hours. */
  SUSPICIOUS_LOGIN: 90010,
  ULDA_EXPIRE: 1,
  TQ_COM_EXPIRE: 2,
  SUSPENDED: 3,
  INVALID_CREDENTIALS: 4,
  OTHER: 5,
  /** Nobody answers where the device has a connection, and it holds what staff could work with. */
  CUT_OFF: -100,
} as const;

/**
 * Also the beginning of the longer message for CUT_OFF, so it has to remain a complete sentence.
 */
const timedOut = 'Connection to Torvek Industries timed out, please try again.';

/**
 * People see the formatted number, while the link carries the digits as they were given.
 */
const phoneLink = (digits: string) => ({ text: formatHelpDeskPhone(digits), href: `tel:${digits}` });

const suspicious =
  'It appears you have logged in to a Torvek System from a different device within the last 8 hours. ' +
  'If you suspect fraudulent activity please contact System Security. Re-enter credentials to login.';

/**
 * Ends in "at " because the phone link and the full stop follow as pieces of their own.
 */
const wrongCredentials =
  'The provided username and password do not match anything in our records. Please verify the information ' +
  'is correct and try again. If the problem persists, please contact our Help Desk at ';

/** What the person is told when a sign-in fails. */
export function loginMessage(code: number): Words {
  // Both sources of codes share this switch, so their numbers must differ: of two equal cases the
  // first would win.
  switch (code) {
    case LOGIN_ERRORS.SUSPICIOUS_LOGIN:
      return suspicious;
    case LOGIN_ERRORS.SUSPENDED:
      return [
        'Your account is suspended, please call Help Desk at ',
        phoneLink(helpDesk.accounts),
        ' or ',
        { text: 'send an email', href: `mailto:${helpDesk.email}` },
        ' for assistance.',
      ];
    case LOGIN_ERRORS.ULDA_EXPIRE:
      return 'Your raVovevo password has expired. You may use your LAN/Network password to continue.';
    case LOGIN_ERRORS.INVALID_CREDENTIALS:
      return [wrongCredentials, phoneLink(helpDesk.phone), '.'];
    case ERROR_TIMEOUT:
      return timedOut;
    case LOGIN_ERRORS.CUT_OFF:
      return `${timedOut} To work with what is on this device, switch on its airplane mode and sign in then.`;
    case ERROR_NO_CONNECTION:
      return 'No connection available to Torvek Industries. Please try again later.';
    // TQ_COM_EXPIRE and OTHER have no case of their own and end here, as does any code that isn't
    // listed.
    default:
      return [
        'There was a problem logging in. Please try again. For help contact our Help Desk at ',
        phoneLink(helpDesk.phone),
        '.',
      ];
  }
}
