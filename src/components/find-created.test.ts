import { expect, test } from 'vitest';
import { request } from '../data/request/request';
import { fakeServer, fakeSession } from '../data/request/testing';
import { findCreated } from './find-created';

const rows = [
  { id: '9', name: 'Belt', text: 'old' },
  { id: 10, name: 'BELT ', text: 'new' },
  { id: '11', name: 'Pump', text: 'other' },
];

test.each([
  ['the last one of its name', rows, 'new', 10],
  ['nothing where none has its name', rows.slice(2), 'new', undefined],
  ['no certainty where that says something else', rows, 'old', null],
  ['no certainty without an answer', null, 'new', null],
])('whoever looks for what was made finds %s', async (_what, there, text, found) => {
  fakeSession();
  fakeServer(({ name, fields }) => {
    if (!there) return new Response('<html>', { status: 502 });
    return name === 'Notes.List' ? { rows: there } : rows.find(({ id }) => String(id) === fields.id);
  });
  const made = await findCreated({
    list: (from, to, options) => request({ name: 'Notes.List', shows: [] }, { from, to }, options),
    name: 'Belt',
    nameOf: (row: (typeof rows)[0]) => row.name,
    numberOf: ({ id }) => id,
    read: ({ id }, options) => request({ name: 'Notes.Note', shows: [] }, { id }, options),
    isIt: (reply) => reply.text === text,
  });
  expect(made && made.id).toBe(found);
});
