/*
 * Defines the store of alerts, which the server pages, and the record that holds the values of its
 * filters. Each filter declares its value and the input that edits it side by side, and the store
 * takes the record as its filterModel. The filters for category and type come from kindOfAlert,
 * which the list of rules spreads into its own filter too.
 */
import { daysBetween } from '../../components/dates/days-filter';
import { NumberField, Text, ValidCodes } from '../../components/fields';
import { fastFind } from '../../components/lookups';
import { number, record, text } from '../../data/record';
import { serverSource } from '../../data/request/server-source';
import { store } from '../../data/store';
import { pagedByServer } from '../../data/store/paged';
import { element } from '../../foundation/component';
import { alertList, partnerSearch } from '../operations';
import { Alert } from './alert';
import { Found } from './found';
import { kindOfAlert } from './types';

const filter = { isFilter: true };
/**
 * AMOUNT may be null, which keeps "no amount given" apart from a threshold of 0, the smallest that
 * its input takes.
 */
export class AlertsFilter extends record('alerts filter', {
  NAME: text({ ...filter, inputConfig: element(Text, { label: 'Alert Name' }) }),
  ...kindOfAlert,
  TQ_LOC: text({
    ...filter,
    inputConfig: element(fastFind.Location, {
      label: 'TQ Location',
      placeholder: 'Enter Location',
      defaultToCurrent: false,
    }),
  }),
  AMOUNT: number({
    ...filter,
    allowNull: true,
    inputConfig: element(NumberField, { label: 'Amount Greater Than', allowDecimals: false, minValue: 0 }),
  }),
  CREATION_TMSTMP: daysBetween('Date Received', 'START_DATE', 'END_DATE'),
  STATUS: text({
    ...filter,
    inputConfig: element(ValidCodes, { label: 'Status', codeType: 'alerts_alert_statuses', clearable: true }),
  }),
  PARTNER: text({
    ...filter,
    inputConfig: element(fastFind.FastFind, {
      label: 'Partner Name',
      queryParam: 'QUERY',
      store: { model: Found, source: serverSource(partnerSearch) },
      displayField: 'name',
      valueField: 'VALUE',
      autoLoad: true,
    }),
  }),
}) {}

/**
 * The paging settings are spread last, so they win over a setting of the same name above them.
 */
export const Alerts = store({
  model: Alert,
  source: serverSource(alertList),
  filterModel: AlertsFilter,
  ...pagedByServer,
});
