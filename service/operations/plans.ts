/*
 * Answers queries about sales plans (kind S) and call plans (kind C) and the activities that hang
 * on them, and creates or updates single activities. List queries filter the company's plans with
 * found and turn them into rows with planRow, while rollup groups active plans under a key and
 * adds them up. Both reach a plan's activities through activitiesOf, which reads an index built
 * once for a call. Writing goes the other way: take copies the sent parameters onto an activity
 * object, and detail builds the answer from that same object. Dates are compared and sorted as
 * text throughout, so they must keep a form in which text order is date order.
 */
import { codes, isWithinDays } from '../asked.ts';
import { activityTypes } from '../company/activities.ts';
import { yearlySales } from '../company/book/yearly-sales.ts';
import { findCustomer } from '../company/customers.ts';
import { dayIn, dayText, stamp } from '../company/dates.ts';
import { type Location, organisation, type Role, upTo } from '../company/organisation.ts';
import {
  type Plan,
  type PlanActivity,
  planActivities,
  plans as allPlans,
  positionOf,
} from '../company/plans.ts';
import { grouped } from '../grouped.ts';
import { type Call, contains, existing, type Operation, type Operations, page } from '../operation.ts';
import { caller, coverage } from './staff.ts';

const READ = ['SP_SALES_PLAN_INQ', 'SP_SALES_PLAN_UPD'];
const WRITE = ['SP_SALES_PLAN_UPD'];
const reading = (answer: Operation['answer'], required: Operation['required'] = []): Operation => ({
  signedIn: 'ULDA',
  rights: READ,
  required,
  answer,
});

/** Sales and call plans with what is to be done for them, counted at every level of the organisation. */
export const plans: Operations = {
  'SalesPlan.CallPlanList': reading((call) =>
    page(
      call,
      found(call, 'C').flatMap((plan) => {
        // The row is built once for a plan and copied for each contact, so a customer with three
        // contacts gives three rows and one without contacts still gives one. Paging therefore
        // runs over contact rows and not over plans.
        const row = planRow(call, plan);
        const { contacts } = plan.customer;
        return contacts.length ? contacts.map(({ name }) => ({ ...row, CONTACT_NAME: name })) : [row];
      }),
    ),
  ),
  'SalesPlan.SalesPlanList': reading((call) =>
    page(
      call,
      found(call, 'S').map((plan) => planRow(call, plan)),
    ),
  ),
  'SalesPlan.SalesPlan': reading(
    (call) => {
      const { SALES_PLAN_ID, TQ_LOC, CUSTOMER_NO } = call.params;
      const all = call.company.get(allPlans);
      // Without a plan number the answer is only a count for one customer, taken from active plans
      // of kind S; call plans are left out of it.
      if (!SALES_PLAN_ID) {
        const customer = existing(findCustomer(call.company, TQ_LOC, CUSTOMER_NO), 'customer');
        // Customers are compared as objects, so this counts on the plans holding the very object
        // that findCustomer returns.
        const own = all.filter((each) => each.customer === customer && each.isActive);
        const counts = { TOTAL_SALES_PLANS: own.filter(({ kind }) => kind === 'S').length };
        return { success: true, TQ_LOC, CUSTOMER_NO, CUSTOMER_NAME: customer.name.toUpperCase(), ...counts };
      }
      // The number 0 stands for "no plan": CreateActivity gives it to activities sent without one.
      // It must never match a real plan here.
      const plan = existing(
        all.find(({ id }) => id === SALES_PLAN_ID && id !== '0'),
        'plan',
      );
      return { success: true, ...planRow(call, plan) };
    },
    [['SALES_PLAN_ID'], ['TQ_LOC', 'CUSTOMER_NO']],
  ),
  'SalesPlan.CallPlanRollup': reading((call) => rollup(call, 'C'), ['TQ_LOC', 'ROLLUP_TYPE']),
  'SalesPlan.SalesPlanRollup': reading((call) => rollup(call, 'S'), ['TQ_LOC', 'ROLLUP_TYPE']),
  'SalesPlan.ActivitiesList': reading((call) => {
    // Only the rows and their count are passed on, the count under another name than page gives
    // it.
    const { rows, rows_count } = page(
      call,
      foundActivities(call).map((each) => activityRow(call, each)),
    );
    return { rows, total_rows: rows_count };
  }),
  'SalesPlan.Activity': reading((call) => detail(call, find(call)), ['ACTIVITY_CTL_NO']),
  'SalesPlan.CreateActivity': {
    signedIn: 'ULDA',
    rights: WRITE,
    required: ['ACTIVITY_DESCRIPTION', 'ACCT'],
    answer(call) {
      const { params, company } = call;
      const customer = existing(findCustomer(company, params.ACCT_TQ_LOC, params.ACCT), 'customer');
      const all = company.get(planActivities);
      const now = new Date();
      // A plan that isn't found is no error. The activity then counts as a call activity (C) and
      // take still keeps the plan number that was sent.
      const plan = company.get(allPlans).find(({ id }) => id === params.SALES_PLAN_ID && id !== '0');
      // The number comes from the length of the list: with 12 activities held, the new one is
      // 810012. Taking activities out of the list would make numbers repeat. The other values are
      // defaults for whatever take finds nothing sent for.
      const made: PlanActivity = {
        number: String(810_000 + all.length),
        planId: params.SALES_PLAN_ID ?? '0',
        kind: plan?.kind ?? 'C',
        customer,
        owner: caller(call).EMPLOYEE_ID,
        type: '01',
        status: '01',
        title: '',
        due: dayIn(0),
        comment: '',
        contacts: [],
        meetings: [],
        schedule: null,
        address: null,
        created: now,
        updated: now,
      };
      // Filling comes before storing, so a contact that can't be found stops the call before the
      // new activity is in the list.
      take(call, made);
      all.push(made);
      return { success: true, ...detail(call, made) };
    },
  },
  'SalesPlan.UpdateActivity': {
    signedIn: 'ULDA',
    rights: WRITE,
    required: ['ACTIVITY_CTL_NO'],
    answer(call) {
      // This is the stored object itself and not a copy, so what take assigns is kept without a
      // further step.
      const activity = find(call);
      take(call, activity);
      activity.updated = new Date();
      return { success: true, ...detail(call, activity) };
    },
  },
};

