/*
 * Shows the notebook list and a single note page on sample data, each screen appending its element
 * straight to the document body. The screens are functions, so nothing is created until one is
 * called.
 */
import { Notebook as NotebookRecord } from '../../data/common/notebook';
import { Store } from '../../data/store';
import { create } from '../../foundation/component';
import type { Specimen } from '../../foundation/testing/specimen';
import { Notebook, Notebooks } from '.';

const notes = [
  {
    NOTEBOOK_TEXT: 'Substitute approved by maintenance. Keep the old part number on the label.',
    NOTEBOOK_TYPE: 'E',
    LAST_UPD_DATE: '2025-03-12',
    LUP_NAME: 'IDA MARLOWE',
    QUOTE_PRINT_FLAG: true,
  },
  { NOTEBOOK_TEXT: 'Call before delivery.', NOTEBOOK_TYPE: 'G', LAST_UPD_DATE: '2025-02-18' },
];
/**
 * Every call builds a new store, so the two screens don't share one. The second takes `rows[0]!`,
 * which holds as long as the sample data isn't empty.
 */
const store = () => new Store({ model: NotebookRecord, data: notes });

export default [
  {
    title: 'Notes',
    screen: () => document.body.append(create(Notebooks, { store: store(), height: '100vh' }).el),
  },
  {
    title: 'A note',
    screen: () => document.body.append(create(Notebook, { notebook: store().rows[0]!, height: '100vh' }).el),
  },
] satisfies Specimen[];
