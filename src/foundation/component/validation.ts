import { cleanPush } from '../values';

/** Which required inputs are empty, by name, and what else is wrong, as sentences. */
export interface Validation {
  readonly valid: boolean;
  readonly required: readonly string[];
  readonly errors: readonly string[];
  /** Above the message, where the usual word isn't meant. */
  readonly title?: string;
  /** To be called where people only hear what is missing: they are to hear the errors later. */
  readonly postpone?: () => void;
}

export const validation = (required: readonly string[] = [], errors: readonly string[] = []): Validation => ({
  valid: !required.length && !errors.length,
  required,
  errors,
});

const fine = validation();

/** Several answers as one. */
export function gathered(answers: readonly Validation[]): Validation {
  if (answers.every(({ valid, required, errors }) => valid && !required.length && !errors.length))
    return fine;
  return {
    valid: answers.every(({ valid }) => valid),
    required: cleanPush(...answers.map(({ required }) => required)),
    errors: cleanPush(...answers.map(({ errors }) => errors)),
    title: answers.find(({ title }) => title)?.title,
    postpone: () => answers.forEach((each) => each.postpone?.()),
  };
}
