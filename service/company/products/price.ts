import type { Customer } from '../customers.ts';
import type { Product } from './catalogue.ts';

/** A share of the list price that depends on customer and family. */
export const discountOf = (customerNumber: number, group: number) =>
  ((customerNumber + group * 7) % 26) / 100;

/** The customer's price. Without a customer there is only the list price. */
export function customerPrice({ line, price }: Product, customer?: Customer): number | undefined {
  if (!customer || price === undefined) return undefined;
  const discount = discountOf(Number(customer.number), Number(line.group));
  return Math.max(0.03, Math.round(price * (1 - discount) * 100) / 100);
}
