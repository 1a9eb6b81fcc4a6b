import { user } from '../data/session/current';
import { pruneEmpty } from '../foundation/values';
import { writers } from './operations';

export const mayWrite = () => user.hasAccess(writers);
/** Managers see what others have planned. */
export const isManager = () => user.hasAccess('SP_SALES_PLAN_MGR');
const ownNumber = () => String(user.contactInfo?.employeenumber ?? '');
/** Whose plans are shown: one's own, or for a manager those of the representative, if any. */
export const assigneeFor = (employeeId?: string) => (isManager() ? (employeeId ?? '') : ownNumber());

/** The person's own plans at a location. */
export const ownPlans = (TQ_LOC?: string) => pruneEmpty({ TQ_LOC, DELETED: 'N', employeeId: ownNumber() });
