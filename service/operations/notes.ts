/*
 * Keeps two kinds of text: lists of notes on orders and their lines, and single long texts about
 * customers, suppliers and manufacturers. Each store is a Map obtained through company.get, and an
 * entry is made up the first time its key is asked for. Handlers change what they get in place, so
 * notesOf, supplierText and customerText must return the stored object and not a copy. Long texts
 * are guarded against overlapping edits by the stamp of their last change, while a note is found
 * again by its time of creation.
 */
import { book } from '../company/book/book.ts';
import { numberOf } from '../company/book/documents.ts';
import type { Company } from '../company/company.ts';
import { findCustomer } from '../company/customers.ts';
import { moment } from '../company/dates.ts';
import { personName } from '../company/names.ts';
import { random } from '../company/random.ts';
import {
  type Call,
  existing,
  GENERAL_ERROR,
  type Operation,
  type Operations,
  page,
  Refusal,
} from '../operation.ts';

const READ = ['OP_ORDER_ENTRY_INQ', 'OP_INVOICE_INQ', 'PR_DC_BUY_LIST_SUMMARY_UPD', 'PR_PO_MANAGEMENT_INQ'];
const WRITE = [
  'OP_ORDER_ENTRY_UPD',
  'OP_INVOICE_UPD',
  'PR_DC_BUY_LIST_SUMMARY_UPD',
  'PR_PO_MANAGEMENT_UPD',
  'RC_DISCREP_RESOLUTION_UPD',
];

/** Notes on orders and their lines, and the one long text that is kept for each customer. */
export const notes: Operations = {
  'Notebook.Notebooks': {
    rights: READ,
    required: ['notebook_Source', 'keyCtlNo', 'keyLineNo'],
    answer: (call) => page(call, notesOf(call)),
  },
  /** The notes on an order and all its lines. */
  'TorvekMobileShoppingCart.Notebooks': {
    rights: READ,
    required: ['notebook_Source', 'keyCtlNo'],
    answer(call) {
      const order = call.company.get(book).find(call.params.keyCtlNo);
      // Line "0" is the order itself, so its own notes come before those of its lines. For an
      // unknown order only "0" is left.
      const lineNos = ['0', ...(order?.lines.map((line) => numberOf(order, line)) ?? [])];
      // Each line gets a changed copy of the call, because notesOf reads the line from params; the
      // request itself stays as it was.
      const found = lineNos.flatMap((keyLineNo) =>
        notesOf({ ...call, params: { ...call.params, keyLineNo } }),
      );
      return page(call, found);
    },
  },
  'Notebook.NotebookUpdate': { rights: WRITE, required: ['notebook_Action'], answer: writeNote },
  'Notebook.CustomerNotebook': {
    signedIn: 'ULDA',
    required: ['tqLoc', 'customerNo'],
    answer: (call) => linesOf(call, customerText(call)),
  },
  'Notebook.CustomerNotebookUpdate': {
    signedIn: 'ULDA',
    required: ['tqLoc', 'customerNo', 'customerNotebook_Action'],
    answer(call) {
      const { customerNotebook_Action, customerNotebook_Text, customerNotebook_LastUpdTmstmp } = call.params;
      change(
        customerText(call),
        customerNotebook_Action,
        customerNotebook_Text,
        customerNotebook_LastUpdTmstmp,
      );
    },
  },
  'Notebook.SupplierNotebook': reading('supLocNo'),
  'Notebook.SupplierNotebookUpdate': writing('supLocNo'),
  'Notebook.MfrNotebook': reading('mfrCtlNo'),
  'Notebook.MfrNotebookUpdate': writing('mfrCtlNo'),
};

interface Kept {
  /**
   * Empty means that nothing is written, and change then accepts any stamp.
   */
  text: string;
  /**
   * The stamp that an editor has to send back to replace the text.
   */
  updated: string;
}

function linesOf(call: Call, { text, updated }: Kept) {
  // The pattern also takes line breaks, so the pieces joined together give back the exact text:
  // 150 characters become 70, 70 and 10. On an empty text match returns null, which gives no rows.
  const lines = text.match(/[\s\S]{1,70}/g) ?? [];
  return page(
    call,
    lines.map((line) => ({ LINE_TEXT: line, LAST_UPD_TMSTMP: updated })),
  );
}

