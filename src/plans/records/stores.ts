/*
 * Puts together the stores behind the lists of plans, customers, activities and rollups: a source
 * on the server, a record for the rows and, for most, a filter and a sort. Common options are
 * spread into several stores, and where two spreads set the same option, the later one wins.
 */
import { serverSource } from '../../data/request/server-source';
import { store } from '../../data/store';
import { pagedByServer } from '../../data/store/paged';
import {
  activitiesList,
  callPlanCustomers,
  callPlanList,
  callPlanRollup,
  salesPlanList,
  salesPlanRollup,
} from '../operations';
import { PlanActivity, shared } from './activity';
import {
  AccountPlansFilter,
  AccountPlansSort,
  ActivitiesFilter,
  ActivitiesSort,
  CallPlanRollupFilter,
  CallPlansFilter,
  CustomersFilter,
  CustomersSort,
  LocationsSort,
  SalesPlansFilter,
} from './filters';
import { CalledCustomer, Plan, Rollup } from './plan';

const byActivity = { ...pagedByServer, sortModel: ActivitiesSort };
const ofCustomers = { ...pagedByServer, model: Plan, filterModel: CustomersFilter, sortModel: CustomersSort };

/**
 * The activities are shared with other places that show them, so a save elsewhere can change one
 * here. With the filter at "" any status is listed; with it at "01", an activity closed to "02" no
 * longer is.
 */
export const PlanActivities = store({
  model: PlanActivity,
  shared,
  source: serverSource(activitiesList),
  filterModel: ActivitiesFilter,
  // One that was closed can stay, so that it can be opened again.
  isListed: ({ STATUS_CD }, { filterModel }) => ['', STATUS_CD].includes(filterModel?.get('STATUS_CD')),
  ...byActivity,
});

const callPlans = { model: Plan, filterModel: CallPlansFilter, ...byActivity };
/**
 * It has to be spread last: its model replaces Plan, whose key includes the contact and would give
 * a customer one row for each.
 */
const calledCustomers = { model: CalledCustomer, source: serverSource(callPlanCustomers) };
export const CallPlans = store({ ...callPlans, ...calledCustomers });
/** With a row for each contact. */
export const CallPlansWithContacts = store({ source: serverSource(callPlanList), ...callPlans });
export const CallPlanCustomers = store({ ...ofCustomers, ...calledCustomers });

/**
 * This store and the next two ask the same operation and differ in their filters and sort choices.
 */
export const SalesPlans = store({
  model: Plan,
  source: serverSource(salesPlanList),
  filterModel: SalesPlansFilter,
  ...byActivity,
});
export const SalesPlanCustomers = store({ source: serverSource(salesPlanList), ...ofCustomers });
export const SalesPlansOfAccount = store({
  model: Plan,
  source: serverSource(salesPlanList),
  filterModel: AccountPlansFilter,
  sortModel: AccountPlansSort,
  ...pagedByServer,
});

/** A row of one level, tapped, opens the level below it. */
const ofOneLevel = { ownerParams: ['ROLLUP_TYPE'], ...pagedByServer };

/**
 * Rows of one ROLLUP_TYPE are dropped as soon as another is set.
 */
export const CallPlanRollups = store({
  model: Rollup,
  source: serverSource(callPlanRollup),
  filterModel: CallPlanRollupFilter,
  sortModel: LocationsSort,
  ...ofOneLevel,
});
export const SalesPlanRollups = store({
  model: Rollup,
  source: serverSource(salesPlanRollup),
  ...ofOneLevel,
});
