/*
 * Defines two stores of the same opportunities, both paged by the server: one with the full filter
 * and a sort, the other for linking an order, where only the location can be filtered and nothing
 * sorted.
 */
import { serverSource } from '../../data/request/server-source';
import { store } from '../../data/store';
import { pagedByServer } from '../../data/store/paged';
import { opportunitiesForOrder, opportunityList } from '../operations';
import { OpportunitiesFilter, OpportunitiesSort, PlaceFilter } from './filters';
import { Opportunity } from './opportunity';

export const Opportunities = store({
  model: Opportunity,
  source: serverSource(opportunityList),
  filterModel: OpportunitiesFilter,
  sortModel: OpportunitiesSort,
  ...pagedByServer,
});

/** With a mark where the order is linked already. */
export const OpportunitiesForOrder = store({
  model: Opportunity,
  source: serverSource(opportunitiesForOrder),
  filterModel: PlaceFilter,
  ...pagedByServer,
});
