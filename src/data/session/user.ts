import { LANG, ROLE, TEAM_ROLE, USER, VIRTUAL_BRANCH } from '../constants';
import { isObject } from '../request/error-codes';
import type { AnyReply } from '../request/operation';
import type { ServiceOptions } from '../request/service';
import { torvekMobileNotification } from '../services/notification';
import { facade } from './facade';
import { Organisation } from './organisation';
import { permissionRule } from './permissions';
import { rollupInfoOf, teamRoleOf, type RollupInfo } from './rollup-info';
import type { RollupNode } from './rollup-node';
import { placeOf } from './tabs';
import { TqCom } from './tq-com';
import { Ulda } from './ulda';
import { storeUser, type UserRecord } from './user-records';
import { userStorage } from './user-storage';

export interface UserChange {
  readonly previousId: string | null;
  readonly previousType: string | null;
  readonly newId: string | null;
  readonly newType: string | null;
  readonly idChanged: boolean;
  readonly typeChanged: boolean;
}

const nowhere = new Organisation([]);

export const isGranted = (value: unknown) => value === true || value === 'Y';

function describeChange(previous: UserRecord | null, next: UserRecord): UserChange {
  const [previousId, previousType] = [previous?.userId ?? null, previous?.type ?? null];
  const [newId, newType] = [next.userId ?? null, next.type];
  return {
    previousId,
    previousType,
    newId,
    newType,
    idChanged: newId !== previousId,
    typeChanged: newType !== previousType,
  };
}

/**
 * The one person of the page: a guest, a customer or a member of staff, with their rights and, for staff, the
 * location for which they act. Everything is worked out from the user's record, so it can't disagree with it.
 */
