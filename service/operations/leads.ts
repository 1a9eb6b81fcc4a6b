/*
 * Lists leads, changes them and turns them into customers. Lists and sums start from covered,
 * which keeps to the branches the caller covers; work on a single lead starts from find, and
 * changes are written straight onto the lead it returns. The status rules what may be done: codes
 * starting with O are open and CL is closed, while a customerNo marks a lead as converted for
 * good. That number also ties the lead to the book, from which Summary and performance take what
 * the customer has bought since.
 */
import { codes } from '../asked.ts';
import { book } from '../company/book/book.ts';
import { dayOf } from '../company/book/days.ts';
import { dollars } from '../company/book/documents.ts';
import { type Measure, totals } from '../company/book/figures.ts';
import { codeLists } from '../company/code-lists.ts';
import { byNumber, customers, makeCustomer } from '../company/customers.ts';
import { stamp } from '../company/dates.ts';
import { leads as allLeads, type Interest, type Lead } from '../company/leads.ts';
import type { Place } from '../company/names.ts';
import { organisation } from '../company/organisation.ts';
import { cities, countryCode } from '../company/places.ts';
import { random } from '../company/random.ts';
import { type Call, existing, GENERAL_ERROR, type Operations, page, Refusal } from '../operation.ts';
import { filesOf } from './attachments.ts';
import { caller, coverage, employee } from './staff.ts';

const CHANGE = ['LM_USER_UPD', 'LM_APPR_UPD'];
const read = { signedIn: 'ULDA', rights: ['LM_USER_INQ', 'LM_APPR_INQ', ...CHANGE] } as const;
/**
 * An entry that spreads this and names its own required fields replaces the list and doesn't add
 * to it. LEAD_ID is therefore repeated where it is still needed, and AssignLead, which takes
 * several, goes without.
 */
const change = { signedIn: 'ULDA', rights: CHANGE, required: ['LEAD_ID'] } as const;

