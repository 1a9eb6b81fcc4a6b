import type { Company } from '../company.ts';
import { findCustomer } from '../customers.ts';
import { organisation } from '../organisation.ts';
import { random } from '../random.ts';
import { type Document, type Line, numberOf, sumOf } from './documents.ts';
import { headerOf } from './header.ts';

const TAX_RATES = [0, 0.04, 0.0575, 0.0625, 0.07, 0.0825];

/** What a state takes of a sale; nothing is taken of what leaves the country. */
const taxRate = (state: string): number => (state ? random(`sales tax of ${state}`).pick(TAX_RATES) : 0);

/** In cents, by the ways of shipping; the company's own truck and will call cost nothing. */
const FREIGHT: Readonly<Record<string, number>> = { GR: 998, '2D': 4800, ND: 8500 };

/** Where the goods go: an address of their own, the customer's, or the branch for whoever has none. */
function stateOf(company: Company, { shipTo, customerNo, branch }: Document): string {
  // Only an export has a country.
  if (shipTo) return shipTo.country ? '' : (shipTo.state ?? '');
  const home = company.get(organisation).locations.get(branch)?.branch?.address;
  return (findCustomer(company, undefined, customerNo)?.shipping ?? home)?.state ?? '';
}

/**
 * What a document costs, in cents, wherever it is shown: from the checkout to the history. Of a shipment only its own
 * lines count; freight and services are paid with the first one.
 */
export function chargesOf(company: Company, document: Document, lines: readonly Line[] = document.lines) {
  const goods = sumOf(lines);
  const taxPart = taxRate(stateOf(company, document));
  const tax = Math.round(goods * taxPart);
  const isFirst = isFirstShipment(document, lines);
  const usual = document.lines.length ? (FREIGHT[headerOf(document).shipMethodCd] ?? 0) : 0;
  const freight = isFirst ? (document.freight ?? usual) : 0;
  const services = isFirst ? servicesOf(document) : 0;
  return { goods, taxPart, tax, freight, services, total: goods + tax + freight + services };
}

function isFirstShipment(document: Document, lines: readonly Line[]) {
  const dayOfFirst = (all: readonly Line[]) => Math.min(...all.map(({ shipped = Infinity }) => shipped));
  return dayOfFirst(lines) === dayOfFirst(document.lines);
}

/** Each is ordered at a price, or at a part of what the goods cost for which it is done: those of a line, or all. */
const servicesOf = (document: Document): number =>
  (document.services ?? []).reduce((sum, service) => {
    const { QUANTITY, VAS_UNIT_PRICE = 0, VAS_UNIT_PRICE_PCT = 0, VAS_LINE_NO, CHARGEABLE_FLAG } = service;
    if (CHARGEABLE_FLAG === 'N') return sum;
    const line = document.lines.find((each) => numberOf(document, each) === VAS_LINE_NO);
    const goods = sumOf(line ? [line] : document.lines);
    const price = Number(VAS_UNIT_PRICE) * 100 + (Number(VAS_UNIT_PRICE_PCT) * goods) / 100;
    return sum + Math.round(Number(QUANTITY) * price);
  }, 0);
