import type { Company } from '../company.ts';
import { book } from './book.ts';
import { type Day, dateOf, dayOf, inYear } from './days.ts';
import { dollars } from './documents.ts';
import { totals } from './figures.ts';

/** What customers have been invoiced since the beginning of the year, and until the same day of the year before. */
export function yearlySales(company: Company) {
  const until = (to: Day) => {
    const from = dayOf(new Date(dateOf(to).getFullYear(), 0, 1));
    return totals(company.get(book).documents, 'sales', { from, to }, ({ customerNo }) => customerNo);
  };
  const today = dayOf(new Date());
  const [now, before] = [until(today), until(inYear(today, -1))];
  return (customerNo: string) => ({
    thisYear: dollars(now.get(customerNo)?.amount ?? 0),
    lastYear: dollars(before.get(customerNo)?.amount ?? 0),
  });
}
