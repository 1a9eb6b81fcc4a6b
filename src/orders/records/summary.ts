import { boolean, date, each, number, record, text } from '../../data/record';
import { ROLE } from '../../data/constants';
import { kindNamed } from '../kinds';

/** How the server calls the top of the organisation here. */
const company = 'TORV';

/** How many transactions of a kind there are, at a location or below it. */
export class Summary extends record('transaction summary', {
  /** The name of the kind, such as "Open Orders". */
  ...each(text(), ['TYPE', 'NAME']),
  TQ_LOC: text({ trim: false, convert: (place) => (place === company ? ROLE.EXEC : place) }),
  ...each(number(), [
    'TODAY_QTY',
    'MTD_QTY',
    'YTD_QTY',
    'TODAY_DOLLARS',
    'MTD_DOLLARS',
    'YTD_DOLLARS',
    'TODAY_PCT_CHG',
    'MTD_PCT_CHG',
    'YTD_PCT_CHG',
  ]),
  AS_OF_DATE: date('Y-m-d'),
  /** Those of every status but its own are meant. */
  EXCLUDE: boolean(),
}) {
  get ORDER_TYPE_CD() {
    return kindNamed(this.TYPE)?.type;
  }
  get ORDER_STATUS() {
    return kindNamed(this.TYPE)?.status;
  }
}
