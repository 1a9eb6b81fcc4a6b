import { book } from '../company/book/book.ts';
import { dayOf } from '../company/book/days.ts';
import { type Document, dollars, sumOf } from '../company/book/documents.ts';
import { headerOf } from '../company/book/header.ts';
import { codeLists } from '../company/code-lists.ts';
import { byNumber, customers, findCustomer } from '../company/customers.ts';
import { stamp } from '../company/dates.ts';
import { ofCustomer, opportunities, type Opportunity, type Task } from '../company/opportunities.ts';
import { organisation, type Role, upTo } from '../company/organisation.ts';
import { grouped } from '../grouped.ts';
import {
  type Call,
  existing,
  GENERAL_ERROR,
  type Operation,
  type Operations,
  page,
  Refusal,
} from '../operation.ts';
import { filesOf } from './attachments.ts';
import { caller, coverage, employee } from './staff.ts';

const WRITE = ['PT_PROJECT_TRACKING_UPD'];
const READ = ['PT_PROJECT_TRACKING_INQ', ...WRITE];
const using =
  (rights: readonly string[]) =>
  (answer: Operation['answer'], required: Operation['required'] = []): Operation => ({
    signedIn: 'ULDA',
    rights,
    required,
    answer,
  });
const reading = using(READ);
const writing = using(WRITE);

