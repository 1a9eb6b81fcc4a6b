/*
 * Answers staff's questions about the company's book, from sums by period through lists to a
 * single line, and also turns quotes into orders and copies orders. Documents are first picked by
 * branch, customer or number; `transactionsOf` then unfolds each into its quote, order, shipments
 * or purchases as they stand on a given day. `header` and `lineOf` shape these into rows, and
 * `page` cuts the lists for the caller. Amounts stay in the book's own unit until `dollars` or
 * `unitAmount` writes them out. What is open, shipped or sent follows from comparing stored days
 * with today, so the same document can read differently tomorrow.
 */
import { book } from '../company/book/book.ts';
import { chargesOf } from '../company/book/charges.ts';
import { type Day, dateOf, dayOf, inYear, workingDaysAfter } from '../company/book/days.ts';
import {
  amountOf,
  dollars,
  type Document,
  type Line,
  lineNumber,
  numberOf,
  place,
} from '../company/book/documents.ts';
import { headerOf } from '../company/book/header.ts';
import {
  type Kind,
  orderOfPurchase,
  orderOfShipper,
  priceOf,
  purchaseNumber,
  type Transaction,
  transactionsOf,
} from '../company/book/transactions.ts';
import { boughtQuantity, sourcedQuantity } from '../company/book/sources.ts';
import type { Company } from '../company/company.ts';
import { byNumber } from '../company/customers.ts';
import { dayIn } from '../company/dates.ts';
import { above, organisation } from '../company/organisation.ts';
import { description } from '../company/products/catalogue.ts';
import { customerParts } from '../company/products/customer-parts.ts';
import { centers } from '../company/products/stock.ts';
import { type Supplier, suppliersOf } from '../company/suppliers.ts';
import { type Call, GENERAL_ERROR, type Operations, page, Refusal } from '../operation.ts';
import { priced, unitAmount } from './line-prices.ts';
import { copyNotes } from './notes.ts';
import { pictureName } from './product-rows.ts';
import { coverage } from './staff.ts';
import { WRITE } from './staff-orders.ts';

