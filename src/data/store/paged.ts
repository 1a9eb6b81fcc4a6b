/** Settings of a store whose rows the server filters, sorts and hands out page by page. */
export const pagedByServer = {
  remoteFilter: true,
  filtersAsParams: true,
  remoteSort: true,
  paging: true,
  pageSize: 50,
  autoLoad: true,
};

/** For whoever looks through a list that the server else hands out page by page, or as much of it as it likes. */
export const allPages = { page: 1, start: 0, limit: 1000 };
