import { Saves } from '../../data/record';
import { serverSource } from '../../data/request/server-source';
import { store } from '../../data/store';
import { opportunitiesForOrder, opportunityList } from '../operations';
import { OpportunitiesFilter, OpportunitiesSort } from './filters';
import { Opportunity } from './opportunity';

/** The server filters, sorts and pages. */
export const asked = {
  remoteFilter: true,
  filtersAsParams: true,
  remoteSort: true,
  paging: true,
  pageSize: 50,
  autoLoad: true,
};

export const Opportunities = store({
  model: Opportunity,
  source: serverSource(opportunityList),
  filterModel: OpportunitiesFilter,
  sortModel: OpportunitiesSort,
  ...asked,
});

/** With a mark where the order is linked already. */
export const OpportunitiesForOrder = store({
  model: Opportunity,
  source: serverSource(opportunitiesForOrder),
  ...asked,
});

export const saves = new Saves();
