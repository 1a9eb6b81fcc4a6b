/*
 * Pins down how record classes read rows, track changes, nest other records, validate and build
 * request bodies. Three classes serve as fixtures: a line with worked-out values, a part, and an
 * order that holds parts as a record, a store and a list. The tests make their own instances, so
 * none leans on another having run. Many start from `read`, which yields a record without unsaved
 * changes, then edit it and compare `modified`, `isDirty` or the formatted body.
 */
import { describe, expect, onTestFinished, test } from 'vitest';
import { settle, watch } from '../../foundation/reactive';
import type { Store } from '../store';
import {
  boolean,
  date,
  flag,
  format,
  modified,
  notEmpty,
  number,
  presence,
  record,
  recordOf,
  recordsOf,
  storeOf,
  text,
  valid,
} from './index';

class Line extends record('cart line', {
  QTY: number({ allowNull: true, default: 1, forActions: 'CU' }),
  PRICE: number({
    mapping: 'COST.UNIT',
    depends: ['IS_RUSH'],
    // Because of `depends`, IS_RUSH is read before PRICE although it stands later in the table,
    // and a change of IS_RUSH converts PRICE anew. Only a turn from true to false gives 0; on a
    // first read there is no previous value, so the price stays.
    convert: (value, line) => (line.previousValues.get('IS_RUSH') && !line.IS_RUSH ? 0 : value),
  }),
  IS_RUSH: flag({ forUpdate: 'rush', alwaysInclude: true }),
  COUNTRY: text({ forCreate: 'country', forActions: 'CD' }),
  IS_DEAR: boolean({ persist: false }),
  QTY_CHANGED: modified(['QTY', 'PRICE'], { asFlag: true }),
}) {
  /**
   * The table has no such field, so the plan adds an unstored one for this getter; that is how
   * `getData` comes to include TOTAL. A null QTY counts as 0.
   */
  get TOTAL() {
    return (this.QTY ?? 0) * this.PRICE;
  }

  /**
   * Takes the place of the table's accessor for a field that still exists in the table. The limit
   * is exclusive: a total of exactly 5 isn't dear.
   */
  override get IS_DEAR() {
    return this.TOTAL > 5;
  }

  /**
   * Getter and setter must be overridden together, since an accessor with only one of them would
   * hide the inherited other. The fallback is applied on reading and isn't stored.
   */
  override get COUNTRY() {
    return super.COUNTRY || 'US';
  }

  override set COUNTRY(value) {
    super.COUNTRY = value.toUpperCase();
  }
}

/**
 * NAME is taken from `partName` if the row has that member, otherwise from `NAME`.
 */
class Part extends record('part', { id: text(), NAME: text({ mapping: 'partName' }), QTY: number() }) {}

class Order extends record(
  'order',
  {
    ORDER_NO: text({ validators: [presence('Number missing'), format(/^\d+$/, 'Digits only')] }),
    FIRST: recordOf(() => Part),
    PARTS: storeOf(() => ({ model: Part }), { validators: [notEmpty('Nothing ordered'), valid()] }),
    OTHERS: recordsOf(() => Part),
  },
  { idProperty: 'ORDER_NO' },
) {}

