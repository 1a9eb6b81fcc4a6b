import { any, boolean, date, each, flag, record, recordsOf, SharedRecords, text } from '../../data/record';
import { serverRoots } from '../../data/request/server-roots';
import { user } from '../../data/session/current';

const timestamp = 'Y-m-d H:i:s.u';
const inRoot = (path: string) =>
  !path || path.startsWith(serverRoots.appRoot) ? path : serverRoots.appRoot + path.slice(1);

/** A page of the organiser, or a survey. */
export class ContentPage extends record('content page', {
  ...each(text(), ['id', 'name', 'surveyId', 'url', 'content']),
}) {}

export class ScannerOptionField extends record('scanner option field', {
  ...each(text(), ['id', 'name', 'type']),
  display: boolean(),
}) {}

/** A form that begins with a scanned badge. */
export class ScannerOption extends record('scanner option', {
  ...each(text(), ['id', 'name', 'mask', 'message', 'createUserid', 'lastUpdUserid']),
  ...each(date(timestamp), ['createTmstmp', 'lastUpdTmstmp']),
  fields: recordsOf(() => ScannerOptionField),
}) {
  /** By their numbers as text: 10, 2, 9. */
  get sortedFields(): readonly ScannerOptionField[] {
    return this.fields.toSorted((a, b) => (a.id < b.id ? -1 : Number(a.id > b.id)));
  }
}

export class TqLoc extends record('meeting location', each(text(), ['tqLoc', 'shortName'])) {}

export class Meeting extends record('meeting', {
  ...each(text(), ['id', 'title', 'description', 'location', 'fileName', 'parentId', 'status', 'surveyUrl']),
  ...each(text(), ['createUserid', 'lastUpdUserid']),
  ...each(date('Y-m-d'), ['eventStartDate', 'eventEndDate', 'expirationDate', 'publicationDate']),
  ...each(date(timestamp), ['createTmstmp', 'lastUpdTmstmp']),
  eventIcon: text({ convert: inRoot }),
  /** The person may administer it. */
  isAdmin: flag(),
  /** It opens with a mail address and its key only. */
  privateFlag: flag(),
  /** The server has let the person in since the application has started. */
  isAuthenticated: boolean({ persist: false }),
  scannerOptions: recordsOf(() => ScannerOption, { mapping: 'options' }),
  tqLocs: recordsOf(() => TqLoc),
  contentPages: recordsOf(() => ContentPage),
  /** Surveys that were loaded, by the numbers of their pages. */
  surveys: any<Readonly<Record<string, object>>>({ default: () => ({}), persist: false }),
}) {}

/** The meetings that were opened. */
export const shared = new SharedRecords();
// What somebody may do there is theirs.
user.on('user_changed', (_user, { idChanged }) => {
  if (idChanged) shared.clear();
});
