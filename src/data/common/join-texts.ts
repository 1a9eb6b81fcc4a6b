import { areEqual } from '../../foundation/values';

interface Sent {
  readonly mine: string;
  readonly text: string;
  /** Their own lines. */
  readonly added: readonly string[];
  /** Lines that the server had, and has no more if this has arrived. */
  readonly removed: readonly string[];
}

/**
 * What somebody had written of a record each time it was sent since it was read or saved, and with what text it left; by
 * the names of its texts.
 */
const sent = new WeakMap<
  object,
  Readonly<Record<string, { readonly begun: string; readonly all: readonly Sent[] }>>
>();

/**
 * With what text a record is to be sent into which two people have written: whatever one of them has only added joins
 * what the other one has made of it, and changes of different lines both count. Where both have rewritten the same, both
 * texts stay. With `isShown` the text takes the place of `mine` where the person writes.
 */
export function joinTexts(
  record: object,
  begun: string,
  mine: string,
  theirs: string,
  { isShown = false, name = '' } = {},
) {
  const [known, own, others] = [unified(begun), unified(mine), unified(theirs)];
  const isSame = others === known || others === own;
  const last = sent.get(record)?.[name];
  const before = last?.begun === known ? last.all : [];
  const text = isSame ? mine : join(lastKnown(before, known, others), own, others);
  // Where they write, the person goes on from what the others have made of it.
  const next = isShown ? others : known;
  const [added, removed] = [linesBeside(next, own), linesBeside(unified(text), others)];
  const one = { mine: isShown ? text : own, text, added, removed };
  sent.set(record, { ...sent.get(record), [name]: { begun: next, all: isShown ? [one] : [...before, one] } });
  return text;
}

/** A website, or the server behind it, may end lines with a carriage return as well. */
const unified = (text: string) => text.replaceAll('\r\n', '\n');

const linesBeside = (begun: string, text: string) => {
  const lines = begun.split('\n');
  return text.split('\n').filter((line) => line && !lines.includes(line));
};

/**
 * What was sent may have arrived without an answer, and is nobody else's then: also where something that was sent later
 * hasn't, or others have written around it since.
 */
function lastKnown(all: readonly Sent[], begun: string, theirs: string) {
  const lines = theirs.split('\n');
  const hasArrived = ({ text, added, removed }: Sent) => {
    const isLonger = !theirs.startsWith(begun) || text.length > begun.length;
    const isThere = added.length > 0 && added.every((line) => lines.includes(line));
    const isBefore = removed.some((line) => lines.includes(line));
    return !isBefore && (isThere || (isLonger && hasAdded(text, theirs)));
  };
  return all.findLast(hasArrived)?.mine ?? begun;
}

/** Whoever goes on with the last word has changed it. */
const hasAdded = (begun: string, text: string) =>
  text.startsWith(begun) && !/^[\p{L}\p{N}]{2}/u.test(text.slice(begun.length - 1));

function join(begun: string, mine: string, theirs: string) {
  if (mine === begun) return theirs;
  if (theirs === begun || theirs === mine) return mine;
  const [changed, added] = hasAdded(begun, mine) ? [theirs, mine] : [mine, theirs];
  if (!hasAdded(begun, added)) return joinLines(begun, mine, theirs);
  return bothOf(changed, added.slice(begun.length).trim());
}

const bothOf = (...texts: readonly string[]) => texts.filter(Boolean).join('\n');

interface Change {
  readonly from: number;
  readonly to: number;
  readonly added: readonly string[];
}

/** Many write what is new above the rest, and it would stand there twice. */
function joinLines(begun: string, mine: string, theirs: string) {
  const lines = begun.split('\n');
  const [others, own] = [theirs, mine].map((text) => changesOf(lines, text.split('\n')));
  const isTheirs = (change: Change) => others!.some((each) => areEqual(each, change));
  const changes = [...others!, ...own!.filter((change) => !isTheirs(change))].toSorted(
    (one, other) => one.from - other.from || one.to - other.to,
  );
  const apart: Change[] = [];
  for (const { from, to, added } of changes) {
    const last = apart.at(-1);
    if (!last || from >= last.to) apart.push({ from, to, added });
    else apart[apart.length - 1] = { ...last, to: Math.max(last.to, to), added: [...last.added, ...added] };
  }
  for (const { from, to, added } of apart.toReversed()) lines.splice(from, to - from, ...added);
  return lines.join('\n');
}

/** The lines from which on a text was changed, and up to which, with those that are there now: place by place. */
function changesOf(begun: readonly string[], lines: readonly string[]): Change[] {
  /** How many lines can stay from two places on. */
  const stay = Array.from({ length: begun.length + 1 }, () => new Uint32Array(lines.length + 1));
  for (let old = begun.length - 1; old >= 0; old--)
    for (let now = lines.length - 1; now >= 0; now--)
      stay[old]![now] =
        begun[old] === lines[now]
          ? stay[old + 1]![now + 1]! + 1
          : Math.max(stay[old + 1]![now]!, stay[old]![now + 1]!);
  const changes: Change[] = [];
  let [from, first] = [0, 0];
  for (let old = 0, now = 0; old <= begun.length;) {
    const isEnd = old === begun.length && now === lines.length;
    if (isEnd || (old < begun.length && begun[old] === lines[now])) {
      if (old > from || now > first) changes.push({ from, to: old, added: lines.slice(first, now) });
      [from, first] = [++old, ++now];
    } else if (now === lines.length || (old < begun.length && stay[old + 1]![now]! >= stay[old]![now + 1]!))
      old++;
    else now++;
  }
  return changes;
}