/** Who has asked about the company, and what became of them. */
export const leads: Operations = {
  'LeadsManagement.LeadsList': {
    ...read,
    answer(call) {
      const states = codes(call, 'STATUS_CD');
      const { REASON_CD, SOURCE_CD } = call.params;
      const found = covered(call).filter(
        (lead) =>
          (!states.length || states.includes(lead.status)) &&
          (!REASON_CD || lead.reason === REASON_CD) &&
          (!SOURCE_CD || lead.source === SOURCE_CD) &&
          isBetween(lead.latitude, call.params.LAT_MIN, call.params.LAT_MAX) &&
          isBetween(lead.longitude, call.params.LNG_MIN, call.params.LNG_MAX),
      );
      return page(
        call,
        found.map((lead) => rowOf(call, lead)),
      );
    },
  },
  'LeadsManagement.LeadDetail': {
    ...read,
    required: ['LEAD_ID'],
    answer(call) {
      const lead = find(call);
      // Reading has an effect here: when the assignee opens a lead of status OU it becomes OR and
      // no longer counts as unread in Summary. Others may look without changing it. It comes
      // before rowOf, so the answer shows the new status already.
      if (lead.status === 'OU' && lead.assignee === caller(call).EMPLOYEE_ID) lead.status = 'OR';
      return { success: true, ...rowOf(call, lead), HISTORY: historyOf(lead) };
    },
  },
  'LeadsManagement.LeadHistory': {
    ...read,
    required: ['LEAD_ID'],
    answer: (call) => page(call, historyOf(find(call))),
  },
  'LeadsManagement.LeadsSalesPerformanceList': { ...read, required: ['GROUP_BY'], answer: performance },
  'LeadsManagement.Summary': {
    ...read,
    required: ['TQ_LOC'],
    answer(call) {
      const all = covered(call);
      const open = all.filter(({ status }) => status.startsWith('O'));
      const me = caller(call).EMPLOYEE_ID;
      const sums = sumsOf(call, 'sales', Infinity);
      // A set, so that a customer reached by two leads adds its revenue once. Leads without a
      // customer are dropped, and customers without sales add 0.
      const won = new Set(all.map(({ customerNo }) => customerNo).filter(Boolean));
      const revenue = [...won].reduce((sum, number) => sum + (sums.get(number)?.amount ?? 0), 0);
      return {
        success: true,
        MY_LEADS_CNT: open.filter(({ assignee }) => assignee === me).length,
        OPEN_LEADS_CNT: open.length,
        UNREAD_LEADS_CNT: open.filter(({ status }) => status === 'OU').length,
        TOTAL_REVENUE: dollars(revenue),
      };
    },
  },
  'LeadsManagement.GeocodeZip': {
    ...read,
    required: ['ZIPCODE'],
    answer({ params }) {
      // A city's postal code is compared as the beginning of the one sent: '606' would fit
      // '60614'. The first city that fits is taken.
      const city = existing(
        cities.find(({ postal }) => params.ZIPCODE!.toUpperCase().startsWith(postal)),
        'zip code',
      );
      return { success: true, LATITUDE: String(city.latitude), LONGITUDE: String(city.longitude) };
    },
  },
  'LeadsManagement.UpdateLead': {
    ...change,
    answer(call) {
      const lead = find(call);
      if (lead.status === 'CL') throw new Refusal(GENERAL_ERROR, 'The lead is closed.');
      // What isn't sent is emptied, not kept, so the caller has to send these four fields in full.
      // The address alone stays as it is when left out.
      lead.industry = call.params.INDUSTRY_CD ?? '';
      lead.expense = call.params.PROJECT_EXPENSE_CD ?? '';
      lead.manufacturers = call.json<Interest[]>('MANUFACTURERS') ?? [];
      lead.groups = call.json<Interest[]>('PRODUCT_GROUPS') ?? [];
      const sent = call.json<Address>('ADDRESS');
      if (sent) move(lead, sent);
      note(call, lead, 'Lead Updated');
    },
  },
  'LeadsManagement.ConvertLead': { ...change, required: ['LEAD_ID', 'CUSTOMER_LOC'], answer: convert },
  'LeadsManagement.AssignLead': {
    ...change,
    required: ['LEAD_IDS', 'ASSIGN_TO'],
    answer(call) {
      const assignee = employee(call, call.params.ASSIGN_TO!);
      const ids = codes(call, 'LEAD_IDS');
      // Who can't sign in would never see it.
      if (!assignee?.TQ_ACCOUNT) return { success: true, failureList: ids };
      for (const LEAD_ID of ids) {
        // find takes the id from the params, so each lead gets a call of its own that carries
        // nothing but this LEAD_ID.
        const lead = find({ ...call, params: { LEAD_ID } });
        lead.assignee = assignee.EMPLOYEE_ID;
        note(call, lead, `Assigned to ${assignee.EMP_DISPLAY_NAME}`);
      }
      return { success: true, failureList: [] };
    },
  },
  'LeadsManagement.CloseLead': {
    ...change,
    required: ['LEAD_ID', 'REASON_CODE'],
    answer(call) {
      const lead = find(call);
      mustBeOpen(lead);
      lead.status = 'CL';
      lead.reason = call.params.REASON_CODE!;
      note(call, lead, 'Lead Closed');
    },
  },
  'LeadsManagement.OpenLead': {
    ...change,
    answer(call) {
      const lead = find(call);
      // A converted lead is closed as well, but its customer exists by now, so it stays closed.
      // Others come back as OR and not OU, and so don't count as unread again.
      if (lead.status !== 'CL' || lead.customerNo)
        throw new Refusal(GENERAL_ERROR, 'The lead can’t be re-opened.');
      lead.status = 'OR';
      lead.reason = '';
      note(call, lead, 'Lead Re-Opened');
    },
  },
  'LeadsManagement.AddHistory': {
    ...change,
    required: ['LEAD_ID', 'MESSAGE'],
    answer: (call) => note(call, find(call), call.params.MESSAGE!),
  },
  'Notebook.LeadNotebook': {
    signedIn: 'ULDA',
    required: ['leadId'],
    answer(call) {
      // Cuts the text into pieces of at most 70 characters, line breaks included: 150 characters
      // give 70, 70 and 10. For an empty notebook match returns null, hence the empty list.
      const lines = find(call, call.params.leadId).notebook.match(/[\s\S]{1,70}/g) ?? [];
      return page(
        call,
        lines.map((LINE_TEXT) => ({ LINE_TEXT })),
      );
    },
  },
  'Notebook.LeadNotebookUpdate': {
    signedIn: 'ULDA',
    required: ['leadId', 'leadNotebook_Action', 'leadNotebook_LastUpdTmstmp'],
    answer({ params, ...call }) {
      // These requests call the id leadId, while find looks for LEAD_ID unless it is given one.
      const lead = find({ ...call, params }, params.leadId);
      // Any action but 'Delete' stores the text, and a missing text empties the notebook too.
      lead.notebook = params.leadNotebook_Action === 'Delete' ? '' : (params.leadNotebook_Text ?? '');
    },
  },
};

