/*
 * Measures how long a store takes to turn 10,000 parsed rows into records, and how much memory
 * they keep, against plain copies of the same rows. All ways start from one JSON text, so parsing
 * is part of every time. The time and memory ratios carry the limits; the plain figures are there
 * to read the ratios by.
 */
import { flag, number, record, storeOf, text, date, type Field } from '../src/data/record';
import { Store } from '../src/data/store';
import { race, type Figure } from './bench';

const count = 10_000;
const fieldCount = 40;

/**
 * Functions, so that each field gets a definition of its own. Forty fields over five makers give
 * eight of each kind.
 */
const makers = [
  () => text(),
  () => number(),
  () => flag(),
  () => text({ mapping: 'T_NAME' }),
  () => number({ allowNull: true }),
];

const names = Array.from({ length: fieldCount }, (_, index) => `FIELD_${index}`);
const fields: Record<string, Field> = Object.fromEntries(
  names.map((name, index) => [name, makers[index % makers.length]!()]),
);

class Row extends record('bench row', fields) {}
class DatedRow extends record('bench row with a date and a list', {
  ...fields,
  DUE: date('m/d/Y'),
  LINES: storeOf(() => ({ model: Row })),
}) {}

/**
 * The values stand in the order of `makers`, so both lists change together. Field 6 of row 100
 * takes position 1, a number: 100 * 6 * 0.01 = 6.
 */
const valueAt = (index: number, row: number) =>
  [`Hexagon bolt ${row}`, row * index * 0.01, 'Y', `  part ${index}`, row][index % makers.length];

/**
 * The remainder keeps the month between 1 and 9, so the leading zero fits: row 10 gives
 * 02/12/2024.
 */
const rows = Array.from({ length: count }, (_, row) => ({
  ...Object.fromEntries(names.map((name, index) => [name, valueAt(index, row)])),
  DUE: `0${1 + (row % 9)}/12/2024`,
  LINES: [{ FIELD_0: 'a' }],
}));

/** What stays in memory for each row of what a step makes, in bytes. */
async function heldBy(make: () => unknown): Promise<number> {
  const before = await window.heap();
  // The array keeps the result reachable while the second reading collects garbage. Its length, 1,
  // is read after that and lets the difference through.
  const kept = [make()];
  const after = await window.heap();
  return kept.length && (after - before) / count;
}

export async function run(): Promise<Figure[]> {
  const reply = JSON.stringify(rows);
  const plain = () => (JSON.parse(reply) as object[]).map((row) => ({ ...row }));
  const read = (model: typeof Row) => {
    const store = new Store({ model });
    store.loadRawData(JSON.parse(reply) as object[]);
    return store;
  };
  const times = race({
    plain: () => void plain(),
    ours: () => void read(Row),
    dated: () => void read(DatedRow),
  });
  // One after the other: if the two overlapped, each would count the other's memory.
  const held = { plain: await heldBy(plain), ours: await heldBy(() => read(Row)) };
  return [
    {
      name: `${count} rows of ${fieldCount} fields, times plain objects`,
      value: times.ours / times.plain,
      limit: 3,
    },
    { name: 'with a date and a list in each', value: times.dated / times.plain, limit: 3 },
    { name: 'memory, times plain objects', value: held.ours / held.plain, limit: 3 },
    { name: 'plain objects', value: times.plain, unit: ' ms' },
    { name: 'a plain object', value: held.plain, unit: ' bytes' },
  ];
}
