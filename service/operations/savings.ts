/*
 * Answers requests about cost savings records: listing them, summing them by account, location or
 * business unit, creating, changing, deciding, signing and mailing them, and keeping their
 * attachments. The operations share the company's one list of savings and change its records in
 * place, so a later call sees what an earlier one did. Work on an existing record starts with
 * `find`, and the record list with `seenBy`; both let `isOwn` decide what the user may reach. A
 * record starts as 'P' and becomes 'A', 'D' or 'I' by a decision; an update puts it back to 'P'
 * unless it is 'A'.
 */
import { costSavings as codes } from '../company/code-lists.ts';
import type { Company } from '../company/company.ts';
import { corporateNumber, type Customer, customers, findCustomer } from '../company/customers.ts';
import { dayIn, moment } from '../company/dates.ts';
import { mail } from '../company/mail.ts';
import { organisation } from '../company/organisation.ts';
import { commitmentOf, type Saving, savings, templateOf, workAreas } from '../company/savings.ts';
import { grouped } from '../grouped.ts';
import {
  type Call,
  contains,
  GENERAL_ERROR,
  INSUFFICIENT_ACCESS,
  type Operations,
  page,
  Refusal,
} from '../operation.ts';
import { attachSent, detach, filesOf, type SentFile } from './attachments.ts';
import { coverage } from './staff.ts';

/**
 * Amounts are added up in whole cents and divided only on the way out, so 1990 leaves as 19.9 and
 * no fractions pile up in the sums.
 */
const dollars = (cents: number) => cents / 100;

/** What the files of savings are called. */
const ENTITY = 'vas';