/** What staff look up: the business of a place from its sums down to one line. */
export const transactions: Operations = {
  'TorvekMobileTransactions.OrderSummary': {
    signedIn: 'ULDA',
    required: ['tqLoc', 'userRole'],
    answer: (call) => summary(call),
  },
  'TorvekMobileTransactions.TorvekMobileTransactionSummary': {
    signedIn: 'ULDA',
    required: ['tqLoc', 'userRole'],
    answer: (call) => summary(call),
  },
  'TorvekMobileTransactions.OrderManagementOrderList': {
    signedIn: 'ULDA',
    required: ['OTW_currLoc', 'tabType', 'omType'],
    answer: (call) => orderList(call),
  },
  'TorvekMobileTransactions.TransactionsCorpAccount': {
    signedIn: 'ULDA',
    required: ['tqLoc', 'acct', 'type'],
    answer(call) {
      const { acct, type, dateFrom, dateTo } = call.params;
      const known = byNumber(call.company);
      // A customer without a corporate account yields undefined here, which equals no account
      // number given.
      const found = allOf(call.company, ({ customerNo }) => known.get(customerNo)?.corporate?.number === acct)
        .filter(({ kind, status }) => kind === type && status !== 'CL')
        .filter(isWithin(dateFrom, dateTo));
      return page(
        call,
        found.toReversed().map((each) => header(call.company, each)),
      );
    },
  },
  'TorvekMobileTransactions.TorvekMobileTransactionList': {
    signedIn: 'ULDA',
    required: ['teamId', 'type'],
    answer(call) {
      const { teamId, type = '' } = call.params;
      // `allOf` gives the oldest document first. Reversing before the sort matters because the
      // sort is stable: transactions of the same day keep the newest document on top.
      const found = allOf(call.company, ofBranches(coverage(call, teamId)))
        .filter((each) => teamCode(each) === type)
        .toReversed()
        .toSorted((a, b) => b.day - a.day);
      return page(
        call,
        found.map((each, index) => teamRow(call.company, each, index)),
      );
    },
  },
  'PurchaseOrderMgmt.PurchaseOrderMgmtList': {
    signedIn: 'ULDA',
    answer(call) {
      const { EMULATION_LOC, LS_SCH_CREATION_DATE_FROM: from, LS_SCH_CREATION_DATE_TO: to } = call.params;
      // Without `EMULATION_LOC` the user's own rollup counts. `coverage` throws when the user has
      // no access there, so no list is built in that case.
      const found = allOf(call.company, ofBranches(coverage(call, EMULATION_LOC ?? call.session.rollup)))
        .filter(({ kind }) => kind === 'PO')
        .filter(isWithin(from, to));
      return page(
        call,
        found.toReversed().map((each) => header(call.company, each)),
      );
    },
  },
  'TorvekMobileTransactions.TransactionLineItemDetail': {
    signedIn: 'ULDA',
    required: ['tqLoc', 'type'],
    answer(call) {
      const found = transactionOf(call);
      // A transaction that isn't found is an empty list here, not a refusal.
      if (!found) return { rows: [], rows_count: 0 };
      const rows = found.lines.map((line) => ownLine(call.company, found, line));
      // The totals are those of the whole transaction, whichever page of its lines is returned.
      return { ...page(call, rows), TOTALS_DATA: totalsOf(call.company, found) };
    },
  },
  'TorvekMobileTransactions.OrderManagementLineItemDetail': {
    signedIn: 'ULDA',
    required: ['tqLoc', 'orderCtlNo', 'orderLineNo', 'orderTypeCd'],
    answer(call) {
      const { tqLoc, orderCtlNo, orderLineNo } = call.params;
      const document = call.company.get(book).find(orderCtlNo);
      const line = document?.lines.find((each) => numberOf(document, each) === orderLineNo);
      // A missing document, a missing line and a document of another branch all get the same
      // refusal.
      if (!document || !line || document.branch !== tqLoc)
        throw new Refusal(GENERAL_ERROR, 'There is no such line.');
      return lineDetail(call.company, document, line);
    },
  },
  'TorvekMobileOrder.SaveQuoteAsOrder': {
    rights: WRITE,
    required: ['tqLoc', 'orderCtlNo'],
    answer(call) {
      const quote = documentOf(call, call.params.tqLoc, call.params.orderCtlNo);
      // An open quote has a quoted day but neither an ordered nor a closed one; anything else is
      // refused before the document is touched.
      if (quote.quoted === undefined || quote.ordered !== undefined || quote.closed !== undefined)
        throw new Refusal(GENERAL_ERROR, 'Only an open quote becomes an order.');
      place(quote, 'ordered');
    },
  },
  'TorvekMobileOrder.CopyOrderConsolidated': {
    rights: WRITE,
    required: ['orderInfo'],
    answer(call) {
      const { tqLoc, ordersToCopy } = call.json<Record<string, string>>('orderInfo') ?? {};
      // Despite its plural name, `ordersToCopy` is taken as the number of one document.
      const copied = documentOf(call, tqLoc, ordersToCopy);
      const { branch, customerNo, shipTo, freight } = copied;
      const isRepriced = call.params.UPDATE_PRICING === 'Y';
      // Only these members are carried over, so days of shipping or buying and chosen sources stay
      // behind. A line without a catalogue product keeps its price even when repricing is asked
      // for, as there is no product to price. Lines are numbered afresh from 1 in their old order.
      const lines = copied.lines.map(({ product, quantity, price, cost, written: words }, index) => ({
        product,
        quantity,
        ...(isRepriced && product ? priced(call.company, copied, product) : { price, cost }),
        written: words,
        lineNo: lineNumber(index + 1),
      }));
      // `ofItsOwn` is spread last, so it overrides the customer's order number, release number and
      // due date taken from the copied header.
      const made = call.company
        .get(book)
        .add({ branch, customerNo, header: { ...headerOf(copied), ...ofItsOwn() }, shipTo, freight, lines });
      if (call.params.COPY_NOTEBOOK === 'Y') {
        // The notes under "0" are copied first, then those of each line. Old and new lines are
        // paired by position, since a line's number may differ in the copy.
        copyNotes(call, [copied.number, '0'], [made.number, '0']);
        copied.lines.forEach((line, index) =>
          copyNotes(call, [copied.number, numberOf(copied, line)], [made.number, lines[index]!.lineNo]),
        );
      }
      return { NEW_OCN: made.number };
    },
  },
};

/**
 * Read anew at each use, so a server that runs past midnight moves on to the next day.
 */
const today = () => dayOf(new Date());
/** What a copy doesn't take over. */
const ofItsOwn = () => ({ custPoNo: '', custReleaseNo: '', dueDate: dayIn(1) });

/**
 * The Swedish locale writes a date as year-month-day with leading zeros, which makes it easy to
 * split: 2025-01-02 comes out as "01/02/2025", or as "2025-01-02" with the hyphen. A day that
 * isn't set becomes an empty text.
 */
const written = (day: Day | undefined, separator: '/' | '-' = '/') => {
  if (day === undefined) return '';
  const [year, month, date] = dateOf(day).toLocaleDateString('sv-SE').split('-');
  return separator === '/' ? `${month}/${date}/${year}` : `${year}-${month}-${date}`;
};

