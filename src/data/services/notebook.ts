import * as server from '../operations';
import type { AnyReply, Values } from '../request/operation';
import { service } from '../request/service';

/** The lines of a notebook as one text; undefined when the reply holds no lines. */
export function joinLines({ rows, ...reply }: AnyReply) {
  if (!Array.isArray(rows)) return undefined;
  const lines: AnyReply[] = rows.filter((row) => typeof row === 'object' && row !== null);
  return { ...reply, rows, NOTEBOOK_TEXT: lines.map((line) => line.LINE_TEXT ?? '').join('') };
}

function joinCustomerLines(reply: AnyReply) {
  const joined = joinLines(reply);
  return joined && { ...joined, LAST_UPD_TMSTMP: joined.rows.at(-1)?.LAST_UPD_TMSTMP ?? null };
}

/** The server counts a line feed as the end of a line, and a carriage return as a character. */
export const withoutReturns = (name: string) => (params: Values) => {
  const text = params[name];
  return typeof text === 'string' ? { ...params, [name]: text.replaceAll('\r', '') } : params;
};

export interface NotebookText {
  rows: AnyReply[];
  NOTEBOOK_TEXT: string;
}

/** Free texts kept for a lead, a customer, or a document named by source, control number and line number. */
export const notebook = service({
  getLeadNotebook: {
    ...server.leadNotebook,
    complete: joinLines,
    reply: {} as NotebookText,
  },
  updateLeadNotebook: {
    ...server.updateLeadNotebook,
    prepare: withoutReturns('leadNotebook_Text'),
  },
  getCustomerNotebook: {
    ...server.customerNotebook,
    complete: joinCustomerLines,
    reply: {} as NotebookText & { LAST_UPD_TMSTMP: string | null },
  },
  updateCustomerNotebook: {
    ...server.updateCustomerNotebook,
    prepare: withoutReturns('customerNotebook_Text'),
  },
  updateNotebook: {
    ...server.updateNotebook,
    required: ['notebook_Action', 'keyCtlNo', 'keyLineNo', 'notebook_Source', 'nbMicro'],
    params: { notebook_Action: 'Update' },
  },
  addNotebook: { ...server.updateNotebook, adds: true, params: { notebook_Action: 'Add' } },
});
