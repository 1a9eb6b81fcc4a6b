/*
 * Checks that shared records keep one object for each kind and id while rows are read again,
 * directly or through a store's list, and what a nested store reports as changed around a save.
 * Each test starts from its own records, so none depends on another.
 */
import { expect, test } from 'vitest';
import { Store } from '../store';
import { each, number, record, recordOf, SharedRecords, storeOf, text } from './index';

class Contact extends record('shared contact', { NAME: text() }) {}

class Visit extends record(
  'shared visit',
  {
    VISIT_NO: text(),
    ...each(text(), ['TITLE', 'STATUS']),
    HOURS: number({ mapping: 'hoursSpent' }),
    PLACE: recordOf(() => Contact),
    CONTACTS: storeOf(() => ({ model: Contact })),
  },
  { idProperty: 'VISIT_NO' },
) {}

const row = { VISIT_NO: '7', TITLE: 'Walk the line', STATUS: 'OPEN', hoursSpent: 2, PLACE: { NAME: 'Mill' } };

test('a row that is read again brings the record up to date, without what the row lacks', () => {
  const shared = new SharedRecords();
  const visit = shared.read(Visit, row);
  const list = new Store({ model: Visit, shared });
  // The first row lacks TITLE and the hours, so both must keep what the full row gave them.
  list.loadRawData([{ VISIT_NO: '7', STATUS: 'CLOSED', PLACE: { NAME: 'Mine' } }, { VISIT_NO: '8' }]);
  expect(list.rows[0]).toBe(visit);
  expect(visit).toMatchObject({ TITLE: 'Walk the line', STATUS: 'CLOSED', HOURS: 2, isDirty: false });
  expect(visit.PLACE).toMatchObject({ NAME: 'Mine', isDirty: false });
  // The unsaved OPEN must outlast the LOST of the next row, while the untouched HOURS goes from 2
  // to 3.
  visit.STATUS = 'OPEN';
  shared.read(Visit, { ...row, STATUS: 'LOST', hoursSpent: 3 });
  expect(visit).toMatchObject({ STATUS: 'OPEN', HOURS: 3 });
});

test('what stands within a record stays where a list names it without telling it, and can be told anew', () => {
  const shared = new SharedRecords();
  const full = { ...row, CONTACTS: [{ NAME: 'Ida' }] };
  const visit = shared.read(Visit, full);
  const list = new Store({ model: Visit, shared });
  // An empty plain field such as TITLE is taken over, but null for a nested record or store counts
  // as not told.
  list.loadRawData([{ VISIT_NO: '7', TITLE: '', PLACE: null, CONTACTS: null }]);
  expect(visit).toMatchObject({ TITLE: '', PLACE: { NAME: 'Mill' }, CONTACTS: { count: 1 } });
  // Read directly, the same null does count and empties the store.
  shared.read(Visit, { ...full, PLACE: null, CONTACTS: null });
  expect(visit.CONTACTS.count).toBe(0);
  shared.read(Visit, { ...full, PLACE: { NAME: 'Mine' } });
  expect(visit).toMatchObject({ PLACE: { NAME: 'Mine' }, isDirty: false });
});

test('a record that began here is found by the number that saving gives it', () => {
  const shared = new SharedRecords();
  const visit = shared.add(new Visit({ TITLE: 'New' }));
  // The id before saving; once VISIT_NO changes it, the record must no longer be found under the
  // old one.
  const made = visit.id;
  visit.set({ VISIT_NO: '9' });
  expect(shared.read(Visit, { VISIT_NO: '9', STATUS: 'OPEN' })).toBe(visit);
  expect(shared.find(Visit, made)).toBeNull();
  shared.clear();
  expect(shared.read(Visit, { VISIT_NO: '9' })).not.toBe(visit);
});

test('what is added and removed while a save is on its way goes with the next one', () => {
  const visit = Visit.read({ VISIT_NO: '7', CONTACTS: [{ NAME: 'Ida' }, { NAME: 'Ned' }] });
  const { CONTACTS } = visit;
  CONTACTS.remove(CONTACTS.rows[0]!);
  CONTACTS.add({ NAME: 'Tom' });
  const finish = visit.beginSave();
  // Ida is gone already, so the first row is now Ned. Ida and Tom belong to the save under way;
  // after `finish` only Ned's removal and Ada are left as changes.
  CONTACTS.remove(CONTACTS.rows[0]!);
  CONTACTS.add({ NAME: 'Ada' });
  finish();
  const { created, updated, removed } = CONTACTS.changes;
  expect([created, updated, removed].map((list) => list.map(({ NAME }) => NAME))).toEqual([
    ['Ada'],
    [],
    ['Ned'],
  ]);
});
