/*
 * Turns an activity into markup for reading: one display for what is to be done, another for how
 * it comes again. Both gather pairs of a label and its content and hand them to the same helper
 * for layout, with null for content that is missing. The type code of the activity decides which
 * pairs there are. An address also gets a button that opens the map, provided there is something
 * to ask the map for.
 */
import { showOnMap } from '../../components/directions';
import { dayText, pastDue, timesText } from '../../components/displays/due';
import { facts, section, type Labelled } from '../../components/displays/labelled';
import { cityLine, lines, mailLink, phoneLink, typed } from '../../components/displays/contact';
import { define, Display, html, nothing, type Content } from '../../foundation/component';
import { icon } from '../../foundation/controls';
import { capitalize } from '../../foundation/text';
import { callTypes, TYPE, type ActivityAddress, type PlanActivity } from '../records/activity';
import { scheduleTypes } from '../records/schedule';

/** What the outside map is asked for: an address by its position where that is known. */
function mapQuery(address: ActivityAddress): string | null {
  const { LATITUDE, LONGITUDE, ADDRESS1, CITY, STATE_CD, ZIP, COUNTRY_CD } = address;
  // A latitude without a longitude, or the other way round, is no position. The answer is then
  // null, and no button is shown.
  if (!LATITUDE !== !LONGITUDE) return null;
  // A position of 32.7 and -96.8 gives "32.7, -96.8". Without one the text is "9 Dock Rd, Dallas,
  // TX, 75201, US"; the name of the place and the second line are shown to people but not sent to
  // the map.
  return LATITUDE ? `${LATITUDE}, ${LONGITUDE}` : [ADDRESS1, CITY, STATE_CD, ZIP, COUNTRY_CD].join(', ');
}

function addressText(address: ActivityAddress): Content {
  const { ADDRESS_NAME, ADDRESS1, ADDRESS2, CITY, STATE_CD, ZIP, PHONE } = address;
  const query = mapQuery(address);
  return html`${lines(ADDRESS_NAME, ADDRESS1, ADDRESS2, cityLine(CITY, STATE_CD, ZIP), phoneLink(PHONE))}${
    query
      ? html`<button type="button" class="button bare" @click=${() => void showOnMap(query)}>
          ${icon('map-marker-alt')} Directions
        </button>`
      : nothing
  }`;
}

/** People with how to reach them. */
const people = (list: readonly (readonly [name: string, reached: unknown])[]) =>
  list.length
    ? html`${list.map(
        ([name, reached]) =>
          html`<div>${name}</div>
            <div>${reached}</div>`,
      )}`
    : null;

/**
 * The types whose details are read from MEETING, with a place, times and invitees.
 */
const meetingTypes: readonly string[] = [TYPE.meeting, TYPE.onSiteVisit, TYPE.event];

/** What is to be done, with what its type has. */
export class ActivityDisplay extends define(Display, {
  type: 'sales_plans_display_activity',
  settings: { activity: null as PlanActivity | null },
}) {
  override template() {
    const activity = this.getActivity();
    // The page has this display from the start, before any activity is loaded.
    if (!activity) return html``;
    const { ACTIVITY_DESCRIPTION, ACTV_TYPE_CD, ACTV_TYPE_DESC, DUE_DATE, PAST_DUE, COMMENTS } = activity;
    const type = ['Type', ACTV_TYPE_DESC || null] as const;
    const day = ['Date', DUE_DATE && html`${dayText(DUE_DATE)} ${PAST_DUE ? pastDue : nothing}`] as const;
    // Only the first comment is shown. With no rows it is undefined, and the words become null.
    const [comment] = COMMENTS.rows;
    const words = comment?.DESCRIPTION ? typed(comment.DESCRIPTION) : null;
    // The first type that fits decides: a note has no day, a meeting brings its own fields, and
    // whatever is neither of these nor a call gets only type, day and comments. Calls are what
    // remains at the end.
    const rows = (): readonly Labelled[] => {
      if (ACTV_TYPE_CD === TYPE.note) return [type, ['Notes', words]];
      if (meetingTypes.includes(ACTV_TYPE_CD)) {
        const { LOCATION, FRM_TIME, TO_TIME, ATTENDEES } = activity.MEETING;
        return [
          ['Location', LOCATION || null],
          day,
          ['Time', FRM_TIME || TO_TIME ? timesText(FRM_TIME, TO_TIME) : null],
          type,
          ['Invitees', people(ATTENDEES.rows.map(({ NAME, EMAIL }) => [NAME, mailLink(EMAIL)]))],
          ['Notes', words],
        ];
      }
      if (!callTypes.includes(ACTV_TYPE_CD)) return [type, day, ['Comments', words]];
      return [
        type,
        day,
        ['Address', activity.HAS_ADDRESS ? addressText(activity.ADDRESS) : null],
        ['Contacts', people(activity.CONTACTS.rows.map(({ NAME, PHONE_NO }) => [NAME, phoneLink(PHONE_NO)]))],
        ['Comments', words],
      ];
    };
    return html`<div class="section">
      <h2 class="name">${capitalize(ACTIVITY_DESCRIPTION)}</h2>
      ${facts(rows())}
    </div>`;
  }
}

/** When it comes again. */
export class ScheduleDisplay extends define(Display, {
  type: 'sales_plans_display_activity_schedule',
  settings: { activity: null as PlanActivity | null },
}) {
  override template() {
    // Relies on an activity being there. The detail page keeps to this by showing the schedule
    // only for one that is recurring.
    const schedule = this.getActivity()!.SCHEDULE;
    // A type that isn't in the table gives undefined, and the frequency is then left blank.
    const type = scheduleTypes[schedule.TYPE as keyof typeof scheduleTypes];
    // Type F with a FTNTWEEK shows that text. Every other schedule, and an F without it, shows the
    // words of its rule, or nothing when it has no rule.
    const words =
      schedule.TYPE === 'F' && schedule.FORTNIGHTLY.FTNTWEEK
        ? schedule.FORTNIGHTLY.FTNTWEEK
        : (schedule.rule?.RECURRENCE_DISPLAY ?? '');
    return html`${section(
      'Schedule',
      facts([
        ['Frequency', type?.text ?? ''],
        ['Repeat Every', typed(words)],
      ]),
    )}`;
  }
}