const isOpen = ({ status }: PlanActivity) => status === '01';
/**
 * An activity due today isn't late yet; it becomes so the day after. Completed ones are never
 * late, whatever their date.
 */
const isLate = (activity: PlanActivity) => isOpen(activity) && activity.due < dayIn(0);

/**
 * Looks up the customer first and then narrows to the plan. An activity that names the plan but
 * has another customer or another kind is therefore not counted for it.
 */
function activitiesOf(call: Call, plan: Plan): PlanActivity[] {
  return (
    byCustomer(call, plan.kind)
      .get(plan.customer.number)
      ?.filter(({ planId }) => planId === plan.id) ?? []
  );
}

/** The activities of one kind of plan, read once for each call. */
const indexes = new WeakMap<Call, Partial<Record<Plan['kind'], Map<string, PlanActivity[]>>>>();

/**
 * Lists ask for activities several times for each plan, so one pass over all of them is grouped by
 * customer number and kept under the call. The weak map lets the index go together with its call.
 * An activity added after the first lookup would not show up within the same call.
 */
function byCustomer(call: Call, kind: Plan['kind']) {
  const known = indexes.get(call) ?? {};
  indexes.set(call, known);
  return (known[kind] ??= grouped(
    call.company.get(planActivities).filter((each) => each.kind === kind),
    ({ customer }) => customer.number,
  ));
}

/**
 * A plan stores no status of its own; these two codes are derived, and a STATUS_CD filter on plans
 * is compared with them.
 */
const statusOf = ({ isActive }: Plan) => (isActive ? '01' : '02');
/**
 * Missing and empty text both give null, meaning no bound, while "0" gives 0, which is a real
 * bound. Callers must therefore test for null and not for falsiness.
 */
const numberOf = (text: string | undefined) => (text ? Number(text) : null);

/**
 * Selects the plans for both lists; a filter that isn't sent lets everything through. For call
 * plans a customer number ending in 00 is cut to six characters and used as a prefix: 12345600
 * becomes 123456 and also finds 12345601. Without TQ_LOC the session's own place in the
 * organisation decides which branches are covered.
 */
