/*
 * Reads the places and the role of a member of staff out of the user's attributes, and works out
 * from them the location where they begin and their role within a team. Both results rest on
 * PERCEIVED_ROLE, and an unknown role gives null.
 */
import { ROLE, TEAM_ROLE, TEAM_TYPE } from '../constants';
import type { AnyReply } from '../request/operation';

/** To which places a member of staff belongs, and in which role they act. */
export interface RollupInfo {
  readonly USER_ROLE?: string | null;
  readonly PERCEIVED_ROLE?: string | null;
  readonly TEAM_TYPE?: number | string | null;
  readonly CORP_TQ_LOC?: string | null;
  readonly DIVISION_TQ_LOC?: string | null;
  readonly REGION_TQ_LOC?: string | null;
  readonly BRANCH_CODE?: string | null;
  readonly BRANCH_NAME?: string | null;
  readonly TEAM_ID?: string | null;
  readonly TEAM_ROLLUP?: string | null;
}

/** Under which name the server sends it. */
export const ROLLUP_INFO = 'ROZODAVA_VEZUZU';

function read(value: unknown) {
  // The trim comes first, so ' null ' becomes null as well.
  const trimmed = typeof value === 'string' ? value.trim() : value;
  return trimmed === 'null' ? null : trimmed;
}

export const rollupInfoOf = (attribute: AnyReply): RollupInfo =>
  Object.fromEntries(
    Object.entries(attribute[ROLLUP_INFO] ?? {}).map(([name, value]) => [name, read(value)]),
  );

/**
 * Each role has its id in another field; only the top is its own id.
 */
const homes: Record<string, (info: RollupInfo) => string | null | undefined> = {
  [ROLE.EXEC]: () => ROLE.EXEC,
  [ROLE.CORP]: (info) => info.CORP_TQ_LOC,
  [ROLE.DIVISION]: (info) => info.DIVISION_TQ_LOC,
  [ROLE.REGION]: (info) => info.REGION_TQ_LOC,
  [ROLE.BRANCH]: (info) => info.BRANCH_CODE,
  [ROLE.TEAM]: (info) => info.TEAM_ID,
};

/** The location where somebody begins; groups have none. */
export function homeOf(attribute: AnyReply): string | null {
  const info = rollupInfoOf(attribute);
  return homes[info.PERCEIVED_ROLE ?? '']?.(info) ?? null;
}

/**
 * Keyed by number, while the type may arrive as text: hence the Number() below, which lets '2' and
 * 2 find the same entry.
 */
const teamRoles: Record<number, string> = {
  [TEAM_TYPE.CAM]: TEAM_ROLE.CAM,
  [TEAM_TYPE.SPV]: TEAM_ROLE.SPV,
  [TEAM_TYPE.OSV]: TEAM_ROLE.OSV,
};

/**
 * A team of an unlisted type keeps the plain team role; any other role gives null.
 */
export const teamRoleOf = ({ PERCEIVED_ROLE, TEAM_TYPE: type }: RollupInfo) =>
  PERCEIVED_ROLE === ROLE.TEAM ? (teamRoles[Number(type)] ?? ROLE.TEAM) : null;