/**
 * Turns a test of branches, as `coverage` returns it, into the test of documents that `allOf`
 * expects.
 */
const ofBranches =
  (covers: (branch: string) => boolean) =>
  ({ branch }: Document) =>
    covers(branch);

/** As they are today, the oldest document first. */
export const allOf = (company: Company, counts: (document: Document) => boolean): Transaction[] => {
  // The day is taken once, so that all documents of a list are judged by the same one.
  const asOf = today();
  return company
    .get(book)
    .documents.filter(counts)
    .flatMap((document) => transactionsOf(document, asOf));
};

/** "m/d/Y" or "Y-m-d"; without a date nothing is left out on that side. */
function isWithin(from?: string, to?: string) {
  // JavaScript reads a bare "2025-01-02" as midnight UTC, which is still the day before in
  // American time zones. Adding noon makes it local time; "1/2/2025" is read as local already.
  const day = (text: string) => dayOf(new Date(text.includes('-') ? `${text}T12:00` : text));
  // Both ends are included; a missing one becomes infinite and so excludes nothing.
  const [first, last] = [from ? day(from) : -Infinity, to ? day(to) : Infinity];
  return (each: Transaction) => each.day >= first && each.day <= last;
}

// --- sums

const types: Readonly<Record<string, (each: Transaction) => boolean>> = {
  'Vendor POs': ({ kind }) => kind === 'PO',
  // The keys serve as the `type` that callers send and as the `TYPE` in the rows, so renaming one
  // changes what goes over the wire.
  Quotes: ({ kind }) => kind === 'Q',
  'Open Orders': ({ kind, status }) => kind === 'O' && status !== 'CL',
  'Closed Orders': ({ kind, status }) => kind === 'O' && status === 'CL',
  Shippers: ({ kind }) => kind === 'SH',
};

/**
 * Each function gives the first day of its period for the day on which it ends: for 14 March these
 * are 14 March, 1 March and 1 January. The names also become prefixes of members, such as
 * `MTD_QTY`.
 */
const periods = {
  TODAY: (day: Day) => day,
  MTD: (day: Day) => dayOf(new Date(dateOf(day).getFullYear(), dateOf(day).getMonth(), 1)),
  YTD: (day: Day) => dayOf(new Date(dateOf(day).getFullYear(), 0, 1)),
};
type Sums = Record<keyof typeof periods, { quantity: number; amount: number }>;

/** How many there are of each type, or of one type at each place below. */
function summary(call: Call) {
  const { company, params } = call;
  const { tqLoc = '', type } = params;
  const { locations } = company.get(organisation);
  const location = locations.get(tqLoc);
  // This throws for a location out of the user's reach or of another role than `userRole`, before
  // anything is counted.
  const covers = coverage(call, tqLoc, params.userRole);
  const places = new Map<string, string | undefined>();
  /** The place below the location to which a branch belongs; the location itself when types are counted. */
  const placeOf = (branch: string) => {
    // Branches outside are remembered as undefined, so the test has to be `has`; looking at the
    // value would work them out again for every document.
    if (!places.has(branch)) {
      const home = locations.get(branch);
      // Climbs from the branch until it meets the place directly under the location. Asked for a
      // division, a branch therefore counts towards its region there, not under its own name.
      const below = home && [home, ...above(home)].find(({ parent }) => parent === location);
      places.set(branch, covers(branch) ? (type ? below?.id : tqLoc) : undefined);
    }
    return places.get(branch);
  };
  const names = type ? [type] : Object.keys(types);
  // The types exclude one another, so the first match is the only one. When a single type is asked
  // for, other transactions get no name and are skipped.
  const nameOf = (each: Transaction) => names.find((name) => types[name]?.(each));
  // Dropping documents without a place here is what makes the `!` on `placeOf` below hold.
  const documents = company.get(book).documents.filter(({ branch }) => placeOf(branch));
  const sumsAt = (asOf: Day) => {
    // The periods start from `asOf`, not from today, so that the same function can serve last
    // year's figures.
    const starts = Object.entries(periods).map(([name, first]) => [name as keyof Sums, first(asOf)] as const);
    const groups = new Map<string, Sums>();
    for (const each of documents.flatMap((document) => transactionsOf(document, asOf))) {
      const name = nameOf(each);
      if (!name) continue;
      const key = type ? placeOf(each.document.branch)! : name;
      const sums = groups.get(key) ?? noSums();
      groups.set(key, sums);
      for (const [period, from] of starts) {
        // The periods overlap on purpose: a transaction of today counts in all three, one from
        // earlier this month in `MTD` and `YTD`.
        if (each.day < from) continue;
        sums[period].quantity++;
        sums[period].amount += priceOf(each);
      }
    }
    return groups;
  };
  // The second run looks at the book as it stood on this day a year ago, statuses included, so a
  // part of this year is compared with the same part of the last.
  const [now, before] = [sumsAt(today()), sumsAt(inYear(today(), -1))];
  const below = (location?.children ?? []).filter(({ role }) => role !== 'TEAM').map(({ id }) => id);
  // Rows follow the fixed names or the places below, not the groups found, so whatever had no
  // business still gets a row of zeros.
  const rows = (type ? below : names).map((key) => ({
    TYPE: type || key,
    TQ_LOC: type ? key : tqLoc,
    NAME: '',
    ...figuresOf(now.get(key) ?? noSums(), before.get(key) ?? noSums()),
    AS_OF_DATE: written(today(), '-'),
  }));
  return { ...page(call, rows), isBranch: !!type && location?.role === 'REG' };
}

