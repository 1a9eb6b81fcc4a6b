/*
 * Stores a list of records as one JSON text under one localStorage key. Each save writes anew all
 * that the list holds at that moment, and a load without a usable array answers no rows.
 */
import type { DataRecord } from '../record/data-record';
import type { Source } from './source';

function read(key: string): readonly object[] {
  try {
    const rows: unknown = JSON.parse(localStorage.getItem(key) ?? '[]');
    return Array.isArray(rows) ? rows : [];
  } catch {
    return [];
  }
}

function write(key: string, rows: readonly object[]): boolean {
  try {
    if (rows.length) localStorage.setItem(key, JSON.stringify(rows));
    else localStorage.removeItem(key);
    // A full or forbidden storage throws, which save() reports as success: false.
    return true;
  } catch {
    return false;
  }
}

/** Keeps a whole list in the browser, where it outlives a restart. */
export const webStorageSource = (key: string, all: () => readonly DataRecord[]): Source => ({
  load: async () => ({ success: true, rows: read(key) }),
  save: async () => ({
    success: write(
      key,
      all().map((record) => record.getData({ persist: true, serialize: true, stripData: true })),
    ),
  }),
});
