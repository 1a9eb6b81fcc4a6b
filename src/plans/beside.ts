import { ElementConfig, type Kind } from '../foundation/component';
import type { PlanView } from './plan-view';
import { hasNumber, type PlanSubject } from './subject';

/**
 * What is to be done for a plan, beside one of its activities; nothing where no plan is known. Only the class itself
 * comes along with a page that is opened by its address.
 */
export const besidePlan = (subject: PlanSubject | null, view: Kind<PlanView> | string = 'sales_plans_view') =>
  subject && (hasNumber(subject.salesPlanId) || subject.customerNo)
    ? new ElementConfig<PlanView>(view, { subject })
    : null;
