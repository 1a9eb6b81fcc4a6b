/*
 * Defines what a registration holds, when it is valid and what is sent of it. The rules are a
 * plain list that validate() runs through brokenRules; getValidationStatus sorts the resulting
 * problems by field into the parts of the form. paramsOf works on the plain values and passwords
 * that are encrypted already, and checks nothing itself, so validation has to come first.
 */
import { isMailAddress } from '../../../foundation/text';
import { boolean, record, text } from '../../../data/record';
import { isPassword } from '../password-rules';
import { brokenRules, type Rule } from '../rules';

/**
 * Blanks at the ends are part of a password, so they are kept, unlike in the other texts.
 */
const password = () => text({ trim: false });

/** Seven or ten digits. */
const checkPhoneRequirements = (value: string) => /^\d{3}-?(\d{3}-?)?\d{4}$/.test(value);

const filled = (field: keyof Registration['$values'], message: string): Rule<Registration> => ({
  field,
  message,
  // An empty text and an unticked box both count as missing.
  holds: (values) => !!values[field],
});

/**
 * Problems come out in this order, and one field may break several rules at once.
 */
const rules: readonly Rule<Registration>[] = [
  filled('contactName', 'Contact Name is required'),
  filled('PASSWORD', 'Password is required'),
  filled('confirmPassword', 'Verify password is required'),
  filled('USERNAME', 'Email is required'),
  {
    field: 'USERNAME',
    message: 'Email address is not valid',
    holds: ({ USERNAME }) => isMailAddress(USERNAME),
  },
  filled('confirmEmail', 'Verify email is required'),
  {
    field: 'confirmEmail',
    message: 'Verify email address is not valid',
    holds: ({ confirmEmail }) => isMailAddress(confirmEmail),
  },
  filled('country', 'Billing country is required'),
  filled('agreeToTermsAndConditions', 'You must agree to the Terms and Conditions to continue'),
  {
    field: 'regPassword',
    shownAt: 'confirmPassword',
    message: 'The passwords do not match',
    holds: ({ PASSWORD, confirmPassword }) => PASSWORD === confirmPassword,
  },
  {
    field: 'regPassword',
    shownAt: 'PASSWORD',
    message: 'Your password does not meet complexity requirements',
    // Both are checked, so a bad second password breaks this rule as well as the one above.
    holds: ({ PASSWORD, confirmPassword }) =>
      [PASSWORD, confirmPassword].every((each) => isPassword(each, 7, 8)),
  },
  {
    field: 'USERNAME',
    message: 'The email addresses do not match',
    holds: ({ USERNAME, confirmEmail }) => USERNAME === confirmEmail,
  },
  {
    field: 'phone',
    message: 'Contact Phone format: xxx-xxx-xxxx',
    // This also makes the phone required, since an empty text doesn't match. "555-0142" and
    // "2145550142" pass; "(214) 555-0142" doesn't.
    holds: ({ phone }) => checkPhoneRequirements(phone),
  },
];

/** Who wants an account of the web store. All of it is sent. */
export class Registration extends record('registration', {
  /** The person has an account number already, which belongs to a branch. */
  hasTorvekAccount: boolean(),
  tqLoc: text(),
  customerNo: text(),
  customerNoSuffix: text(),
  contactName: text(),
  PASSWORD: password(),
  ENCRYPTED_PASSWORD: password(),
  confirmPassword: password(),
  encryptedPasswordConfirm: password(),
  /** An e-mail address. */
  USERNAME: text(),
  confirmEmail: text(),
  companyName: text(),
  phone: text(),
  phoneExt: text(),
  country: text(),
  agreeToTermsAndConditions: boolean(),
}) {
  override validate() {
    return brokenRules<Registration>(this, rules);
  }
}

/** Which parts of the form are complete. */
export function getValidationStatus(entered: Registration) {
  // Validated once, so that the three parts judge the same problems.
  const problems = entered.validate();
  const isFine = (...fields: string[]) => !problems.some(({ field }) => fields.includes(field));
  return {
    linkAccountValid: !!entered.tqLoc.trim() && !!entered.customerNo.trim() && isFine('USERNAME'),
    personalInformationValid: isFine('USERNAME', 'companyName', 'phone'),
    securityDetailsValid: isFine('USERNAME', 'PASSWORD', 'confirmPassword'),
  };
}

/** What is sent: the passwords only as the server alone can read them. */
export function paramsOf(values: Registration['$values'], encrypted: readonly string[]) {
  const { PASSWORD, confirmPassword, hasTorvekAccount, tqLoc, customerNo } = values;
  // Without the tick, a branch and number that were typed earlier are emptied rather than sent.
  const linked = hasTorvekAccount ? { tqLoc, customerNo } : { tqLoc: '', customerNo: '' };
  // The order matters: what follows the values overrides them, or the readable passwords would go
  // out. The suffix is what comes after the sixth character: "1000014567" gives "4567", and six or
  // fewer give an empty text.
  return {
    ...values,
    ...linked,
    customerNoSuffix: linked.customerNo.slice(6),
    PASSWORD: '*'.repeat(PASSWORD.length),
    confirmPassword: '*'.repeat(confirmPassword.length),
    ENCRYPTED_PASSWORD: encrypted[0],
    encryptedPasswordConfirm: encrypted[1],
  };
}
