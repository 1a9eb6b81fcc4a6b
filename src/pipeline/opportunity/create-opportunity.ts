import { Wizard } from '../../components/navigation';
import { SectionStep, step } from '../../components/sections';
import { order } from '../../components/order';
import { sendNew } from '../../components/send-new';
import { submit } from '../../components/submit';
import { notice } from '../../data/request/notice';
import type { NewOptions } from '../../data/request/service';
import { user } from '../../data/session/current';
import { checkValidation } from '../../data/validation';
import { trackEvent } from '../../foundation/analytics';
import { bindings, type Component, define, element, validation } from '../../foundation/component';
import { goToProducts } from '../../products/links';
import { projectTracking } from '../operations';
import type { Opportunity } from '../records/opportunity';
import { CustomerForm } from '../sections/customer-form';
import { customer, details, groups, header, manufacturers } from '../sections/sections';

/** Nothing for this customer may go into the order that is open for another one. */
async function orderFor({ CUSTOMER_NO: customerNo, CUSTOMER_TQ_LOC: tqLoc }: Opportunity) {
  const isOrdered = tqLoc && user.hasAccess('placeOrder');
  if (isOrdered && !(await order.orderFor({ tqLoc, customerNo })).success) return;
  await goToProducts({}, { force: true });
}

const record = (me: CreateOpportunity) => me.getOpportunity();

/** A new opportunity in five steps, and from there to an order. */
export class CreateOpportunity extends define(Wizard, {
  type: 'project_tracking_wizard_create',
  settings: {
    title: 'Sales Pipeline',
    subTitle: 'Create New Opportunity',
    opportunity: null as Opportunity | null,
  },
  eConfig: {
    header: element(SectionStep, step(header)),
    customer: element(SectionStep, step(customer)),
    groups: element(SectionStep, step(groups, 'Next')),
    manufacturers: element(SectionStep, step(manufacturers, 'Next')),
    details: element(SectionStep, step(details)),
  },
}) {
  static bindings = bindings<CreateOpportunity>({
    header: { record },
    customer: { record },
    groups: { record },
    manufacturers: { record },
    details: { record },
  });

  protected override async mayLeave(step: Component) {
    const form = this.getCustomer()!.getForm();
    if (step === this.getCustomer() && form instanceof CustomerForm) await form.findAddress();
    return true;
  }

  protected override async finish() {
    const opportunity = this.getOpportunity()!;
    if (!checkValidation(validation([], opportunity.getValidationErrors()))) return;
    const create = (options: NewOptions) => projectTracking.create(opportunity.createBody(), options);
    if (!(await submit({ send: () => sendNew('opportunity', opportunity, create) }))) return;
    const { TQ_LOC, CUSTOMER_NUMBER, CORPORATE_ACCOUNT, PROJECT_TYPE_CD } = opportunity;
    trackEvent('Projects/Create', [TQ_LOC, CUSTOMER_NUMBER || CORPORATE_ACCOUNT, PROJECT_TYPE_CD]);
    await this.closeWizard();
    const message = 'The opportunity was successfully saved. Would you like to place an order?';
    if (await notice.confirm({ title: 'Success', message })) await orderFor(opportunity);
  }
}
