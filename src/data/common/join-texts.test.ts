/*
 * Tests the joining of texts by playing through thousands of chance histories of two writers and a
 * server, and one fixed case of similar words. Each history keeps its own list of the lines that
 * should survive and compares it with what the server holds at the end.
 */
import { expect, test } from 'vitest';
import { random } from '../../../service/company/random.ts';
import { joinTexts } from './join-texts';

/** Somebody writes into a text and saves it up to three times, while a colleague adds to it; answers, some get lost. */
function write(seed: number) {
  const dice = random(seed);
  const wanted = new Set<string>();
  const log: string[] = [];
  const add = (lines: string[], who: string) => {
    const line = `${who} ${wanted.size + log.length}`;
    wanted.add(line);
    lines.splice(dice.pick([0, lines.length, dice.int(0, lines.length)]), 0, line);
  };
  const lines: string[] = [];
  for (let count = dice.int(0, 3); count; count--) add(lines, 'read');
  // Stays the same through all saves, as if no answer had ever come back, even for those that
  // arrived.
  const begun = lines.join('\n');
  let server = begun;
  const record = {};
  for (let saves = dice.int(1, 3); saves; saves--) {
    // A deleted line leaves the wanted ones too, so its return would count as a failure.
    if (lines.length && dice.chance(0.2)) wanted.delete(lines.splice(dice.int(0, lines.length - 1), 1)[0]!);
    else add(lines, 'mine');
    if (dice.chance(0.5)) {
      const theirs = server ? server.split('\n') : [];
      add(theirs, 'theirs');
      server = theirs.join('\n');
    }
    const text = joinTexts(record, begun, lines.join('\n'), server);
    // The last save has to arrive, or the server could lack lines that are still wanted.
    const hasArrived = saves === 1 || dice.chance(0.5);
    if (hasArrived) server = text;
    log.push(JSON.stringify({ mine: lines, text, hasArrived }));
  }
  // Sorting leaves the order out of the comparison, but a line that stands there twice still
  // shows.
  const found = server.split('\n').filter(Boolean);
  return found.toSorted().join() === [...wanted].toSorted().join() ? null : { log, found, wanted };
}

test('what two people write into a text stands there once, and nothing comes back, whichever answers are lost', () => {
  const failed = Array.from({ length: 3000 }, (_, seed) => write(seed)).filter(Boolean);
  expect(failed).toEqual([]);
});

test('a colleague’s words that begin like one’s own aren’t these, which never arrived', () => {
  const [record, begun, mine] = [{}, 'Called', 'Called\nBring 2'];
  // Sent once without arriving, so that the next call has to decide whether "Bring 20 belts"
  // contains it.
  joinTexts(record, begun, mine, begun);
  expect(joinTexts(record, begun, mine, 'Called\nBring 20 belts')).toBe('Called\nBring 20 belts\nBring 2');
});
