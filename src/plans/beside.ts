import { ElementConfig } from '../foundation/component';
import type { PlanView } from './plan-view';
import { hasNumber, type PlanSubject } from './subject';

/** What is to be done for a plan, beside one of its activities; nothing where no plan is known. */
export const besidePlan = (subject: PlanSubject | null) =>
  subject && (hasNumber(subject.salesPlanId) || subject.customerNo)
    ? new ElementConfig<PlanView>('sales_plans_view', { subject })
    : null;
