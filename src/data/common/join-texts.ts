/** With what text each record was sent last: it may have arrived without an answer, and is nobody else's then. */
const sent = new WeakMap<object, string>();

/**
 * With what text a record is to be sent into which two people have written: whatever one of them has only added joins
 * what the other one has made of it. That is `mine` where nobody else has written, and null where both have rewritten it.
 */
export function joinTexts(record: object, begun: string, mine: string, theirs: string): string | null {
  const known = [begun, sent.get(record) ?? begun].filter((each) => theirs.startsWith(each));
  const [base = begun] = known.toSorted((a, b) => b.length - a.length);
  const joined = theirs === base || theirs === mine ? mine : join(base, mine, theirs);
  sent.set(record, joined ?? mine);
  return joined;
}

function join(begun: string, mine: string, theirs: string) {
  const [changed, added] = mine.startsWith(begun) ? [theirs, mine] : [mine, theirs];
  if (!added.startsWith(begun)) return null;
  return [changed, added.slice(begun.length).trim()].filter(Boolean).join('\n');
}