/** Savings that customers promised themselves from us, recorded, approved and signed. */
export const costSavings: Operations = {
  'TorvekMobileCostSavings.CostSavingsList': {
    signedIn: true,
    required: ['TQ_LOC'],
    answer(call) {
      const { VIEW_TYPE, ORDER_CTL_NO, ORDER_LINE_NO } = call.params;
      // Each key is also the name of a request parameter, which is how the filter below finds the
      // value to compare. The three generated entries look in the values sent with the record, not
      // in its own fields.
      const tests = {
        // What the customer wants to know more about still waits, and is summed with the pending ones.
        CUST_APPROVED: ({ status }: Saving, value: string) =>
          status === value || (status === 'I' && value === 'P'),
        VAS_CODE: (row: { code: string }, value: string) => row.code === value,
        VAS_CTL_NO: (row: { number: string }, value: string) => row.number === value,
        ...Object.fromEntries(
          ['SUPPLIER_ASSISTANCE', 'COST_SAVINGS_BLITZ', 'SUPPLIER_ASST_MFR_CTL_NO'].map((name) => [
            name,
            ({ values }: Saving, value: string) => values[name] === value,
          ]),
        ),
      };
      // A parameter that is absent or empty doesn't narrow the list. For an approver only status
      // 'P' is left, so records in 'I' drop out there even though CUST_APPROVED=P would match
      // them.
      const found = seenBy(call).filter(
        (each) =>
          Object.entries(tests).every(
            ([name, test]) => !call.params[name] || test(each, call.params[name]),
          ) &&
          (VIEW_TYPE !== 'approver' || (each.status === 'P' && mayApprove(call, each))) &&
          (!ORDER_CTL_NO || each.values.ORDER_CTL_NO === ORDER_CTL_NO) &&
          (!ORDER_LINE_NO || each.values.ORDER_LINE_NO === ORDER_LINE_NO),
      );
      if (VIEW_TYPE === 'businessUnit') return page(call, byUnit(found));
      return page(
        call,
        found.map((each) => itemRow(call, each)),
      );
    },
  },
  'TorvekMobileCostSavings.ViewCostSavingsDetail': {
    signedIn: true,
    required: ['TQ_LOC', 'VAS_CTL_NO'],
    answer(call) {
      const found = find(call);
      return { ...itemRow(call, found), TEMPLATE: templateOf(found.code), success: true };
    },
  },
  'TorvekMobileCostSavings.VASTemplateFields': {
    signedIn: true,
    required: ['VAS_CTL_NO'],
    answer(call) {
      // The parameter carries a code here, which is what `templateOf` takes, and not the number of
      // a record as in the other operations.
      const { VAS_CTL_NO = '', CUSTOMER_NO } = call.params;
      const customer = findCustomer(call.company, undefined, CUSTOMER_NO);
      const INSTRUCTIONS = `<p>Compare with the <b>last twelve months</b>, not with a single purchase.</p>`;
      const singles = { EMP_DISPLAY_NAME: customer?.representative?.name ?? '', INSTRUCTIONS };
      return { ...page(call, templateOf(VAS_CTL_NO)), singles };
    },
  },
  'TorvekMobileFastFind.Generic': {
    signedIn: true,
    required: ['query', 'fieldName'],
    answer: (call) =>
      page(
        call,
        workAreas
          .filter((name) => contains(name, call.params.query))
          .map((name) => ({ value: name, display0: name, display1: '', display2: '' })),
      ),
  },
  'TorvekMobileCostSavings.CustomerDetail': {
    signedIn: true,
    required: [['TQ_LOC', 'CUSTOMER_NO'], ['NATL_ACCT_NO']],
    answer(call) {
      const { CUSTOMER_NO, NATL_ACCT_NO = '' } = call.params;
      const all = call.company.get(customers);
      // CUSTOMER_NO wins when both numbers are sent.
      const members = CUSTOMER_NO
        ? all.filter(({ number }) => number === CUSTOMER_NO)
        : all.filter(({ corporate }) => corporate && corporateNumber(corporate) === NATL_ACCT_NO);
      const [first] = members;
      // This decides which savings count. By corporate number, records made for the corporate
      // account without a customer are included, which a match on the members' numbers would miss.
      const account = CUSTOMER_NO ? ofCustomers(members) : ofCorporate(NATL_ACCT_NO);
      if (!first) throw new Refusal(GENERAL_ERROR, 'The account does not exist.');
      // The assertion on `corporate` holds because, without CUSTOMER_NO, the filter above kept
      // only customers that have one.
      const names = CUSTOMER_NO
        ? { CUSTOMER_NAME: first.name, CUSTOMER_NO, TQ_LOC: first.branch }
        : { CORP_ACCT_NAME: first.corporate!.name };
      const corporate = first.corporate ? corporateNumber(first.corporate) : '';
      // Commitments are summed over all members, while the agreement shown is the first member's
      // alone.
      return {
        success: true,
        ...names,
        CORP_ACCT_NO: corporate,
        ...sums(call.company, members, account),
        AGREEMENT_INFO: agreement(first),
      };
    },
  },
  'TorvekMobileCostSavings.CorporateAccountList': {
    signedIn: 'ULDA',
    required: ['TQ_LOC'],
    answer(call) {
      const covers = coverageOf(call);
      // The location decides which corporate accounts are listed, not what is summed: a single
      // record in the area brings in the account with its records from everywhere.
      const here = call.company.get(savings).filter(({ branch }) => covers(branch));
      // Each with all that belongs to it, as on its own page.
      const members = grouped(call.company.get(customers), ({ corporate }) =>
        corporate ? corporateNumber(corporate) : '',
      );
      // Records without a corporate number turn into an empty list and vanish in the flattening;
      // the set leaves one row for each number.
      const rows = [...new Set(here.flatMap(({ corporate }) => corporate || []))].map((number) => {
        // A number that no customer bears still gets a row, with an empty name and no commitment,
        // but with its savings.
        const found = members.get(number) ?? [];
        return {
          CORP_ACCT_NO: number,
          CORP_ACCT_NAME: found[0]?.corporate?.name ?? '',
          ...sums(call.company, found, ofCorporate(number)),
        };
      });
      return page(call, rows);
    },
  },
  'TorvekMobileCostSavings.CostSavingsDrillthrough': {
    signedIn: 'ULDA',
    required: ['TQ_LOC'],
    answer(call) {
      const { locations } = call.company.get(organisation);
      const here = locations.get(call.params.TQ_LOC ?? '');
      // Branches and teams are the lowest step, so their rows are accounts. An unknown location is
      // treated alike, while those higher up get a row for each location below.
      if (!here || here.role === 'BRCH' || here.role === 'TEAM')
        return page(
          call,
          customersOf(call).map((each) => accountRow(call.company, each)),
        );
      const below = here.children.filter(({ role }) => role !== 'TEAM');
      const rows = below.map(({ id, name }) => {
        // Savings are counted by the record's branch instead of the customers' numbers, so a
        // record without a customer can count too. The commitments still come from the customers
        // passed along.
        const covers = coverageOf(call, id);
        return {
          CUSTOMER_NO: '',
          TQ_LOC: id,
          DISPLAY_LOC: id,
          SHORT_NAME: name,
          ...sums(call.company, customersOf(call, id), ({ branch }) => covers(branch)),
        };
      });
      return page(call, rows);
    },
  },
  'TorvekMobileCostSavings.CustomersForNationalAccount': {
    signedIn: 'ULDA',
    required: ['NATL_ACCT_NO'],
    answer(call) {
      const found = call.company
        .get(customers)
        .filter(({ corporate }) => corporate && corporateNumber(corporate) === call.params.NATL_ACCT_NO);
      // These rows can add up to less than the corporate account's own sums, since records made
      // without a customer number belong to none of them.
      return page(
        call,
        found.map((each) => accountRow(call.company, each)),
      );
    },
  },
  'TorvekMobileCostSavings.CreateCostSavings': {
    signedIn: true,
    answer(call) {
      const { params, company } = call;
      const { CUSTOMER_NO = '', CURR_NATL_ACCT_NO = '', VAS_CODE = '' } = params;
      const customer = findCustomer(company, undefined, CUSTOMER_NO);
      // A known customer or a corporate number is enough; with the latter alone the record belongs
      // to the corporate account and its customer number stays empty.
      if (!customer && !CURR_NATL_ACCT_NO) throw new Refusal(GENERAL_ERROR, 'The customer does not exist.');
      if (customer && !isOwn(call, customer.number))
        throw new Refusal(INSUFFICIENT_ACCESS, 'Insufficient access');
      // These three are left out because the rest is stored with the record and spread into each
      // of its rows, where the raw JSON texts have no place.
      const { TEMPLATE: _template, ATTACHMENTS: _files, VAS_TEMPLATE_PARAMS: _values, ...sent } = params;
      // Template values come last and so win over parameters of the same name, the price included.
      const values = { ...sent, ...call.json<Record<string, string>>('VAS_TEMPLATE_PARAMS') };
      // This has to come before the record is added, so that a refused request leaves nothing in
      // the list.
      check(customer, VAS_CODE, values);
      const all = company.get(savings);
      // The number follows from the length of the list: with 12 records present the next is 20812.
      // Taking records out could therefore give a number twice. A record without a customer takes
      // the first four characters of the corporate number as its branch. The price is rounded
      // because 19.99 * 100 gives 1998.9999999999998, which has to become 1999 cents.
      const made: Saving = {
        number: String(20_800 + all.length),
        branch: customer?.branch ?? CURR_NATL_ACCT_NO.slice(0, 4),
        customerNo: customer?.number ?? '',
        corporate: CURR_NATL_ACCT_NO || (customer?.corporate && corporateNumber(customer.corporate)),
        code: VAS_CODE,
        status: 'P',
        amount: Math.round(Number(values.VAS_EXT_PRICE ?? 0) * 100),
        businessUnit: '',
        created: moment(),
        values,
      };
      all.push(made);
      // The files are stored under the new record's number, and before the row is built, as the
      // row lists them.
      attachTo(call, made);
      return { success: true, ...itemRow(call, made) };
    },
  },
  'TorvekMobileCostSavings.UpdateCostSavings': {
    signedIn: true,
    answer(call) {
      const found = find(call);
      if (!mayUpdate(call, found)) throw new Refusal(INSUFFICIENT_ACCESS, 'Insufficient access');
      // Only what this request sends is checked, not what the record holds already, so the date of
      // service and all required fields must be sent again even if unchanged.
      check(findCustomer(call.company, undefined, found.customerNo), found.code, call.params);
      // A signature counts only by its own operation.
      const { SIGNATURE_IMG_PATH: _image, PRINT_SIGNATURE: _name, ...values } = call.params;
      // Fields that weren't sent keep their former values.
      found.values = { ...found.values, ...values };
      // Without a price the amount goes to dollars and back unchanged: 1999 becomes 19.99 and,
      // rounded, 1999 again. An empty price counts as 0.
      found.amount = Math.round(Number(values.VAS_EXT_PRICE ?? dollars(found.amount)) * 100);
      // What was rejected, or wasn't clear, is decided on again.
      found.status = 'P';
      return { success: true, VAS_EXT_PRICE: dollars(found.amount), CUST_APPROVED: found.status };
    },
  },
  'TorvekMobileCostSavings.SetStatusForCostSavings': {
    signedIn: true,
    required: ['TQ_LOC', 'VAS_CTL_NO', 'APPROVAL_STATUS', 'COMMENTS'],
    answer(call) {
      const found = find(call);
      // An unknown word gives no status and is refused below like a missing right.
      const status = ({ APPROVE: 'A', DENY: 'D', REQUEST: 'I' } as const)[call.params.APPROVAL_STATUS ?? ''];
      if (!status || !mayApprove(call, found)) throw new Refusal(INSUFFICIENT_ACCESS, 'Insufficient access');
      // A record in 'I' is refused here too; it has to pass through an update, which makes it 'P',
      // before it can be decided.
      if (found.status !== 'P') throw new Refusal(GENERAL_ERROR, 'The record has been decided already.');
      found.status = status;
      // The comment is kept in this field for each of the three decisions, not just for a
      // rejection.
      found.values.CUST_REJ_REASON = call.params.COMMENTS;
    },
  },
  'TorvekMobileCostSavings.AddAttachments': {
    signedIn: true,
    answer(call) {
      const found = find(call);
      attachTo(call, found);
      // The answer holds all files of the record, not only those just added.
      return { success: true, ATTACHMENTS: filesOf(call.company, ENTITY, found.number) };
    },
  },
  'TorvekMobileCostSavings.RemoveAttachments': {
    signedIn: true,
    answer(call) {
      const found = find(call);
      for (const file of call.json<SentFile[]>('ATTACHMENTS') ?? []) detach(call.company, { ...file });
      return { success: true, ATTACHMENTS: filesOf(call.company, ENTITY, found.number) };
    },
  },
  'TorvekMobileCostSavings.Signature': {
    signedIn: true,
    required: ['TQ_LOC', 'CUSTOMER_NO', 'VAS_CTL_NO', 'SIGNATURE', 'PRINTED_SIGNATURE'],
    answer(call) {
      const { SIGNATURE: image = '', PRINTED_SIGNATURE: name = '' } = call.params;
      const date = dayIn(0);
      // Signing again replaces the earlier signature. The status isn't touched, so signing doesn't
      // approve anything.
      find(call).signature = { image, name, date };
      return { success: true, customerSignatureDate: date, printedSignature: name, signature: image };
    },
  },
  'TorvekMobileCostSavings.CostSavingsEmail': {
    signedIn: true,
    required: ['TQ_LOC', 'CUSTOMER_NO', 'VAS_CTL_NO', 'EMAIL_TO_ADDRESS'],
    answer(call) {
      const { number, amount } = find(call);
      // Addresses are separated by semicolons and each gets a mail of its own. An amount of 1990
      // cents reads $19.90.
      for (const to of call.params.EMAIL_TO_ADDRESS!.split(';'))
        call.company
          .get(mail)
          .push({ to, subject: `Cost savings ${number}`, text: `$${dollars(amount).toFixed(2)}` });
    },
  },
};

