/*
 * Works out alerts afresh for each call by holding the access-filtered rules against the
 * transactions of recent documents in the company's book. Lists and counts go through found, which
 * applies the filters of the call, while a single alert is looked up through find by its number.
 * Both build on alertsAbout, so they agree on what an alert is and how it is numbered. The only
 * state kept here is who marked which alert as read or unread, and alertsAbout lays those marks
 * over a default as it builds each alert.
 */
import { type AlertRule, typeOf } from '../company/alert-rules.ts';
import { FIELD } from '../company/alert-types.ts';
import { book } from '../company/book/book.ts';
import { dateOf, type Day, dayOf } from '../company/book/days.ts';
import { dollars, type Document } from '../company/book/documents.ts';
import {
  priceOf,
  orderOfPurchase,
  orderOfShipper,
  type Transaction,
  transactionsOf,
} from '../company/book/transactions.ts';
import type { Company } from '../company/company.ts';
import { byNumber } from '../company/customers.ts';
import { dayText } from '../company/dates.ts';
import { random } from '../company/random.ts';
import { addressOf, suppliers } from '../company/suppliers.ts';
import {
  type Call,
  contains,
  existing,
  GENERAL_ERROR,
  type Operations,
  page,
  Refusal,
} from '../operation.ts';
import { isMet, valueOf, waitOf } from './alert-criteria.ts';
import { alertAccess as access, mediaOf, rulesFor, typeNames } from './alert-rules.ts';
import { coverage, branchesOf } from './staff.ts';
import { supplierOf } from './transactions.ts';
import { locationOf } from './user-data.ts';

/** What the rules have found in the company's book, for those who want to hear of it. */
export const alerts: Operations = {
  'AlertsManagement.Alerts': {
    ...access,
    answer(call) {
      const { rows, rows_count } = page(call, found(call).map(rowOf));
      return { rows, total_count: rows_count };
    },
  },
  'AlertsManagement.Alert': {
    ...access,
    required: ['ID'],
    answer(call) {
      // The alert was built before the mark is set and still carries its former isRead, so the row
      // below sets it to true by hand.
      const alert = existing(find(call, call.params.ID), 'alert');
      marks(call).set(alert.id, true);
      return { ...rowOf({ ...alert, isRead: true }), ...detailsOf(call.company, alert) };
    },
  },
  'AlertsManagement.UpdateAlertStatus': {
    ...access,
    required: ['IDS', 'NEW_STATUS'],
    answer(call) {
      const { NEW_STATUS = '' } = call.params;
      if (!['R', 'U'].includes(NEW_STATUS)) throw new Refusal(GENERAL_ERROR, 'There is no such status.');
      // All ids are looked up before the first mark is set, so an id that is turned down leaves
      // every mark as it was.
      const chosen = call.list('IDS').map((id) => existing(find(call, id), 'alert'));
      for (const { id } of chosen) marks(call).set(id, NEW_STATUS === 'R');
    },
  },
  'AlertsManagement.AlertCounts': {
    ...access,
    required: ['PARTNER', 'TQ_LOC'],
    answer: (call) => ({ UNREAD: found(call).length }),
  },
  'AlertsManagement.AlertSummary': {
    ...access,
    required: ['TQ_LOC'],
    answer: (call) => ({ COUNTS: { UNREAD: found(call).filter(({ isRead }) => !isRead).length } }),
  },
  'AlertsManagement.SupplierProfile': {
    ...access,
    required: ['TQ_LOC', 'SUP_LOC_NO'],
    answer(call) {
      const all = call.company.get(suppliers);
      const supplier = existing(
        all.find(({ SupplierNo }) => SupplierNo === call.params.SUP_LOC_NO),
        'supplier',
      );
      const { line1, city, state, postal } = addressOf(supplier);
      const profile = {
        SUP_LOC_NO: supplier.SupplierNo,
        SUP_LOC_NAME: supplier.SupplierName,
        SUP_ADDR_LINE_1: line1,
        SUP_CITY: city,
        SUP_STATE: state,
        SUP_ZIP: postal,
        SUP_PHONE_1: supplier.SupplierPhone,
        SUP_PHONE_2: supplier.SupplierSecPhone,
        // The number beside the first one.
        SUP_FAX_NO: String(Number(supplier.SupplierPhone) + 1),
      };
      return { rows: [profile] };
    },
  },
  'AlertsManagement.PartnerFastFind': {
    ...access,
    answer(call) {
      // Empty params switch off the filters in found, so the choice of partners doesn't shrink
      // with what is filtered on the page. The map keeps one entry for each partner id, however
      // many alerts it has.
      const partners = new Map(found({ ...call, params: {} }).map(({ partner }) => [partner.id, partner]));
      const rows = [...partners.values()].map(({ id, name }) => ({ DISPLAY: `${id} - ${name}`, VALUE: id }));
      return page(
        call,
        rows.filter(({ DISPLAY }) => contains(DISPLAY, call.params.QUERY)),
      );
    },
  },
  'AlertsManagement.AlertStatuses': {
    ...access,
    answer: (call) =>
      page(call, [
        { ID: 'U', NAME: 'Unread' },
        { ID: 'R', NAME: 'Read' },
      ]),
  },
};

