import type { Company } from '../company.ts';
import { random } from '../random.ts';
import { type Product, products } from './catalogue.ts';

/** What a customer has bought, under the customer's own stock number. */
export interface CustomerPart {
  product: Product;
  stockNo: string;
  lastOrdered: Date;
  quantity: number;
}

const PARTS = 400;

function known(_company: Company): Map<string, Map<Product, CustomerPart>> {
  return new Map();
}

/** A customer's parts, by product. */
export function customerParts(company: Company, customer: string): Map<Product, CustomerPart> {
  const all = company.get(known);
  const parts = all.get(customer) ?? makeParts(customer);
  all.set(customer, parts);
  return parts;
}

function makeParts(customer: string): Map<Product, CustomerPart> {
  const source = random(`parts of ${customer}`);
  const parts = Array.from({ length: PARTS }, (_, index): CustomerPart => {
    const product = source.pick(products());
    // Some customers number by kind, so that a word finds products and stock numbers.
    const stockNo = source.chance(0.1)
      ? `${product.line.path[0]!.split(' ')[0]!.toUpperCase()} ${100 + index}`
      : `${source.int(10, 99)}-${4000 + index}`;
    const lastOrdered = new Date(
      Date.UTC(2024, 0, 2, 8) + source.int(0, 700) * 86_400_000 + source.int(0, 32_000) * 1000,
    );
    return { product, stockNo, lastOrdered, quantity: source.int(1, 48) };
  });
  return new Map(parts.map((part) => [part.product, part]));
}