/**
 * Number and ENTITY must match what `filesOf` is asked for elsewhere, or the files won't show up
 * with their record. A request without attachments passes an empty list.
 */
const attachTo = (call: Call, { number, branch }: Saving) =>
  attachSent(
    call,
    { CTL_NO: number, TQ_LOC: branch, ENTITY },
    call.json<(SentFile | null)[]>('ATTACHMENTS') ?? [],
  );

/** Customers only see their own accounts. */
function isOwn({ session }: Call, customerNo: string): boolean {
  // Staff pass for every customer number. Without a user both tests fail and the answer is false.
  const { user } = session;
  return user?.type === 'ULDA' || !!user?.customers.includes(customerNo);
}

/**
 * The result is a test that tells whether a branch belongs to the location. An `id` passed as
 * undefined, as `customersOf` may do, also falls back to TQ_LOC.
 */
const coverageOf = (call: Call, id = call.params.TQ_LOC) => coverage(call, id === 'AL00' ? 'EXEC' : id);

function customersOf(call: Call, id?: string): readonly Customer[] {
  const covers = coverageOf(call, id);
  // Customers without any savings record are left out, so their commitments are missing from the
  // sums of a location as well.
  const known = new Set(call.company.get(savings).map(({ customerNo }) => customerNo));
  return call.company.get(customers).filter(({ branch, number }) => known.has(number) && covers(branch));
}