type Address = Partial<
  Record<'COUNTRY' | 'ADDR' | 'ADDR_2' | 'CITY' | 'STATE' | 'ZIP' | 'COUNTY' | 'PHONE' | 'FAX', string>
>;

function covered(call: Call): Lead[] {
  // A place that is asked for goes before the one in the session. coverage is called once and
  // gives a test that is then used for each lead.
  const covers = coverage(call, call.params.TQ_LOC ?? call.session.rollup);
  return call.company.get(allLeads).filter(({ branch }) => covers(branch));
}

const find = ({ company, params }: Call, id = params.LEAD_ID) =>
  existing(
    company.get(allLeads).find((each) => each.id === id),
    'lead',
  );

function isBetween(degrees: number | undefined, low?: string, high?: string): boolean {
  // One bound missing or empty switches the filter off, and leads without a position pass as well.
  // With both set such leads fail, and the ends belong to the range: from 40 to 42, both 40 and 42
  // pass and 42.1 doesn't.
  if (!low || !high) return true;
  return degrees !== undefined && degrees >= Number(low) && degrees <= Number(high);
}

function mustBeOpen({ status }: Lead) {
  if (!status.startsWith('O')) throw new Refusal(GENERAL_ERROR, 'The lead is not open.');
}

function note(call: Call, lead: Lead, text: string) {
  lead.history.push({ text, by: caller(call).EMP_DISPLAY_NAME, at: new Date() });
}

/**
 * note appends, so turning the list round puts the latest first even where stamps are equal.
 * toReversed works on a copy; reverse would turn the lead's own history, and each reading would
 * flip it again.
 */
const historyOf = ({ id, history }: Lead) =>
  // The latest first: several may be of the same second.
  history.toReversed().map(({ text, by, at }) => ({
    LEAD_ID: id,
    ACTION: 'U',
    DESCRIPTION: text,
    USER_NAME: by,
    LAST_UPD_BY_ID: by,
    CREATION_TMSTMP: stamp(at, ' '),
    LAST_UPD_TMSTMP: stamp(at, ' ').slice(0, 19),
  }));

/**
 * An unknown list or code gives an empty description and no error.
 */
const named = (list: string, code: string) => codeLists[list]?.[code] ?? '';