/**
 * A function and not a constant, because `summary` adds to the objects in place; a shared one
 * would mix the groups.
 */
const noSums = (): Sums => ({
  TODAY: { quantity: 0, amount: 0 },
  MTD: { quantity: 0, amount: 0 },
  YTD: { quantity: 0, amount: 0 },
});

const figuresOf = (now: Sums, before: Sums) =>
  Object.fromEntries(
    (Object.keys(periods) as (keyof Sums)[]).flatMap((name) => {
      const [{ quantity, amount }, old] = [now[name], before[name]];
      // The change in percent, rounded to one decimal: from 300 to 400 gives 333 after rounding,
      // then 33.3. With no amount a year ago it is 0, which avoids dividing by zero.
      const change = old.amount ? Math.round((1000 * (amount - old.amount)) / old.amount) / 10 : 0;
      return [
        [`${name}_QTY`, quantity],
        [`${name}_DOLLARS`, dollars(amount)],
        [`${name}_PCT_CHG`, change],
      ];
    }),
  );

// --- lists

/** What staff have begun on a mobile device, and nobody has submitted yet. */
const isUnfinished = ({ quoted, ordered, lines }: Document) =>
  quoted === undefined && ordered === undefined && lines.length > 0;

/**
 * Dressed as an open order of today, so that the filters and rows for orders can take it. A search
 * by date therefore tests it against today, not the day it was begun.
 */
const asUnfinished = (document: Document): Transaction => {
  const { number, lines } = document;
  return { kind: 'O', status: 'OP', number, document, lines, day: today() };
};

/**
 * Takes the same arguments as `allOf`, so `orderList` can use either.
 */
const unfinished = (company: Company, counts: (document: Document) => boolean) =>
  company
    .get(book)
    .documents.filter((each) => isUnfinished(each) && counts(each))
    .map(asUnfinished);

/** What has left in part is open too. */
const isOfStatus = (each: Transaction, status: string) =>
  each.status === status || (status === 'OP' && each.status === 'PS');

/**
 * Case and blanks around the wanted value don't matter, and a missing member equals an empty
 * value.
 */
const isAlike = (found: string | undefined, value: string) =>
  (found ?? '').toLowerCase() === value.trim().toLowerCase();

/** What is to be done for a line: find it somewhere ("SR"), which includes buying it, or send it ("SH"). */
function nextStepOf(line: Line) {
  // A line without a shipping day counts as never shipped, and one without a sending day as having
  // nothing still to come.
  const { shipped = Infinity, sent = 0, quantity } = line;
  if (shipped <= today()) return '';
  // Of 10 wanted with 6 sourced, the step is "SR". With all 10 sourced it is "SH", unless the
  // purchase is only sent on a later day, which makes it "SR" again.
  return sourcedQuantity(line) < quantity || sent > today() ? 'SR' : 'SH';
}

