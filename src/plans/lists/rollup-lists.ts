/*
 * Lists how many plans there are at each level below a location, and leads from a row to the next
 * narrower list. The list's type decides which levels are offered, and the level chosen among them
 * decides how the rows are put together and where a tap goes. The abstract class holds what both
 * kinds of plan share: parameters, options, the current level and the name of a row. Its two
 * subclasses add a store, the figures of a row and the way onward. Tapping a row opens a page
 * whose type and key come from that row, so the descent is kept in addresses and not in the list.
 */
import { dayText, pastDue } from '../../components/displays/due';
import { List } from '../../components/list/list';
import { ROLE } from '../../data/constants';
import { Account } from '../../data/common/account';
import type { Option } from '../../components/fields';
import { bindings, define, html, nothing } from '../../foundation/component';
import { pruneEmpty } from '../../foundation/values';
import { formatCount } from '../../foundation/number';
import { assigneeFor } from '../access';
import { openSnapshot, planLinks } from '../links';
import type { Rollup } from '../records/plan';
import { LocationsSort, RepresentativesSort } from '../records/filters';
import { CallPlanRollups, SalesPlanRollups } from '../records/stores';
import { wholeDollars } from './rows';
import { values } from '../../components/displays/values';
import { dashed } from '../../foundation/text';

const REP = 'REP';
/**
 * Serves as the type of a list of sales plans and as the level of its rows. Call plans have a page
 * of customers instead, so it is no entry of the levels.
 */
const CUSTOMER = 'CUST';

/**
 * The order from the widest to the narrowest is needed, because the levels below a location are
 * cut from the end of this array.
 */
const levels: readonly Option<string>[] = [
  { text: 'Corp', value: ROLE.CORP },
  { text: 'Group', value: ROLE.GROUP },
  { text: 'Division', value: ROLE.DIVISION },
  { text: 'Branch', value: ROLE.BRANCH },
  { text: 'Rep', value: REP },
];

/** How many of the levels lie below one. There is none below a branch, whose own card leads to its customers. */
const below: Readonly<Record<string, number>> = { EXEC: 5, CORP: 4, GRP: 3, DIV: 2, TEAM: 2 };
/**
 * With 5 levels, DIV has 2 below it, so the slice starts at 3 and leaves Branch and Rep. A level
 * that the table lacks counts as 0, the slice then starts at 5 and nothing is offered.
 */
const levelsBelow = (level: string) => levels.slice(levels.length - (below[level] ?? 0));

/** The plans of an organisation, put together by one of the levels below a location. */
export abstract class RollupList extends define(List<Rollup>, {
  type: 'plans_list_rollup',
  settings: {
    /** The location, and its level in the organisation. */
    key: '',
    rollupType: '',
    rollupDisplay: '',
    employeeId: '',
  },
  eConfig: {
    pullRefresh: true,
    options: { filter: 'ROLLUP_TYPE' },
  },
}) {
  static bindings = bindings<RollupList>({
    // Without a display name the key stands alone, with no dash after it.
    subTitle: (me) => [me.getKey(), me.getRollupDisplay()].filter(Boolean).join(' - '),
    // Location and employee go with the request only where they have a value. The level by which
    // to group is no part of this, it is the filter that the options are configured with.
    params: (me) => pruneEmpty({ TQ_LOC: me.getKey(), EMPLOYEE_ID: assigneeFor(me.getEmployeeId()) }),
    options: {
      // A type with nothing below it, such as BRCH for call plans, gets no options at all.
      when: (me) => me.offered.length > 0,
      options: (me) => me.offered,
      // The widest level offered comes first, so a list of type CORP starts with Group.
      value: (me) => me.offered[0]?.value,
    },
  });

  /**
   * The employee filter is tied to the location: when the key changes while the list stays open,
   * the filter is emptied, or the new location would be asked for plans of somebody from the old
   * one.
   */
  protected override ready() {
    super.ready();
    // The representative of another location has nothing here.
    this.followChange(
      () => this.getKey(),
      () => this.getStore()!.narrowTo({ EMPLOYEE_ID: '' }),
    );
  }

  /**
   * Subclasses may override this; the options and their first value both read it, so they cannot
   * disagree.
   */
  get offered() {
    return levelsBelow(this.getRollupType());
  }

  /** By which level the rows are put together. */
  protected get level() {
    // Undefined as long as there are no options, which is why the tap handlers fall back to an
    // empty text.
    return this.getOptions()?.getValue() as string | undefined;
  }

  /**
   * The key is put before the name for locations only. For other rows, such as representatives, it
   * is an identifier that serves the tap and is not shown.
   */
  protected nameOf({ KEY, VALUE, isLocation }: Rollup) {
    return html`<span class="name">${dashed(isLocation && KEY, VALUE)}</span>`;
  }
}

