import { dashed, toProperCase } from '../../foundation/text';
import { ROLE, TEAM_ROLE, TEAM_TYPE } from '../constants';
import { any, boolean, flag, number, record, text } from '../record';
import type { AnyReply } from '../request/operation';

const normalized: Record<string, string> = { [ROLE.REGION]: ROLE.DIVISION, [ROLE.DIVISION]: ROLE.GROUP };
/** Regions count as divisions, and divisions as groups. */
export const levelOf = (role: string) => normalized[role] ?? role;

/** A location of the organisation tree: a branch, a team, or what stands above them. */
export class RollupNode extends record('rollup_node', {
  /** Of a branch, a team, or "EXEC" for the top. */
  id: text(),
  hasRealmAccess: boolean(),
  hasRollupAccess: boolean(),
  hasVisibility: boolean(),
  PERCEIVED_USER_ROLE: text(),
  team_id: text(),
  team_type: number({ allowNull: true }),
  tq_loc: text(),
  SHORT_NAME: text(),
  LOC_TYPE: text(),
  OPEN_CLOSED: text(),
  REPORT_MGR: text(),
  SHOP_ONLY: flag(),
  leaf: boolean(),
  /** The locations below, as the server sends them. */
  items: any<readonly AnyReply[]>({ default: [] }),
}) {
  parent: RollupNode | null = null;
  #children: readonly RollupNode[] | null = null;

  /** The locations directly below. */
  get children() {
    this.#children ??= this.items.map((item) => {
      const child = new RollupNode(item);
      child.parent = this;
      return child;
    });
    return this.#children;
  }

  get name() {
    return toProperCase(this.SHORT_NAME);
  }

  get display() {
    return dashed(this.id, this.name);
  }

  get hasAccess() {
    return this.hasRollupAccess || this.hasRealmAccess;
  }

  get userRole() {
    return this.PERCEIVED_USER_ROLE;
  }

  get NORMALIZED_USER_ROLE() {
    return levelOf(this.userRole);
  }

  get PERCEIVED_TEAM_ROLE() {
    if (!this.isTeam) return null;
    if (this.isCAM) return TEAM_ROLE.CAM;
    if (this.isOSV) return TEAM_ROLE.OSV;
    return this.isSPV ? TEAM_ROLE.SPV : this.userRole;
  }

  get isExec() {
    return this.userRole === ROLE.EXEC;
  }

  get isCorp() {
    return this.userRole === ROLE.CORP;
  }

  get isGroup() {
    return this.userRole === ROLE.GROUP || this.userRole === ROLE.DIVISION;
  }

  get isDiv() {
    return this.userRole === ROLE.REGION;
  }

  get isTeam() {
    return this.userRole === ROLE.TEAM;
  }

  get isBranch() {
    return this.userRole === ROLE.BRANCH;
  }

  get isCAM() {
    return this.isTeam && this.team_type === TEAM_TYPE.CAM;
  }

  get isSPV() {
    return this.isTeam && this.team_type === TEAM_TYPE.SPV;
  }

  get isOSV() {
    return this.isTeam && this.team_type === TEAM_TYPE.OSV;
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
