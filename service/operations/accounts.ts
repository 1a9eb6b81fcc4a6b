/*
 * Helps people who cannot sign in: it mails user names and reset links, changes passwords and
 * registers customers' users. A reset passes through three requests. The first stores a token for
 * the account in the company's state, the second exchanges the token for a mark in the browser's
 * session, and the third accepts that mark in place of the current password and then removes both.
 * New passwords arrive encrypted and twice, and changing and registering put them through the same
 * checks.
 */
import { randomBytes } from 'node:crypto';
import { type Account, accountKey, accounts, findAccount, isGoodPassword } from '../company/accounts.ts';
import type { Company } from '../company/company.ts';
import { findCustomer } from '../company/customers.ts';
import { mail } from '../company/mail.ts';
import { type CustomerUser, EXPIRED_CUSTOMER_PASSWORD } from '../company/users.ts';
import { decrypt, publicKey } from '../encryption.ts';
import type { Call, Operations } from '../operation.ts';
import type { Session } from '../session.ts';

/** Passwords that people forget or must change, and new web-store accounts. */
export const accountOperations: Operations = {
  'users.PublicKey': { signedIn: false, answer: () => ({ success: true, ...publicKey() }) },

  'authentication.forgotUserName': {
    signedIn: false,
    required: ['EMAIL_ADDRESS'],
    answer({ company, params }) {
      const account = findByMail(company, params.EMAIL_ADDRESS);
      if (!account) return UNKNOWN_ACCOUNT;
      send(company, account, 'Your user name', `Your user name is ${account.user.name}.`);
      return { success: true };
    },
  },
  'authentication.forgotPassword': {
    signedIn: false,
    required: [['USERNAME'], ['EMAIL_ADDRESS']],
    answer({ company, params }) {
      // The user name goes first; the mail address is tried only when no account is found by name.
      const account = findAccount(company, params.USERNAME) ?? findByMail(company, params.EMAIL_ADDRESS);
      if (!account) return UNKNOWN_ACCOUNT;
      // Twelve random bytes, written as 24 hexadecimal digits.
      const token = randomBytes(12).toString('hex');
      company.get(resetTokens).set(token, account);
      send(company, account, 'Reset your password', `#account/forgot/en/${token}`);
      return { success: true };
    },
  },
  'authentication.forgotPasswordLink': {
    signedIn: false,
    answer({ company, params, session }) {
      const account = company.get(resetTokens).get(params.token ?? '');
      if (!account) return { success: false, error: 'TokenError' };
      // Following the link does not use it up: the token stays in the map and is noted here, so
      // that changePassword can delete it once the password has changed.
      session.get(reset).account = account;
      session.get(reset).token = params.token;
      return { success: true, tokenMROUserId: account.user.name.toUpperCase() };
    },
  },
  'authentication.resetPassword': { signedIn: false, answer: changePassword },

  'registration.securityQuestions': {
    signedIn: false,
    // Numbers count from 1, so the first question is '1'. Number and text are each wrapped in a
    // list of one.
    answer: () => ({
      securityQuestions: SECURITY_QUESTIONS.map((question, index) => ({
        securityQuestionNo: [String(index + 1)],
        securityQuestion: [question],
      })),
    }),
  },
  'registration.registerNewUser': { signedIn: false, answer: register },
};

/**
 * Note that success is true here: callers learn from the message that no account was found.
 */
const UNKNOWN_ACCOUNT = {
  success: true,
  messages: { reason: 'An account could not be found using the details you provided.' },
};

const SECURITY_QUESTIONS = [
  "What was your first pet's name?",
  'In which city were you born?',
  'What is the name of the first company you worked for?',
];

/** Accounts by the token of the link that was sent to them. */
function resetTokens(_company: Company): Map<string, Account> {
  // Just the initial state. Go through company.get, which keeps one map for later calls; calling
  // this directly gives a new empty one.
  return new Map();
}

/** The account whose link this browser has followed: it needs no other proof. */
function reset(_session: Session): { account?: Account; token?: string } {
  return {};
}