function change(kept: Kept, action = '', text = '', stamp = '') {
  const isDeleted = action === 'Delete';
  // Who deletes a customer's text sends the time of the tap.
  if (kept.text && !isDeleted && stamp !== kept.updated) {
    throw new Refusal(GENERAL_ERROR, 'The notebook was changed by somebody else meanwhile.');
  }
  kept.text = isDeleted ? '' : text;
  // A deletion renews the stamp as well. Whoever still holds the old one is refused once there is
  // text again.
  kept.updated = moment();
}

/** The texts about suppliers ("SL"), the people there ("SC") and manufacturers ("MF"), by their numbers. */
function reading(number: string): Operation {
  return {
    signedIn: 'ULDA',
    required: [number, 'nbType'],
    answer: (call) => linesOf(call, supplierText(call.company, call.params.nbType!, call.params[number]!)),
  };
}

function writing(number: string): Operation {
  return {
    signedIn: 'ULDA',
    rights: ['OP_ORDER_ENTRY_UPD', 'OP_INVOICE_UPD'],
    required: [number, 'nbType', 'notebook_Action', 'notebook_Text'],
    answer({ company, params }) {
      const { notebook_Action, notebook_Text, notebook_LastUpdTmstmp } = params;
      const kept = supplierText(company, params.nbType!, params[number]!);
      change(kept, notebook_Action, notebook_Text, notebook_LastUpdTmstmp);
    },
  };
}

function supplierTexts(_company: Company): Map<string, Kept> {
  return new Map();
}

export function supplierText(company: Company, type: string, number: string): Kept {
  const all = company.get(supplierTexts);
  // The type is part of the key, so a supplier and a manufacturer with the same number keep
  // separate texts.
  const key = `${type} ${number}`;
  // This text only counts until an entry exists. A text that was deleted stays empty, because the
  // fallback below tests for the entry and not for its text.
  const text = random(key).chance(0.3) ? 'Minimum order by noon.\nAsk for the sales desk.' : '';
  const kept = all.get(key) ?? { text, updated: '2024-11-30 08:01:59.000001' };
  all.set(key, kept);
  return kept;
}

type Note = Record<string, string | { NOTEBOOK_COMMENT: string }[]>;

/** By source, control number and line. */
function allNotes(_company: Company): Map<string, Note[]> {
  return new Map();
}

function notesOf({ company, params }: Call): Note[] {
  const { notebook_Source = '', keyCtlNo = '', keyLineNo = '0' } = params;
  // The note function splits this key at the spaces again, so the order of the parts matters and
  // none may contain a space.
  const key = [notebook_Source, keyCtlNo, keyLineNo].join(' ');
  const all = company.get(allNotes);
  // A new order starts without notes, others with made-up ones. Storing the list at once is what
  // lets later additions and edits last.
  const found = all.get(key) ?? (company.get(book).isNew(keyCtlNo) ? [] : firstNotes(key));
  all.set(key, found);
  return found;
}

/** An order's number, and that of a line or "0". */
type Place = readonly [order: string, line: string];

/** Writes the notes on an order or line on another one too. */
export function copyNotes(call: Call, from: Place, to: Place) {
  const notesOn = ([keyCtlNo, keyLineNo]: Place) =>
    notesOf({ ...call, params: { notebook_Source: 'OCN', keyCtlNo, keyLineNo } });
  // Each note is copied, so editing one later leaves the other alone. The copies go behind the
  // notes already there and take the line number of their new place.
  notesOn(to).push(...notesOn(from).map((each) => ({ ...each, ORDER_LINE_NO: to[1] })));
}

const TEXTS = [
  'Call before delivery.',
  'Customer\'s gate is closed after 3 PM; use the "south" entrance <truck scale>.',
  'Substitute approved by maintenance.\nKeep the old part number on the label.',
];