function rowOf(call: Call, lead: Lead) {
  // The branch is shown as CUSTOMER_LOC only after conversion, as until then it is just the branch
  // the lead belongs to.
  const { id, address, contact, typed, sender, customerNo } = lead;
  return {
    LEAD_ID: id,
    COMPANY_NAME: lead.name,
    COMPANY_ADDRESS: address.line1,
    COMPANY_ADDRESS_2: address.line2,
    COMPANY_CITY: address.city,
    COMPANY_STATE: address.state,
    COMPANY_ZIP: address.postal,
    COMPANY_COUNTRY: lead.country,
    COMPANY_COUNTY: '',
    LATITUDE: lead.latitude ?? '',
    LONGITUDE: lead.longitude ?? '',
    CONTACT_NAME: contact.name,
    CONTACT_TYPE: contact.type || null,
    CONTACT_JOB_TITLE: contact.title,
    CONTACT_PHONE: contact.phone,
    CONTACT_FAX: contact.fax,
    CONTACT_EMAIL: contact.email,
    STATUS_CD: lead.status,
    STATUS_DESC: named('LEADSTAT', lead.status),
    CLOSE_REASON_CD: lead.reason,
    CLOSE_REASON_DESC: named('LEADCLRC', lead.reason),
    SOURCE_TYPE: named('LEADSRC', lead.source),
    SOURCE_TYPE_DESC: named('LEADSRC', lead.source),
    SOURCE_NAME: sender.name,
    SOURCE_EMAIL: sender.email,
    ASSIGNEE_NAME: employee(call, lead.assignee)?.EMP_DISPLAY_NAME ?? '',
    ATTACHMENT_COUNT: filesOf(call.company, 'leads', id).length,
    CREATION_TMSTMP: stamp(lead.created, ' ').slice(0, 19),
    CUSTOMER_NO: customerNo,
    CUSTOMER_LOC: customerNo ? lead.branch : '',
    IS_QUALIFIED: lead.isQualified,
    INDUSTRY_CD: lead.industry,
    INDUSTRY_DESC: named('INDUSTRY', lead.industry),
    INDUSTRY_DIRTY_TEXT: typed.industry,
    PROJECT_EXPENSE_CD: lead.expense,
    PROJECT_EXPENSE_DESC: named('PROJEXP', lead.expense),
    MFR_INTEREST: typed.brands,
    PRODUCT_INTEREST: typed.products,
    SERVICE_OPPORTUNITY: typed.services,
    COMMENTS: typed.comments,
    MANUFACTURERS: lead.manufacturers,
    PRODUCT_GROUPS: lead.groups,
  };
}

/** Where an address lies follows its postal code. */
function move(lead: Lead, sent: Address) {
  // The address has to be replaced first, since the search for the city reads the new postal code
  // from the lead. If no city fits, the position is cleared and not left at the old address; the
  // lead then drops out of lists bounded by latitude or longitude.
  lead.address = placeFrom(sent, lead.address);
  lead.country = sent.COUNTRY ?? lead.country;
  const city = cities.find(({ postal }) => lead.address.postal.startsWith(postal));
  lead.latitude = city?.latitude;
  lead.longitude = city?.longitude;
}

/**
 * The second line is the one that falls back on the former address when it isn't sent; the other
 * parts of the address don't.
 */
const placeFrom = (sent: Address, before: Place): Place => ({
  ...before,
  line1: sent.ADDR ?? '',
  line2: sent.ADDR_2 ?? before.line2,
  city: sent.CITY ?? '',
  state: sent.STATE ?? '',
  postal: sent.ZIP ?? '',
  country: countryCode(sent.COUNTRY),
  plusFour: '',
});