export class CallPlanRollupList extends define(RollupList, {
  type: 'call_plans_list_call_plan_rollup',
  settings: { title: 'Call Plans', store: CallPlanRollups },
}) {
  protected override ready() {
    super.ready();
    // Only the step to or from Rep changes the sort model. Going from Division to Branch leaves
    // the followed value false, since both are rows of locations.
    this.follow(
      () => this.level === REP,
      (isRep) => this.getStore()!.setSortModel(isRep ? RepresentativesSort : LocationsSort),
    );
  }

  protected override row(rollup: Rollup) {
    const { TOTAL_SALES_PLANS, ACTIVE_ACTIVITIES, PAST_DUE_ACTIVITIES, SALES } = rollup;
    return html`<span class="main"
      >${this.nameOf(rollup)}${values([
        { label: 'CALL PLANS', value: formatCount(TOTAL_SALES_PLANS) },
        { label: 'ACTIVE ACTIVITIES', value: formatCount(ACTIVE_ACTIVITIES) },
        { label: 'PAST DUE ACTIVITIES', value: formatCount(PAST_DUE_ACTIVITIES) },
        { label: 'TOTAL SALES', value: wholeDollars(SALES), tone: SALES > 0 ? 'good' : '' },
      ])}</span
    >`;
  }

  /**
   * Branches and representatives are the last step before customers; wider levels open another
   * list of this kind.
   */
  protected override onListItemTap({ KEY, VALUE: display, isLocation }: Rollup) {
    const { level = '' } = this;
    const { customers, rollup } = planLinks.callPlans;
    // Whose plans are counted here, if somebody has chosen that.
    const employeeId = (this.getStore()!.filterModel!.get('EMPLOYEE_ID') as string) || this.getEmployeeId();
    // The level of the tapped row becomes the type of the next list, which then offers what lies
    // below that level. A chosen employee is carried along, and left out of the address when
    // empty.
    if (level !== ROLE.BRANCH && level !== REP)
      return rollup({ type: level, key: KEY, display, ...(employeeId && { employeeId }) }, { force: true });
    // What KEY means depends on the row. For a branch it is the location, and the employee is the
    // one chosen so far. For a representative it is the employee, and the location stays that of
    // this list: at TX13, a row with KEY 42 leads to tqLoc TX13 and id 42.
    const [tqLoc, id] = isLocation ? [KEY, employeeId] : [this.getKey(), KEY];
    return customers({ tqLoc, display, ...(id && { id }) }, { force: true });
  }
}

export class SalesPlanRollupList extends define(RollupList, {
  type: 'sales_plans_list_sales_plan_rollup',
  settings: { title: 'Sales Plans', store: SalesPlanRollups },
}) {
  /**
   * The sales plans of a branch or a representative are split into customers, a step that the
   * shared levels don't have. The single option carries the type itself as its value, so level
   * equals the type in such a list.
   */
  override get offered() {
    const level = this.getRollupType();
    if (level === CUSTOMER || level === REP) return [{ text: 'Customers', value: level }];
    return super.offered;
  }

  protected override row(rollup: Rollup) {
    const { TOTAL_SALES_PLANS, CUST_COUNT, NEXT_PLAN_NAME, NEXT_PLAN_DATE, NEXT_PLAN_PAST_DUE } = rollup;
    // Three cases are told apart: Y is late, N is on time, and with anything else the due date is
    // left out altogether. The number of customers is likewise left out when it is 0.
    const isLate = NEXT_PLAN_PAST_DUE === 'Y';
    return html`<span class="main"
      >${this.nameOf(rollup)}${values([
        { label: 'SALES PLANS', value: formatCount(TOTAL_SALES_PLANS) },
        CUST_COUNT ? { label: 'CUSTOMERS', value: formatCount(CUST_COUNT) } : null,
      ])}${values([
        { label: 'NEXT DUE SALES PLAN', value: NEXT_PLAN_NAME },
        isLate || NEXT_PLAN_PAST_DUE === 'N'
          ? {
              label: 'NEXT DUE DATE',
              value: html`${dayText(NEXT_PLAN_DATE)} ${isLate ? pastDue : nothing}`,
              tone: isLate ? 'bad' : '',
            }
          : null,
      ])}</span
    >`;
  }

  /**
   * The checks go from the end of the descent upwards: a customer opens its account at the sales
   * plans, a branch its customers, and a wider level another list by that level. What remains is a
   * representative.
   */
  protected override onListItemTap({ KEY, VALUE: display, isLocation }: Rollup) {
    const { level = '' } = this;
    if (level === CUSTOMER) return openSnapshot(Account.keyed(KEY, false), 'salesPlans');
    const { rollup } = planLinks.salesPlans;
    const force = { force: true };
    if (level === ROLE.BRANCH) return rollup({ type: CUSTOMER, key: KEY, display }, force);
    if (level !== REP) return rollup({ type: level, key: KEY, display }, force);
    const key = isLocation ? KEY : this.getKey();
    // The representative's KEY goes along as the employee, while the location keeps its own place
    // as the key. The result is a list of customers narrowed to one person.
    return rollup({ type: CUSTOMER, key, display, employeeId: KEY }, force);
  }
}