function firstNotes(key: string): Note[] {
  const source = random(key);
  // The upper bound matches the three entries of TEXTS, which the index reads. All draws come from
  // one source, so adding or moving one changes the values drawn after it.
  return Array.from({ length: source.int(0, 3) }, (_, index) => {
    const { given, family } = personName(source);
    const at = new Date(2025, source.int(0, 11), source.int(1, 28), source.int(7, 17), source.int(0, 59));
    const text = TEXTS[index]!;
    const made = note(key, at, `${given} ${family}`, { nbType: source.pick(['G', 'E', 'S']), nbQuote: 'on' });
    // The first note carries its text as a list of comments and the others as a plain string, so
    // both shapes that Note allows occur.
    return { ...made, NOTEBOOK_TEXT: index ? text : [{ NOTEBOOK_COMMENT: text }] };
  });
}

function note(key: string, at: Date, author: string, params: Call['params']): Note {
  // "OCN 20001 3" gives source "OCN" and line "3"; the order number in the middle is skipped.
  const [source = '', , line = '0'] = key.split(' ');
  const updated = moment(at);
  // From "2024-11-30 08:01:59.000001" come the date, the time "08:01:59" and the fraction
  // "000001". writeNote needs all three to find the note again.
  const [date = '', time = ''] = updated.split(' ');
  return {
    NOTEBOOK_SOURCE: source,
    ORDER_LINE_NO: line,
    NOTEBOOK_CTL_DATE: date,
    NOTEBOOK_CTL_TIME: time.slice(0, 8),
    NOTEBOOK_CTL_MICRO: time.slice(9),
    CREATION_DATE: date,
    CREATION_TIME: time.slice(0, 8),
    CREATION_TMSTMP: updated,
    CRE_NAME: author.toUpperCase(),
    ...written(at, author, params),
  };
}

function written(at: Date, author: string, params: Call['params']): Note {
  // Only what an edit may replace is made here, and creation fields must stay out. A box that is
  // not "on", or is missing, counts as "N".
  const updated = moment(at);
  return {
    NOTEBOOK_TYPE: params.nbType ?? '',
    NOTEBOOK_TEXT: params.notebook_Text ?? '',
    QUOTE_PRINT_FLAG: params.nbQuote === 'on' ? 'Y' : 'N',
    PRINT_FAX_FLAG: params.nbFaxPrt === 'on' ? 'Y' : 'N',
    LAST_UPD_DATE: updated.slice(0, 10),
    LAST_UPD_TIME: updated.slice(11, 19),
    LAST_UPD_TMSTMP: updated,
    LUP_NAME: author.toUpperCase(),
  };
}

function writeNote(call: Call): void {
  const { params, session } = call;
  const found = notesOf(call);
  const author = session.user?.type === 'ULDA' ? `${session.user.given} ${session.user.family}` : '';
  if (params.notebook_Action === 'Add') {
    const key = [params.notebook_Source, params.keyCtlNo, params.keyLineNo].join(' ');
    // New notes go to the front, so the latest is read first.
    found.unshift(note(key, new Date(), author, params));
    return;
  }
  const old = existing(
    found.find(
      (each) =>
        each.NOTEBOOK_CTL_MICRO === params.nbMicro &&
        each.NOTEBOOK_CTL_DATE === params.nbDate &&
        each.NOTEBOOK_CTL_TIME === params.nbTime,
    ),
    'note',
  );
  // Assigning into the old note keeps its place in the list and its creation time, so the same
  // three values find it after the edit.
  Object.assign(old, written(new Date(), author, params));
}

function customerTexts(_company: Company): Map<string, { text: string; updated: string }> {
  return new Map();
}

function customerText({ company, params }: Call): { text: string; updated: string } {
  const { tqLoc, customerNo } = params;
  // The text is stored under the number of the customer found, not under the number as sent.
  const customer = existing(findCustomer(company, tqLoc, customerNo), 'customer');
  const all = company.get(customerTexts);
  const text = random(customer.number).chance(0.5) ? `${customer.name}: ${TEXTS.join('\n')}` : '';
  const kept = all.get(customer.number) ?? { text, updated: '2024-11-30 08:01:59.000001' };
  all.set(customer.number, kept);
  return kept;
}