/**
 * Lives only for the length of a call. A change of isRead has to go through marks to be seen by
 * the next one.
 */
interface Alert {
  readonly id: number;
  readonly rule: AlertRule;
  readonly transaction: Transaction;
  /**
   * The day of the transaction plus the wait of the rule, not the day of the transaction itself.
   */
  readonly raised: Day;
  readonly partner: { readonly type: 'C' | 'S'; readonly id: string; readonly name: string };
  readonly isRead: boolean;
}

/** Who has read what, by sign-in names: only what somebody has marked since. */
const allMarks = (_company: Company) => new Map<string, Map<number, boolean>>();

function marks({ company, session }: Call): Map<number, boolean> {
  const all = company.get(allMarks);
  const name = session.user?.name ?? '';
  // A new map is put back at once, so that what a caller sets in it is found again by later calls
  // of the same name.
  const own = all.get(name) ?? new Map<number, boolean>();
  all.set(name, own);
  return own;
}

/** The number of an alert is that of its rule and of the transaction in one. */
const perRule = 100_000_000;
/** Nobody hears any more of what began earlier, in days. */
const longest = 60;

/** The alerts about some of the company's documents, the newest first. */
function alertsAbout(call: Call, counts: (document: Document) => boolean): Alert[] {
  const { company } = call;
  const [today, own] = [dayOf(new Date()), marks(call)];
  // With today as day 1000, a document of day 941 still counts and one of day 940 doesn't. A
  // document neither ordered nor quoted has no day and drops out.
  const isRecent = (day: Day | undefined) => day !== undefined && day > today - longest;
  // What depends on the rule alone is prepared once here, not again for each transaction. A rule
  // without a known location covers every branch.
  const rules = rulesFor(call).map((rule) => {
    const place = locationOf(company, rule.TQ_LOC);
    const covers = place ? branchesOf(company, place) : () => true;
    return { rule, covers, since: dayOf(rule.made), wait: waitOf(rule), type: typeOf(rule) };
  });
  // Documents are sifted before their transactions are made, which spares work for those that
  // can't matter. Alerts raised on the same day are ordered by the higher id.
  return company
    .get(book)
    .documents.filter((document) => isRecent(document.ordered ?? document.quoted) && counts(document))
    .flatMap((document) => transactionsOf(document, today))
    .flatMap((transaction) => {
      const { document, day, number } = transaction;
      const customer = byNumber(company).get(document.customerNo);
      // An alert is due once the wait is over, and only if that day isn't before the rule was
      // made. A transaction of day 100 with a wait of 3 is raised on day 103: on day 102 it isn't
      // there yet, and a rule made on day 104 never raises it.
      return rules
        .filter(
          ({ rule, type, covers, since, wait }) =>
            day + wait <= today &&
            day + wait >= since &&
            type.concerns(transaction, customer) &&
            covers(document.branch) &&
            isMet(company, rule, transaction),
        )
        .map(({ rule, wait }) => {
          const raised = day + wait;
          // Rule 12 and transaction 34567 give 1200034567. This can be taken apart again only
          // while transaction numbers stay below perRule.
          const id = rule.ID * perRule + Number(number);
          // Stands in for reading nobody has recorded: an alert raised three or more days ago may
          // count as read, drawn from the number of its transaction.
          const isOld = today - raised > 2 && random(Number(number)).chance(0.7);
          const partner = partnerOf(company, transaction);
          // A mark of false is kept by ??, so an alert set back to unread stays unread even if it
          // is old.
          return { id, rule, transaction, raised, partner, isRead: own.get(id) ?? isOld };
        });
    })
    .toSorted((a, b) => b.raised - a.raised || b.id - a.id);
}

