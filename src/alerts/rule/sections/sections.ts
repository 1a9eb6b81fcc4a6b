import { assigneesSection as assignees } from './assignees';
import { informationSection as information } from './information';
import { scheduleSection as schedule } from './schedule';

/** Everything that a rule says, in the order in which people read it. */
export const sections = { information, schedule, assignees };
