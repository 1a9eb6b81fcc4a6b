import { request } from '../../data/request/request';
import { unnoticed } from '../../data/session/silent';
import { searchedOrders } from '../operations';
import { OrderSearch } from './order-search';

/** What the counts on a customer's account page stand for. */
const groups: Readonly<Record<string, string>> = { openorders: 'O', unfinished: 'W', openquotes: 'Q' };

/** What finds the orders of a group; null where there is no such group. */
export const codesOf = (group: string) =>
  groups[group] ? { ORDER_SEARCH_TYPE: groups[group], ORDER_SEARCH_STATUS: 'O' } : null;

const firstPage = { start: 0, limit: 5, nextOCN: '', nextPO: '', nextTIME: '' };

/** How many orders a search finds; null without an answer. */
export async function countOwnOrders(search: Partial<OrderSearch['$values']>): Promise<number | null> {
  const { params } = new OrderSearch(search);
  const { success, data } = await request(searchedOrders, { ...params, ...firstPage }, unnoticed);
  if (!success) return null;
  const { length } = data.orders ?? [];
  // 0 stands for an unknown number.
  return Number(data.data?.totalRowCount) || (length < firstPage.limit ? length : null);
}
