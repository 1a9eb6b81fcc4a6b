import type { DataRecord } from './data-record';

/** What a store, the owner of a nested record or a data session hears of a record. */
export interface Party {
  afterEdit?(record: DataRecord, names: readonly string[]): void;
  afterCommit?(record: DataRecord, names: readonly string[] | null): void;
  afterReject?(record: DataRecord): void;
  afterLoad?(record: DataRecord): void;
  afterIdChange?(record: DataRecord, id: unknown, before: unknown): void;
}

/** Mostly one, so a record keeps no list until there are more. */
export type Parties = Party | readonly Party[] | null;

const listOf = (parties: Parties) => (parties === null ? [] : ([parties].flat() as Party[]));

export function withParty(parties: Parties, party: Party): Parties {
  const list = listOf(parties).filter((each) => each !== party);
  return list.length ? [...list, party] : party;
}

export function withoutParty(parties: Parties, party: Party): Parties {
  const list = listOf(parties).filter((each) => each !== party);
  return list.length > 1 ? list : (list[0] ?? null);
}

export const tell = (parties: Parties, say: (party: Party) => void) => listOf(parties).forEach(say);
