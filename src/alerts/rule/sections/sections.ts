import { assigneesSection as assignees } from './assignees';
import { criteriaSection as criteria } from './criteria';
import { displayFieldsSection as displayFields } from './display-fields';
import { informationSection as information } from './information';
import { optionsSection as options } from './options';
import { scheduleSection as schedule } from './schedule';

/** Everything that a rule says, in the order in which people read it. */
export const sections = { information, displayFields, criteria, options, schedule, assignees };
