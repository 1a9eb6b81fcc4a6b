/*
 * Checks the three outcomes of looking for a record that was made: the record itself, undefined
 * where the list has none of its name, and null where that can't be told. A fake server answers
 * the list and read requests that `findCreated` is given, while `findListed` is tested on a list
 * alone. The last test moves the server's clock and the day of saving.
 */
import { expect, test } from 'vitest';
import { addDays } from './dates/calendar';
import { writeDate } from '../foundation/date-pattern';
import { request, type RequestOptions } from '../data/request/request';
import { fakeServer, fakeSession } from '../data/request/testing';
import { findCreated, findListed } from './find-created';

/** As for whoever saves something: an empty answer doesn't say that nothing is there. */
const looking: RequestOptions = { isRead: false };

/**
 * The first two names differ only in case and a blank at the end, so both count as "Belt", and the
 * later row, 10, is the one expected.
 */
const rows = [
  { id: '9', name: 'Belt', text: 'old' },
  { id: 10, name: 'BELT ', text: 'new' },
  { id: '11', name: 'Pump', text: 'other' },
];

type Row = (typeof rows)[0];
const search = {
  sentAt: new Date(),
  list: (from: string, to: string, options: RequestOptions) =>
    request({ name: 'Notes.List', shows: [] }, { from, to }, options),
  name: 'Belt',
  nameOf: ({ name }: Row) => name,
  numberOf: ({ id }: Row) => id,
  read: ({ id }: Row, options: RequestOptions) => request({ name: 'Notes.Note', shows: [] }, { id }, options),
};

test.each([
  ['the last one of its name', rows, 'new', 10],
  ['nothing where none has its name', rows.slice(2), 'new', undefined],
  ['nothing where an empty list is left out', undefined, 'new', undefined],
  ['no certainty where that says something else', rows, 'old', null],
  ['no certainty without an answer', null, 'new', null],
  ['no certainty in an empty answer', '', 'new', null],
])('whoever looks for what was made finds %s', async (_what, there, text, found) => {
  fakeSession();
  fakeServer(({ name, fields }) => {
    if (there === null) return new Response('<html>', { status: 502 });
    if (there === '') return new Response('');
    return name === 'Notes.List' ? { rows: there } : rows.find(({ id }) => String(id) === fields.id);
  });
  const made = await findCreated(looking, { ...search, isIt: (reply) => reply.text === text });
  // `made &&` keeps null and undefined apart, which `made?.id` would merge.
  expect(made && made.id).toBe(found);
});

const unnamed = rows.map(({ id, text }) => ({ id, text }));

test.each([
  ['one that the server writes its own way', rows, ['belt', 'NEW'], 10],
  ['no certainty where all of its name say something else', rows, ['Belt', 'newest'], null],
  ['no certainty where the list names none', unnamed, ['Belt', 'new'], null],
  ['nothing where none has its name', rows, ['Seal', 'new'], undefined],
])('whoever looks for it in a list finds %s', async (_what, there, sent, found) => {
  fakeSession();
  fakeServer(() => ({ rows: there }));
  const find = findListed<Row>({ name: 'Notes.List', shows: [] }, {}, sent, ({ name, text }) => [name, text]);
  const made = await find(looking);
  expect(made && made.id).toBe(found);
});

test.each([
  ['although the clock of the device is days off', 40, 0],
  ['after the weekend', 0, 3],
])('what was made is found %s', async (_when, daysOff, daysAgo) => {
  fakeSession();
  // With 40 days off, the server's today lies 40 days before the device's; in the other case the
  // clocks agree and the record is 3 days old.
  const there = addDays(new Date(), -daysOff);
  const made = writeDate(addDays(there, -daysAgo), 'Y-m-d');
  fakeServer(({ name, fields }) => {
    // Dates written as Y-m-d sort as text in order of time, so the row is listed only if the
    // requested range includes its day.
    const isListed = name === 'Notes.List' && fields.from! <= made && made <= fields.to!;
    const reply = name === 'Notes.Note' ? rows[0] : { rows: isListed ? rows.slice(0, 1) : [] };
    // The date header is what tells the server's day in this reply.
    return new Response(JSON.stringify(reply), { headers: { date: there.toUTCString() } });
  });
  const found = await findCreated(looking, {
    ...search,
    sentAt: addDays(new Date(), -daysAgo),
    isIt: () => true,
  });
  expect(found && found.id).toBe('9');
});
