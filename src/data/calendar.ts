/*
 * Finds the company's calendars on a device and puts meetings into one of them. A call to
 * createLocalEvent lists the device's calendars, keeps those of the company, moves the person's
 * own to the front and takes the one at the index asked for. The platform matters throughout, as
 * iOS gives the mail address as the calendar's name and others as its account.
 */
import type { DeviceCalendar } from '../device/abilities';
import { device } from '../device/device';
import { DeviceError } from '../device/device-error';
import { mailDomains } from '../foundation/settings';
import { user } from './session/current';

export interface Meeting {
  readonly SUBJECT: string;
  readonly LOCATION: string;
  readonly COMMENTS: string;
  /** YYYY-MM-DD */
  readonly MEETING_DATE: string;
  /** YYYY-MM-DD HH:mm:ss.SSS, of which only hour and minute count. */
  readonly FRM_TIME: string;
  readonly TO_TIME: string;
  readonly attendees?: readonly {
    readonly FIRST_NAME: string;
    readonly LAST_NAME: string;
    readonly EMAIL: string;
  }[];
}

const isIos = () => device.info.platform === 'iOS';

/** On iOS a calendar doesn't tell its account, but is named after it. */
const mailOf = ({ name, account = '' }: DeviceCalendar) => (isIos() ? name : account);

/**
 * Only Exchange calendars count. On iOS that is enough, as there is no account to compare;
 * elsewhere the account must contain one of the company's mail domains.
 */
function isTorvek(calendar: DeviceCalendar) {
  if (!calendar.type?.toLowerCase().includes('exchange')) return false;
  const account = calendar.account?.toLowerCase() ?? '';
  return isIos() || mailDomains.some((domain) => account.includes(domain));
}

/**
 * Without a known email the right side is undefined, which no text equals, so no calendar counts
 * as own.
 */
const isOwn = (each: DeviceCalendar) => mailOf(each).toLowerCase() === user.contactInfo?.email?.toLowerCase();

/**
 * Joins the day of one text with the clock of another, in the device's time zone: "2024-03-05" and
 * "1900-01-01 09:30:00.000" give 5 March 2024, 9:30. Other formats throw, rather than giving an
 * invalid date.
 */
function momentOf(day: string, time: string) {
  const date = /^(\d{4})-(\d\d)-(\d\d)$/.exec(day);
  const clock = /^\d{4}-\d\d-\d\d (\d\d):(\d\d):\d\d\.\d{3}$/.exec(time);
  if (!date || !clock) throw new Error('The meeting has no valid time');
  const [, year, month, dayOfMonth] = date.map(Number);
  const [, hour, minute] = clock.map(Number);
  return new Date(year!, month! - 1, dayOfMonth, hour, minute);
}

/** The calendars of the device, and meetings in the company's own. */
export const calendar = {
  async getLocalCalendars(): Promise<readonly DeviceCalendar[]> {
    if (!device.calendar)
      throw new DeviceError('Native functionality is not available on non-native devices.', 'unavailable');
    return device.calendar.list();
  },

  /** The person's own come first: from that of a colleague, or of the branch, it would be theirs to invite. */
  async getTorvekCalendars() {
    const found = (await calendar.getLocalCalendars()).filter(isTorvek);
    // Both filters keep the device's order, so [branch, own] becomes [own, branch] and index 0 is
    // the person's own where there is one.
    return [...found.filter(isOwn), ...found.filter((each) => !isOwn(each))];
  },

  hasTorvekCalendar: async () => (await calendar.getTorvekCalendars()).length > 0,

  async createLocalEvent(meeting: Meeting, index = 0): Promise<{ id: string; calendarEmail: string }> {
    const found = (await calendar.getTorvekCalendars())[index];
    if (!found) throw new DeviceError('There is no company calendar', 'unavailable');
    // Both moments are worked out before the device is called, so a meeting without a valid time
    // rejects and leaves no event behind.
    const id = await device.calendar!.createEvent({
      title: meeting.SUBJECT,
      location: meeting.LOCATION,
      notes: meeting.COMMENTS,
      start: momentOf(meeting.MEETING_DATE, meeting.FRM_TIME),
      end: momentOf(meeting.MEETING_DATE, meeting.TO_TIME),
      calendar: found,
      attendees: (meeting.attendees ?? []).map(({ FIRST_NAME, LAST_NAME, EMAIL }) => ({
        firstName: FIRST_NAME,
        lastName: LAST_NAME,
        emailAddress: EMAIL,
      })),
    });
    return { id, calendarEmail: mailOf(found) };
  },
};
