interface Sent {
  readonly mine: string;
  readonly text: string;
}

/** What somebody had written of a record when it was sent last, and with what text it left; by the names of its texts. */
const sent = new WeakMap<object, Readonly<Record<string, Sent>>>();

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
  const text = isSame ? mine : join(lastKnown(sent.get(record)?.[name], known, others), own, others);
  sent.set(record, { ...sent.get(record), [name]: { mine: isShown ? text : mine, text } });
  return text;
}

/** A website, or the server behind it, may end lines with a carriage return as well. */
const unified = (text: string) => text.replaceAll('\r\n', '\n');

/** What was sent may have arrived without an answer, and is nobody else's then. */
function lastKnown(last: Sent | undefined, begun: string, theirs: string) {
  const isLonger = !theirs.startsWith(begun) || (last?.text.length ?? 0) > begun.length;
  return last && isLonger && theirs.startsWith(last.text) ? last.mine : begun;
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

/** Many write what is new above the rest, and it would stand there twice. */
function joinLines(begun: string, mine: string, theirs: string) {
  const lines = begun.split('\n');
  const [first, next] = [theirs, mine]
    .map((text) => changeOf(lines, text.split('\n')))
    .toSorted((one, other) => one.from - other.from || one.to - other.to);
  if (first!.to > next!.from) return bothOf(theirs, mine);
  for (const { from, to, added } of [next!, first!]) lines.splice(from, to - from, ...added);
  return lines.join('\n');
}

/** The lines from which on a text was changed, and up to which, with those that are there now. */
function changeOf(begun: readonly string[], lines: readonly string[]) {
  const most = Math.min(begun.length, lines.length);
  let from = 0;
  while (from < most && lines[from] === begun[from]) from++;
  let after = 0;
  while (after < most - from && lines.at(-1 - after) === begun.at(-1 - after)) after++;
  return { from, to: begun.length - after, added: lines.slice(from, lines.length - after) };
}
