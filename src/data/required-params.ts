import { isEmpty } from '../foundation/values';

/** Names that must have a value, or alternatives of which one must be complete. */
export type Requirements = readonly string[] | readonly (readonly string[])[];
type Values = Readonly<Record<string, unknown>>;

/** Every list of names of which one must be complete; none when nothing is required. */
function alternatives(required: Requirements = []): (readonly string[])[] {
  const lists = required.every((each) => typeof each === 'string') ? [required] : required;
  return (lists as readonly (readonly string[])[]).filter((names) => names.length);
}

/** What an operation requires and what its caller adds: the caller's names join each alternative. */
export function joinRequirements(required?: Requirements, added?: Requirements): Requirements {
  const [own, more] = [alternatives(required), alternatives(added)];
  if (!own.length || !more.length) return own.length ? own : more;
  return own.flatMap((names) => more.map((others) => [...new Set([...names, ...others])]));
}

/** The missing names, one list of them for each of several alternatives; null when nothing is missing. */
export function findMissingParams(params: Values, required?: Requirements): string[] | string[][] | null {
  const missing = alternatives(required).map((names) => names.filter((name) => isEmpty(params[name])));
  if (!missing.length || missing.some((names) => !names.length)) return null;
  return missing.length === 1 ? missing[0]! : missing;
}