function found(call: Call, kind: Plan['kind']): Plan[] {
  const { params, company } = call;
  const { TQ_LOC, employeeId, CUSTOMER_NO, ACTIVE, NAME, SALES_MIN, SALES_MAX } = params;
  const { targetDateFrom: from, targetDateTo: to, DUE_DATE, CREATION_TMSTMP, ACTV_TYPE_CD } = params;
  const states = codes(call, 'STATUS_CD');
  const covers = coverage(call, TQ_LOC ?? call.session.rollup);
  // The account that pays stands for all that belong to it.
  const account = CUSTOMER_NO?.endsWith('00') && kind === 'C' ? CUSTOMER_NO.slice(0, 6) : CUSTOMER_NO;
  const [least, most] = [numberOf(SALES_MIN), numberOf(SALES_MAX)];
  const salesOf = company.get(yearlySales);
  // A plan without a target date drops out as soon as either date bound is sent. The upper bound
  // needs its own test for that, because an empty text sorts before every date. The tests that
  // walk through activities run only if their parameter was sent, which spares the work for the
  // other calls.
  return company.get(allPlans).filter((plan) => {
    const { customer, employee, targetDate } = plan;
    const sales = salesOf(customer.number).thisYear;
    return (
      plan.kind === kind &&
      covers(customer.branch) &&
      (!employeeId || employee.EMPLOYEE_ID === employeeId) &&
      (!account || customer.number.startsWith(account)) &&
      (ACTIVE !== 'Y' || plan.isActive) &&
      (!NAME || contains(plan.name, NAME)) &&
      (!from || targetDate >= from) &&
      (!to || (targetDate !== '' && targetDate <= to)) &&
      (least === null || sales >= least) &&
      (most === null || sales <= most) &&
      (!states.length || states.includes(statusOf(plan))) &&
      (!ACTV_TYPE_CD || activitiesOf(call, plan).some(({ type }) => type === ACTV_TYPE_CD)) &&
      isWithinDays(dayText(plan.created), CREATION_TMSTMP) &&
      (!DUE_DATE || isWithinDays(nextDue(call, plan), DUE_DATE))
    );
  });
}

/**
 * Gives the earliest due date among open activities, or an empty text if none is open. Overdue
 * ones count too, so with one open since last week and one due tomorrow the answer is last week's
 * date.
 */
const nextDue = (call: Call, plan: Plan) =>
  activitiesOf(call, plan)
    .filter(isOpen)
    .map(({ due }) => due)
    .toSorted()[0] ?? '';

/**
 * Builds the row shared by both lists and the single plan. Several values go out under two names,
 * such as the next due date and this year's sales, and the activity counts go out as text. What
 * positionOf returns is spread last and would win over a field of the same name.
 */
function planRow(call: Call, plan: Plan) {
  const { id, kind, name, customer, employee, isActive, targetDate, targetAmount, goal } = plan;
  const { billing } = customer;
  const { thisYear } = call.company.get(yearlySales)(customer.number);
  const own = activitiesOf(call, plan);
  const next = nextDue(call, plan);
  return {
    SALES_PLAN_ID: id,
    PLAN_TYPE: kind,
    NAME: name,
    ACTIVE: isActive ? 'Y' : 'N',
    STATUS_CD: statusOf(plan),
    DELETED: 'N',
    CUSTOMER_NO: customer.number,
    CUSTOMER_NAME: customer.name.toUpperCase(),
    TQ_LOC: customer.branch,
    CUSTOMER_ADDRESS1: billing.line1.toUpperCase(),
    CITY: billing.city.toUpperCase(),
    STATE: billing.state,
    ZIP: billing.postal,
    ASSIGNED_EMP_ID: employee.EMPLOYEE_ID,
    ASSIGNED_EMP_NAME: employee.EMP_DISPLAY_NAME,
    NEXT_DUE_DATE: next,
    DUE_DATE: next,
    TARGET_DATE: targetDate,
    TARGET_AMT: targetAmount,
    PCT_GOAL: goal,
    CREATION_TMSTMP: stamp(plan.created, ' '),
    YEARLY_SALES: thisYear,
    TOTAL_SALES: thisYear,
    ACTIVE_ACTVS: String(own.filter(isOpen).length),
    PAST_DUE_ACTVS: String(own.filter(isLate).length),
    ...positionOf(call.company, customer),
  };
}