function seenBy(call: Call): Saving[] {
  const { CUSTOMER_NO, NATL_ACCT_NO } = call.params;
  const isStaff = call.session.user?.type === 'ULDA';
  // Staff are held to the location they ask for, except when they ask for a national account,
  // which may spread over many. Customers aren't narrowed by location, since `isOwn` limits them
  // already.
  const covers = isStaff && !NATL_ACCT_NO ? coverageOf(call) : () => true;
  return call.company
    .get(savings)
    .filter(
      ({ customerNo, corporate, branch }) =>
        isOwn(call, customerNo) &&
        (!CUSTOMER_NO || customerNo === CUSTOMER_NO) &&
        (!NATL_ACCT_NO || corporate === NATL_ACCT_NO) &&
        covers(branch),
    );
}

function find(call: Call): Saving {
  const found = call.company.get(savings).find(({ number }) => number === call.params.VAS_CTL_NO);
  // A record of someone else gets the same answer as one that doesn't exist.
  if (!found || !isOwn(call, found.customerNo))
    throw new Refusal(GENERAL_ERROR, 'The record does not exist.');
  // This is the stored record itself, not a copy; callers change it directly and have nothing to
  // write back.
  return found;
}

/**
 * Staff need the right, which the session holds for its present location. Customers need none for
 * their own records.
 */
