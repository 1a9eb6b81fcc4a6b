import { service } from '../data/request/service';
import type { PlanKind } from './links';
import { Plan } from './records/plan';
import { salesPlan } from './operations';

/** Whose activities a page is about. It is fixed when the page opens, whatever the address says later. */
export interface PlanSubject {
  readonly kind: PlanKind;
  /** "0" for all call plans without a number: then only the customer tells them apart. */
  readonly salesPlanId: string;
  readonly customerNo: string;
  /** Where the customer is; empty where only the customer's number is known. */
  readonly tqLoc: string;
}

const { getSalesPlan } = service({
  // A customer may have no plan, but a plan has its customer.
  getSalesPlan: { ...salesPlan.getSalesPlan.operation, answers: 'CUSTOMER_NO' },
});

export const hasNumber = (salesPlanId: string) => Number(salesPlanId) !== 0;

/** What the server is asked for the activities of a plan with. */
export const paramsOf = ({ kind, salesPlanId, customerNo }: PlanSubject) => ({
  SALES_PLAN_ID: salesPlanId,
  CUSTOMER_NO: customerNo,
  PLAN_TYPE: kind === 'callPlans' ? 'C' : 'S',
});

/** Where its customer is, as the address of a plan without a number says it. */
export const placeIn = (salesPlanId: string, tqLoc: string) =>
  hasNumber(salesPlanId) || !tqLoc ? {} : { tqLoc };

/**
 * Undefined where the plan doesn't come, which the person has been told. An activity that was opened by itself doesn't
 * know that its plan is a call plan, which the plan tells.
 */
export async function loadSubject(kind: PlanKind, salesPlanId: string): Promise<PlanSubject | undefined> {
  const { success, data } = await getSalesPlan({ SALES_PLAN_ID: salesPlanId });
  if (!success) return undefined;
  const { CUSTOMER_NO, TQ_LOC, PLAN_TYPE } = Plan.read(data);
  return {
    kind: PLAN_TYPE === 'C' ? 'callPlans' : kind,
    salesPlanId,
    customerNo: CUSTOMER_NO,
    tqLoc: TQ_LOC,
  };
}

export const isSameSubject = (a: PlanSubject | null, b: PlanSubject | null) =>
  !!a &&
  !!b &&
  a.kind === b.kind &&
  a.salesPlanId === b.salesPlanId &&
  a.customerNo === b.customerNo &&
  // The page may have learnt from the activities where the customer is.
  (!a.tqLoc || !b.tqLoc || a.tqLoc === b.tqLoc);
