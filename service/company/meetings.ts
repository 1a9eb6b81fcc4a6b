/*
 * Sets up four meetings with dates counted from today, so that one begins today, two lie ahead and
 * one is long past. A common template fills in the fields, and each meeting hands over only what
 * sets it apart. Scans and survey answers have their lists on the meeting itself, and these begin
 * empty. The survey form is built separately from a page and its meeting, and takes its id from
 * the page and not from `surveyId`.
 */
import type { Company } from './company.ts';
import { dayIn } from './dates.ts';
import { allPages, type SurveyPage } from './survey.ts';

interface ContentPage {
  id: string;
  name: string;
  /**
   * HTML, or an empty string on the pages that have a `surveyId`; no page below has both.
   */
  content: string;
  surveyId?: string;
}

interface ScannerField {
  id: string;
  name: string;
  /**
   * A type such as VALID_CODE(TIMEFRM) carries the key of a list in `meetingCodes`, so the two
   * must be renamed together.
   */
  type: string;
  display: boolean;
}

interface ScannerOption {
  id: string;
  name: string;
  /** How a badge is read: "JSON" with the names that it holds, or a pattern with named groups. */
  mask?: string;
  /**
   * The names in braces are among those that the option's mask yields. The option without a
   * company in its mask therefore greets by first name only.
   */
  message: string;
  fields: ScannerField[];
}

export interface Attendee {
  meetingAttendeeId: string;
  /**
   * Holds the id of the meeting, not that of one of its content pages.
   */
  dynamicPageId: string;
  firstName: string;
  lastName: string;
  email: string;
  phoneNumber: string;
  attendeeTypeCd: string;
  torvekId: string;
}

export interface Meeting {
  id: string;
  title: string;
  description: string;
  location: string;
  eventStartDate: string;
  eventEndDate: string;
  /** Who has it, with their mail address, may see a private meeting. */
  meetingKey?: string;
  isActive: boolean;
  contentPages: ContentPage[];
  options: ScannerOption[];
  attendees: Attendee[];
  /** What was answered, as it came. */
  scans: { fieldId: string; value: string }[][];
  /**
   * The response is typed as unknown, so code that reads it has to check its shape first.
   */
  surveys: { by: string; contentPageId: string; response: unknown }[];
}

/** What organisers' forms offer. */
export const meetingCodes: Record<string, Record<string, string>> = {
  TIMEFRM: { M: 'This month', Q: 'This quarter', Y: 'This year' },
};

/**
 * The first four names are spelled as in the masks and messages below, the capital E of Email
 * included. Renaming one here means renaming it there.
 */
const wishes: ScannerField[] = [
  { id: '10', name: 'firstName', type: 'TEXT', display: true },
  { id: '11', name: 'lastName', type: 'TEXT', display: true },
  { id: '12', name: 'company', type: 'TEXT', display: true },
  { id: '13', name: 'Email', type: 'EMAIL', display: true },
  { id: '20', name: 'Request Meeting', type: 'CHECK', display: true },
  { id: '21', name: 'Request Literature', type: 'CHECK', display: true },
  { id: '22', name: 'Request Quote', type: 'CHECK', display: true },
  { id: '23', name: 'Time Frame', type: 'VALID_CODE(TIMEFRM)', display: true },
  { id: '24', name: 'Comments', type: 'TEXTAREA', display: true },
  { id: '30', name: 'employeeId', type: 'TEXT', display: true },
  { id: '31', name: 'scannerEmail', type: 'EMAIL', display: false },
  { id: '32', name: 'scannerName', type: 'TEXT', display: false },
];

/**
 * A function, because the place for the coffee is all that differs from one meeting to the next.
 */
const programme = (place: string) => `<h2>Programme</h2>
<table><tr><th>8:30</th><td>Doors open, coffee in ${place}</td></tr>
<tr><th>9:15</th><td>Bearings that last: what a year of readings says</td></tr>
<tr><th>11:00</th><td>Drives for conveyors</td></tr>
<tr><th>13:30</th><td>Exhibits, with everybody at their stand</td></tr></table>
<p>Slides lie on <a href="https://torvek.example/slides" target="_blank">the web store</a> afterwards.</p>`;