/**
 * The name of a TQCOM user serves as the mail address itself; for others the address is built from
 * the name in lower case.
 */
function mailAddress({ user }: Account): string {
  return user.type === 'TQCOM' ? user.name : `${user.name.toLowerCase()}@torvek.example`;
}

/**
 * The accounts are searched one by one, and both sides pass through accountKey so that they are
 * compared in the same form.
 */
function findByMail(company: Company, address = ''): Account | undefined {
  const wanted = accountKey(address);
  return [...company.get(accounts).values()].find((account) => accountKey(mailAddress(account)) === wanted);
}

function send(company: Company, account: Account, subject: string, text: string): void {
  company.get(mail).push({ to: mailAddress(account), subject, text });
}

function changePassword({ company, params, session }: Call) {
  const account = findAccount(company, params.username);
  const link = session.get(reset);
  // Either proof will do: the followed link or the current password. The link must belong to the
  // very account named in the form. Testing account first matters, because with an unknown name
  // and no link both sides would be undefined and thus equal.
  const isProved = account && (link.account === account || params.password === account.password);
  if (!isProved) return { success: false, responseMessage: 'The current password is not right.' };

  const password = decrypt(params.NEW_ENCRYPTED_PASSWORD);
  // An empty result is refused before the comparison, or two empty ones would pass as a matching
  // pair.
  if (!password || password !== decrypt(params.encryptedPasswordConfirm) || !isGoodPassword(password)) {
    return { success: false, responseMessage: 'The new password cannot be used.' };
  }
  account.password = password;
  // Lifts only the refusal for an expired password; an account refused for another reason stays
  // refused.
  if (account.refusal === EXPIRED_CUSTOMER_PASSWORD) account.refusal = undefined;
  // The link works for one change: its token goes from the company's map and the mark from the
  // session.
  if (link.token) company.get(resetTokens).delete(link.token);
  link.account = link.token = undefined;
  return { success: true, responseMessage: 'Your password has been changed.' };
}

function register(call: Call) {
  const { company, params } = call;
  const { USERNAME: name = '', contactName: contact = '', tqLoc = '', customerNo = '' } = params;
  if (params.agreeToTermsAndConditions !== 'true')
    return { success: false, errormsg: 'The terms and conditions must be accepted.' };
  // Only who claims an existing account must name a branch and number that match. Others are
  // registered with no customers.
  const isLinked = params.hasTorvekAccount === 'true';
  const customer = isLinked
    ? findCustomer(company, tqLoc.trim().toUpperCase(), customerNo.trim())
    : undefined;
  if (isLinked && !customer)
    return { success: false, errormsg: 'Branch and account number do not belong to an account.' };
  const errormsg = registerUser(call, {
    name,
    contact,
    company: params.companyName,
    phone: params.phone,
    extension: params.phoneExt,
    customers: customer ? [customer.number] : [],
  });
  return errormsg ? { success: false, errormsg } : { success: true };
}

type NewUser = Pick<CustomerUser, 'name' | 'contact' | 'company' | 'phone' | 'extension'> &
  Partial<Pick<CustomerUser, 'customers'>>;

/** Makes a customer's user with the password that was sent; answers what is wrong. */
export function registerUser(
  { company, params }: Call,
  { name, customers = [], ...person }: NewUser,
): string | null {
  // The name must look like a mail address, with a dot somewhere after the @ and no blanks. A name
  // already in use gets the same answer.
  if (!/^\S+@\S+\.\S+$/.test(name) || findAccount(company, name)) return 'Username/Email Address not valid.';
  const password = decrypt(params.ENCRYPTED_PASSWORD);
  if (!password || password !== decrypt(params.encryptedPasswordConfirm) || !isGoodPassword(password))
    return 'Password not valid.';
  // Every user registered this way starts with these four flags, which operations can demand
  // through their rights.
  const flags = ['allowOrder', 'viewPrice', 'viewTqno', 'showLocInv'];
  company
    .get(accounts)
    .set(accountKey(name), { user: { type: 'TQCOM', name, ...person, flags, customers }, password });
  return null;
}