/** The plans below a location, put together by branch, representative, customer or whatever is asked for. */
function rollup(call: Call, kind: Plan['kind']) {
  const { TQ_LOC = '', QUERY = '', SALES_MIN, SALES_MAX } = call.params;
  const { NEXT_DUE_DATE_FROM: start, NEXT_DUE_DATE_TO: end } = call.params;
  // Packs the two dates into the JSON text that isWithinDays takes as its range. A side that
  // wasn't sent vanishes from the text, and with neither side the due date isn't looked at.
  const next = start || end ? JSON.stringify({ start, end }) : undefined;
  // Only managers see what others have planned.
  const isManager = call.session.hasRight(['SP_SALES_PLAN_MGR']);
  // For anybody else the EMPLOYEE_ID that was sent is ignored and replaced by the caller's own. A
  // manager who sends none gets the plans of all employees.
  const EMPLOYEE_ID = isManager ? call.params.EMPLOYEE_ID : caller(call).EMPLOYEE_ID;
  const type = call.params.ROLLUP_TYPE ?? '';
  const { locations } = call.company.get(organisation);
  const covers = coverage(call, TQ_LOC);
  const active = call.company
    .get(allPlans)
    .filter(
      (plan) =>
        plan.kind === kind &&
        plan.isActive &&
        covers(plan.customer.branch) &&
        (!EMPLOYEE_ID || plan.employee.EMPLOYEE_ID === EMPLOYEE_ID) &&
        (!next || isWithinDays(nextDue(call, plan), next)),
    );
  // Gives the group a plan falls into and the name to show for it. REP and CUST group by the plan
  // itself, and TEAM puts everything under the location asked for. Any other type is taken as a
  // level of the organisation, and the plan goes to the location found at that level above the
  // customer's branch, or to none.
  const keyOf = ({ customer, employee }: Plan): readonly [key: string, name: string] | null => {
    if (type === 'REP') return [employee.EMPLOYEE_ID, employee.EMP_DISPLAY_NAME];
    if (type === 'CUST') return [customer.branch + customer.number, customer.name];
    const above: Location | undefined =
      type === 'TEAM' ? locations.get(TQ_LOC) : upTo(type as Role, locations.get(customer.branch)!);
    return above ? [above.id, above.name] : null;
  };
  // Plans without a group are collected under the empty key and dropped before rows are made. That
  // is why keyOf can't be null for the first plan of a remaining group.
  const groups = grouped(active, (plan) => keyOf(plan)?.[0] ?? '');
  groups.delete('');
  const rows = [...groups].map(([key, own]) => ({
    KEY: key,
    VALUE: keyOf(own[0]!)![1].toUpperCase(),
    ...sums(call, own),
  }));
  // The sales bounds apply to the total of a group, unlike in found, where they apply to a single
  // customer's sales. They can be tested only after sums has run.
  return page(
    call,
    rows.filter(
      ({ VALUE, SALES }) =>
        contains(VALUE, QUERY.trim()) &&
        SALES >= (numberOf(SALES_MIN) ?? -Infinity) &&
        SALES <= (numberOf(SALES_MAX) ?? Infinity),
    ),
  );
}

function sums(call: Call, own: readonly Plan[]) {
  const activities = own.flatMap((plan) => activitiesOf(call, plan));
  const salesOf = call.company.get(yearlySales);
  // Holds at most one entry for a plan, with its earliest open date, so the DUE counts below are
  // numbers of plans and not of activities. Plans with nothing open are dropped.
  const dueOnes = own
    .map((plan) => ({ name: plan.name, due: nextDue(call, plan) }))
    .filter(({ due }) => due)
    .toSorted((a, b) => a.due.localeCompare(b.due));
  const [next] = dueOnes;
  // The lower end is excluded and the upper end included, so neighbouring ranges don't overlap:
  // due in 5 days falls under five, in 6 or 10 days under ten, in 11 days under more than ten. The
  // first range starts far in the past to take in overdue plans.
  const dueIn = (from: number, to: number) =>
    dueOnes.filter(({ due }) => due > dayIn(from) && due <= dayIn(to)).length;
  // NEXT_PLAN_PAST_DUE has three values: Y or N for the plan that is due first, and an empty text
  // if no plan in the group has an open activity.
  return {
    TOTAL_SALES_PLANS: own.length,
    ACTIVE_ACTIVITIES: activities.filter(isOpen).length,
    PAST_DUE_ACTIVITIES: activities.filter(isLate).length,
    SALES: Math.round(own.reduce((sum, { customer }) => sum + salesOf(customer.number).thisYear, 0)),
    CUST_COUNT: new Set(own.map(({ customer }) => customer)).size,
    DUE_FIVE_DAYS: dueIn(-1000, 5),
    DUE_TEN_DAYS: dueIn(5, 10),
    DUE_GRTR_TEN_DAYS: dueIn(10, 1000),
    NEXT_PLAN_NAME: next?.name ?? '',
    NEXT_PLAN_DATE: next?.due ?? '',
    NEXT_PLAN_PAST_DUE: next ? (next.due < dayIn(0) ? 'Y' : 'N') : '',
  };
}