// Inputs and expected values pair up by position. The nullable text shows that `convert` isn't
// called for null, which would throw there. `flag` takes 'Y' where `boolean` doesn't, and a day
// that doesn't exist, such as 02/30, becomes null instead of rolling over into March.
test.each([
  ['text', text(), [' a ', 5, null, undefined], ['a', '5', '', '']],
  [
    'text that may be null',
    text({ allowNull: true, convert: (value) => value!.toUpperCase() }),
    [' a', null],
    ['A', null],
  ],
  ['number', number(), ['$1,250.50', '12%', '', 'none', 0.1], [1250.5, 12, 0, 0, 0.1]],
  ['number that may be null', number({ allowNull: true }), ['', '0'], [null, 0]],
  [
    'flag',
    flag(),
    [' y ', 'Yes', 'On', 1, 'true', 'N', 'no', 0],
    [true, true, true, true, true, false, false, false],
  ],
  [
    'yes or no without letters',
    boolean(),
    [true, 'True', ' on ', 1, 'Y', 'y'],
    [true, true, true, true, false, false],
  ],
  [
    'date',
    date('m/d/Y'),
    ['02/29/2024', '02/30/2024', '2/1/24', null],
    [new Date(2024, 1, 29), null, null, null],
  ],
  [
    'time',
    date('M j, Y h:i:s A'),
    ['Mar 5, 2024 12:01:02 AM', 'Mar 15, 2024 01:01:02 PM'],
    [new Date(2024, 2, 5, 0, 1, 2), new Date(2024, 2, 15, 13, 1, 2)],
  ],
])('%s is read from what servers send', (_type, field, given, expected) => {
  class One extends record('one', { VALUE: field }) {}
  expect(given.map((value) => One.read({ VALUE: value }).get('VALUE'))).toEqual(expected);
});

test('a row is read by the names of the server, and keeps what the table lacks', () => {
  // PRICE is found along the path COST.UNIT, and QTY falls back to its default, so TOTAL is 1 ×
  // 1002.5, which also makes the line dear.
  const line = Line.read({ COST: { UNIT: '$1,002.50' }, IS_RUSH: 'Y', NOTE: 'kept' });
  expect(line).toMatchObject({
    QTY: 1,
    PRICE: 1002.5,
    TOTAL: 1002.5,
    IS_RUSH: true,
    IS_DEAR: true,
    COUNTRY: 'US',
  });
  expect(line.get('NOTE')).toBe('kept');
  expect(line.getData()).toMatchObject({ TOTAL: 1002.5, NOTE: 'kept' });
  // @ts-expect-error: a name that the table lacks
  expect(line.set({ NOTE: 'new' })).toEqual(line.setAny('NOTE', 'newer'));
  expect(Part.read({ NAME: 'own name' }).NAME).toBe('own name');
  // Goes full circle: `mappingNames` writes the name under `partName`, from where `read` takes it
  // again.
  expect(Part.read(Part.read({ partName: 'bolt' }).getData({ mappingNames: true })).NAME).toBe('bolt');
});

