/*
 * Lists plans by customer: the person's own, those of a location or a representative, and those of
 * one account, each for call plans and for sales plans. The abstract classes hold what such lists
 * share, above all the parameters, which are bound to settings or to the person's place and so
 * follow them. The concrete classes add a store, the look of a row and where a tap leads. Two of
 * the abstract ones also adjust the filters of their store when the place or the rights change.
 */
import { labelled } from '../../components/displays/labelled';
import { dayText } from '../../components/displays/due';
import { List } from '../../components/list/list';
import { Account } from '../../data/common/account';
import { user } from '../../data/session/current';
import { placeOfPage } from '../../data/session/place-of-page';
import { bindings, define, html } from '../../foundation/component';
import { formatNumber } from '../../foundation/number';
import { pruneEmpty } from '../../foundation/values';
import { assigneeFor, isManager, ownPlans } from '../access';
import {
  goToCallPlan,
  goToCallPlansOf,
  goToSalesPlan,
  goToSalesPlansOf,
  openSnapshot,
  planLinks,
} from '../links';
import { CustomersFilter, EveryonesCustomersFilter } from '../records/filters';
import type { Plan } from '../records/plan';
import {
  CallPlanCustomers,
  CallPlans,
  CallPlansWithContacts,
  SalesPlanCustomers,
  SalesPlans,
  SalesPlansOfAccount,
} from '../records/stores';
import { placeIn } from '../subject';
import { assignedTo, customerRow, status, targetSales, totalSales } from './rows';
import { values } from '../../components/displays/values';
import { dashed } from '../../foundation/text';

const force = { force: true };

/** The number of an account that pays; its others are those to which it has goods sent. */
const isBillTo = (customerNo: string) => customerNo.endsWith('00');

/** Where a call plan leads: from an account that pays to all that belong to it, from these to the snapshot. */
function openCustomerOfCallPlan({ TQ_LOC, CUSTOMER_NO, CUSTOMER_NAME }: Plan, isOpen = false) {
  // Number 10000100 ends in 00 and leads to the list of its accounts, 10000101 straight to its
  // snapshot. `isOpen` says that this very list is already shown; without it a tap on the paying
  // account would lead back to the same page.
  if (isBillTo(CUSTOMER_NO) && !isOpen)
    return planLinks.callPlans.customers(
      { tqLoc: TQ_LOC, display: CUSTOMER_NAME, customerNo: CUSTOMER_NO },
      force,
    );
  return openSnapshot(Account.local(TQ_LOC, CUSTOMER_NO), 'callPlans');
}

/**
 * Sales plans make no difference between accounts that pay and others: a customer leads to the
 * snapshot at once.
 */
const openCustomer = ({ TQ_LOC, CUSTOMER_NO }: Plan) =>
  openSnapshot(Account.local(TQ_LOC, CUSTOMER_NO), 'salesPlans');

/** Plans by customer. */
abstract class PlanList extends define(List<Plan>, {
  type: 'plans_list',
  settings: { loadOnPainted: true },
  eConfig: { pullRefresh: true },
}) {
  protected override classOf() {
    return 'top';
  }
}

