export type SaveAction = 'create' | 'update' | 'delete';
export type Values = Readonly<Record<string, unknown>>;

/** Compares two values of a field as the field reads them: what is stored or sent is written otherwise. */
export type Same = (name: string, a: unknown, b: unknown) => boolean;

/** An action as the server is sent it. */
export interface Entry {
  readonly type: string;
  readonly action: SaveAction;
  readonly timestamp: number;
  readonly data: object;
}

/** What the server doesn't know yet of one record. */
export interface Change {
  readonly action: SaveAction;
  /** What the server had, as far as it is known here, in each field that has changed. */
  readonly before: Values;
  readonly timestamp: number;
  /** A creation of which nobody knows whether it arrived: it can only be repeated as it was. */
  readonly creation: Entry | null;
  /** The values of each push that wasn't answered, so that they are known when they come back. */
  readonly sent: readonly Values[];
}

export interface Edit {
  readonly action: SaveAction;
  /** Of the fields that the edit has changed. */
  readonly before: Values;
  /** Of any field, after the edit. */
  readonly now: (name: string) => unknown;
  readonly at: number;
}

const pick = (values: Values, passes: (name: string, value: unknown) => boolean): Values =>
  Object.fromEntries(Object.entries(values).filter(([name, value]) => passes(name, value)));

/** The change once a further edit has been saved; null when nothing is left to tell the server. */
export function afterEdit(change: Change | null, edit: Edit, same: Same): Change | null {
  const { action, now, at } = edit;
  if (change?.action === 'delete') return change;
  const sent = change?.sent ?? [];
  const creation = change?.creation ?? null;
  const before = { ...edit.before, ...change?.before };
  if (action === 'delete') {
    const isUnknown = change?.action === 'create' && !creation && !sent.length;
    return isUnknown ? null : { action, before, timestamp: at, creation, sent };
  }
  if (action === 'create' || change?.action === 'create')
    return { action: 'create', before, timestamp: change?.timestamp ?? at, creation, sent };
  const mayBeElsewhere = (name: string) =>
    sent.some((values) => name in values && !same(name, values[name], now(name)));
  const changed = pick(before, (name, value) => !same(name, value, now(name)) || mayBeElsewhere(name));
  if (!Object.keys(changed).length) return null;
  return { action: 'update', before: changed, timestamp: at, creation, sent };
}

/** The change while it is on its way, and for as long as nobody answers. */
export const afterSending = (change: Change, entry: Entry, values: Values): Change => ({
  ...change,
  creation: entry.action === 'create' ? entry : null,
  // A creation that is repeated brings the same values again.
  sent: change.creation ? change.sent : [...change.sent, values],
});

/** The server has refused it: it waits for the next time, unless it never had what was deleted since. */
export const afterRefusal = (change: Change): Change | null =>
  change.action === 'delete' && change.creation
    ? null
    : { ...change, creation: null, sent: change.sent.slice(0, -1) };

/** What has been changed since it was sent, or null. */
export function afterAcceptance(
  change: Change,
  { now, at }: Pick<Edit, 'now' | 'at'>,
  same: Same,
): Change | null {
  const isCreated = !!change.creation;
  if (change.action === 'delete' && !isCreated) return null;
  const known = change.sent.at(-1) ?? {};
  const before = pick(known, (name, value) => !same(name, value, now(name)));
  const action = change.action === 'delete' ? 'delete' : 'update';
  if (action === 'update' && !Object.keys(before).length) return null;
  return { action, before, timestamp: at, creation: null, sent: [] };
}

/** What becomes of a field when the server tells its value: it is taken, the one from here stays, or a person decides. */
export type Verdict = 'take' | 'keep' | 'ask';

export function judge(
  name: string,
  theirs: unknown,
  ours: unknown,
  change: Change | null,
  same: Same,
): Verdict {
  if (!change || !(name in change.before) || same(name, theirs, ours)) return 'take';
  const isSent = change.sent.some((values) => name in values);
  // A person has decided for what the server had before.
  if (change.action === 'update' && !isSent && same(name, ours, change.before[name])) return 'take';
  const isKnown =
    change.action === 'delete' ||
    same(name, theirs, change.before[name]) ||
    change.sent.some((values) => name in values && same(name, theirs, values[name]));
  return isKnown ? 'keep' : 'ask';
}

/** The server has told these values, which are taken. */
export const afterTaking = (change: Change, taken: Values): Change => ({
  ...change,
  before: Object.fromEntries(
    Object.entries(change.before).map(([name, value]) => [name, name in taken ? taken[name] : value]),
  ),
});

/** A person has decided between the server's value and the one from here: only another one of the server's asks again. */
export const afterDecision = (change: Change | null, name: string, theirs: unknown, at: number): Change => ({
  action: 'update',
  creation: null,
  sent: [],
  ...change,
  before: { ...change?.before, [name]: theirs },
  timestamp: at,
});

/**
 * Other records have got numbers of the server's, here by those before: values that name them follow, but not a creation
 * on its way. The same change where none is named.
 */
export function afterRenumbering(change: Change, numbers: ReadonlyMap<unknown, string>): Change {
  const isNamed = (values: Values) => Object.values(values).some((value) => numbers.has(value));
  const { before, sent } = change;
  if (![before, ...sent].some(isNamed)) return change;
  const renamed = (values: Values) =>
    Object.fromEntries(Object.entries(values).map(([name, value]) => [name, numbers.get(value) ?? value]));
  return { ...change, before: renamed(before), sent: sent.map(renamed) };
}
