/*
 * Checks how texts are joined when several people write about one activity: from the text as it
 * was begun, one's own and the server's. `joinComments` takes the begun text from the record's
 * modified value and gives null if the result is one's own text. `joinTexts` is also called
 * several times with the same object, because a save may arrive although its answer is lost; the
 * later calls must then know those words as one's own. The order of the calls in such a test
 * matters.
 */
import { expect, test } from 'vitest';
import { ActivityComment, joinComments } from './activity-comment';
import { joinTexts } from './join-texts';

// The columns are the begun text, one's own, the server's and the result. Where both add at the
// same place, the colleague's words come first: "Sent prices" stands above "Busy".
test.each([
  ['both have added something', 'Call', 'Call\nBusy', 'Call\nSent prices', 'Call\nSent prices\nBusy'],
  ['both have written the first words', '', 'Busy', 'Sent prices', 'Sent prices\nBusy'],
  ['only a colleague has written', 'Call', 'Call', 'Call\nSent prices', 'Call\nSent prices'],
  ['a colleague has added to what was rewritten', 'Call', 'Write', 'Call\nBusy', 'Write\nBusy'],
  ['one has gone on with the last word', 'Call at 5', 'Call at 5pm', 'Call at 5\nBusy', 'Call at 5pm\nBusy'],
  ['nobody else has written', 'Call', 'Call\nBusy', 'Call', null],
  [
    'lines end in another way',
    'Call\r\nAsk',
    'Call\nAsk\nBusy',
    'Call\nAsk\nWrite',
    'Call\nAsk\nWrite\nBusy',
  ],
  ['both have written above', 'Call', 'Busy\nCall', 'Sent prices\nCall', 'Sent prices\nBusy\nCall'],
  ['each has corrected another line', 'May\nAnn', 'June\nAnn', 'May\nBob', 'June\nBob'],
  [
    'one has written above and below a colleague’s',
    'Call\nAsk',
    '1\nCall\nAsk\n2',
    'Call\n3\nAsk',
    '1\nCall\n3\nAsk\n2',
  ],
  ['both have rewritten the same line', 'May\nAnn\nCall', 'June\nAnn', 'July\nAnn\nCall', 'July\nJune\nAnn'],
  ['both have rewritten it', 'Call', 'Write', 'Visit', 'Visit\nWrite'],
])('words of which %s', (_what, begun, mine, theirs, joined) => {
  // Setting the text on the clone keeps the begun one as its modified value. Where both are equal
  // nothing is modified, and the current text serves as the begun one.
  const own = ActivityComment.read({ DESCRIPTION: begun }).deepClone();
  own.DESCRIPTION = mine;
  // Each line becomes a row of its own; joining the rows with line breaks gives the same text
  // again.
  const others = theirs.split('\n').map((DESCRIPTION) => ActivityComment.read({ DESCRIPTION }));
  expect(joinComments([own], others)).toBe(joined);
});

test('what somebody has rewritten doesn’t come back because the server ends lines in another way', () => {
  // The begun text and the server's differ only in their line ends, so nobody else has written and
  // "Write" replaces both lines.
  expect(joinTexts({}, 'Call\nAsk', 'Write', 'Call\r\nAsk')).toBe('Write');
});

test('words that arrived without an answer are one’s own', () => {
  const own = ActivityComment.read({ DESCRIPTION: 'Call' }).deepClone();
  const written = (mine: string, ...texts: string[]) => {
    own.DESCRIPTION = mine;
    return joinComments(
      [own],
      texts.map((DESCRIPTION) => ActivityComment.read({ DESCRIPTION })),
    );
  };
  expect(written('Call\nBusy', 'Call')).toBe(null);
  // "Busy" on the server comes from the call before, so it is replaced by "Busy until May" and not
  // kept as a colleague's line.
  expect(written('Call\nBusy until May', 'Call', 'Busy')).toBe(null);
  // A colleague has gone on from there, and nothing is heard of that either.
  const joined = 'Call\nBusy until May\nSent prices\nWrite';
  expect(written('Call\nBusy until May\nWrite', 'Call', 'Busy until May', 'Sent prices')).toBe(joined);
  expect(written('Call\nBusy until May\nWrite', joined)).toBe(joined);
  // One's own text still lacks "Sent prices", yet the line stays, and only "Ask" is new.
  expect(written('Call\nBusy until May\nWrite\nAsk', joined)).toBe(`${joined}\nAsk`);
});

test('what has arrived without an answer stands there once, whatever became of the next save', () => {
  const activity = {};
  const send = (mine: string, theirs: string) => joinTexts(activity, 'Call', mine, theirs);
  send('Call\nBusy', 'Call');
  // This one doesn't arrive.
  send('Ann\nCall\nBusy', 'Call\nBusy');
  // The server has "Busy" from the first send but not "Ann" from the second. Both stand in the
  // result once.
  expect(send('Ann\nCall\nBusy\nAsk', 'Call\nBusy')).toBe('Ann\nCall\nBusy\nAsk');
  // Meanwhile a colleague writes above it.
  expect(send('Ann\nCall\nBusy\nAsk', 'Bob\nCall\nBusy')).toBe('Bob\nAnn\nCall\nBusy\nAsk');
});

// The columns after the title are the begun text, what was sent without an answer, one's own text
// now, the server's and the result.
test.each([
  [
    'above them',
    'Call',
    'Call\nBusy',
    'Call\nBusy\nAsk',
    'Sent prices\nCall\nBusy',
    'Sent prices\nCall\nBusy\nAsk',
  ],
  ['into the lines before', 'Call', 'Call\nBusy', 'Call\nBusy\nAsk', 'Visit\nBusy', 'Visit\nBusy\nAsk'],
  ['above the first ones', '', 'Busy', 'Busy\nAsk', 'Sent prices\nBusy', 'Sent prices\nBusy\nAsk'],
])('words that arrived without an answer stand there once where a colleague has written %s', (...texts) => {
  const [, begun, sent, mine, theirs, joined] = texts;
  const record = {};
  // The server still shows the begun text here, so this call only makes the sent words known for
  // the next one.
  joinTexts(record, begun, sent, begun);
  expect(joinTexts(record, begun, mine, theirs)).toBe(joined);
});

// The first save arrives and the second, which takes a line out, doesn't. The server therefore
// still has that line, but it must not come back as if a colleague had written it: "Call" in the
// first case, "Busy" in the second.
test.each([
  ['from before', 'Call\nBusy', 'Busy', 'Busy\nAsk'],
  ['of their own', 'Call\nBusy\nAsk', 'Call\nAsk', 'Call\nAsk\nVisit'],
])('a line %s stays away that somebody has taken out on a bad line', (_, arrived, lost, mine) => {
  const record = {};
  joinTexts(record, 'Call', arrived, 'Call');
  joinTexts(record, 'Call', lost, arrived);
  expect(joinTexts(record, 'Call', mine, arrived)).toBe(mine);
});
