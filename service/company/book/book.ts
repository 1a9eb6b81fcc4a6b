import type { Company } from '../company.ts';
import { customers } from '../customers.ts';
import { type Day, dayOf } from './days.ts';
import { type Document, lineNumber, pastDocuments } from './documents.ts';
import { pastHeader } from './header.ts';

const FIRST_NEW = 900_001;

let past: { until: Day; documents: readonly Document[] } | undefined;

/**
 * All quotes and orders, with their shipments and purchases: every figure of the company is a sum of it. What
 * happened before the service started is the same for all companies; each keeps its own changes.
 */
export class Book {
  readonly #past: readonly Document[];
  /** By number: new documents, copies of those that have changed, and null for those that are gone. */
  readonly #own = new Map<string, Document | null>();
  #places: Map<string, number> | undefined;
  #last = 0;

  constructor(documents: readonly Document[]) {
    this.#past = documents;
  }

  /** In the order in which they began. */
  get documents(): readonly Document[] {
    if (!this.#own.size) return this.#past;
    return [
      ...this.#past.filter(({ number }) => !this.#own.has(number)),
      ...[...this.#own.values()].filter((each) => each !== null),
    ];
  }

  find(number = ''): Document | undefined {
    if (this.#own.has(number)) return this.#own.get(number) ?? undefined;
    this.#places ??= new Map(this.#past.map((each, at) => [each.number, at]));
    const at = this.#places.get(number);
    return at === undefined ? undefined : this.#past[at];
  }

  /** The document for whoever changes it. */
  change(number: string): Document | undefined {
    const found = this.find(number);
    if (!found || this.#own.has(number)) return found;
    const lines = found.lines.map((line, index) => ({ ...line, lineNo: lineNumber(index + 1) }));
    const copy = { ...found, header: pastHeader(found), lines };
    this.#own.set(number, copy);
    return copy;
  }

  /** Gives it the next number. */
  add(document: Omit<Document, 'number'>): Document {
    const made = { ...document, number: String(FIRST_NEW + this.#last++) };
    this.#own.set(made.number, made);
    return made;
  }

  /** Whether it has begun since the service started. */
  isNew(number: string): boolean {
    return Number(number) >= FIRST_NEW && !!this.#own.get(number);
  }

  /** As if it had never been. */
  remove(number: string) {
    this.#own.set(number, null);
  }
}

export function book(company: Company): Book {
  const today = dayOf(new Date());
  if (past?.until !== today) past = { until: today, documents: pastDocuments(company.get(customers)) };
  return new Book(past.documents);
}