/** Opportunities, and what came of them: all amounts are sums of the linked orders. */
export const pipeline: Operations = {
  'ProjectTrackingCommon.ProjectReportSummary': reading(
    (call) => {
      const { TQ_LOC = '' } = call.params;
      const location = call.company.get(organisation).locations.get(TQ_LOC);
      return {
        success: true,
        ID: TQ_LOC,
        SHORT_NAME: location?.name.toUpperCase(),
        ...sums(call, found(call)),
      };
    },
    ['TQ_LOC'],
  ),
  'ProjectTrackingCommon.ProjectReportList': reading(
    (call) => page(call, report(call)),
    ['TQ_LOC', 'ROLLUP', 'PROJECT_TYPE'],
  ),
  'ProjectTrackingCommon.ProjectList': reading(
    (call) =>
      page(
        call,
        found(call).map((each) => row(call, each)),
      ),
    ['TQ_LOC'],
  ),
  'ProjectTrackingCommon.ProjectDetail': reading(
    (call) => {
      const each = find(call);
      const { CUSTOMER_ADDRESS_TEXT_1, CUSTOMER_ADDRESS_CITY, CUSTOMER_ADDRESS_STATE, CUSTOMER_ADDRESS_ZIP } =
        each.values;
      return {
        success: true,
        ...row(call, each),
        CUSTOMER_ADDRESS: [
          CUSTOMER_ADDRESS_TEXT_1,
          CUSTOMER_ADDRESS_CITY,
          `${CUSTOMER_ADDRESS_STATE ?? ''} ${CUSTOMER_ADDRESS_ZIP ?? ''}`.trim(),
        ]
          .filter(Boolean)
          .join(', '),
        ASSOCIATIONS_MFR: each.manufacturers,
        ASSOCIATIONS_GRP: each.groups,
        OCN_CNT: each.orders.length,
        TASK_CNT: each.tasks.length,
        ATTACHMENT_CTL_NO: each.number,
        ATTACH_CNT: filesOf(call.company, 'prjtrack', each.number).length,
      };
    },
    ['PROJECT_CONTROL_NO'],
  ),
  'ProjectTrackingCommon.CreateProject': writing((call) => {
    const all = call.company.get(opportunities);
    const number = String(20_401 + all.length).padStart(8, '0');
    const made: Opportunity = { number, values: {}, manufacturers: [], groups: [], orders: [], tasks: [] };
    take(call, made);
    made.values.STATUS ||= 'O';
    all.unshift(made);
  }),
  'ProjectTrackingCommon.UpdateProject': writing((call) => take(call, find(call)), ['PROJECT_CONTROL_NO']),
  'ProjectTrackingCommon.ProjectTaskList': reading(
    (call) => {
      const rows = find(call).tasks.map(taskRow);
      return { rows, total_count: rows.length };
    },
    ['PROJECT_CONTROL_NO'],
  ),
  'ProjectTrackingCommon.ProjectTask': reading(
    (call) => {
      const { task } = findTask(call);
      return {
        success: true,
        ...taskRow(task),
        taskHistory: task.history.map((each) => ({ ...each, TASK_ID: task.id })),
        ATTACHMENT_CTL_NO: task.id,
        ATTACH_CNT: filesOf(call.company, 'prjtrack', task.id).length,
      };
    },
    ['TASK_ID'],
  ),
  'ProjectTrackingCommon.CreateTask': writing(
    (call) => {
      const { number, tasks } = find(call);
      if (!call.params.TASK_DESCRIPTION) throw new Refusal(GENERAL_ERROR, 'The description is missing.');
      const id = `${Number(number)}-${String(tasks.length + 1).padStart(2, '0')}`;
      const made: Task = { id, values: { STATUS: 'O', PERCENT_COMPLETE: '0' }, history: [] };
      tasks.push(made);
      takeTask(call, made, 'CREATED');
    },
    ['PROJECT_CONTROL_NO'],
  ),
  'ProjectTrackingCommon.UpdateTask': writing(
    (call) => takeTask(call, findTask(call).task, 'UPDATED'),
    ['TASK_ID'],
  ),
  'ProjectTrackingCommon.ProjectOrderList': reading(
    (call) => {
      const known = byNumber(call.company);
      const rows = documentsOf(call, find(call)).map((document) => ({
        TQ_LOC: document.branch,
        ORDER_CTL_NO: document.number,
        CUSTOMER_NAME: known.get(document.customerNo)?.name.toUpperCase() ?? '',
        CUSTOMER_NUMBER: document.customerNo,
        DUE_DATE: headerOf(document).dueDate,
        LINES_ORDERED: document.lines.length,
        MDSE_ORDERED_PRICE: dollars(sumOf(document.lines)),
      }));
      return { rows, rows_count: rows.length };
    },
    ['PROJECT_CONTROL_NO'],
  ),
  'ProjectTrackingCommon.ProjectsForOrder': reading((call) => {
    const { CUSTOMER_NUMBER = '', ORDER_CTL_NO = '' } = call.params;
    const own = found(call).filter(({ values }) => values.CUSTOMER_NUMBER?.endsWith(CUSTOMER_NUMBER));
    const { rows, rows_count } = page(
      call,
      own.map((each) => ({ ...row(call, each), LINKED: each.orders.includes(ORDER_CTL_NO) ? 'Y' : 'N' })),
    );
    return { rows, total_count: rows_count };
  }),
  'ProjectTrackingCommon.LinkOrderToProject': writing(
    (call) => {
      const { ORDER_CTL_NO = '' } = call.params;
      existing(call.company.get(book).find(ORDER_CTL_NO), 'order');
      const linked = find(call);
      // An order counts once.
      for (const each of call.company.get(opportunities))
        each.orders = each.orders.filter((number) => number !== ORDER_CTL_NO);
      linked.orders.push(ORDER_CTL_NO);
    },
    ['ORDER_CTL_NO', 'PROJECT_CONTROL_NO'],
  ),
};

const find = (call: Call): Opportunity =>
  existing(
    call.company.get(opportunities).find(({ number }) => number === call.params.PROJECT_CONTROL_NO),
    'opportunity',
  );

function findTask(call: Call) {
  for (const { tasks } of call.company.get(opportunities))
    for (const task of tasks) if (task.id === call.params.TASK_ID) return { task };
  throw new Refusal(GENERAL_ERROR, 'The activity does not exist.');
}

// --- amounts

/** Its linked orders, of the month that is asked for. */
function documentsOf(call: Call, { orders }: Opportunity): Document[] {
  const { OCN_DATE_FROM: from, OCN_DATE_TO: to } = call.params;
  const day = (text: string | undefined, other: number) => (text ? dayOf(new Date(`${text}T12:00`)) : other);
  const [first, last] = [day(from, -Infinity), day(to, Infinity)];
  return orders.flatMap((number) => {
    const document = call.company.get(book).find(number);
    const at = document?.ordered ?? document?.quoted ?? 0;
    return document && at >= first && at <= last ? [document] : [];
  });
}