/** An alert by its number, wherever the person may look. */
function find(call: Call, id = ''): Alert | undefined {
  // The remainder drops the rule again: 1200034567 leaves 34567.
  const number = String(Number(id) % perRule);
  // The number may be that of an order, a shipper or a purchase, but documents are found by order
  // number, so all three readings are tried. The full id is compared afterwards, because these
  // documents can bring other alerts too.
  const orders = [number, orderOfShipper(number), orderOfPurchase(number)];
  const alert = alertsAbout(call, (document) => orders.includes(document.number)).find(
    (each) => each.id === Number(id),
  );
  // The branch is known only once the alert is found, so coverage is checked last. An alert
  // outside it looks the same to callers as one that doesn't exist.
  const branch = alert?.transaction.document.branch ?? '';
  return alert && coverage(call, branch)(branch) ? alert : undefined;
}

/** What a call asks for by its filters. */
function found(call: Call): Alert[] {
  const { NAME, CATEGORY_CD, TYPE_CD, TQ_LOC, AMOUNT, START_DATE, END_DATE, STATUS, PARTNER } = call.params;
  const covers = TQ_LOC ? coverage(call, TQ_LOC) : () => true;
  // Branches are tested on the documents, before any alert is built. A filter that is missing or
  // empty lets everything pass. AMOUNT must be exceeded, so 500 leaves out an alert of exactly 500
  // dollars, while both dates are included and compared as text.
  return alertsAbout(call, ({ branch }) => covers(branch)).filter(
    ({ rule, transaction, raised, partner, isRead }) =>
      (!NAME || contains(rule.NAME, NAME)) &&
      (!CATEGORY_CD || CATEGORY_CD === String(typeOf(rule).CATEGORY_CD)) &&
      (!TYPE_CD || TYPE_CD === String(rule.BASE.ID)) &&
      (!AMOUNT || dollars(priceOf(transaction)) > Number(AMOUNT)) &&
      (!START_DATE || dayText(dateOf(raised)) >= START_DATE) &&
      (!END_DATE || dayText(dateOf(raised)) <= END_DATE) &&
      (!STATUS || STATUS === (isRead ? 'R' : 'U')) &&
      (!PARTNER || partner.id === PARTNER),
  );
}

function partnerOf(company: Company, { kind, document, lines }: Transaction): Alert['partner'] {
  if (kind === 'PO') {
    // A purchase is taken to have at least one line, and the supplier of the first speaks for the
    // whole.
    const { SupplierNo, SupplierName } = supplierOf(company, lines[0]!);
    return { type: 'S', id: SupplierNo, name: SupplierName };
  }
  const name = byNumber(company).get(document.customerNo)?.name.toUpperCase() ?? '';
  return { type: 'C', id: document.customerNo, name };
}

/**
 * ID is the combined number that the calls for one alert and for its status take back, while
 * CTL_NO is that of the transaction alone.
 */
const rowOf = ({ id, rule, transaction, raised, partner, isRead }: Alert) => ({
  ID: id,
  NAME: rule.NAME,
  ...typeNames(typeOf(rule)),
  CTL_NO: transaction.number,
  CONFIGURATION_ID: rule.ID,
  // The rules are looked at every morning.
  CREATION_TMSTMP: `${dayText(dateOf(raised))} 07:30:00`,
  IS_READ: isRead,
  SMS_ALLOWED: typeOf(rule).SMS_ALLOWED,
  AMOUNT: dollars(priceOf(transaction)),
  PARTNER_ID: partner.id,
  PARTNER_NAME: partner.name,
  PARTNER_TYPE: partner.type,
  TQ_LOC: transaction.document.branch,
});

/** What the rule looked at, and which of it the person wants to see. */
function detailsOf(company: Company, { rule, transaction, partner }: Alert) {
  // The fields come from the type of the rule, their values from the transaction. Only the partner
  // field has a description, since its value alone doesn't tell the name.
  const FIELDS = typeOf(rule).FIELDS.map((field) => ({
    ...field,
    VALUE: valueOf(company, transaction, field.ID),
    DESCRIPTION: field.ID === FIELD.partner ? partner.name : undefined,
  }));
  return { FIELDS, DISPLAY_FIELDS: rule.DISPLAY_FIELDS, MEDIA: mediaOf(rule) };
}
