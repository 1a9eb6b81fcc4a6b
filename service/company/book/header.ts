import { type Day, dateOf, dayOf, workingDaysAfter } from './days.ts';
import type { Document } from './documents.ts';

/** Prepaid, as a parcel on the ground. */
export const usualShipping = { shipChargesCd: 'PP', shipMethodCd: 'GR', carrierCd: 'PARG' };

export interface Header extends Readonly<Record<string, string>> {
  readonly custPoNo: string;
  /** "2030-03-14", or nothing. */
  readonly dueDate: string;
  readonly shipMethodCd: string;
}

/** What stands in the header of a document, also of those that were there before the service started. */
export const headerOf = (document: Document): Header => ({
  custPoNo: '',
  dueDate: '',
  ...usualShipping,
  ...(document.header ?? pastHeader(document)),
});

/** The goods are expected when the last of them leaves; those of an open quote, when it is ordered today. */
export function pastHeader({ number, lines, quoted = 0, ordered, closed }: Document) {
  const begun = ordered ?? (closed === undefined ? dayOf(new Date()) : quoted);
  const due = Math.max(...lines.map(({ shipped }) => shipped ?? workingDaysAfter(begun, 5)));
  return { custPoNo: `PO-${40_000 + ((Number(number) * 37) % 50_000)}`, dueDate: dayText(due) };
}

const dayText = (day: Day) => dateOf(day).toLocaleDateString('sv-SE');