const levels = { H: 'HIGH', M: 'MEDIUM', L: 'LOW' } as const;

function sums(call: Call, own: readonly Opportunity[]) {
  const cents = { shipped: 0, booked: 0, quoted: 0 };
  const counts = { shipped: 0, booked: 0, quoted: 0 };
  const values: Record<string, number> = {};
  for (const [code, name] of Object.entries(levels)) {
    const level = own.filter((each) => each.values.CONFIDENCE_LEVEL === code);
    values[`${name}_AMT`] = level.reduce((sum, each) => sum + valueOf(each), 0);
    values[`${name}_CNT`] = level.length;
  }
  const today = dayOf(new Date());
  for (const document of own.flatMap((each) => documentsOf(call, each))) {
    if (document.ordered === undefined) {
      if (document.closed !== undefined) continue;
      counts.quoted++;
      cents.quoted += sumOf(document.lines);
      continue;
    }
    const left = document.lines.filter(({ shipped = Infinity }) => shipped <= today);
    counts[left.length === document.lines.length ? 'shipped' : 'booked']++;
    cents.shipped += sumOf(left);
    cents.booked += sumOf(document.lines) - sumOf(left);
  }
  const value = own.reduce((sum, each) => sum + valueOf(each), 0);
  return {
    ...values,
    POTENTIAL_REVENUE: value,
    SHIPPED_AMT: dollars(cents.shipped),
    BOOKED_NOT_SHIPPED_AMT: dollars(cents.booked),
    QUOTED_NOT_BOOKED_AMT: dollars(cents.quoted),
    QUOTED_NOT_BOOKED: dollars(cents.quoted),
    PERCENT_SHIPPED: value ? Math.round((cents.shipped / value) * 100) / 100 : 0,
    SHIPPED_CNT: counts.shipped,
    BOOKED_CNT: counts.booked,
    QUOTED_CNT: counts.quoted,
    ORDER_CNT: counts.shipped + counts.booked + counts.quoted,
  };
}

const valueOf = ({ values }: Opportunity) => Number(values.POTENTIAL_REVENUE) || 0;

// --- lists

const same = [
  'INDUSTRY',
  'TQ_OWNER',
  'CONFIDENCE_LEVEL',
  'PROJECT_EXPENSE_TYPE',
  'RECURRENCE_TYPE',
  'STATUS',
];

const isInPipeline = ({ PROJECT_TYPE_CD, INCLUDE_IN_PIPELINE, STATUS }: Opportunity['values']) =>
  STATUS === 'O' && (PROJECT_TYPE_CD === 'B' || INCLUDE_IN_PIPELINE === 'true');

function found(call: Call): Opportunity[] {
  const { params, company } = call;
  const { PROJECT_TYPE, PIPELINE_REPORTS_ONLY, CORP_ACCOUNTS_ONLY, EXCLUDE_PROJECTS_FROM_PARENTS } = params;
  const covers = coverage(call, params.TQ_LOC ?? call.session.rollup);
  const isWithin = (value: string | number, low?: string, high?: string) =>
    (!low || value >= (typeof value === 'number' ? Number(low) : low)) &&
    (!high || (value !== '' && value <= (typeof value === 'number' ? Number(high) : high)));
  const hasAmounts = isWithinAmounts(call);
  return company.get(opportunities).filter((each) => {
    const { values } = each;
    return (
      covers(values.TQ_LOC ?? '') &&
      (!PROJECT_TYPE || values.PROJECT_TYPE_CD === PROJECT_TYPE) &&
      (PIPELINE_REPORTS_ONLY !== 'true' || isInPipeline(values)) &&
      same.every(
        (name) => !params[name] || (values[name] ?? '').toUpperCase() === params[name]!.toUpperCase(),
      ) &&
      (!params.CUSTOMER_ACCOUNT || values.CUSTOMER_NUMBER === params.CUSTOMER_ACCOUNT) &&
      (!params.CORPORATE_ACCOUNT ||
        corporateNumber(values.CORPORATE_ACCOUNT) === corporateNumber(params.CORPORATE_ACCOUNT)) &&
      (CORP_ACCOUNTS_ONLY !== 'true' || !!values.CORPORATE_ACCOUNT) &&
      (EXCLUDE_PROJECTS_FROM_PARENTS !== 'Y' || !!values.CUSTOMER_NUMBER) &&
      isWithin(valueOf(each), params.VALUE_LOW, params.VALUE_HIGH) &&
      hasAmounts(each) &&
      isWithin(values.ESTIMATED_START ?? '', params.ESTIMATED_START_FROM, params.ESTIMATED_START_TO) &&
      isWithin(values.ESTIMATED_FINISH ?? '', params.ESTIMATED_FINISH_FROM, params.ESTIMATED_FINISH_TO)
    );
  });
}