function orderList(call: Call) {
  const { company, params } = call;
  const kinds: Record<string, readonly Kind[]> = { O: ['O'], Q: ['Q'], B: ['O', 'Q'] };
  // An unknown or missing code means orders and quotes together. "UFM" falls back to this too,
  // which lets the unfinished ones through, as they are of kind "O".
  const wanted =
    params.omType === 'Shipper' ? ['SH'] : (kinds[params.OM_ORDER_SRCH_ORDERS_OR_QUOTES!] ?? kinds.B!);
  const { OM_ORDER_SRCH_STATUS: status, OM_ORDER_SRCH_CUSTOMER, OM_ORDER_SRCH_CURR_ACCOUNT_REP } = params;
  // Exclusion turns the status test round, so excluding "OP" also leaves out what has been shipped
  // in part.
  const isExcluded = params.OM_ORDER_SRCH_STATUS_EXCLUDE === 'Y';
  const known = byNumber(company);
  const branch = params.OTW_currLoc;
  // Access is checked for the emulated location; the branch asked for must then lie inside it, or
  // the list is simply empty.
  const covers = coverage(call, params.EMULATION_LOC ?? call.session.rollup);
  const list = params.OM_ORDER_SRCH_ORDERS_OR_QUOTES === 'UFM' ? unfinished : allOf;
  const found = list(
    company,
    (each) =>
      each.branch === branch &&
      covers(branch) &&
      (!OM_ORDER_SRCH_CUSTOMER || each.customerNo === OM_ORDER_SRCH_CUSTOMER) &&
      (!OM_ORDER_SRCH_CURR_ACCOUNT_REP ||
        known.get(each.customerNo)?.representative?.user === OM_ORDER_SRCH_CURR_ACCOUNT_REP),
  )
    .filter((each) => wanted.includes(each.kind))
    .filter((each) => !status || isOfStatus(each, status) !== isExcluded)
    .filter(isWithin(params.OM_OTHER_DATE_LO, params.OM_OTHER_DATE_HI));
  const { OM_ORDER_SRCH_ACTION: step, OM_ORDER_SRCH_CSN: stockNo = '' } = params;
  const isWanted = (document: Document, line: Line) =>
    (!step || nextStepOf(line) === step) &&
    (!stockNo || isAlike(itemOf(company, document, line).CUST_STK_NO, stockNo));
  // On the "orders" tab a transaction appears once if at least one of its lines is wanted;
  // otherwise each wanted line gets a row. There the line's members are spread last, so its
  // `EXTENDED_PRICE` and `OPEN_QTY` replace those of the transaction.
  const rows = found.flatMap((each) => {
    const lines = each.lines.filter((line) => isWanted(each.document, line));
    if (params.tabType === 'orders') return lines.length ? [header(company, each)] : [];
    return lines.map((line) => ({ ...header(company, each), ...lineOf(company, each, line) }));
  });
  // The written date sorts by its month; whom a shipment goes to has a name of its own.
  if (params.sort) params.sort = params.sort.replace('ORDER_DATE', 'ORDER_CREATION');
  // The name is replaced in the call's own parameters because `page` receives the call and no
  // separate sort.
  if (params.sort && wanted.includes('SH'))
    params.sort = params.sort.replace('CUSTOMER_NAME', 'T_SHIP_TO_NAME');
  // Makes a test that compares one member of a row as a whole, not a part of it, with the value
  // searched for.
  const same = (name: string) => (row: object, value: string) =>
    isAlike((row as Record<string, string | undefined>)[name], value);
  const { rows: orders, rows_count: orders_count } = page(call, rows, {
    OM_ORDER_SRCH_CPO: same('CUST_PO_NO'),
    OM_ORDER_SRCH_OCN: same('ORDER_CTL_NO'),
  });
  return { orders, orders_count };
}

/** Dates that the server writes in this order can also be sorted. */
const sortable = (day: Day) => written(day, '-').replaceAll('-', '/');

function header(company: Company, transaction: Transaction) {
  const { kind, status, number, document, lines, day } = transaction;
  const { branch } = document;
  // The customer may be unknown; the name and the representative are then empty instead of
  // failing.
  const customer = byNumber(company).get(document.customerNo);
  const name = customer?.name.toUpperCase() ?? '';
  // Counts lines, not pieces, although it goes out as `OPEN_QTY`. A line shipped today is no
  // longer open.
  const open = lines.filter(({ shipped = Infinity }) => shipped > today()).length;
  const common = {
    T_TQ_LOC: branch,
    T_SHORT_NAME: company.get(organisation).locations.get(branch)?.name.toUpperCase(),
    ORDER_TYPE_CD: kind,
    T_PO_STATUS: status,
    CURR_ACCOUNT_REP_ID: customer?.representative?.user ?? '',
    CURR_ACCOUNT_REP_NAME: customer?.representative?.name.toUpperCase() ?? '',
  };
  // A purchase is treated as having exactly one line: the supplier comes from the first, and the
  // counts are fixed accordingly.
  if (kind === 'PO')
    return {
      ...common,
      T_PURCH_CTL_NO: number,
      T_PURCH_ORD_REF_NO: `OCN-${document.number}`,
      T_SHIP_TO_TQ_LOC: branch,
      T_SUP_LOC_NAME: supplierOf(company, lines[0]!).SupplierName,
      T_PO_COST: dollars(priceOf(transaction)),
      T_PO_LINES: 1,
      T_OPEN_PO_LINES: status === 'CL' ? 0 : 1,
      T_CREATION_DATE: written(day),
    };
  // The due date is kept with hyphens and goes out with slashes, its parts in the same order.
  const { custPoNo, dueDate } = headerOf(document);
  // A quote has no ordered day, so its own day stands in. The day is written twice, month first
  // for display and year first for sorting.
  const order = {
    ...common,
    ORDER_CTL_NO: document.number,
    ENTERED_BY: document.enteredBy ?? '',
    CUST_PO_NO: custPoNo,
    ORDER_DATE: written(document.ordered ?? day),
    ORDER_CREATION: written(document.ordered ?? day, '-'),
    DUE_DATE: dueDate.replaceAll('-', '/'),
    EXTENDED_PRICE: dollars(priceOf(transaction)),
  };
  if (kind === 'SH')
    return {
      ...order,
      SHIPPER_CTL_NO: number,
      T_SHIP_TO_NAME: name,
      T_SHIP_TO_CUST_NO: document.customerNo,
      SHIP_DATE: sortable(day),
      INVOICE_DATE: written(workingDaysAfter(day, 1)),
      DETAIL_LINES: lines.length,
      INVOICE_TOTAL: totalsOf(company, transaction).INVOICE_TOTAL,
    };
  return {
    ...order,
    CUSTOMER_NAME: name,
    CUSTOMER_NO: document.customerNo,
    LINES: lines.length,
    LINES_ORDERED: lines.length,
    OPEN_QTY: open,
    TOTAL_ORDER_AMT: totalsOf(company, transaction).TOTAL_ORDER_AMT,
  };
}