const mayApprove = ({ session }: Call, { customerNo }: Saving) =>
  session.user?.type === 'ULDA'
    ? session.rights.includes('CM_COST_SAVINGS_APR')
    : !!session.user?.customers.includes(customerNo);
/**
 * An approved record is closed to everyone, and customers can't update in any state.
 */
const mayUpdate = ({ session }: Call, { status }: Saving) =>
  status !== 'A' && session.user?.type === 'ULDA' && session.rights.includes('CM_COST_SAVINGS_MTC');

/** Refuses a day outside the agreement, and what the code asks for and didn't get. */
function check(customer: Customer | undefined, code: string, values: Record<string, string | undefined>) {
  const day = values.DATE_OF_SERVICE?.slice(0, 10);
  // Days are compared as text, which needs the year first, and both ends are included. Without an
  // agreement the bounds are '' and '9', so '2024-05-01' lies between them and any such day
  // passes; a missing day is still refused.
  const { start = '', end = '9' } = (customer && commitmentOf(customer)) ?? {};
  if (!day || day < start || day > end)
    throw new Refusal(GENERAL_ERROR, 'The date of service lies outside the agreement.');
  // Empty text counts as missing, and only the first gap is named.
  const missing = templateOf(code).find(
    ({ COLUMN_NAME, REQUIRED }) => REQUIRED === 'Y' && !values[COLUMN_NAME],
  );
  if (missing) throw new Refusal(GENERAL_ERROR, `${missing.DISPLAY_NAME} is missing.`);
}

/**
 * The row depends on who asks: CAN_APPROVE and CAN_UPDATE are worked out for the user of the call,
 * so it mustn't be kept for another one.
 */