const described = {
  CONFIDENCE_LEVEL: ['CONFIDENCE_LEVEL_DESC', 'CONLEVEL'],
  INDUSTRY: ['INDUSTRY_DESC', 'INDUSTRY'],
  PROJECT_EXPENSE_TYPE: ['PROJECT_EXPENSE_TYPE_DESC', 'PROJEXP'],
  RECURRENCE_TYPE: ['RECURRENCE_TYPE_DESC', 'PROJREC'],
  PROJECT_TYPE_CD: ['PROJECT_TYPE_DESC', 'PROJTYPE'],
} as const;

function customerName(call: Call, { CUSTOMER_NUMBER = '', CORPORATE_ACCOUNT = '' }: Record<string, string>) {
  const local = byNumber(call.company).get(CUSTOMER_NUMBER.slice(4));
  const corporate = () =>
    call.company
      .get(customers)
      .find((each) => each.corporate && each.corporate.branch + each.corporate.number === CORPORATE_ACCOUNT)
      ?.corporate;
  return (local?.name ?? corporate()?.name ?? '').toUpperCase();
}

function row(call: Call, each: Opportunity): Record<string, string | number | null> {
  const { values, number } = each;
  const texts = Object.entries(described).map(([name, [text, list]]) => [
    text,
    codeLists[list]?.[values[name] ?? ''] ?? '',
  ]);
  return {
    ...values,
    ...(Object.fromEntries(texts) as Record<string, string>),
    PROJECT_CONTROL_NO: number,
    CUSTOMER_NAME: customerName(call, values),
    POTENTIAL_REVENUE: values.POTENTIAL_REVENUE ? valueOf(each) : null,
    PERCENT_SHIPPED: sums(call, [each]).PERCENT_SHIPPED,
  };
}

/** One row for each place, account or opportunity below the location. */
function report(call: Call) {
  const { ROLLUP = '', TQ_LOC = '' } = call.params;
  const { locations } = call.company.get(organisation);
  const own = found(call);
  const summed = (list: readonly Opportunity[]) => ({ TOTAL_PROJECTS: list.length, ...sums(call, list) });
  if (ROLLUP === 'PROJ')
    return own.map((each) => ({ ...row(call, each), ...summed([each]), TQ_LOC: each.values.TQ_LOC! }));
  if (ROLLUP === 'CUST' || ROLLUP === 'CORPCUST') {
    const isLocal = ROLLUP === 'CUST';
    const accounts = grouped(own, ({ values }) =>
      isLocal && values.CUSTOMER_NUMBER
        ? `${values.TQ_LOC} ${values.CUSTOMER_NUMBER}`
        : `${isLocal ? values.TQ_LOC : TQ_LOC} ${values.CORPORATE_ACCOUNT ?? ''}`,
    );
    return [...accounts]
      .filter(([key]) => !key.endsWith(' '))
      .map(([key, list]) => {
        const [place = '', number = ''] = key.split(' ');
        const { CORPORATE_ACCOUNT = '' } = list[0]!.values;
        const isCustomer = isLocal && number !== CORPORATE_ACCOUNT;
        const name = customerName(call, isCustomer ? list[0]!.values : { CORPORATE_ACCOUNT });
        const account = { CUST_NO: isCustomer ? number : '', CORP_NO: isCustomer ? '' : number };
        return { TQ_LOC: place, SHORT_NAME: name, ...account, ...summed(list) };
      });
  }
  const places = grouped(own, ({ values }) => {
    const location = locations.get(values.TQ_LOC ?? '');
    return (location && upTo(ROLLUP as Role, location)?.id) ?? 'N/A';
  });
  return [...places].map(([id, list]) => ({
    TQ_LOC: id,
    SHORT_NAME: (locations.get(id)?.name ?? 'Other').toUpperCase(),
    ...summed(list),
  }));
}

