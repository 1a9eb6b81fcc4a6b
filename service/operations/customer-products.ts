/*
 * Lists products for a customer's account: related ones, companions, those bought most and those
 * that could be added. list turns a finder into an operation, so sign-in, paging and the making of
 * rows are the same throughout, and a finder just chooses products. The reader made for the call
 * carries the customer to both the finder and the rows.
 */
import { findProduct, type Product, products } from '../company/products/catalogue.ts';
import { customerParts } from '../company/products/customer-parts.ts';
import { companions, related } from '../company/products/related.ts';
import { findCategoryById, isWithin } from '../company/products/taxonomy.ts';
import { type Call, type Operation, type Operations, page } from '../operation.ts';
import { customerProductRow, type Reader, readerOf } from './product-rows.ts';

/** Products as seen from a customer's account. */
export const customerProducts: Operations = {
  'TorvekMobileCustomer.CustomerRelatedProducts': list(['TQ_LOC', 'CUSTOMER_NO', 'ITEM_NO'], ({ params }) => {
    const product = findProduct(params.ITEM_NO);
    return product ? related(product) : [];
  }),
  'TorvekMobileCustomer.CustomerAlsoBoughtItems': list(['ITEM_NO'], ({ params }) => {
    const product = findProduct(params.ITEM_NO);
    return product ? companions(product) : [];
  }),
  'TorvekMobileCustomer.CustomerFrequentlyPurchasedItems': list(['TQ_LOC', 'CUSTOMER_NO'], (_, reader) =>
    bought(reader),
  ),
  /** The product type is a product group, or a category of the catalogue. */
  'TorvekMobileCustomer.CustomerAddOnSalesProductItemList': list(
    ['TQ_LOC', 'CUSTOMER_NO', 'PROD_TYPE'],
    ({ params }, reader) => {
      // The set compares objects, not numbers, so it works only if bought and products yield the
      // same product objects.
      const known = new Set(bought(reader));
      const type = params.PROD_TYPE ?? '';
      const category = findCategoryById(type);
      return products()
        .filter(
          (product) =>
            (category ? isWithin(product, category) : product.line.group === type) && !known.has(product),
        )
        .slice(0, 40);
    },
    'T_',
  ),
};

function list(
  required: readonly string[],
  find: (call: Call, reader: Reader) => readonly Product[],
  prefix = '',
): Operation {
  return {
    signedIn: true,
    required,
    answer(call) {
      const reader = readerOf(call);
      return page(
        call,
        find(call, reader).map((product) => customerProductRow(product, reader, prefix)),
      );
    },
  };
}

function bought({ company, customer }: Reader): Product[] {
  // Without a customer nothing counts as bought, and add-on sales then leave nothing out.
  if (!customer) return [];
  // The spread makes a new array, so sorting leaves the customer's parts in their order.
  return [...customerParts(company, customer.number).values()]
    .sort((a, b) => b.quantity - a.quantity)
    .slice(0, 60)
    .map(({ product }) => product);
}
