/*
 * Turns an order of the book into the reply that staff see after a change, without changing the
 * order. orderReply joins the header, the customer's contact, the charges and the totals, asks
 * headerErrors what speaks against placing the order, and has lineReply describe each line.
 * Amounts are kept in cents while they are added up and become dollars only on the way out, most
 * of them a second time in the currency of the branch. That rate comes from currencyAt and has to
 * be the same for the totals and the lines.
 */
import { chargesOf } from '../company/book/charges.ts';
import { amountOf, dollars, type Document, hasLeft, type Line } from '../company/book/documents.ts';
import { type Header, headerOf } from '../company/book/header.ts';
import { sourcedQuantity } from '../company/book/sources.ts';
import { carriers, shipCharges, shipMethods } from '../company/code-lists.ts';
import type { Company } from '../company/company.ts';
import { type Customer, findCustomer } from '../company/customers.ts';
import { orderRules } from '../company/order-rules.ts';
import { organisation, upTo } from '../company/organisation.ts';
import { description } from '../company/products/catalogue.ts';
import { customerParts } from '../company/products/customer-parts.ts';
import { centerOf, stockAt, stockInCenters } from '../company/products/stock.ts';
import { percent, priceReply } from './line-prices.ts';
import { pictureName } from './product-rows.ts';

/** Stands for an order that has no customer yet. */
export const NOBODY = '99999999';

/** What a US dollar is worth where the company sells in another currency. */
const CURRENCIES: Readonly<Record<string, { code: string; rate: number }>> = {
  CN00: { code: 'CAD', rate: 1.36 },
  MX00: { code: 'MXN', rate: 17.2 },
};

/**
 * Goes up from the branch to its CORP location and looks that up. A branch that isn't known, or
 * whose country isn't listed, counts in US dollars at a rate of 1.
 */
export function currencyAt(company: Company, branch: string) {
  const location = company.get(organisation).locations.get(branch);
  const country = location && upTo('CORP', location)?.id;
  return CURRENCIES[country ?? ''] ?? { code: 'USD', rate: 1 };
}

/** Amounts of cents in dollars, and once more, with "exch" before their names, in the location's currency. */
const inBothCurrencies = (amounts: Record<string, number>, rate: number) =>
  Object.fromEntries(
    Object.entries(amounts).flatMap(([name, cents]) => [
      [name, dollars(cents)],
      [`exch${name.charAt(0).toUpperCase()}${name.slice(1)}`, dollars(cents * rate)],
    ]),
  );

/** The whole order, as every change of it is answered. */
export function orderReply(company: Company, document: Document) {
  const { number, branch, customerNo, lines } = document;
  const header = headerOf(document);
  const customer = findCustomer(company, undefined, customerNo);
  const people = customer?.contacts ?? [];
  const isNamed = ({ name }: { name: string }) =>
    name.toUpperCase() === header.custContactName?.toUpperCase();
  // The person named in the header, whatever the case of the letters, or else the customer's first
  // contact. An order without a customer has neither, and its contact fields are empty.
  const contact = people.find(isNamed) ?? people[0];
  const { code, rate } = currencyAt(company, branch);
  // In cents, each line's cost times its quantity.
  const cost = lines.reduce((sum, each) => sum + each.cost * each.quantity, 0);
  const { goods, taxPart, tax, freight, services } = chargesOf(company, document);
  // The gross profit is that of the goods alone, before tax, freight and services. Goods of 12,000
  // cents that cost 9,000 bring 30 dollars, and in a branch at 1.36 the twin field
  // exchGrossProfitDollars says 40.8.
  const amounts = { grossProfitDollars: goods - cost, mdseOrderedPrice: goods, outboundFrt: freight };
  const totals = {
    salesTaxTotal: tax,
    totalFrt: freight,
    totalVas: services,
    // What the goods cost: the others stand beside it.
    totalOrderAmt: goods,
  };
  const errors = headerErrors(customer, header, document.ordered !== undefined);
  // The order of the spreads counts: the header comes after the contact, so whatever was written
  // for this order replaces the customer's data. An order without lines isn't sourced; it needs
  // the check of its length, since every() is true for an empty list. A request is open while a
  // line that hasn't left has a purchase.
  return {
    orderCtlNo: number,
    tqLoc: branch,
    shipToCustNo: customerNo || NOBODY,
    orderTypeCd: typeOf(document),
    processStatus: 'OP',
    orderSourceCd: 'MB',
    orderSourceDesc: 'Mobile',
    isEditable: true,
    canSaveAsQuote: document.ordered === undefined,
    custContactName: contact?.name.toUpperCase() ?? '',
    custContactEmail: contact?.email ?? '',
    custContactPhone: contact?.phone ?? '',
    custContactFax: contact?.fax ?? '',
    ...header,
    shipChargesDesc: shipCharges.find((each) => each.SHIP_CHARGES_CD === header.shipChargesCd)
      ?.SHIP_CHARGES_DESC,
    shipMethodDesc: shipMethods.find((each) => each.SHIP_METHOD_CD === header.shipMethodCd)?.SHIP_METHOD_DESC,
    carrierDesc: carriers.find((each) => each.CARRIER_CD.trim() === header.carrierCd)?.CARRIER_DESC,
    headerErrorList: errors,
    hasFatalHeaderErrors: errors.length > 0,
    commercialCurrencyCd: 'USD',
    locationProfile: { FUNCTIONAL_CURRENCY_CODE: code },
    // Makes a price of a cost, which is in the branch's currency.
    orderExchange: 1 / rate,
    ...inBothCurrencies({ ...amounts, ...totals }, rate),
    mdseOrderedCost: dollars(cost),
    exchMdseOrdCustCost: dollars(cost * rate),
    grossProfitPct: percent(goods - cost, goods),
    exchGrossProfitPct: percent(goods - cost, goods),
    salesTaxPct: taxPart * 100,
    linesOrdered: lines.length,
    shipToOverride: document.shipTo ? 'Y' : 'N',
    hasVAS: !!document.services?.length,
    hasOpenRequest: lines.some(
      (line) =>
        !hasLeft(line) &&
        (line.purchased !== undefined || line.sources?.some(({ purchaseQty }) => purchaseQty > 0)),
    ),
    isSourced: lines.length > 0 && lines.every((line) => sourcedQuantity(line) >= line.quantity),
    items: lines.map((line) => lineReply(company, document, line, rate)),
  };
}

