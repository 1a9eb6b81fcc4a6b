/*
 * Shows both sort components with the same three fields; the list starts with "Status" selected.
 */
import { specimen, type Specimen } from '../../foundation/testing/specimen';
import { SimpleSort, SortList } from '.';

const fields = ['Due Date', 'Status', 'Creation Date'];

export default [
  specimen('Sort', SimpleSort, { optionItems: fields.map((text) => ({ text, value: text })) }, {}, true),
  specimen('Sort list', SortList, { fields, selectedField: 'Status' }, {}, true),
] satisfies Specimen[];
