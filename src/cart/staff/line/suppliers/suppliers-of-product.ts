import { leavePage } from '../../../../components/navigation';
import { user } from '../../../../data/session/current';
import { create } from '../../../../foundation/component';
import { currentPlace } from '../../../../products/records/current-place';
import type { Product } from '../../../../products/records/product';
import { OrderLine } from '../../order/order-line';
import { StaffOrder } from '../../order/staff-order';
import { PinnedLine } from '../pinned-line';
import { DefaultSuppliersPage } from './default-suppliers-page';

/** A line for one piece of a product, of no order. */
const lineOf = (product: Product) =>
  new OrderLine({
    ...product.getData(),
    prodGroupNo: product.productGroupNo,
    shortDesc: product.shortDescription,
    itemImageName: product.fullSizeImagePath.split('/').at(-1),
    mfrName: product.manufacturerName,
    mfgPartNo: product.manufacturerPartNo,
    mfrDesc: product.manufacturerDescription,
    custStockNo: product.customerStockNo,
    unitSellPrice: product.price,
    opQtyOrdered: 1,
  });

/** From whom the person's branch buys a product. */
export function suppliersPage(product: Product) {
  const pinnedLine = new PinnedLine(lineOf(product), new StaffOrder({ tqLoc: user.currentRollup?.id }));
  const page = create(DefaultSuppliersPage, { pinnedLine });
  page.keep(pinnedLine);
  // Another branch buys it from others, and sells it at another price.
  page.followChange(currentPlace, () => void leavePage(page));
  return page;
}