/** Nobody has placed it yet ("U"), a quote, an order. */
const typeOf = ({ quoted, ordered }: Document) =>
  ordered !== undefined ? 'O' : quoted !== undefined ? 'Q' : 'U';

/** What keeps a header from being accepted. */
function headerErrors(customer: Customer | undefined, header: Header, isOrdered: boolean): string[] {
  const { dueDate, custPoNo, carrierCd, carrierAccount } = header;
  // The Swedish format is year, month, day with leading zeros, so dates compare correctly as text:
  // 2026-03-09 comes before 2026-03-10. Today itself still passes as a due date.
  const today = new Date().toLocaleDateString('sv-SE');
  const needsPoNo = !!customer && orderRules(customer).customerPoNoRequired;
  // The codes in the list may be padded with blanks, those in a header are not, so they are
  // trimmed before comparing.
  const carrier = carriers.find(({ CARRIER_CD }) => CARRIER_CD.trim() === carrierCd);
  // Each message ends with a blank because they are joined without a separator when an order is
  // refused. With no messages the header can be accepted.
  return [
    // One that is late can still be changed.
    ...(!isOrdered && dueDate && dueDate < today ? ['The due date has passed. '] : []),
    ...(needsPoNo && !custPoNo ? ['The customer demands a PO number. '] : []),
    ...(carrier?.ACCT_REQUIRED === 'Y' && !carrierAccount
      ? [`${carrier.CARRIER_DESC} needs the customer's account. `]
      : []),
  ];
}

function lineReply(company: Company, { branch, customerNo }: Document, line: Line, rate: number) {
  const { product, quantity, lineNo, written = {}, sources = [] } = line;
  const center = centerOf(company, branch) ?? '';
  // Stays undefined for a line that was described by hand, and spreading it then adds nothing.
  // Such a line brings its item number and description in what was written for it.
  const known = product && {
    itemNo: product.itemNo,
    mfrCtlNo: product.brand.number,
    groupSerial: product.groupSerial,
    mfrName: product.brand.name.toUpperCase(),
    mfgPartNo: product.partNo,
    mfrDesc: product.partNo.toUpperCase(),
    shortDesc: description(product),
    prodGroupNo: product.line.group,
    itemImageName: pictureName(product),
    salesUOM: product.line.unit.code,
    stockingUOM: product.line.unit.code,
    custStockNo: customerNo && customerParts(company, customerNo).get(product)?.stockNo,
    avail1: stockAt(product, branch),
    avail2: stockAt(product, center),
    allDCAvail: stockInCenters(product),
  };
  // Later fields replace earlier ones. What was written on the line wins over the catalogue, but
  // not over quantity, amounts and status, which are worked out from the line itself.
  return {
    orderLineNo: lineNo,
    orderLineSuf: '00',
    ...known,
    ...written,
    avail1TQLoc: branch,
    avail2TQLoc: center,
    opQtyOrdered: quantity,
    ...inBothCurrencies({ extPrice: amountOf(line) }, rate),
    ...priceReply(line, rate),
    transferMinQty: 1,
    isEditable: !hasLeft(line),
    itemStatus: hasLeft(line) ? 'CL' : 'OP',
    isSourced: sourcedQuantity(line) >= quantity,
    sourcedQty: sourcedQuantity(line),
    // Purchases don't count as requested.
    itemSourcing: sources.map((each) => ({ ...each, qtyRequested: each.transferQty })),
  };
}
