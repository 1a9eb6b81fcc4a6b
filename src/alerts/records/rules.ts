/*
 * Defines the store of alert rules, paged by the server, with RuleRow as its rows and RulesFilter
 * as the values that narrow it. Rows are identified by their numeric ID.
 */
import { daysBetween } from '../../components/dates/days-filter';
import { ValidCodes } from '../../components/fields';
import { fastFind } from '../../components/lookups';
import { boolean, each, number, record, text } from '../../data/record';
import { serverSource } from '../../data/request/server-source';
import { store } from '../../data/store';
import { pagedByServer } from '../../data/store/paged';
import { element } from '../../foundation/component';
import { ruleList } from '../operations';
import { kindOfAlert } from './types';

/** A rule as lists show it. */
export class RuleRow extends record(
  'alert rule row',
  { ID: number(), ...each(text(), ['NAME', 'TYPE_DESC', 'STATUS_CD']), IS_SHARED: boolean() },
  { idProperty: 'ID' },
) {}

/**
 * Not exported, as it is reached through the store alone. The category and type filters are the
 * very definitions that the list of alerts uses, so a change to kindOfAlert shows in both lists.
 */
class RulesFilter extends record('alert rules filter', {
  TQ_LOC: text({
    isFilter: true,
    inputConfig: element(fastFind.Location, { label: 'TQ Location', defaultToCurrent: false }),
  }),
  CONFIG_STATUS: text({
    isFilter: true,
    inputConfig: element(ValidCodes, {
      label: 'Status',
      codeType: 'alerts_configuration_statuses',
      clearable: true,
    }),
  }),
  CREATION_TMSTMP: daysBetween('Date Created', 'START_DATE', 'END_DATE'),
  ...kindOfAlert,
}) {}

/**
 * A setting in pagedByServer would replace one of the same name written before it.
 */
export const Rules = store({
  model: RuleRow,
  source: serverSource(ruleList),
  filterModel: RulesFilter,
  ...pagedByServer,
});
