/*
 * Defines the list of activities that the server filters, sorts and pages. The filter record holds
 * for each field both its value and the input with which it is chosen, and serialize turns that
 * value into what is sent. The store at the end joins filter, sorting and the activity record to
 * the list operation.
 */
import { daysFilter } from '../../components/dates/days-filter';
import { Select, ValidCodes } from '../../components/fields';
import { sortField } from '../../components/sorting/sort-field';
import { record, text } from '../../data/record';
import { serverSource } from '../../data/request/server-source';
import { store } from '../../data/store';
import { pagedByServer } from '../../data/store/paged';
import { element } from '../../foundation/component';
import { activityList } from '../operations';
import { Activity, STATUS } from './activity';

/** Several codes in one text. */
const both = `${STATUS.open},${STATUS.active}`;

/**
 * Without a choice by the user it asks for status '01,02', open and active, and for '3', what they
 * created or were assigned.
 */
export class ActivitiesFilter extends record('activities filter', {
  STATUS_CD: text({
    default: both,
    isFilter: true,
    // '01,02' goes out as ['01', '02'] and '03' as ['03']. The empty text of All is passed on as
    // it is, because splitting it would give [''], a list with one empty code.
    serialize: (codes) => (codes ? codes.split(',') : ''),
    inputConfig: element(Select, {
      title: 'Status',
      label: 'Status',
      options: [
        { text: 'All', value: '' },
        { text: 'Open', value: STATUS.open },
        { text: 'Active', value: STATUS.active },
        { text: 'Open & Active', value: both },
        { text: 'Closed', value: STATUS.closed },
      ],
    }),
  }),
  CREATED_BY: text({
    default: '3',
    isFilter: true,
    inputConfig: element(Select, {
      title: 'Select By',
      label: 'Select By',
      options: [
        { text: 'Created Myself', value: '1' },
        { text: 'Assigned To Me', value: '2' },
        { text: 'Created By Me & Assigned to Me', value: '3' },
      ],
    }),
  }),
  DUE_DATE: daysFilter('Due Date'),
  CREATION_TMSTMP: daysFilter('Created Date'),
  /** With its class: types of different classes share a code, which is all that is sent. */
  ACTV_TYPE_CD: text({
    isFilter: true,
    // Keeps what follows the last dot: '13.01' becomes '01', and a code without a dot goes out
    // whole.
    serialize: (code) => code.split('.').at(-1),
    inputConfig: element(ValidCodes, {
      label: 'Type',
      placeholder: 'Select Type',
      codeType: 'valid_codes_activity_types',
      clearable: true,
    }),
  }),
  EXT_PROD_TYPE: text({
    isFilter: true,
    inputConfig: element(ValidCodes, {
      label: 'Product Category',
      placeholder: 'Select Product Category',
      codeType: 'valid_codes_activity_products',
      clearable: true,
    }),
  }),
}) {}

export class ActivitiesSort extends record('activities sort', {
  sortOptions: sortField(
    { DUE_DATE: 'Due Date', STATUS_CD: 'Status', CREATION_TMSTMP: 'Creation Date' },
    'CREATION_TMSTMP',
  ),
}) {}

/**
 * The paging settings are spread last, so they win over an entry above that has the same name.
 */
export const Activities = store({
  model: Activity,
  source: serverSource(activityList),
  filterModel: ActivitiesFilter,
  sortModel: ActivitiesSort,
  ...pagedByServer,
});
