import type { AnyReply } from '../request/operation';
import { ROLE, TEAM_ROLE, TEAM_TYPE } from './constants';
import { any, boolean, derived, flag, number, record, text } from './record-shim';

const toProperCase = (value: string) => value;

const isRole =
  (...roles: string[]) =>
  ({ PERCEIVED_USER_ROLE }: AnyReply) =>
    roles.includes(PERCEIVED_USER_ROLE);

const isTeamOf = (type: number) => (node: AnyReply) => isRole(ROLE.TEAM)(node) && node.team_type === type;

function teamRole(node: AnyReply): string | null {
  if (!node.isTeam) return null;
  if (node.isCAM) return TEAM_ROLE.CAM;
  if (node.isOSV) return TEAM_ROLE.OSV;
  return node.isSPV ? TEAM_ROLE.SPV : node.PERCEIVED_USER_ROLE;
}

/** Regions count as divisions, and divisions as groups. */
const normalized: Record<string, string> = { [ROLE.REGION]: ROLE.DIVISION, [ROLE.DIVISION]: ROLE.GROUP };

/** A location of the organisation tree: a branch, a team, or what stands above them. */
export class RollupNode extends record('rollup_node', {
  /** Of a branch, a team, or "EXEC" for the top. */
  id: text(),
  hasRealmAccess: boolean(),
  hasRollupAccess: boolean(),
  hasVisibility: boolean(),
  hasAccess: derived<boolean>((node) => node.hasRollupAccess || node.hasRealmAccess),
  PERCEIVED_USER_ROLE: text(),
  userRole: derived<string>((node) => node.PERCEIVED_USER_ROLE),
  NORMALIZED_USER_ROLE: derived<string>(({ PERCEIVED_USER_ROLE: role }) => normalized[role] ?? role),
  PERCEIVED_TEAM_ROLE: derived(teamRole),
  isExec: derived(isRole(ROLE.EXEC)),
  isCorp: derived(isRole(ROLE.CORP)),
  isGroup: derived(isRole(ROLE.GROUP, ROLE.DIVISION)),
  isDiv: derived(isRole(ROLE.REGION)),
  isTeam: derived(isRole(ROLE.TEAM)),
  isBranch: derived(isRole(ROLE.BRANCH)),
  isCAM: derived(isTeamOf(TEAM_TYPE.CAM)),
  isSPV: derived(isTeamOf(TEAM_TYPE.SPV)),
  isOSV: derived(isTeamOf(TEAM_TYPE.OSV)),
  team_id: text(),
  team_type: number({ allowNull: true }),
  tq_loc: text(),
  SHORT_NAME: text(),
  name: derived<string>((node) => toProperCase(node.SHORT_NAME)),
  display: derived<string>((node) => `${node.id} - ${node.name}`),
  LOC_TYPE: text(),
  OPEN_CLOSED: text(),
  REPORT_MGR: text(),
  SHOP_ONLY: flag(),
  leaf: boolean(),
  /** The locations below, as the server sends them. */
  items: any<readonly AnyReply[]>({ default: [] }),
}) {
  readonly children: readonly RollupNode[];

  constructor(
    row: AnyReply = {},
    readonly parent: RollupNode | null = null,
  ) {
    super(row);
    this.children = (row.items ?? []).map((item: AnyReply) => new RollupNode(item, this));
  }

  /** This location and every one below it, each before those below itself. */
  withAllBelow(): RollupNode[] {
    return [this, ...this.children.flatMap((child) => child.withAllBelow())];
  }

  /** Ids of this location and those below that can be reached without passing one that is closed. */
  get rollupChildren(): string[] {
    const reached: RollupNode[] = this.hasAccess ? [this] : [];
    for (const node of reached) reached.push(...node.children.filter(({ hasAccess }) => hasAccess));
    return [...new Set(reached.map(({ id }) => id))];
  }

  /** Ids from this location up to the top. */
  get rollupParents(): string[] {
    return [this.id, ...(this.parent?.rollupParents ?? [])];
  }
}