/**
 * Selects activities for ActivitiesList. Unlike in found, the customer number must match exactly,
 * and STATUS_CD is compared with the activity's own status. CREATED_BY narrows the list to the
 * caller's own activities only when it is 1.
 */
function foundActivities(call: Call): PlanActivity[] {
  const { SALES_PLAN_ID, CUSTOMER_NO, PLAN_TYPE, CREATED_BY } = call.params;
  const { DUE_DATE, CREATION_TMSTMP, ACTV_TYPE_CD } = call.params;
  const states = codes(call, 'STATUS_CD');
  const me = caller(call).EMPLOYEE_ID;
  const covers = SALES_PLAN_ID ? () => true : coverage(call, call.session.rollup);
  return call.company
    .get(planActivities)
    .filter(
      (each) =>
        (!SALES_PLAN_ID || each.planId === SALES_PLAN_ID) &&
        (!CUSTOMER_NO || each.customer.number === CUSTOMER_NO) &&
        (!PLAN_TYPE || each.kind === PLAN_TYPE) &&
        (CREATED_BY !== '1' || each.owner === me) &&
        (!states.length || states.includes(each.status)) &&
        (!ACTV_TYPE_CD || each.type === ACTV_TYPE_CD) &&
        covers(each.customer.branch) &&
        isWithinDays(each.due, DUE_DATE) &&
        isWithinDays(dayText(each.created), CREATION_TMSTMP),
    );
}

function find(call: Call): PlanActivity {
  return existing(
    call.company.get(planActivities).find(({ number }) => number === call.params.ACTIVITY_CTL_NO),
    'activity',
  );
}

/**
 * The raw values kept by take are spread first, so the fields built from the activity itself win
 * over what a client once sent under the same names. An unknown type gets an empty description.
 */
function activityRow(call: Call, activity: PlanActivity) {
  const { number, planId, customer, type, status, title, due, comment, created, updated } = activity;
  return {
    ...activity.values,
    ACTIVITY_CTL_NO: number,
    SALES_PLAN_ID: planId,
    ACCT: customer.number,
    ACCT_TQ_LOC: customer.branch,
    CUSTOMER_NAME: customer.name.toUpperCase(),
    ACTIVITY_DESCRIPTION: title,
    ACTV_CLASSF_CD: '15',
    ACTV_TYPE_CD: type,
    ACTV_TYPE_DESC: activityTypes[15]![type] ?? '',
    STATUS_CD: status,
    STATUS: status === '01' ? 'OPEN' : 'COMPLETED',
    DUE_DATE: due,
    COMMENT: comment,
    CREATION_TMSTMP: stamp(created),
    LAST_UPD_TMSTMP: stamp(updated),
    IS_RECURRING: activity.schedule ? 'Y' : 'N',
    HAS_ADDRESS: activity.address ? 'Y' : 'N',
    ...positionOf(call.company, customer),
  };
}

/**
 * Adds the parts that only a single activity shows. The one comment is presented as a list with
 * one note or none, and SCHEDULE and ADDRESS are missing from the answer altogether while the
 * activity has none.
 */
function detail(call: Call, activity: PlanActivity) {
  const { number, comment, contacts, meetings, schedule, address, customer } = activity;
  return {
    ...activityRow(call, activity),
    COMMENTS: comment ? [{ ACTIVITY_CTL_NO: number, NOTE_ID: `N${number}`, DESCRIPTION: comment }] : [],
    CONTACTS: contacts.map(({ sequence, name, phone, email }) => ({
      TQ_LOC: customer.branch,
      CUSTOMER_NO: customer.number,
      SEQUENCE_NO: sequence,
      NAME: name,
      PHONE_NO: phone,
      EMAIL: email,
    })),
    MEETINGS: meetings,
    ...(schedule && { SCHEDULE: inWords(schedule) }),
    ...(address && { ADDRESS: address }),
  };
}

