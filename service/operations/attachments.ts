import type { Company } from '../company/company.ts';
import { moment } from '../company/dates.ts';
import {
  type Call,
  Download,
  GENERAL_ERROR,
  INSUFFICIENT_ACCESS,
  type Operations,
  page,
  Refusal,
} from '../operation.ts';

const UPLOAD = [
  'OP_ORDER_ENTRY_UPD',
  'OP_INVOICE_UPD',
  'IM_INV_MANAGEMENT_UPD',
  'PR_PROCUREMENT_UPD',
  'PR_PO_MANAGEMENT_UPD',
  'PR_BUY_LIST_UPD',
  'PR_PURCH_REQUEST_UPD',
  'RN_CUSTOMER_RETURNS_UPD',
  'CM_BRANCH_UPD',
  'CM_BRMGR_UPD',
  'PM_MAINTENANCE_UPD',
  'CM_COST_SAVINGS_MTC',
  'CM_COST_SAVINGS_ADD',
  'CM_COST_SAVINGS_APR',
  'CM_SITE_PROFILE_UPD',
  'AT_ASSET_MGMT_UPD',
];

/** What files of customers' assets are called, which need a right of their own. */
export const ASSET_FILES = 'qelsmngt';

/** In place of a line or sequence: a file of the whole document. */
const WHOLE = '0';

interface Attachment {
  row: Record<string, string>;
  changed: number;
  file: Download;
}

/** Files kept with orders, lines and other things. */
export const attachments: Operations = {
  'Attachment.AttachmentList': {
    signedIn: true,
    required: ['ctlNo', 'entity'],
    answer: (call) => page(call, attachedTo(call).map(rowOf)),
  },
  'Attachment.AttachFile': {
    rights: UPLOAD,
    required: ['ctlNo', 'entity'],
    answer(call) {
      if (call.params.entity === ASSET_FILES && !call.session.hasRight(['AT_ASSET_MGMT_UPD']))
        throw new Refusal(INSUFFICIENT_ACCESS, 'Insufficient access.');
      const [file] = call.files;
      if (!file) throw new Refusal(GENERAL_ERROR, 'No file was sent.');
      if (attachedTo(call).some(({ row }) => row.USER_FILE === file.name)) {
        throw new Refusal(GENERAL_ERROR, `${file.name} is already attached.`);
      }
      const { ctlNo = '', entity = '', tqLoc = '', lineNo = '', seqNo = '', description = '' } = call.params;
      const place = { TQ_LOC: tqLoc, LINE_NO: lineNo, SEQ_NO: seqNo, DESCRIPTION: description };
      attach(call, { CTL_NO: ctlNo, ENTITY: entity, ...place }, file);
    },
  },
  'Attachment.Delete': {
    rights: UPLOAD,
    required: ['recordsToDelete'],
    answer(call) {
      const all = call.company.get(allAttachments);
      const records = call.json<Record<string, string>[]>('recordsToDelete') ?? [];
      const isKnown = ({ FILE_PREFIX }: Record<string, string>) =>
        all.some(({ row }) => row.FILE_PREFIX === FILE_PREFIX);
      if (!records.length || !records.every(isKnown))
        throw new Refusal(GENERAL_ERROR, 'The attachment does not exist.');
      for (const each of records) detach(call.company, each);
    },
  },
};

/** Keeps a file with the document that the row names. */
export function attach(call: Call, row: Record<string, string>, file: Call['files'][number]) {
  const { company } = call;
  const all = company.get(allAttachments);
  // Also the number of a deleted file is used up.
  const FILE_PREFIX = `F${String(all.length + company.get(gone).length + 1).padStart(6, '0')}`;
  const known = {
    USER_FILE: file.name,
    LINE_NO: row.LINE_NO || WHOLE,
    SEQ_NO: row.SEQ_NO || WHOLE,
    FILE_PREFIX,
    CONTENT_TYPE: file.type,
    CREATION_USERID: call.session.user?.name ?? '',
    CREATION_TMSTMP: moment(),
  };
  all.push({
    row: { ...row, ...known },
    changed: Date.now(),
    file: new Download(file.name, file.type, file.data),
  });
}

/** A file that is sent within what it belongs to, with its content as Base64 text. */
export interface SentFile {
  readonly USER_FILE: string;
  readonly CONTENT_TYPE?: string;
  readonly FILE_DATA?: string;
  /** Of a file that lies here already. */
  readonly FILE_PREFIX?: string;
}

export function attachSent(call: Call, row: Record<string, string>, files: readonly (SentFile | null)[]) {
  for (const file of files) {
    if (!file || file.FILE_PREFIX) continue;
    const { USER_FILE: name, CONTENT_TYPE: type = '', FILE_DATA = '' } = file;
    attach(call, row, { name, type, data: Buffer.from(FILE_DATA.replace(/^data:[^,]*,/, ''), 'base64') });
  }
}

/** The files of a document. */
export const filesOf = (company: Company, entity: string, number: string) =>
  company
    .get(allAttachments)
    .filter(({ row }) => row.ENTITY === entity && row.CTL_NO === number)
    .map(rowOf);

const rowOf = ({ row }: Attachment) => ({ ...row, FILE_NAME: pathOf(row) });

/** Where a page finds the file. */
function pathOf({ USER_FILE = '', FILE_PREFIX = '' }: Record<string, string>) {
  const name = encodeURIComponent(USER_FILE);
  return `/torvek3/DownloadAttachment/${name}?FILE_PREFIX=${FILE_PREFIX}&FILE_NAME=${name}`;
}

interface Gone {
  row: Record<string, string>;
  changed: number;
}
const gone = (_company: Company): Gone[] => [];

/** Files that were attached since a moment, or all; after a moment also those that were deleted. */
export function attachedToPlants(company: Company, since: number | null): Record<string, string>[] {
  const isNew = ({ changed }: Gone) => changed >= (since ?? 0);
  return [
    ...(since === null ? [] : company.get(gone).filter(isNew)).map(({ row }) => ({ ...row, DELETED: 'Y' })),
    ...company.get(allAttachments).filter(isNew).map(rowOf),
  ];
}

/** Deletes the file that a row names. */
export function detach(company: Company, { FILE_PREFIX }: Record<string, unknown>) {
  const all = company.get(allAttachments);
  const index = all.findIndex(({ row }) => row.FILE_PREFIX === FILE_PREFIX);
  if (index < 0) return;
  const [{ row }] = all.splice(index, 1) as [Attachment];
  company.get(gone).push({ row, changed: Date.now() });
}

function allAttachments(_company: Company): Attachment[] {
  return [];
}

function attachedTo({ company, params }: Call): Attachment[] {
  const wanted = {
    CTL_NO: params.ctlNo,
    ENTITY: params.entity,
    LINE_NO: params.lineNo,
    SEQ_NO: params.seqNo,
  };
  return company
    .get(allAttachments)
    .filter(({ row }) => Object.entries(wanted).every(([name, value]) => !value || row[name] === value));
}

export function findFile(company: Company, prefix: string | null, name: string | null): Download | undefined {
  return company.get(allAttachments).find(({ row }) => row.FILE_PREFIX === prefix && row.USER_FILE === name)
    ?.file;
}
