/**
 * One text into which two people have written: whatever one of them has only added joins what the other one has made of
 * it. Null where both have rewritten it.
 */
export function joinTexts(begun: string, mine: string, theirs: string): string | null {
  const [changed, added] = mine.startsWith(begun) ? [theirs, mine] : [mine, theirs];
  if (!added.startsWith(begun)) return null;
  return [changed, added.slice(begun.length).trim()].filter(Boolean).join('\n');
}
