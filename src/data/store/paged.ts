/** Settings of a store whose rows the server filters, sorts and hands out page by page. */
export const pagedByServer = {
  remoteFilter: true,
  filtersAsParams: true,
  remoteSort: true,
  paging: true,
  pageSize: 50,
  autoLoad: true,
};
