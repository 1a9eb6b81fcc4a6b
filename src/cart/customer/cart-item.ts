import { UNCATALOGUED } from '../../data/constants';
import { bodyOf, record } from '../../data/record';
import { exact } from '../../foundation/number';
import { Product } from '../../products/records/product';

/** A product in the cart of a guest or customer. */
export class CartItem extends record('cart item', {}, { base: Product }) {
  get subtotal() {
    return exact((this.qty ?? 0) * (this.price ?? 0));
  }

  fetchServerData() {
    return bodyOf(this, [
      {
        qty: 'qty',
        mfr_part_no: 'manufacturerPartNo',
        mfr_ctl_no: 'mfrCtlNo',
        item_no: 'itemNo',
        group_serial: 'groupSerial',
        cust_stock_no: 'customerStockNo',
        cust_comment: 'custComment',
        unit_price: 'unitPrice',
        default_sales_unit_price: 'defaultSalesUnitPrice',
        default_sales_uom: 'defaultSalesUom',
        default_sales_uom_qty: 'defaultSalesUomQty',
      },
    ]);
  }
}

/** A line of its own for a product, which stays as it is. */
export function lineFor(product: Product) {
  const { id: _, ...data } = product.getData(true);
  return new CartItem(data);
}

export const isInOwnWords = ({ itemNo }: Product) => itemNo === UNCATALOGUED;
