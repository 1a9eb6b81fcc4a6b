/*
 * Makes up the list of suppliers from one seeded generator, so that each start gives the same
 * rows, and looks up in it who sells a manufacturer's products. addressOf() takes apart the
 * address line that suppliers() puts together.
 */
import type { Company } from './company.ts';
import { companyName, phone, place } from './names.ts';
import { cities } from './places.ts';
import { random } from './random.ts';

/** With the names of the server's rows. */
export interface Supplier {
  SupplierNo: string;
  SupplierName: string;
  SupplierAddr: string;
  SupplierPhone: string;
  SupplierSecPhone: string;
  SupplierActive: 'Y' | 'N';
}

const SUPPLIERS = 800;

export function suppliers(_company: Company): Supplier[] {
  const source = random('suppliers');
  return Array.from({ length: SUPPLIERS }, (_, index) => {
    const address = place(source, source.pick(cities));
    return {
      SupplierNo: String(30_001 + index),
      SupplierName: companyName(source).toUpperCase(),
      SupplierAddr: `${address.line1}, ${address.city}, ${address.state} ${address.postal}`,
      SupplierPhone: phone(source),
      SupplierSecPhone: source.chance(0.3) ? phone(source) : '',
      SupplierActive: source.chance(0.9) ? 'Y' : 'N',
    };
  });
}

/** Who sells the products of a manufacturer, the usual one first. */
export function suppliersOf(company: Company, manufacturer = '0'): readonly Supplier[] {
  const all = company.get(suppliers);
  // Places wrap around the list: manufacturer 700 gets 700, 111 and 367. A text that is no number
  // leads to the first supplier three times.
  return [0, 211, 467].map((further) => all[(Number(manufacturer) + further) % all.length] ?? all[0]!);
}

/** "12 Mill Rd, Waco, TX 76701" in its parts. */
export function addressOf({ SupplierAddr }: Supplier) {
  // Relies on street and city having no comma followed by a space.
  const [line1 = '', city = '', end = ''] = SupplierAddr.split(', ');
  const [state = '', ...postal] = end.split(' ');
  return { line1, city, state, postal: postal.join(' ') };
}