const days = { SUN: 'Sunday', MON: 'Monday', TUE: 'Tuesday', WED: 'Wednesday', THU: 'Thursday' };
/**
 * The order of these entries sets the order of the names in inWords: Sunday comes first, however
 * the client ordered its days.
 */
const allDays = Object.entries({ ...days, FRI: 'Friday', SAT: 'Saturday' });

/** A fortnightly call comes with its weeks in words. */
function inWords(schedule: PlanActivity['schedule'] & object) {
  if (schedule.TYPE !== 'F') return schedule;
  // With FTNTFREQUENCY F2 and the days WED and MON set, the text reads "Monday, Wednesday of the
  // 2nd and 4th week"; any other frequency code gives the 1st and 3rd. The words go into a copy,
  // so the stored schedule stays as it was sent.
  const every = schedule.FREQUENCY as { FTNTFREQUENCY?: string; DAYS?: Record<string, boolean> };
  const names = allDays.filter(([code]) => every.DAYS?.[code]).map(([, name]) => name);
  const weeks = every.FTNTFREQUENCY === 'F2' ? '2nd and 4th' : '1st and 3rd';
  return { ...schedule, FREQUENCY: { ...every, FTNTWEEK: `${names.join(', ')} of the ${weeks} week` } };
}

/**
 * The form in which CONTACTS and MEETINGS arrive as JSON; each list may be missing.
 */
interface Changes {
  create?: Record<string, string>[];
  update?: Record<string, string>[];
  remove?: Record<string, string>[];
}

/** What was sent of an activity; the rest stays. */
function take(call: Call, activity: PlanActivity) {
  // Only a missing parameter keeps the old value. An empty text counts as sent and clears the
  // field, for instance the comment.
  const { params, company } = call;
  activity.title = params.ACTIVITY_DESCRIPTION ?? activity.title;
  activity.type = params.ACTV_TYPE_CD ?? activity.type;
  activity.status = params.STATUS_CD ?? activity.status;
  activity.due = params.DUE_DATE ?? activity.due;
  activity.comment = params.comment ?? activity.comment;
  activity.planId = params.SALES_PLAN_ID ?? activity.planId;
  activity.customer = findCustomer(company, undefined, params.ACCT) ?? activity.customer;
  // The structured parts and the comment have fields of their own and are kept out of the raw
  // values. The rest is laid over what earlier calls sent, so a field sent once is still returned
  // after an update that doesn't mention it.
  const {
    CONTACTS: _people,
    MEETINGS: _meetings,
    SCHEDULE: _schedule,
    ADDRESS: _address,
    comment: _text,
    ...values
  } = params;
  activity.values = { ...activity.values, ...values };
  const { create = [], remove = [] } = call.json<Changes>('CONTACTS') ?? {};
  // New contacts are sent by sequence number alone and looked up at the activity's customer. The
  // customer must therefore be set before this, or a change of account would search the old one's
  // contacts.
  const added = create.map(({ SEQUENCE_NO }) => {
    return existing(
      activity.customer.contacts.find(({ sequence }) => sequence === SEQUENCE_NO),
      'contact',
    );
  });
  const gone = remove.map(({ SEQUENCE_NO }) => SEQUENCE_NO);
  // Removal comes before adding, so a contact named in both lists ends up on the activity.
  activity.contacts = [...activity.contacts.filter(({ sequence }) => !gone.includes(sequence)), ...added];
  const meeting = call.json<Changes>('MEETINGS');
  // An activity keeps one meeting, and only the first one sent is read. Later spreads win: the
  // number made here, such as M810012, holds only until the stored or the sent meeting brings its
  // own.
  const [sent] = meeting?.create ?? meeting?.update ?? [];
  if (sent) activity.meetings = [{ MEETING_ID: `M${activity.number}`, ...activity.meetings[0], ...sent }];
  // Merged field by field at the top level only: a FREQUENCY that is sent replaces the stored one
  // as a whole.
  const schedule = call.json<Record<string, unknown>>('SCHEDULE');
  // What isn't sent stays.
  if (schedule)
    activity.schedule = { ACTIVITY_SCHEDULE_ID: `S${activity.number}`, ...activity.schedule, ...schedule };
  const address = call.json<Record<string, unknown>>('ADDRESS');
  if (address) activity.address = { ...activity.address, ...address };
}