/** The customers for whom the person has plans where they are: an order for one of them leaves the others there. */
abstract class OwnPlanList extends define(PlanList, {
  type: 'plans_list_own',
  settings: { title: 'Customers' },
}) {
  /**
   * The place may be missing, in which case `ownPlans` is called without an id.
   */
  static bindings = bindings<OwnPlanList>({ params: (me) => ownPlans(me.#here()?.id) });

  /**
   * Not simply the current location: while an order has led the person to a branch, this stays at
   * the place they came from. The parameters and the filter below both go by it, so they can't
   * disagree.
   */
  readonly #here = placeOfPage(user);

  /**
   * Lifts the narrowing to one customer when the place becomes another one. Being led away by an
   * order doesn't change `#here`, so the narrowing outlasts it.
   */
  protected override ready() {
    super.ready();
    // At another branch the number is nobody's, or somebody else's.
    this.followChange(
      () => this.#here()?.id,
      () => this.getStore()!.narrowTo({ CUSTOMER_NO: '' }),
    );
  }
}

export class CallPlanList extends define(OwnPlanList, {
  type: 'call_plan_list_call_plan',
  settings: { store: CallPlans },
}) {
  protected override row(plan: Plan) {
    // The figure is handed over separately because it stands in another field for sales plans,
    // `TOTAL_SALES`.
    return customerRow(plan, plan.YEARLY_SALES);
  }

  protected override onListItemTap(plan: Plan) {
    // `isOpen` is left out, as this list doesn't belong to one account: those that pay lead on to
    // their own list.
    return openCustomerOfCallPlan(plan);
  }
}

export class SalesPlanList extends define(OwnPlanList, {
  type: 'sales_plan_list_sales_plan',
  settings: { store: SalesPlans },
}) {
  protected override row(plan: Plan) {
    return customerRow(plan, plan.TOTAL_SALES);
  }

  protected override onListItemTap(plan: Plan) {
    return openCustomer(plan);
  }
}

/** Customers with plans of a location or a representative. */
export abstract class CustomerList extends define(PlanList, {
  type: 'plans_list_customers',
  settings: { tqLoc: '', employeeId: '', rollupDisplay: '', customerNo: '' },
  eConfig: { options: { options: [{ text: 'Customer', value: 'customer' }], value: 'customer' } },
}) {
  static bindings = bindings<CustomerList>({
    // For a representative the name is enough. Otherwise the location goes first and empty parts
    // are skipped: "TX13 - Gulf Coast", or just "TX13" without a name.
    subTitle: (me) => {
      const name = me.getRollupDisplay();
      return me.getEmployeeId() ? name : [me.getTqLoc(), name].filter(Boolean).join(' - ');
    },
    // When no representative is set, `assigneeFor` gives managers nothing, so `pruneEmpty` drops
    // the field and everyone's plans come; others get their own number. An empty customer number
    // is dropped in the same way.
    params: (me) =>
      pruneEmpty({
        TQ_LOC: me.getTqLoc(),
        ACTIVE: 'Y',
        employeeId: assigneeFor(me.getEmployeeId()),
        CUSTOMER_NO: me.getCustomerNo(),
      }),
  });

  /**
   * Choosing a representative makes sense only for managers whose list isn't tied to one already,
   * so only they get the filter for it. Swapping the whole filter model also discards what was
   * chosen in the old one: a manager who picked 9 and then loses the right is back at their own
   * plans.
   */
  protected override ready() {
    super.ready();
    // At another location they may be no manager any more: whom they had chosen isn't for them to see there.
    this.follow(
      () => isManager() && !this.getEmployeeId(),
      (isFree) => this.getStore()!.setFilterModel(isFree ? EveryonesCustomersFilter : CustomersFilter),
    );
  }
}

export class CallPlanCustomerList extends define(CustomerList, {
  type: 'call_plans_list_customers',
  settings: { title: 'Call Plans', store: CallPlanCustomers },
}) {
  protected override row(plan: Plan) {
    const { CUSTOMER_NAME, CUSTOMER_NO, NEXT_DUE_DATE, TARGET_DATE, YEARLY_SALES } = plan;
    // Date and sales of the target depend on `TARGET_DATE` together. Without it two nulls take
    // their places, so the number of values stays the same.
    const target = [{ label: 'TARGET DATE', value: dayText(TARGET_DATE) }, targetSales(plan)];
    return html`<span class="main"
      ><span><span class="name">${CUSTOMER_NAME}</span> <span class="code">${CUSTOMER_NO}</span></span
      >${values([
        assignedTo(plan),
        status(plan),
        { label: 'DATE', value: dayText(NEXT_DUE_DATE) },
        totalSales(YEARLY_SALES),
        ...(TARGET_DATE ? target : [null, null]),
      ])}</span
    >`;
  }

  /** The account whose others are shown leads on itself. */
  protected override onListItemTap(plan: Plan) {
    return openCustomerOfCallPlan(plan, plan.CUSTOMER_NO === this.getCustomerNo());
  }
}

/**
 * Used by the list of customers and by that of a single account, so a sales plan looks the same in
 * both.
 */
const salesPlanRow = (plan: Plan) => {
  const { CUSTOMER_NAME, NAME, TARGET_DATE, TOTAL_SALES, PCT_GOAL } = plan;
  return html`<span class="main"
    ><span class="name">${dashed(CUSTOMER_NAME, NAME)}</span>${values([
      assignedTo(plan),
      status(plan),
      { label: 'TARGET DATE', value: dayText(TARGET_DATE) },
      totalSales(TOTAL_SALES),
      { label: '% GOAL', value: formatNumber(PCT_GOAL, { decimals: 1 }) },
      targetSales(plan),
    ])}</span
  >`;
};

export class SalesPlanCustomerList extends define(CustomerList, {
  type: 'sales_plans_list_customers',
  settings: { title: 'Sales Plans', store: SalesPlanCustomers },
}) {
  protected override row(plan: Plan) {
    return salesPlanRow(plan);
  }

  protected override onListItemTap(plan: Plan) {
    return openCustomer(plan);
  }
}

/** The call plans of an account, with whom to talk there. */
export class AccountCallPlanList extends define(PlanList, {
  type: 'call_plan_list_call_plan_list',
  settings: { title: 'Call Plans', tqLoc: '', customerNo: '', store: CallPlansWithContacts },
}) {
  static bindings = bindings<AccountCallPlanList>({
    // Made from the same two settings as the parameters, so the address names exactly what is
    // listed.
    route: (me) => goToCallPlansOf.hash({ tqLoc: me.getTqLoc(), customerNo: me.getCustomerNo() }),
    // `ACTIVE` isn't sent here, other than for the sales plans of an account: only deleted plans
    // are ruled out.
    params: (me) => pruneEmpty({ TQ_LOC: me.getTqLoc(), DELETED: 'N', CUSTOMER_NO: me.getCustomerNo() }),
  });

  protected override row(plan: Plan) {
    const { ACTIVE_ACTVS, PAST_DUE_ACTVS } = plan;
    // The counts come as text and may be empty. An empty one is shown as 0, and neither it nor "0"
    // gets a tone, so that no past due activities don't look bad; "3" is shown with its tone.
    const count = (label: string, value: string, tone: 'good' | 'bad') => ({
      label,
      value: value || '0',
      tone: Number(value) ? tone : ('' as const),
    });
    return customerRow(
      plan,
      plan.YEARLY_SALES,
      html`<span class="small soft">${labelled('Contact', plan.CONTACT_NAME)}</span>`,
      values([
        count('Active Activities', ACTIVE_ACTVS, 'good'),
        count('Past Due Activities', PAST_DUE_ACTVS, 'bad'),
      ]),
    );
  }

  /**
   * The account is known already, so a tap leads to the activities of the plan and not to the
   * customer as in the other lists of call plans.
   */
  protected override onListItemTap({
    SALES_PLAN_ID: salesPlanId,
    CUSTOMER_NO: customerNo,
    TQ_LOC: tqLoc,
  }: Plan) {
    return goToCallPlan({ salesPlanId, customerNo, ...placeIn(salesPlanId, tqLoc) }, force);
  }
}

/** The sales plans of an account. */
export class AccountSalesPlanList extends define(PlanList, {
  type: 'sales_plans_list_sales_plans',
  settings: {
    title: 'Sales Plans',
    tqLoc: '',
    customerNo: '',
    rollupDisplay: '',
    store: SalesPlansOfAccount,
  },
  eConfig: { options: { options: [{ text: 'Sales Plans', value: 'plans' }], value: 'plans' } },
}) {
  /**
   * Pruned so that an empty customer number or name leaves no trace in the address. The location
   * is part of the path itself, so it has to be set.
   */
  static bindings = bindings<AccountSalesPlanList>({
    route: (me) =>
      goToSalesPlansOf.hash(
        pruneEmpty({ tqLoc: me.getTqLoc(), customerNo: me.getCustomerNo(), display: me.getRollupDisplay() }),
      ),
    subTitle: (me) => dashed(me.getTqLoc(), me.getRollupDisplay()),
    // Settings left empty aren't sent at all, so the list isn't narrowed to an empty customer
    // number.
    params: (me) =>
      pruneEmpty({ TQ_LOC: me.getTqLoc(), DELETED: 'N', ACTIVE: 'Y', CUSTOMER_NO: me.getCustomerNo() }),
  });

  protected override row(plan: Plan) {
    return salesPlanRow(plan);
  }

  /**
   * Unlike a call plan, a sales plan is found by its number alone.
   */
  protected override onListItemTap({ SALES_PLAN_ID }: Plan) {
    return goToSalesPlan({ salesPlanId: SALES_PLAN_ID }, force);
  }
}
