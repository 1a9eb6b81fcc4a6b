import { isObject } from '../request/error-codes';
import { notice } from '../request/notice';
import { type AnyReply, type Operation } from '../request/operation';
import type { Outcome } from '../request/outcome';
import { request, type RequestOptions } from '../request/request';
import * as server from './operations';
import type { PlaceChange } from './place-change';
import { ROLLUP_INFO } from './rollup-info';
import type { RollupNode } from './rollup-node';
import { first } from './silent';
import { isGranted, type User } from './user';
import { userStorage } from './user-storage';

export interface LocationChanged {
  readonly success: true;
  readonly newRollup: RollupNode;
  readonly previousRollup: RollupNode | null;
}

export interface LocationKept {
  readonly success: false;
  /** They lack the right that was needed there; of anything else they have been told. */
  readonly isLacking?: boolean;
}

/** The server knows two ways to change the location, and says different things about them. */
interface Way {
  readonly operation: Operation;
  readonly invalidTitle: string;
  readonly refusedTitle: string;
  refusal(id: string): string;
  failure?(id: string): string;
  /** Keeps what the new location's role says nothing about. */
  readonly keepsOldRole: boolean;
}

/** For code that goes on at another location. */
export const promised: Way = {
  operation: server.changeRollup,
  invalidTitle: 'Invalid Location',
  refusedTitle: 'Insufficient Access',
  refusal: (id) => `You do not have permission to access ${id}.`,
  keepsOldRole: false,
};

/** For a person who chooses another location. */
export const chosen: Way = {
  operation: server.changeLocation,
  invalidTitle: 'Invalid',
  refusedTitle: 'Insufficient Permissions',
  refusal: (id) => `You do not have access to ${id}.`,
  failure: (id) =>
    `There was an error changing to ${id}. Please try again. ` +
    'If the problem persists, please contact the Help Desk.',
  keepsOldRole: true,
};

/** The role in which staff act at a location, where the server doesn't tell. */
function roleAt({ id, userRole: PERCEIVED_ROLE, SHORT_NAME, isTeam, isBranch }: RollupNode) {
  if (isTeam) return { PERCEIVED_ROLE, TEAM_ROLLUP: SHORT_NAME, TEAM_ID: id };
  if (isBranch) return { PERCEIVED_ROLE, BRANCH_NAME: SHORT_NAME, BRANCH_CODE: id };
  return { PERCEIVED_ROLE };
}

const copied = ['accessControl', 'commissionSecurity', 'contactInfo', 'userRealm'] as const;

/** What a reply changes in the data of a member of staff who now acts for the node. */
export function changesFrom(reply: AnyReply, node: RollupNode, attribute: AnyReply, keepsOldRole: boolean) {
  const changes: AnyReply = {};
  for (const name of copied) if (reply[name] != null) changes[name] = reply[name];
  changes.attribute = isObject(reply.attribute)
    ? reply.attribute
    : { ...attribute, [ROLLUP_INFO]: { ...(keepsOldRole && attribute[ROLLUP_INFO]), ...roleAt(node) } };
  const { notifications } = reply;
  if (keepsOldRole && isObject(notifications) && Object.keys(notifications).length)
    changes.notifications = notifications;
  return changes;
}

type Given = RollupNode | string | null;

const find = (user: User, given: Given) =>
  user.fetchRollupNode(typeof given === 'string' ? given : given?.id);

export function hasLocAccess(user: User, given: Given, rollupAccess = true, realmAccess = true) {
  const node = find(user, given);
  return !!node && ((rollupAccess && node.hasRollupAccess) || (realmAccess && node.hasRealmAccess));
}

function ask(way: Way, node: RollupNode, options: RequestOptions) {
  const params = {
    change_to_tq_loc: node.id,
    perceived_role: node.PERCEIVED_USER_ROLE,
    hasRealmAccess: node.hasRealmAccess,
  };
  return request(way.operation, params, { failureMessage: way.failure?.(node.id), ...options });
}

/** Tells the server alone, which begins every session at the default location. */
export const tellServer = (node: RollupNode, options: RequestOptions): Promise<Outcome> =>
  ask(chosen, node, options);

/** The server, and what it allows the person, catch up with the location that they see. */
export async function tellAgain(user: User): Promise<Outcome | null> {
  const { person, currentRollup: node } = user;
  if (!node) return null;
  const outcome = await tellServer(node, first);
  if (outcome.success && user.person === person)
    user.set(changesFrom(outcome.data, node, user.attribute, chosen.keepsOldRole));
  return outcome;
}

export async function changeLocation(
  user: User,
  place: PlaceChange,
  way: Way,
  given: Given,
  needed = '',
): Promise<LocationChanged | LocationKept> {
  const node = find(user, given);
  if (!node) return refuse(way.invalidTitle, 'The location is not valid.');
  if (!hasLocAccess(user, node)) return refuseAccess(node.id, way);
  const { person } = user;
  const outcome = await place.send(() => ask(way, node, { mask: false }));
  if (outcome && (!outcome.success || user.person !== person)) return { success: false };
  // Another tab may have chosen one while this waited for its turn.
  const { currentRollup: previousRollup } = user;
  const rights = outcome?.data.accessControl;
  const isLacking = !!needed && isObject(rights) && !isGranted(rights[needed]);
  if (isLacking && previousRollup) {
    // Pages follow the location, and hear nothing of this. Unless it succeeds, the server is told again.
    userStorage.writeUntold(user.userId);
    await place.send(() => ask(way, previousRollup, { mask: false }));
    return { success: false, isLacking };
  }
  // Without a connection the person acts in another role, too: a team's counts aren't found as those of a branch.
  const ledFrom = way === promised ? user.ledFrom || (previousRollup?.id ?? '') : '';
  user.set({
    ...changesFrom(outcome?.data ?? {}, node, user.attribute, way.keepsOldRole || !outcome),
    ledFrom,
  });
  user.currentRollup = node;
  return isLacking ? { success: false, isLacking } : { success: true, newRollup: node, previousRollup };
}

export const refuseAccess = (id: string, way = chosen) => refuse(way.refusedTitle, way.refusal(id));

function refuse(title: string, message: string): LocationKept {
  void notice.alert({ title, message });
  return { success: false };
}
