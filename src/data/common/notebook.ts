import { toProperCase } from '../../foundation/text';
import * as server from '../operations';
import { date, each, flag, record, text } from '../record';
import { serverSource } from '../request/server-source';
import { store } from '../store';

const typeNames: Readonly<Record<string, string>> = { G: 'General', E: 'Expedite', S: 'Specific' };

/** A text may come as a list of lines. */
const joinedText = ({ NOTEBOOK_TEXT: given }: { NOTEBOOK_TEXT?: unknown }) =>
  Array.isArray(given) ? given.map((line) => line?.NOTEBOOK_COMMENT ?? '').join('') : given;

/** A note on an order, a line or another document. */
export class Notebook extends record('notebook', {
  ...each(text(), ['CREATION_DATE', 'CREATION_TIME', 'CREATION_USERID']),
  ...each(text(), ['LAST_UPD_DATE', 'LAST_UPD_TIME', 'LAST_UPD_USERID']),
  ...each(date('Y-m-d H:i:s.u'), ['CREATION_TMSTMP', 'LAST_UPD_TMSTMP']),
  ...each(text({ convert: toProperCase }), ['CRE_NAME', 'LUP_NAME']),
  ...each(text(), ['NOTEBOOK_CTL_DATE', 'NOTEBOOK_CTL_MICRO', 'NOTEBOOK_CTL_TIME', 'NOTEBOOK_SOURCE']),
  NOTEBOOK_TEXT: text({ mapping: joinedText }),
  ...each(text(), ['NOTEBOOK_TYPE', 'ORDER_LINE_NO', 'SORT_IND', 'SRC_LINE_NO']),
  ...each(flag(), [
    'EDI_SEND_FLAG',
    'PRINT_FAX_FLAG',
    'PRINT_ON_INVOICE',
    'PRINT_ON_PICK',
    'QUOTE_PRINT_FLAG',
  ]),
  SEEN: flag(),
}) {
  get NOTEBOOK_TYPE_DESC() {
    return typeNames[this.NOTEBOOK_TYPE] ?? '';
  }
}

/** A note reduced to its text; the server counts a carriage return as a character. */
export class SimpleNotebook extends record('simple notebook', {
  NOTEBOOK_TEXT: text({ serialize: (value) => value.replaceAll('\r', '') }),
  LAST_UPD_TMSTMP: text(),
}) {}

export const Notebooks = store({
  model: Notebook,
  source: serverSource(server.notebooks),
});