/** The goods with what is paid beside them. */
export function totalsOf(company: Company, transaction: Transaction): Readonly<Record<string, number>> {
  const { kind, document, lines } = transaction;
  // A purchase has no tax, freight or services added; its total is its price alone.
  if (kind === 'PO') return { TOTAL_ORDER_AMT: dollars(priceOf(transaction)) };
  // The charges are worked out for the transaction's own lines, so a shipment of part of an order
  // is charged for that part. The total's name depends on the kind, which `header` relies on when
  // it picks one.
  const { tax, freight, services, total } = chargesOf(company, document, lines);
  return {
    TAX_AMT: dollars(tax),
    TOTAL_FRT: dollars(freight),
    TOTAL_VAS: dollars(services),
    OTHER_CHARGES: 0,
    [kind === 'SH' ? 'INVOICE_TOTAL' : 'TOTAL_ORDER_AMT']: dollars(total),
  };
}

function itemOf(company: Company, { customerNo }: Document, { product, written: words }: Line) {
  // The stock number written on the line wins over the one in the customer's parts list; without
  // either it is empty.
  const CUST_STK_NO =
    words?.custStockNo ||
    (product && customerNo && customerParts(company, customerNo).get(product)?.stockNo) ||
    '';
  // Goods from outside the catalogue all share one item number, and the rest comes from what was
  // written on the line.
  if (!product)
    return {
      ITEM_NO: '99999999',
      T_MFR_CTL_NO: words?.mfrCtlNo ?? '',
      GROUP_SERIAL: words?.groupSerial ?? '',
      ITEM_DESC: words?.shortDesc ?? '',
      MFG_PART_NO: words?.mfgPartNo ?? '',
      CUST_STK_NO,
    };
  // Without a picture the member is left out altogether, rather than sent empty.
  const image = pictureName(product);
  return {
    ITEM_NO: product.itemNo,
    T_MFR_CTL_NO: product.brand.number,
    GROUP_SERIAL: product.groupSerial,
    MFG_PART_NO: product.partNo,
    ITEM_DESC: `${product.brand.name} ${product.partNo}, ${description(product)}`,
    CUST_STK_NO,
    ...(image && { PRIMARY_IMAGE: image }),
  };
}

/** What a line's row says beside that of its transaction. */
function lineOf(company: Company, { kind, document }: Transaction, line: Line) {
  const { quantity, shipped = Infinity } = line;
  // The same number goes out under a different name for a shipment than for the other kinds.
  const number = numberOf(document, line);
  return {
    ...itemOf(company, document, line),
    ...(kind === 'SH' ? { SHIPPER_LINE_NO: number } : { ORDER_LINE_NO: number }),
    EXTENDED_PRICE: dollars(amountOf(line)),
    EXTENDED_PRICE_ALL: dollars(amountOf(line)),
    QTY_ORDERED: quantity,
    OPEN_QTY: shipped > today() ? quantity : 0,
  };
}

