import { ERROR_ABORTED } from '../../data/request/error-codes';
import { operation, type Values } from '../../data/request/operation';
import type { Outcome } from '../../data/request/outcome';
import { request } from '../../data/request/request';
import { silent } from '../../data/session/silent';

const ask = (name: string, params: Values, options = {}) =>
  request(operation({ name }), params, { ...silent, ...options });

/** The server writes it both ways. */
export const hasSucceeded = ({ data }: Outcome) => [true, 'true'].includes(data?.success);

/** What the account pages ask of the server; each of them says itself what went wrong. */
export const account = {
  forgotUsername: (params: Values) => ask('authentication.forgotUserName', params),
  forgotPassword: (params: Values) => ask('authentication.forgotPassword', params),
  /** Whose password the link of a mail may change. */
  verifyForgotPasswordToken: (language: string, token: string) =>
    ask('authentication.forgotPasswordLink', { BUS_ACTION: 'returnLink', LANGUAGE: language, token }),
  changePassword: (params: Values) => ask('authentication.resetPassword', params),
  registerNewAccount: (params: Values) => ask('registration.registerNewUser', params),
  /** Lets the server forget whom it greets; it greets whoever signs in meanwhile instead. */
  async deleteCookies(names: readonly string[]) {
    const { success, code } = await ask('authentication.deleteCookies', { cookies: names }, { mask: false });
    return success || code === ERROR_ABORTED;
  },
};

/** What isn't JSON is no answer. */
export const hasAnswered = ({ data, response }: Outcome) => response?.status === 200 && !!data;

export const generalFailure = 'Error occurred while attempting an account-related operation.';