/** Behind the location, which may be the company's or the account's own. */
const corporateNumber = (account = '') => account.slice(4);

const ranges = [
  ['QUOTED', 'QUOTED_NOT_BOOKED_AMT'],
  ['BOOKED', 'BOOKED_NOT_SHIPPED_AMT'],
  ['SHIPPED', 'SHIPPED_AMT'],
] as const;

/** An opportunity's documents are only added up where somebody asks for a range. */
function isWithinAmounts(call: Call) {
  const asked = ranges
    .map(([name, amount]) => ({
      amount,
      low: Number(call.params[`${name}_LOW`] || 0),
      high: Number(call.params[`${name}_HIGH`] || Infinity),
    }))
    .filter(({ low, high }) => low !== 0 || high !== Infinity);
  return (each: Opportunity) => {
    if (!asked.length) return true;
    const own = sums(call, [each]);
    return asked.every(({ amount, low, high }) => own[amount] >= low && own[amount] <= high);
  };
}

// --- changes

const lists = { ASSOCIATIONS_MFR: 'manufacturers', ASSOCIATIONS_GRP: 'groups' } as const;
const own = ['PROJECT_CONTROL_NO', 'ASSOCIATIONS', ...Object.keys(lists)];

/** What was sent of an opportunity; the rest stays. */
function take(call: Call, opportunity: Opportunity) {
  const sent = Object.entries(call.params).filter(
    ([name]) => !own.includes(name) && name === name.toUpperCase(),
  );
  const values = { ...opportunity.values, ...Object.fromEntries(sent) };
  if (!values.PROJECT_TITLE) throw new Refusal(GENERAL_ERROR, 'The title is missing.');
  const { CUSTOMER_NUMBER = '', CORPORATE_ACCOUNT, TQ_LOC = '' } = values;
  if (CUSTOMER_NUMBER || !CORPORATE_ACCOUNT) {
    const found = findCustomer(call.company, CUSTOMER_NUMBER.slice(0, 4), CUSTOMER_NUMBER.slice(4));
    values.CORPORATE_ACCOUNT = ofCustomer(existing(found, 'customer')).CORPORATE_ACCOUNT!;
  }
  if (!coverage(call, TQ_LOC)(TQ_LOC)) throw new Refusal(GENERAL_ERROR, 'The location does not exist.');
  opportunity.values = values;
  for (const [name, list] of Object.entries(lists)) {
    const rows = call.json<Record<string, string>[]>(name);
    if (rows) opportunity[list] = rows;
  }
}

const taskRow = ({ id, values }: Task) => ({ TASK_ID: id, ...values });

function takeTask(call: Call, task: Task, ACTION: string) {
  const derived = ['TASK_ID', 'TASK_DISPLAY', 'TASK_HISTORY', 'PROJECT_CONTROL_NO'];
  const sent = Object.entries(call.params).filter(
    ([name, value]) =>
      !derived.includes(name) && (value || ACTION === 'UPDATED') && name === name.toUpperCase(),
  );
  const values = Object.fromEntries(sent);
  // An employee is sent by number and read by name.
  if (values.ASSIGNED_TO)
    values.ASSIGNED_TO = existing(employee(call, values.ASSIGNED_TO), 'employee').EMP_DISPLAY_NAME;
  Object.assign(task.values, values);
  task.history.push({
    SOURCE: 'TASK',
    ACTION,
    USERID: caller(call).TQ_ACCOUNT,
    AUDIT_TMPSTMP: stamp(new Date(), ' '),
  });
}
