import type { NewOrder } from '../../../components/order';
import { sameWords } from '../../../data/request/failure-message';
import { torvekMobileSOLRSearch } from '../../../products/operations';
import { Product } from '../../../products/records/product';
import { asksAtOnce } from '../../customer/cart-item';
import type { OrderLine } from './order-line';

export const mayBeNumbered = sameWords(
  'Lines of the order may still have a stock number, comment or carrier account that is not this customer’s. If so, remove and add them again.',
);

interface Given {
  readonly customer: NewOrder;
  /** Null where it was nobody's. */
  readonly former: NewOrder | null;
  /** Those that stood in the order when it was theirs. */
  readonly stockNos: readonly string[];
  /** It only goes to another of their addresses. */
  readonly isSameCompany: boolean;
}

/**
 * What one customer calls the goods, and says of them, stands on no papers of another, unless the server has seen to that.
 * What no catalogue has was numbered by hand, for the company of the order's first customer; comments may be by hand, too.
 * Answers the lines that have other words now.
 */
export async function reword(
  all: readonly OrderLine[],
  { customer, former, stockNos, isSameCompany }: Given,
) {
  let answers: boolean[] = [];
  const find = async (itemNo: string, of: NewOrder) => {
    const { success, data } = await torvekMobileSOLRSearch.productDetail({ itemNo, ...of }, mayBeNumbered);
    answers.push(success);
    const row = success && data.itemList?.[0];
    return row ? Product.read(row) : null;
  };
  const rewordLine = async (line: OrderLine) => {
    const { itemNo, custStockNo, custComment } = line;
    const isNumbered = stockNos.includes(custStockNo);
    const isTheirs = !!former && !!custComment && (await find(itemNo, former))?.custComment === custComment;
    if (!isNumbered && !isTheirs) return;
    const own = await find(itemNo, customer);
    if (isNumbered && line.custStockNo === custStockNo && (own || (former && !isSameCompany)))
      line.custStockNo = own?.customerStockNo ?? '';
    if (isTheirs && line.custComment === custComment) line.custComment = own?.custComment ?? '';
  };
  const lines = all.filter(({ custStockNo, custComment }) => custStockNo || custComment);
  for (let at = 0; at < lines.length; at += asksAtOnce) {
    answers = [];
    await Promise.all(lines.slice(at, at + asksAtOnce).map(rewordLine));
    // Nobody waits for a long order where no answers come: they have read that lines may be left.
    if (answers.length && !answers.includes(true)) break;
  }
  return lines.filter((line) => line.isModified('custStockNo') || line.isModified('custComment'));
}