function convert(call: Call) {
  const { company, params } = call;
  const lead = find(call);
  // Comes before mustBeOpen because a converted lead is closed too, and would otherwise be refused
  // with the less telling message.
  if (lead.customerNo) throw new Refusal(GENERAL_ERROR, 'The lead has been converted already.');
  mustBeOpen(lead);
  const branch = company.get(organisation).branches.find(({ id }) => id === params.CUSTOMER_LOC);
  if (!branch) throw new Refusal(GENERAL_ERROR, 'A customer belongs to a branch.');
  coverage(call, branch.id);
  // What has happened so far knows nothing of the new customer.
  company.get(book);
  const all = company.get(customers);
  // The first six digits number the account and the last two are 00 for a new one. If the highest
  // is 00123405, its 1234 becomes 1235 and makeCustomer gets 123500.
  const number = 100 * (Math.max(...all.map((each) => Number(each.number.slice(0, 6)))) + 1);
  const made = makeCustomer(random(`lead ${lead.id}`), number, branch);
  const billing = placeFrom(call.json<Address>('ADDRESS') ?? {}, lead.address);
  // Without an address to ship to, the customer gets a copy of the billing address, so that a
  // later change to one doesn't reach the other.
  const shipTo = call.json<Address>('SHIP_TO_ADDRESS');
  const { TQ_ACCOUNT, EMP_DISPLAY_NAME } = caller(call);
  // The empty defaults let the digits be picked out even if nothing was sent. '312-555-0100' is
  // stored as 3125550100, but the contact keeps the fax as it was typed.
  const [phone = '', fax = '', email = ''] = [params.CONTACT_PHONE, params.CONTACT_FAX, params.CONTACT_EMAIL];
  all.push({
    ...made,
    name: params.COMPANY_NAME ?? lead.name,
    billing,
    shipping: shipTo ? placeFrom(shipTo, billing) : { ...billing },
    phone: phone.replace(/\D/g, ''),
    fax: fax.replace(/\D/g, ''),
    email,
    representative: { user: TQ_ACCOUNT, name: EMP_DISPLAY_NAME },
    creditCardOnly: false,
    owed: 0,
    overdue: 0,
    contacts: [
      {
        sequence: '1',
        name: params.CONTACT_NAME ?? '',
        description: params.CONTACT_JOB_TITLE ?? '',
        type: params.CONTACT_TYPE ?? 'B',
        isPrimary: true,
        phone: phone.replace(/\D/g, ''),
        extension: '',
        fax,
        email,
      },
    ],
  });
  // Comes after the customer is stored, so a failure before that leaves the lead open. The number
  // is what bars a second conversion and what performance looks for; the branch moves along, so
  // from now on those who cover the customer's branch see the lead.
  Object.assign(lead, { status: 'CL', reason: 'CV', customerNo: made.number, branch: branch.id });
  note(call, lead, 'Lead Converted');
}

/** By customer, of the last so many days. */
const sumsOf = ({ company }: Call, measure: Measure, days: number) => {
  // Days are plain numbers: on day 1000, a span of 30 starts at 970. With Infinity the start is
  // minus Infinity, so no document is too old.
  const to = dayOf(new Date());
  return totals(
    company.get(book).documents,
    measure,
    { from: to - days, to },
    ({ customerNo }) => customerNo,
  );
};

/**
 * Both tables give names to columns: SALES with LAST_MONTH becomes SALES_LAST_MONTH. The key TOTAL
 * is also looked for by performance when it names the counts.
 */
const SPANS = { LAST_MONTH: 30, LAST_6_MONTH: 182, LAST_YEAR: 365, TOTAL: Infinity };
const MEASURES = { SALES: 'sales', QUOTES: 'quotesCreated' } as const;

/** What the customers have bought who were leads once. */
function performance(call: Call) {
  // Keyed by customer, so each has one row; of several leads with the same customer the last gives
  // the branch.
  const won = new Map(
    covered(call)
      .filter(({ customerNo }) => customerNo)
      .map((lead) => [lead.customerNo, lead.branch]),
  );
  // Each pair of measure and span is summed once, ahead of the rows, which then just look up their
  // customer. Summing inside the rows would go through the documents anew for each customer.
  const sums = Object.entries(MEASURES).flatMap(([name, measure]) =>
    Object.entries(SPANS).map(([span, days]) => [`${name}_${span}`, sumsOf(call, measure, days)] as const),
  );
  const known = byNumber(call.company);
  // Customers missing from a sum show 0. The sums ending in _TOTAL are used twice: SALES_TOTAL
  // gives the amount, and the same sum gives its quantity as SALES_CNT.
  const rows = [...won].map(([number, branch]) => ({
    DISPLAY_NAME: known.get(number)?.name ?? '',
    ID: branch + number,
    ...Object.fromEntries(sums.map(([name, sum]) => [name, dollars(sum.get(number)?.amount ?? 0)])),
    ...Object.fromEntries(
      sums
        .filter(([name]) => name.endsWith('_TOTAL'))
        .map(([name, sum]) => [name.replace('TOTAL', 'CNT'), sum.get(number)?.quantity ?? 0]),
    ),
  }));
  return page(call, rows);
}