const ways = `<h2>Getting there</h2><p>Park behind <b>hall 3</b>; the shuttle leaves every ten minutes.</p>`;

/**
 * With `as const` each row is a tuple of exactly four strings, in the order in which `attendeesOf`
 * takes it apart.
 */
const people = [
  ['Jonas', 'Ferrel', 'jonas@dunmore.example', 'CUST'],
  ['Ines', 'Halloran', 'ines@ostrand.example', 'SUP'],
  ['Amy', 'Hall', 'amy.hall@torvek.example', 'EMP'],
  ['Tomas', 'Reyburn', 'tomas@ostrand.example', 'SUP'],
] as const;

/**
 * Every meeting gets the same people under ids of its own: the first one of meeting 4100 is 41001,
 * with the phone number 5125550140. The index is the last digit of that number, so an eleventh
 * person would make it too long.
 */
const attendeesOf = (meeting: string): Attendee[] =>
  people.map(([firstName, lastName, email, attendeeTypeCd], at) => ({
    meetingAttendeeId: `${meeting}${at + 1}`,
    dynamicPageId: meeting,
    firstName,
    lastName,
    email,
    attendeeTypeCd,
    phoneNumber: `512555014${at}`,
    torvekId: '',
  }));

/**
 * What is given comes last and replaces whole fields; a list handed in is not merged with the
 * default one. The empty lists are made anew in each call, so a scan added to one meeting does not
 * turn up in another. A meeting ends on the day after it begins: 12 gives the 12th and 13th day
 * from today.
 */
function meeting(id: string, title: string, begins: number, given: Partial<Meeting> = {}): Meeting {
  return {
    id,
    title,
    description: 'A day for everybody who keeps plants running: talks, exhibits and time to ask.',
    location: 'Lone Star Convention Center, Austin, TX',
    eventStartDate: dayIn(begins),
    eventEndDate: dayIn(begins + 1),
    isActive: true,
    contentPages: [],
    options: [],
    attendees: attendeesOf(id),
    scans: [],
    surveys: [],
    ...given,
  };
}

/**
 * Each call builds new objects with empty scans and surveys. Whatever is added to one result is
 * missing from the next, so code that records answers has to hold on to the same list.
 */
export function meetings(_company: Company): Meeting[] {
  // Page ids count on from the id of their meeting, as 4101 does from 4100. Only 4200 has a key,
  // and only 4400 is inactive.
  return [
    meeting('4100', 'Supplier Days', 0, {
      contentPages: [
        { id: '4101', name: 'Programme', content: programme('the lobby') },
        { id: '4102', name: 'Getting There', content: ways },
        { id: '4103', name: 'Your Opinion', content: '', surveyId: 'S41' },
      ],
      options: [
        {
          id: '51',
          name: 'Booth Visit',
          mask: 'JSON firstName lastName company Email',
          message: 'Welcome, {firstName} {lastName} of {company}!',
          fields: wishes,
        },
        {
          id: '52',
          name: 'Lead',
          mask: String.raw`^(?<firstName>[^|]+)\|(?<lastName>[^|]+)\|(?<Email>[^|]+)$`,
          message: 'Welcome, {firstName}!',
          fields: wishes.filter(({ name }) => name !== 'company'),
        },
      ],
    }),
    meeting('4200', 'Maintenance Forum', 12, {
      meetingKey: 'FORUM26',
      location: 'Hotel Bluewater, Houston, TX',
      contentPages: [
        { id: '4201', name: 'Programme', content: programme('room 2') },
        { id: '4202', name: 'Feedback', content: '', surveyId: 'S42' },
      ],
    }),
    meeting('4300', 'Open House at the Branch', 30, {
      location: 'Branch TX13',
      contentPages: [{ id: '4301', name: 'Getting There', content: ways }],
    }),
    meeting('4400', 'Last Year’s Supplier Days', -360, { isActive: false }),
  ];
}

/** The same questions for every meeting, one of each family and more. */
export const surveyOf = ({ id, name }: ContentPage, { title }: Meeting) => ({
  dynamic_page_id: id,
  id: `survey-${id}`,
  title: name,
  nickname: title,
  pages: allPages as readonly SurveyPage[],
});