describe('changes', () => {
  test('are marked with the value before the first one, until it is back', () => {
    const line = Line.read({ QTY: 2 });
    // The text is converted before it is compared, so '2' equals the held 2 and null reports that
    // nothing changed.
    expect(line.set('QTY', '2')).toBeNull();
    line.QTY = 3;
    line.QTY = 4;
    // `modified` keeps the saved value, 2, through both edits, whereas `previousValues` holds the
    // one before the latest edit, 3.
    expect([...line.modified]).toEqual([['QTY', 2]]);
    expect(line.previousValues.get('QTY')).toBe(3);
    expect(line.getFormatted('QTY_CHANGED')).toBe('Y');
    line.QTY = 2;
    expect(line.isDirty).toBe(false);
    expect(line.QTY_CHANGED).toBe(false);
  });

  test('can be taken back or taken as saved', () => {
    const line = Line.read({ QTY: 2, PRICE: 5 });
    line.set({ QTY: 3, PRICE: 7 });
    line.reject();
    expect(line).toMatchObject({ QTY: 2, PRICE: 5, isDirty: false });
    // Committing makes 3 the saved value, so the `reject` that follows has nothing to go back to.
    line.set({ QTY: 3 }, { commit: true });
    line.reject();
    expect(line.QTY).toBe(3);
    // The server has taken what was typed as it is.
    line.QTY = 4;
    // The value is 4 already, yet the commit must still clear its mark.
    line.set({ QTY: 4 }, { commit: true });
    expect(line.isDirty).toBe(false);
  });

  test('go through what the class says about them, and are announced once', () => {
    const line = Line.read({ PRICE: 5, IS_RUSH: true });
    const told: unknown[] = [];
    line.on('data_modified', (_line, _data, names) => told.push(names));
    // PRICE is named although nobody set it: IS_RUSH went from true to false, so its conversion
    // ran again and gave 0.
    expect(line.set({ COUNTRY: 'ca', IS_RUSH: false })).toEqual(['COUNTRY', 'IS_RUSH', 'PRICE']);
    expect(line).toMatchObject({ COUNTRY: 'CA', PRICE: 0 });
    line.set('QTY', 9, { silent: true });
    expect(told).toEqual([['COUNTRY', 'IS_RUSH', 'PRICE']]);
  });

  test('that come from the server leave what follows from them saved, unless it waited before', () => {
    // PRICE ends at 0 both times. Untouched, it counts as saved along with the server's IS_RUSH;
    // typed as 7 before, it was already waiting and keeps its mark.
    const follows = (typed: object) => {
      const line = Line.read({ PRICE: 5, IS_RUSH: true });
      line.set(typed);
      line.set('IS_RUSH', false, { dirty: false });
      return [line.PRICE, [...line.modified.keys()]];
    };
    expect([follows({}), follows({ PRICE: 7 })]).toEqual([
      [0, []],
      [0, ['PRICE']],
    ]);
  });

  test('reach bindings, also through what is worked out', () => {
    const line = new Line({ QTY: 2, PRICE: 3 });
    const seen: unknown[] = [];
    // Settling after each step lets the watcher hand over that state before the next one. The
    // commit changes only `isDirty`, so the total stays 8 in the last entry.
    const binding = watch(
      () => [line.TOTAL, line.isDirty],
      (value) => seen.push(value),
    );
    line.PRICE = 4;
    settle();
    line.commit();
    settle();
    binding.end();
    expect(seen).toEqual([
      [6, false],
      [8, true],
      [8, false],
    ]);
  });

  test('made while a save is on its way stay unsaved', () => {
    const line = Line.read({ QTY: 1, PRICE: 1 });
    line.set({ QTY: 2, PRICE: 2 });
    line.setAny('NOTE', 'a');
    // `beginSave` returns the function to call once the save has succeeded. What was sent then
    // becomes the saved state: QTY went out as 2 and is 3 by now, so it stays modified against 2,
    // while PRICE and NOTE are settled.
    const finish = line.beginSave();
    line.QTY = 3;
    finish();
    expect([...line.modified]).toEqual([['QTY', 2]]);
    const finishNext = line.beginSave();
    // 2 is the saved value at this moment, but the save under way carries 3, so once it finishes
    // the 2 is an unsaved change.
    line.QTY = 2;
    finishNext();
    expect([...line.modified]).toEqual([['QTY', 3]]);
  });

  test('that were sent without an answer can only be taken back by another save', () => {
    const line = Line.read({ QTY: 1, PRICE: 1 });
    line.QTY = 2;
    // The server may or may not hold the 2 that was sent. Going back to 1 therefore keeps QTY
    // marked, while PRICE, which wasn't part of that, loses its mark on returning to 1.
    line.noteUnheard();
    line.set({ QTY: 1, PRICE: 2 });
    line.PRICE = 1;
    expect([...line.modified.keys()]).toEqual(['QTY']);
    // What others have made of it isn't what the person wants.
    line.mergeRow({ QTY: 2, PRICE: 3 });
    expect(line).toMatchObject({ QTY: 1, PRICE: 3 });
    line.beginSave()();
    expect(line.isDirty).toBe(false);
    line.QTY = 2;
    line.QTY = 1;
    expect(line.isDirty).toBe(false);
    line.QTY = 2;
    // This save is never finished. Going back to 1 looks unchanged until `noteUnheard` says that
    // the 2 may have arrived, and then QTY is marked again.
    line.beginSave();
    line.QTY = 1;
    expect(line.isDirty).toBe(false);
    line.noteUnheard();
    expect([...line.modified.keys()]).toEqual(['QTY']);
  });

  test('are not what the server has set back itself since they were saved', () => {
    const line = Line.read({ QTY: 1 });
    line.QTY = 2;
    line.beginSave()();
    // The server's own 1 replaces the saved 2, so the earlier save no longer leaves anything in
    // doubt.
    line.set({ QTY: 1 }, { dirty: false });
    line.noteUnheard();
    expect(line.isDirty).toBe(false);
  });

  test('of an edit block can be taken back', () => {
    const line = Line.read({ QTY: 1 });
    line.beginEdit();
    line.QTY = 5;
    line.cancelEdit();
    expect(line).toMatchObject({ QTY: 1, isDirty: false });
  });

  test('never reach an object’s prototype', () => {
    const line = new Line();
    // `JSON.parse` makes `__proto__` an ordinary own member; in an object literal it would set the
    // prototype and the case would not be tested.
    line.set(JSON.parse('{"__proto__": {"polluted": 1}, "constructor": 1}') as object);
    expect(line.get('polluted')).toBeUndefined();
    expect(line).toBeInstanceOf(Line);
  });
});

