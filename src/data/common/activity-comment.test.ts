import { expect, test } from 'vitest';
import { ActivityComment, joinComments } from './activity-comment';

test.each([
  ['both have added something', 'Call', 'Call\nBusy', 'Call\nSent prices', 'Call\nSent prices\nBusy'],
  ['both have written the first words', '', 'Busy', 'Sent prices', 'Sent prices\nBusy'],
  ['only a colleague has written', 'Call', 'Call', 'Call\nSent prices', 'Call\nSent prices'],
  ['a colleague has added to what was rewritten', 'Call', 'Write', 'Call\nBusy', 'Write\nBusy'],
  ['nobody else has written', 'Call', 'Call\nBusy', 'Call', null],
  ['both have rewritten it', 'Call', 'Write', 'Visit', null],
])('words of which %s', (_what, begun, mine, theirs, joined) => {
  const own = ActivityComment.read({ DESCRIPTION: begun }).deepClone();
  own.DESCRIPTION = mine;
  const others = theirs.split('\n').map((DESCRIPTION) => ActivityComment.read({ DESCRIPTION }));
  expect(joinComments([own], others)).toBe(joined);
});

test('words that arrived without an answer are one’s own', () => {
  const own = ActivityComment.read({ DESCRIPTION: 'Call' }).deepClone();
  const saved = (...texts: string[]) => texts.map((DESCRIPTION) => ActivityComment.read({ DESCRIPTION }));
  own.DESCRIPTION = 'Call\nBusy';
  expect(joinComments([own], saved('Call'))).toBe(null);
  own.DESCRIPTION = 'Call\nBusy until May';
  expect(joinComments([own], saved('Call', 'Busy'))).toBe(null);
  // A colleague has gone on from there.
  own.DESCRIPTION = 'Call\nBusy until May\nWrite';
  const joined = 'Call\nBusy until May\nSent prices\nWrite';
  expect(joinComments([own], saved('Call', 'Busy until May', 'Sent prices'))).toBe(joined);
});
