/*
 * Sets up the store behind the list of meetings, with one record for its filter and one for its
 * sort order. Both are handed to the store as models, beside the source that reads through
 * meetingList.
 */
import { daysBetween } from '../../components/dates/days-filter';
import { SortList } from '../../components/sorting';
import { any, record } from '../../data/record';
import { serverSource } from '../../data/request/server-source';
import { store } from '../../data/store';
import { pagedByServer } from '../../data/store/paged';
import { element } from '../../foundation/component';
import { meetingList } from '../operations';
import { Meeting } from './meeting';

class MeetingsFilter extends record('meetings filter', {
  dateRange: daysBetween('Meeting Date', 'START_DATE', 'END_DATE'),
}) {}

/**
 * The values are property names of Meeting. Until somebody chooses otherwise, the earliest start
 * comes first.
 */
class MeetingsSort extends record('meetings sort', {
  sortOption: any({
    default: { property: 'eventStartDate', direction: 'ASC' },
    isSort: true,
    inputConfig: element(SortList, {
      fields: [
        { text: 'Title', value: 'title' },
        { text: 'Start Date', value: 'eventStartDate' },
        { text: 'End Date', value: 'eventEndDate' },
        { text: 'Location', value: 'location' },
      ],
    }),
  }),
}) {}

/**
 * pagedByServer is spread last, so its settings win over equal names above.
 */
export const Meetings = store({
  model: Meeting,
  source: serverSource(meetingList),
  filterModel: MeetingsFilter,
  sortModel: MeetingsSort,
  ...pagedByServer,
});
