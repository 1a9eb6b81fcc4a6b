import { ROLE } from '../data/constants';
import { notice } from '../data/request/notice';
import { user } from '../data/session/current';
import type { CountsQuery } from './links';

const counting: readonly (string | null)[] = [ROLE.BRANCH, ROLE.TEAM];
const picking = ['OP_PICK_DIRECTIVE_UPD', 'OP_PICK_DIRECTIVE_INQ'];

const noPicking = {
  title: 'Insufficient Access',
  message: 'You do not have sufficient access to use the picking app.',
};
export const noPlace = {
  title: 'Branch/Team Only',
  message: 'You must be at a branch or team level to use the count app.',
};

/** The role in which staff would count: at the location that a link names, where they may go there. */
function roleAt(tqLoc: string | undefined) {
  const node = user.fetchRollupNode(tqLoc);
  return node?.hasAccess ? node.userRole : user.currentRole;
}

/** Whether anybody counts at that location. Customers count wherever their account is. */
export const isCountedAt = (tqLoc: string | undefined) =>
  !user.isUldaUser || counting.includes(roleAt(tqLoc));

/** Whether the person may count here; staff hear why not. */
export function checkCountAccess({ type, tqLoc }: CountsQuery): boolean {
  if (!user.hasAccess('count')) return false;
  if (!user.isUldaUser) return user.hasAccess('allowQUARN');
  const refusal = type === 'B' && !user.hasAccess(picking) ? noPicking : !isCountedAt(tqLoc) ? noPlace : null;
  if (refusal) void notice.alert(refusal);
  return !refusal;
}
