import { ROLE } from '../data/constants';
import { user } from '../data/session/current';
import { readers, writers } from './operations';

const mayRead = () => user.hasAccess(readers);

/** By the person's own role, whatever location they act for. */
export const seesOpportunities = () => mayRead() && user.userRole !== ROLE.TEAM;
export const seesReport = () => seesOpportunities() && user.userRole !== ROLE.BRANCH;
export const mayWrite = () => user.hasAccess(writers);
/** The server takes an activity only from those who may also change its opportunity. */
export const mayWriteTasks = () => user.hasAccess([...writers, 'PT_PROJECT_TASKS_UPD'], true);