/** A line in the list of its own transaction, where some members have other names. */
function ownLine(company: Company, transaction: Transaction, line: Line) {
  // `CUSTOMER_NO` is taken out of the row to go back in as `CUST_NO`, and the line's number
  // likewise returns as `LINE_NO`.
  const { CUSTOMER_NO, ...row } = header(company, transaction) as Record<string, unknown>;
  const { ORDER_LINE_NO: _number, ...more } = lineOf(company, transaction, line) as Record<string, unknown>;
  // A purchase shows what the company pays, the other kinds what the customer pays.
  const price = unitAmount(transaction.kind === 'PO' ? line.cost : line.price);
  return {
    ...row,
    ...more,
    ORDER_CTL_NO: transaction.document.number,
    CUST_NO: CUSTOMER_NO,
    LINE_NO: numberOf(transaction.document, line),
    ORDER_QTY: line.quantity,
    SHIP_QTY: transaction.kind === 'SH' ? line.quantity : 0,
    ITEM_PRICE: price,
    UNIT_SELL_PRICE: price,
  };
}

/**
 * For goods outside the catalogue, the manufacturer's number written on the line takes the place
 * of the brand's.
 */
const sellersOf = (company: Company, { product, written: words }: Line) =>
  suppliersOf(company, product?.brand.number ?? words?.mfrCtlNo);

/** From whom it is bought: the usual one, unless staff have chosen another. */
export function supplierOf(company: Company, line: Line): Supplier {
  const sellers = sellersOf(company, line);
  // A source counts as chosen only if it is of type "V" with a quantity to purchase. If its number
  // isn't among the sellers, the first seller is used, so the list must not be empty.
  const chosen = line.sources?.find(({ locType, purchaseQty }) => locType === 'V' && purchaseQty);
  return sellers.find(({ SupplierNo }) => SupplierNo === chosen?.requestTo) ?? sellers[0]!;
}

const codes = { Q: 'QU', PO: 'PO', SH: 'SH' } as const;
/**
 * Orders are missing from `codes` because they split by status: "CO" when closed, "OO" otherwise.
 * The team list compares the result with the `type` it is sent.
 */
const teamCode = ({ kind, status }: Transaction) =>
  kind === 'O' ? (status === 'CL' ? 'CO' : 'OO') : codes[kind];

/** A team's rows have the same few members, whatever they are. */
function teamRow(company: Company, transaction: Transaction, index: number) {
  // `SEQ` comes from the position in the full list, before it is cut into pages, so it runs on
  // from one page to the next.
  const { kind, number, document, lines, day } = transaction;
  return {
    TYPE_CODE: teamCode(transaction),
    TYPE: Object.keys(types).find((each) => types[each]!(transaction)),
    CTL_NO: number,
    REF_INFO:
      kind === 'PO'
        ? `OCN-${document.number}`
        : byNumber(company).get(document.customerNo)?.name.toUpperCase(),
    CUST_NO: document.customerNo,
    T_TQ_LOC: document.branch,
    TRANS_DATE: written(day, '-'),
    DUE_DATE: headerOf(document).dueDate,
    TRANS_AMT: dollars(priceOf(transaction)),
    LINES: lines.length,
    SEQ: index + 1,
  };
}

// --- one of them

function transactionOf({ company, params }: Call): Transaction | undefined {
  const { tqLoc, type, ctlNo, shipperCtlNo, poNo } = params;
  // The book is searched by order, so a shipment's or purchase's number is first led back to its
  // order. A shipment's number goes before a purchase's, and the comparison below must keep the
  // same precedence.
  const order = shipperCtlNo ? orderOfShipper(shipperCtlNo) : poNo ? orderOfPurchase(poNo) : ctlNo;
  const document = company.get(book).find(order);
  if (!document || document.branch !== tqLoc) return undefined;
  const found = transactionsOf(document, today());
  if (type === 'SH' || type === 'PO') return found.find(({ number }) => number === (shipperCtlNo || poNo));
  // No list shows it: whoever has closed it on their device only knows its number.
  if (type === 'AO' && isUnfinished(document)) return asUnfinished(document);
  // Any other type gets the document itself, as an order or a quote.
  return found.find(({ kind }) => kind === 'O' || kind === 'Q');
}

/** Of a branch for which the user may act. */
function documentOf(call: Call, tqLoc = '', number = ''): Document {
  // `coverage` throws without access to the location, and its test then requires the location to
  // be a branch itself. Only after that is the document fetched with `change`.
  const found = coverage(call, tqLoc)(tqLoc) ? call.company.get(book).change(number) : undefined;
  // The number may belong to another branch than the one checked above, so the branch is compared
  // as well.
  if (!found || found.branch !== tqLoc) throw new Refusal(GENERAL_ERROR, 'The order does not exist.');
  return found;
}

