import { daysBetween } from '../../components/dates/days-filter';
import { NumberField, Select, Text, ValidCodes } from '../../components/fields';
import { fastFind } from '../../components/lookups';
import { any, number, record, Saves, text } from '../../data/record';
import { serverSource } from '../../data/request/server-source';
import { store } from '../../data/store';
import { element } from '../../foundation/component';
import { alertCategories, alertList, alertTypes, partnerSearch } from '../operations';
import { Alert } from './alert';

class Named extends record('alert choice', { ID: number(), NAME: text() }) {}

const Categories = store({ model: Named, source: serverSource(alertCategories), autoLoad: true });
const Types = store({ model: Named, source: serverSource(alertTypes), autoLoad: true });

/** A hit may have several lines, of which the first one names it. */
class Partner extends record('alert partner', { DISPLAY: any<string | readonly string[]>(), VALUE: text() }) {
  get name() {
    return [this.DISPLAY].flat()[0] ?? '';
  }
}

const filter = { isFilter: true };
const chosenFrom = (label: string, list: typeof Types) =>
  number({
    ...filter,
    allowNull: true,
    inputConfig: element(Select, {
      label,
      store: list,
      displayField: 'NAME',
      valueField: 'ID',
      clearable: true,
    }),
  });

export class AlertsFilter extends record('alerts filter', {
  NAME: text({ ...filter, inputConfig: element(Text, { label: 'Alert Name' }) }),
  CATEGORY_CD: chosenFrom('Alert Category', Categories),
  TYPE_CD: chosenFrom('Alert Type', Types),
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
      store: { model: Partner, source: serverSource(partnerSearch) },
      displayField: 'name',
      valueField: 'VALUE',
      autoLoad: true,
    }),
  }),
}) {}

export const Alerts = store({
  model: Alert,
  source: serverSource(alertList),
  requiredParams: 'TQ_LOC',
  filterModel: AlertsFilter,
  remoteFilter: true,
  filtersAsParams: true,
  remoteSort: true,
  paging: true,
  pageSize: 50,
});

/** Tells lists that somebody has read an alert. */
export const readings = new Saves();