describe('nested data', () => {
  const row = {
    ORDER_NO: '7',
    FIRST: { partName: 'bolt', QTY: 1 },
    PARTS: [{ partName: 'nut', QTY: 2 }],
    OTHERS: '[{"partName":"gear"}]',
  };

  test('is made from what came, and given back as plain data', () => {
    const order = Order.read(row);
    expect([order.FIRST.NAME, order.PARTS.rows[0]!.NAME, order.OTHERS[0]!.NAME]).toEqual([
      'bolt',
      'nut',
      'gear',
    ]);
    expect(order.getData({ stripData: true, persist: true })).toMatchObject({
      PARTS: [{ NAME: 'nut', QTY: 2 }],
    });
    expect(JSON.parse(order.getFormatted('PARTS') as string)).toMatchObject([{ NAME: 'nut' }]);
    // Text that can't be read as JSON counts as empty and gives a store without rows.
    expect(Order.read({ PARTS: 'broken' }).PARTS.count).toBe(0);
  });

  test('is sent without members that only the server knows', () => {
    const part = { partName: 'nut', NEWER: '1' };
    const order = Order.read({ FIRST: part, PARTS: [part], OTHERS: [part] });
    expect(order.PARTS.rows[0]!.get('NEWER')).toBe('1');
    // The record keeps NEWER, but the nested fields serialize with `declaredOnly`, which drops it.
    expect(JSON.stringify(order.getFormatted())).not.toContain('NEWER');
  });

  test('changes its owner', () => {
    const order = Order.read(row);
    const { FIRST } = order;
    FIRST.QTY = 5;
    // The owner keeps a copy of the data from before the edit, not the live record, whose QTY is 5
    // by now.
    expect(order.modified.get('FIRST')).toMatchObject({ NAME: 'bolt', QTY: 1 });
    FIRST.QTY = 1;
    expect(order.isDirty).toBe(false);
    order.FIRST = { NAME: 'rivet' } as Part;
    // Setting a nested record refills the one already held, so references to it stay good.
    expect(order.FIRST).toBe(FIRST);
    expect(FIRST.NAME).toBe('rivet');
    order.reject();
    expect(order.FIRST.NAME).toBe('bolt');
  });

  test('is set in place and taken back', () => {
    const order = Order.read(row);
    const { PARTS } = order;
    order.set('PARTS', [{ partName: 'washer' }]);
    expect(order.PARTS).toBe(PARTS);
    expect(PARTS.rows.map(({ NAME }) => NAME)).toEqual(['washer']);
    order.reject();
    expect(PARTS.rows.map(({ NAME }) => NAME)).toEqual(['nut']);
  });

  test('is independent in copies, which know the changes', () => {
    const order = Order.read(row);
    order.ORDER_NO = '8';
    const copy = order.deepClone();
    copy.PARTS.rows[0]!.QTY = 99;
    copy.FIRST.QTY = 99;
    expect([order.PARTS.rows[0]!.QTY, order.FIRST.QTY]).toEqual([2, 1]);
    copy.reject();
    expect(copy.ORDER_NO).toBe('7');
    // Null leaves ORDER_NO, the id field of this class, at its empty text.
    expect(order.deepCopy(null).ORDER_NO).toBe('');
    expect((order.getClone('PARTS') as Store).rows[0]).not.toBe(order.PARTS.rows[0]);
  });
});

