const kinds = [/[A-Z]/, /[a-z]/, /\d/];

/** Whether a text has a capital, a small letter and a digit, and one of the lengths. */
export const isPassword = (text: string, ...lengths: readonly number[]) =>
  lengths.includes(text.length) && kinds.every((kind) => kind.test(text));

/** What a new password of an existing account must be. */
export const checkPasswordRequirements = (text: string) => isPassword(text, 8);
