/*
 * Holds what a person can narrow and order the lists of plans, customers and activities by. Fields
 * that several filters need are built once, as plain objects or by small functions, and spread
 * into the records. The stores take these records as their filterModel and sortModel, so a change
 * to a shared field reaches several lists.
 */
import { daysBetween, daysFilter } from '../../components/dates/days-filter';
import { amountsBetween, Select, Text, ValidCodes } from '../../components/fields';
import { fastFind } from '../../components/lookups';
import { sortField } from '../../components/sorting/sort-field';
import { record, text } from '../../data/record';
import { element } from '../../foundation/component';
import { CallPlanRep } from '../lists/call-plan-rep';
import { STATUS } from './activity';

const filter = { isFilter: true };

/**
 * A bound at its end is not sent: 0 to 100,000,000 asks nothing about sales, while 5,000 to
 * 100,000,000 sends only SALES_MIN as "5000". So nobody who sells more than the upper end is left
 * out.
 */
const salesBetween = (label: string) => amountsBetween(label, 'SALES_MIN', 'SALES_MAX', 100_000_000);

const customer = () =>
  text({
    ...filter,
    inputConfig: element(fastFind.Customer, {
      title: 'Customer',
      localPlaceholder: 'Customer',
      selType: null,
    }),
  });

const days = { DUE_DATE: daysFilter('Due Date'), CREATION_TMSTMP: daysFilter('Created Date') };

/**
 * Activities and sales plans both start with the open ones, as STATUS_CD defaults to "01". Open is
 * serialized as "01", closed as ["02"]. The store of activities also reads this field to tell
 * whether an activity belongs in its list.
 */
const ofActivities = {
  STATUS_CD: text({
    ...filter,
    default: STATUS.open,
    // The server takes the open ones by their code, others from a list.
    serialize: (code) => (code === STATUS.closed ? [code] : code),
    inputConfig: element(Select, {
      title: 'Status',
      label: 'Activity Status',
      options: [
        { text: 'All', value: '' },
        { text: 'Open', value: STATUS.open },
        { text: 'Closed', value: STATUS.closed },
      ],
    }),
  }),
  ...days,
  ACTV_TYPE_CD: text({
    ...filter,
    inputConfig: element(ValidCodes, {
      label: 'Activity Type',
      placeholder: 'Select Type',
      codeType: 'sales_plans.activity_types',
      valueField: 'ACTV_TYPE_CD',
      clearable: true,
    }),
  }),
};

export class ActivitiesFilter extends record('plan activities filter', ofActivities) {}
/**
 * Unlike sales plans, call plans can't be narrowed by status or type.
 */
export class CallPlansFilter extends record('call plans filter', { ...days, CUSTOMER_NO: customer() }) {}
export class SalesPlansFilter extends record('sales plans filter', {
  ...ofActivities,
  CUSTOMER_NO: customer(),
}) {}
export class AccountPlansFilter extends record('sales plans of an account filter', {
  NAME: text({
    ...filter,
    inputConfig: element(Text, { title: 'Sales Plan Name', placeholder: 'Sales Plan Name' }),
  }),
}) {}

const ofCustomers = {
  targetDate: daysBetween('Target Date', 'targetDateFrom', 'targetDateTo'),
  totalSales: salesBetween('TOTAL_SALES'),
  CUSTOMER_NO: customer(),
};

/** Of one representative. */
export class CustomersFilter extends record('plan customers filter', ofCustomers) {}
/** Of several, among whom a manager may choose. */
export class EveryonesCustomersFilter extends record('everyones plan customers filter', {
  employeeId: text({
    ...filter,
    inputConfig: element(fastFind.Employee, { label: 'Assigned To', placeholder: 'Select Employee' }),
  }),
  ...ofCustomers,
}) {}

export class CallPlanRollupFilter extends record('call plan rollup filter', {
  EMPLOYEE_ID: text({
    ...filter,
    inputConfig: element(CallPlanRep, { label: 'Assigned To', placeholder: 'Select Employee' }),
  }),
  NEXT_DUE_DATE: daysBetween('Next Activity', 'NEXT_DUE_DATE_FROM', 'NEXT_DUE_DATE_TO'),
  TOTAL_SALES: salesBetween('Total Sales'),
}) {}

/**
 * Lists of activities, call plans and sales plans share these choices, so a key added here is
 * offered for all three. Plan has no STATUS_CD or CREATION_TMSTMP field of its own.
 */
export class ActivitiesSort extends record('plan activities sort', {
  sort: sortField(
    { DUE_DATE: 'Due Date', STATUS_CD: 'Status', CREATION_TMSTMP: 'Creation Date' },
    'CREATION_TMSTMP',
  ),
}) {}
export class CustomersSort extends record('plan customers sort', {
  sort: sortField({
    YEARLY_SALES: 'Total Sales',
    CUSTOMER_NAME: 'Customer',
    NEXT_DUE_DATE: 'Next Activity',
    ASSIGNED_EMP_NAME: 'Assigned To',
  }),
}) {}
export class AccountPlansSort extends record('sales plans of an account sort', {
  sort: sortField({
    NAME: 'Name',
    TARGET_DATE: 'Target Date',
    TARGET_AMT: 'Target Amount',
    TOTAL_SALES: 'Total Sales',
    PCT_GOAL: '% Goal',
  }),
}) {}

/**
 * Both are sums that a Rollup row carries. Each level adds the field that names its rows: KEY for
 * locations, VALUE for representatives.
 */
const ofRollup = { SALES: 'Total Sales', TOTAL_SALES_PLANS: 'Number of Call Plans' };
export class LocationsSort extends record('plan locations sort', {
  sort: sortField({ ...ofRollup, KEY: 'Location' }),
}) {}
export class RepresentativesSort extends record('plan representatives sort', {
  sort: sortField({ ...ofRollup, VALUE: 'Rep' }),
}) {}
