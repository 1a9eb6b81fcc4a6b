import { notice } from '../data/request/notice';
import { user } from '../data/session/current';

/** Orders of staff belong to a branch: whoever acts for more than one reads what that keeps from happening. */
export function isAtBranch(to: string): boolean {
  if (!user.isUldaUser || user.isBranch) return true;
  void notice.alert({ title: 'Branch Only', message: `Rollup must be at a Branch level to ${to}` });
  return false;
}
