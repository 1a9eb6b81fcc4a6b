import { ERROR_ABORTED } from '../../data/request/error-codes';
import { operation, type Operation, type Values } from '../../data/request/operation';
import type { Outcome } from '../../data/request/outcome';
import { request } from '../../data/request/request';
import { silent } from '../../data/session/silent';

const forgotUserName = operation({ name: 'authentication.forgotUserName', changes: [] });
const forgotPassword = operation({ name: 'authentication.forgotPassword', changes: [] });
const forgotPasswordLink = operation({ name: 'authentication.forgotPasswordLink', changes: [] });
const resetPassword = operation({ name: 'authentication.resetPassword', changes: [] });
const registerNewUser = operation({ name: 'registration.registerNewUser', changes: [] });
const deleteCookies = operation({ name: 'authentication.deleteCookies', changes: [] });

const ask = (row: Operation, params: Values, options = {}) => request(row, params, { ...silent, ...options });

/** The server writes it both ways. */
export const hasSucceeded = ({ data }: Outcome) => [true, 'true'].includes(data?.success);

/** What the account pages ask of the server; each of them says itself what went wrong. */
export const account = {
  forgotUsername: (params: Values) => ask(forgotUserName, params),
  forgotPassword: (params: Values) => ask(forgotPassword, params),
  /** Whose password the link of a mail may change. */
  verifyForgotPasswordToken: (language: string, token: string) =>
    ask(forgotPasswordLink, { BUS_ACTION: 'returnLink', LANGUAGE: language, token }),
  changePassword: (params: Values) => ask(resetPassword, params),
  registerNewAccount: (params: Values) => ask(registerNewUser, params),
  /** Lets the server forget whom it greets; it greets whoever signs in meanwhile instead. */
  async deleteCookies(names: readonly string[]) {
    const { success, code } = await ask(deleteCookies, { cookies: names }, { mask: false });
    return success || code === ERROR_ABORTED;
  },
};

/** What isn't JSON is no answer. */
export const hasAnswered = ({ data, response }: Outcome) => response?.status === 200 && !!data;

export const generalFailure = 'Error occurred while attempting an account-related operation.';