function itemRow(call: Call, saving: Saving) {
  const {
    number,
    branch,
    customerNo,
    corporate = '',
    code,
    status,
    amount,
    created,
    values,
    signature,
  } = saving;
  const customer = findCustomer(call.company, undefined, customerNo);
  const place = call.company.get(organisation).locations.get(branch)?.branch;
  // The sent values come first so that the record's own fields overwrite them. Requests store
  // names such as VAS_CTL_NO and TQ_LOC along with the rest, and those must not win.
  return {
    ...values,
    VAS_CTL_NO: number,
    TQ_LOC: branch,
    CUSTOMER_NO: customerNo,
    CUSTOMER_NAME: customer?.name.toUpperCase() ?? values.CUSTOMER_NAME,
    CURR_NATL_ACCT_NO: corporate,
    VAS_CODE: code,
    DESCRIPTION: codes.find(({ VAS_CODE }) => VAS_CODE === code)?.DESCRIPTION.toUpperCase() ?? '',
    CUST_APPROVED: status,
    VAS_EXT_PRICE: dollars(amount),
    CREATION_TMSTMP: created,
    ATTACHMENTS: filesOf(call.company, ENTITY, number),
    CAN_APPROVE: mayApprove(call, saving),
    CAN_UPDATE: mayUpdate(call, saving),
    SIGNATURE_IMG_PATH: signature?.image ?? '',
    PRINT_SIGNATURE: signature?.name ?? '',
    BRANCH: place && {
      SHIP_TO_NAME: place.name,
      SHIP_TO_ADDR1: place.address.line1,
      SHIP_TO_CITY: place.address.city,
      SHIP_TO_STATE: place.address.state,
      [place.address.country === 'US' ? 'SHIP_TO_ZIP' : 'SHIP_TO_ZIP_NONUSA']: place.address.postal,
    },
  };
}

/**
 * BU_CTL_NO is only the position in this answer, 100 for the first group and 101 for the second,
 * so other filters can give a unit another number.
 */
function byUnit(found: readonly Saving[]) {
  return [...grouped(found, ({ businessUnit }) => businessUnit)].map(([unit, rows], index) => ({
    BU_DESC: unit || 'NO BUSINESS UNIT',
    BU_CTL_NO: String(100 + index),
    ...statusSums(rows, 'REJECTED'),
  }));
}

/**
 * Records in 'I' count as pending. With 1000 cents in 'A', 250 in 'P' and 50 in 'I', APPROVED is
 * 10 and PENDING is 3. The caller picks the name under which the 'D' sum appears.
 */
function statusSums(found: readonly Saving[], rejected: 'REJECTED' | 'DISAPPROVED') {
  const sum = (...states: string[]) =>
    dollars(
      found.filter(({ status }) => states.includes(status)).reduce((all, { amount }) => all + amount, 0),
    );
  return { APPROVED: sum('A'), PENDING: sum('P', 'I'), [rejected]: sum('D') };
}

const ofCustomers = (members: readonly Customer[]) => {
  const numbers = new Set(members.map(({ number }) => number));
  return ({ customerNo }: Saving) => numbers.has(customerNo);
};

/** Its own records, and those of all its customers. */
export const ofCorporate =
  (number: string) =>
  ({ corporate }: Saving) =>
    corporate === number;

/**
 * `members` gives the commitments and `counts` picks the savings, independently of each other, so
 * a caller has to pass two that fit together. Projected sales are the commitment plus eight per
 * cent, rounded to whole cents: 100000 gives 1000 and 1080 dollars.
 */
export function sums(company: Company, members: readonly Customer[], counts = ofCustomers(members)) {
  const found = company.get(savings).filter(counts);
  const committed = members.reduce((sum, each) => sum + (commitmentOf(each)?.committed ?? 0), 0);
  return {
    ...statusSums(found, 'DISAPPROVED'),
    COMMIT_ON_CUR_SALES: dollars(committed),
    PROJ_SALES: dollars(Math.round(committed * 1.08)),
  };
}

/**
 * Savings go by the customer's number alone, whatever branch a record names.
 */
const accountRow = (company: Company, customer: Customer) => ({
  CUSTOMER_NO: customer.number,
  CUSTOMER_NAME: customer.name.toUpperCase(),
  TQ_LOC: customer.branch,
  DISPLAY_LOC: customer.branch,
  SHORT_NAME: customer.name.toUpperCase().slice(0, 15),
  ...sums(company, [customer]),
});

export function agreement(customer: Customer) {
  const found = commitmentOf(customer);
  // Without a commitment the result is undefined rather than an empty object. The three flags at
  // the end are fixed and don't depend on the customer.
  return (
    found && {
      caCtlNo: found.control,
      commitPercent: found.percent,
      commitDollar: dollars(found.committed),
      commitStartDate: found.start,
      commitEndDate: found.end,
      custApprReq: true,
      corpApprReq: false,
      guaranteePaid: false,
    }
  );
}