export class User extends facade({
  /** Null until the person from before a reload is known again. */
  userData: null as UserRecord | null,
  language: LANG.ENGLISH as string,
  /** Counters of what waits for the person. */
  notifications: {} as AnyReply,
}) {
  declare readonly $events: {
    rollup_changed: [node: RollupNode | null, previous: RollupNode | null];
    user_changed: [change: UserChange];
  };
  #person = 0;

  /** The same number as long as the same person stays signed in; null for a guest. */
  get person() {
    return this.isLoggedIn ? this.#person : null;
  }

  get loaded() {
    return this.userData !== null;
  }

  // Who it is.

  get #staff() {
    return this.userData instanceof Ulda ? this.userData : null;
  }

  get #customer() {
    return this.userData instanceof TqCom ? this.userData : null;
  }

  get userType() {
    return this.userData?.type ?? null;
  }

  get isUldaUser() {
    return this.userType === USER.ULDA;
  }

  get isTqComUser() {
    return this.userType === USER.TQ_COM;
  }

  get isGuestUser() {
    return this.userType === USER.GUEST;
  }

  get isLoggedIn() {
    return this.isUldaUser || this.isTqComUser;
  }

  get userId() {
    return this.userData?.userId ?? null;
  }

  get userName() {
    return this.userData?.userName ?? null;
  }

  get sessionId() {
    return this.userData?.sessionId ?? null;
  }

  // Customers.

  get branchNo() {
    return this.#customer?.branchNum ?? null;
  }

  get isVirtualUser() {
    return this.branchNo === VIRTUAL_BRANCH;
  }

  get isBranchUser() {
    return !!this.branchNo && !this.isVirtualUser;
  }

  get branchInfo() {
    return this.#customer?.branchInfo ?? null;
  }

  get customerNo() {
    return this.#customer?.customerNum ?? null;
  }

  get customerInfo() {
    return this.#customer?.customerFullInfo ?? null;
  }

  get customerList() {
    return this.#customer?.customerList ?? null;
  }

  /** Leaves nothing of a customer's cards and addresses in memory. */
  clearSensitiveData() {
    this.#customer?.clearSensitiveData();
  }

  // Staff.

  get accessControl(): AnyReply {
    return this.#staff?.accessControl ?? {};
  }

  get contactInfo() {
    return this.#staff?.contactInfo ?? null;
  }

  get attribute(): AnyReply {
    return this.#staff?.attribute ?? {};
  }

  get rollupInfo(): RollupInfo {
    return rollupInfoOf(this.attribute);
  }

  get userRole() {
    return this.rollupInfo.USER_ROLE ?? null;
  }

  /** The role in which the person acts at the current location. */
  get currentRole() {
    return this.rollupInfo.PERCEIVED_ROLE ?? null;
  }

  get isTeam() {
    return this.currentRole === ROLE.TEAM;
  }

  get isBranch() {
    return this.currentRole === ROLE.BRANCH;
  }

  get currentTeamRole() {
    return teamRoleOf(this.rollupInfo);
  }

  get isCAM() {
    return this.currentTeamRole === TEAM_ROLE.CAM;
  }

  get isSPV() {
    return this.currentTeamRole === TEAM_ROLE.SPV;
  }

  get isOSV() {
    return this.currentTeamRole === TEAM_ROLE.OSV;
  }

  // Locations.

  get #organisation() {
    return this.#staff?.organisation ?? nowhere;
  }

  /** The topmost locations that the person may see; each knows those below it. */
  get rollupTree() {
    return this.#organisation.tops;
  }

  get rollupNodes() {
    return this.#organisation.list;
  }

  fetchRollupNode(id: string | null | undefined): RollupNode | null {
    return this.#organisation.find(id);
  }

  get currentRollup(): RollupNode | null {
    return this.fetchRollupNode(this.#staff?.currentRollup);
  }

  set currentRollup(node: RollupNode | null) {
    const staff = this.#staff;
    const previous = this.currentRollup;
    if (!staff || node?.id === previous?.id) return;
    staff.set({ previousRollup: previous?.id ?? '', currentRollup: node?.id ?? '' });
    this.syncUserData();
    this.fire('rollup_changed', node, previous);
  }

  get previousRollup(): RollupNode | null {
    return this.fetchRollupNode(this.#staff?.previousRollup);
  }

  get ledFrom(): string {
    return this.#staff?.ledFrom ?? '';
  }

  get defaultRollup(): RollupNode | null {
    return this.fetchRollupNode(this.#staff?.defaultRollup);
  }

  // Rights.

  /** Whether the person holds any of the access codes and permissions, or all of them. */
  hasAccess(codes: string | readonly string[], all = false, ignoreCustom = false): boolean {
    const names = [codes].flat().filter(Boolean);
    const holds = (name: string) => this.#holds(name, ignoreCustom);
    return !!names.length && (all ? names.every(holds) : names.some(holds));
  }

  #holds(name: string, ignoreCustom: boolean) {
    const rule = ignoreCustom ? null : permissionRule(name);
    if (rule) return rule(this);
    if (this.isUldaUser)
      return Object.hasOwn(this.accessControl, name) && isGranted(this.accessControl[name]);
    return isGranted(this.#customer?.get(name));
  }

  // Changes.

  /** Changes what is known of the person; it is the same person. */
  set(changes: AnyReply) {
    if (changes.notifications) this.notifications = changes.notifications;
    // They are among what is kept for a reload of the page.
    this.userData?.setAny(changes);
    this.syncUserData();
  }

  /** Somebody begins: another person, or the same one anew. */
  setUserData(next: UserRecord) {
    this.#person++;
    this.renewUserData(next);
  }

  /** Whether a sign-in reply names the person who is signed in. */
  isSameAs(other: UserRecord) {
    return this.isLoggedIn && other.type === this.userType && other.userId === this.userId;
  }

  /** Newer data of whoever is signed in. */
  renewUserData(next: UserRecord) {
    const previous = this.userData;
    const previousRollup = this.currentRollup;
    const change = describeChange(previous, next);
    if (change.typeChanged && previous instanceof Ulda) userStorage.clear();
    if (next instanceof Ulda) next.settleLocations();
    this.userData = next;
    this.notifications = (next instanceof Ulda && next.notifications) || {};
    this.syncUserData();
    const { currentRollup } = this;
    if (currentRollup?.id !== previousRollup?.id) this.fire('rollup_changed', currentRollup, previousRollup);
    this.fire('user_changed', change);
  }

  /** Keeps the person for a reload of the page. */
  syncUserData() {
    if (this.userData) storeUser(this.userData);
  }

  async loadNotifications(options: ServiceOptions = {}) {
    const { person } = this;
    const place = placeOf(this.userData);
    const outcome = await torvekMobileNotification.getNotifications({}, options);
    const isHere = this.person === person && placeOf(this.userData) === place;
    if (outcome.success && isObject(outcome.data) && isHere) {
      const { success: _, ...notifications } = outcome.data;
      this.set({ notifications });
    }
    return outcome;
  }
}
