import { presence, record, text } from '../../data/record';
import { joined, PlantRecord, siteOfOwner } from './fields';

const key = (name: string, message: string) => ({
  forCreate: name,
  forUpdate: name,
  forDelete: name,
  validators: [presence(message)],
});
const parts = ['NOTEBOOK_NO', 'NOTEBOOK_TYPE', 'TQ_LOC'] as const;

/** The server writes numbers with eight digits. */
export const notebookNo = (id: string) => (id ? id.padStart(8, '0') : '');

/** The one long text that is kept for a record. */
export class Notebook extends record(
  'plant notebook',
  {
    id: joined(parts, (notebook) => parts.map((name) => notebook.stored(name) as string).join('-')),
    NOTEBOOK_NO: text({ ...key('itemNotebookNo', 'Control Number is required'), convert: notebookNo }),
    NOTEBOOK_TYPE: text(key('itemNotebook_Type', 'Notebook Type is required')),
    TQ_LOC: text(key('tqLoc', 'TQ Location is required')),
    NOTEBOOK_TEXT: text({ trim: false, forCreate: 'itemNotebook_Text', forUpdate: 'itemNotebook_Text' }),
    /** Goes back as it came. */
    LAST_UPD_TMSTMP: text({
      forUpdate: 'itemNotebook_LastUpdTmstmp',
      forDelete: 'itemNotebook_LastUpdTmstmp',
    }),
    ...siteOfOwner,
  },
  { base: PlantRecord },
) {
  /** The number of the record whose notebook it is; one that was given here may begin with zeros. */
  get FK_NOTEBOOK_NO(): string {
    return /^\d{8}$/.test(this.NOTEBOOK_NO) ? this.NOTEBOOK_NO.replace(/^0+/, '') : this.NOTEBOOK_NO;
  }
  set FK_NOTEBOOK_NO(id: string) {
    this.NOTEBOOK_NO = id;
  }
}