function lineDetail(company: Company, document: Document, line: Line) {
  const { price, cost, quantity, shipped, purchased, sent } = line;
  const [first, second] = byNumber(company).get(document.customerNo)?.contacts ?? [];
  const purchase = purchased === undefined ? '' : purchaseNumber(document, line);
  // The shipment is found by the identity of the line object, so `line` must come from this very
  // document; a copy would match none.
  const shipper = transactionsOf(document, today()).find(
    ({ kind, lines }) => kind === 'SH' && lines.includes(line),
  );
  const supplier = supplierOf(company, line);
  // Days in a document can lie ahead of today; such steps are held back until their day has come.
  const past = (day: Day | undefined): day is Day => day !== undefined && day <= today();
  // Gives a list of one row or none, so the results can be spread into the history. When no number
  // is passed, or it is undefined, the document's own is shown.
  const event = (
    day: Day | undefined,
    TRAN_TYPE_DESC: string,
    status: string,
    number = document.number,
    TRAN_QTY = quantity,
  ) =>
    past(day)
      ? [
          {
            TRAN_DATE: written(day),
            TRAN_TYPE_DESC,
            TRAN_STATUS_DESC: status,
            TRAN_CTL_NO: number,
            TRAN_QTY,
          },
        ]
      : [];
  const isOrdered = document.ordered !== undefined;
  // The margin is a percentage of the price with two decimals: a price of 3 and a cost of 2 give
  // 3333 after rounding, then 33.33. A price of zero gives 0 instead of a division by zero. Among
  // the sources, only the supplier from whom the line is bought gets the purchase's number and
  // status.
  return {
    ORDER_ITEM: {
      UNIT_SELL_PRICE: unitAmount(price),
      UNIT_COST: unitAmount(cost),
      CUSTOMER_COST: unitAmount(cost),
      GP_PERCENT: price ? Math.round((10_000 * (price - cost)) / price) / 100 : 0,
      PRIMARY_CONTACT_NAME: first?.name.toUpperCase() ?? '',
      PRIMARY_CONTACT_TYPE: first?.description ?? '',
      PRIMARY_CONTACT_PHONE: first?.phone ?? '',
      SECONDARY_CONTACT_NAME: second?.name.toUpperCase() ?? '',
      SECONDARY_CONTACT_TYPE: second?.description ?? '',
      SECONDARY_CONTACT_PHONE: second?.phone ?? '',
      ...(past(shipped) && {
        TRAN_CARRIER: 'PARCEL GROUND',
        TRAN_CARRIER_ACCT: '',
        TRAN_TRACKING_NO: `1Z${document.number}${numberOf(document, line)}`.padEnd(18, '0'),
      }),
    },
    ORDER_STATUS_DETAIL: {
      rows: [
        ...event(document.quoted, 'QUOTE', isOrdered ? 'Converted' : 'Open'),
        ...event(document.ordered, 'ORDER', past(shipped) ? 'Closed' : 'Open'),
        ...event(
          purchased,
          'PURCHASE ORDER',
          past(sent) ? 'Sent' : 'Planned',
          purchase,
          boughtQuantity(line) || quantity,
        ),
        ...event(shipped, 'SHIPMENT', 'Shipped', shipper?.number),
      ],
    },
    SOURCING_DATA: {
      rows: sourcesOf(company, line).map((source) => ({
        ...source,
        ...(purchase &&
          source.SUP_LOC_NO === supplier.SupplierNo && {
            T_PO_STATUS_DESC: past(shipped) ? 'CLOSED' : past(sent) ? 'OPEN' : 'PLANNED',
            PO_CTL_NO: purchase,
            DEFAULT_TRANSMISSION: 'EM',
          }),
      })),
    },
  };
}

/** What staff have chosen: suppliers, or places of the company, which aren't among those. */
function sourcesOf(company: Company, line: Line) {
  const { sources, purchased } = line;
  const { locations } = company.get(organisation);
  const ofSupplier = ({ SupplierNo, SupplierName, SupplierPhone }: Supplier) => ({
    SUP_LOC_NO: SupplierNo,
    SUP_LOC_NAME: SupplierName,
    SUP_PHONE_NO: SupplierPhone,
  });
  // If nobody has chosen, a line already due to be bought shows its usual supplier, and any other
  // line shows nothing.
  if (!sources) return purchased === undefined ? [] : [ofSupplier(supplierOf(company, line))];
  return sources.map(({ requestTo }) => {
    const supplier = sellersOf(company, line).find(({ SupplierNo }) => SupplierNo === requestTo);
    // A place of the company goes out with an empty `SUP_LOC_NO`, which keeps `lineDetail` from
    // attaching the purchase to it. If no place is found either, the bare number serves as the
    // name.
    const own = locations.get(requestTo) ?? centers.find(({ id }) => id === requestTo);
    return supplier
      ? ofSupplier(supplier)
      : { SUP_LOC_NO: '', SUP_LOC_NAME: own?.name.toUpperCase() ?? requestTo };
  });
}