test('every record has an id', () => {
  expect([Part.read({ id: '7' }).id, new Order({ ORDER_NO: '8' }).id, Line.read({ id: 9 }).id]).toEqual([
    '7',
    '8',
    9,
  ]);
  // Records made without an id each get one of their own.
  expect(new Line().id).not.toBe(new Line().id);
  expect(new Order({ ORDER_NO: '8' }).get('id')).toBe('8');
});

test('problems come in the order of the fields, one for each', () => {
  const messages = (data: object) => new Order(data).getValidationErrors();
  expect(messages({})).toEqual(['Number missing', 'Nothing ordered']);
  // One empty part is enough for `notEmpty`, and 'x' passes `presence` but fails the format.
  expect(messages({ ORDER_NO: 'x', PARTS: [{}] })).toEqual(['Digits only']);
});

test('the table says what is sent', () => {
  const line = Line.read({ QTY: 2, COUNTRY: 'CA' });
  // `forCreate` renames COUNTRY for this action only; a delete sends it under its own name.
  // IS_RUSH is missing because it is declared for updates alone.
  expect(line.formatFor('C')).toEqual({ QTY: 2, country: 'CA' });
  expect(line.formatFor('D')).toEqual({ COUNTRY: 'CA' });
  expect(line.formatFor('U', { changesOnly: true })).toEqual({ rush: 'N' });
  line.set({ QTY: null });
  expect(line.formatFor('U', { changesOnly: true })).toEqual({ QTY: '', rush: 'N' });
  // Pruning drops the emptied QTY but not the flag, whose 'N' is a value.
  expect(line.formatFor('U', { prune: true })).toEqual({ rush: 'N' });
});

test.each([
  [false, { id: 7, QTY: 2 }],
  [true, { QTY: 2 }],
])('changes go with the id unless the class says otherwise', (ignoreIdForFormat, body) => {
  const fields = {
    id: number({ forUpdate: true }),
    QTY: number({ forUpdate: true }),
    NAME: text({ forUpdate: true }),
  };
  class Visit extends record('visit', fields, { ignoreIdForFormat }) {}
  const visit = Visit.read({ id: 7, QTY: 1 });
  visit.QTY = 2;
  // The id hasn't changed, so it is in the body only when the class always sends it. NAME is
  // unchanged too and left out both times.
  expect(visit.formatFor('U', { changesOnly: true })).toEqual(body);
});

test('newer data from outside spares unsaved changes', () => {
  const line = Line.read({ QTY: 1, PRICE: 1 });
  line.QTY = 5;
  // QTY has an unsaved edit and stays 5; PRICE has none and takes the new 2.
  line.mergeData({ QTY: 2, PRICE: 2 });
  expect(line).toMatchObject({ QTY: 5, PRICE: 2 });
});

test.each(['America/Denver', 'Pacific/Honolulu', 'Europe/Berlin'])(
  'a day stays the same while its reader travels to %s, and a moment stays the moment',
  (zone) => {
    const { TZ } = process.env;
    onTestFinished(() => void (process.env.TZ = TZ));
    process.env.TZ = 'America/New_York';
    const fields = { DUE: date('Y-m-d', { forUpdate: true }), AT: date('Y-m-d H:i') };
    class Visit extends record('visit', fields) {}
    const visit = Visit.read({ DUE: '2026-07-09', AT: '2026-07-09 00:00' });
    // Taken before the zone changes, as the moment to compare with. Midnight in New York is still
    // July 8 in Denver, so DUE, whose format has no time, must keep its day by other means than a
    // fixed moment.
    const at = +visit.AT!;
    expect(visit.DUE!.getDate()).toBe(9);
    process.env.TZ = zone;
    expect([visit.DUE!.getDate(), visit.formatFor('U').DUE, +visit.AT!]).toEqual([9, '2026-07-09', at]);
  },
);
