/*
 * Leads through five steps that fill in one `Opportunity`, then saves it and offers to go on to an
 * order. The steps share the record in the wizard's `opportunity` setting, so nothing has to be
 * collected at the end. `finish` validates it, sends it through `sendNew`, closes the wizard and
 * asks about the order. `findCreated` gives `sendNew` a way to look for the new record in the
 * list.
 */
import { Wizard } from '../../components/navigation';
import { SectionStep, step } from '../../components/sections';
import { order } from '../../components/order';
import { findListed } from '../../components/find-created';
import { sendNew } from '../../components/send-new';
import { submit } from '../../components/submit';
import { notice } from '../../data/request/notice';
import type { NewOptions } from '../../data/request/service';
import { user } from '../../data/session/current';
import { allPages } from '../../data/store/paged';
import { checkValidation } from '../../components/validation';
import { trackEvent } from '../../foundation/analytics';
import { bindings, type Component, define, element, validation } from '../../foundation/component';
import { goToProducts } from '../../products/links';
import { pruneEmpty } from '../../foundation/values';
import { opportunityList, projectTracking } from '../operations';
import { Opportunity } from '../records/opportunity';
import { CustomerForm } from '../sections/customer-form';
import { customer, details, groups, header, manufacturers } from '../sections/sections';

/** Nothing for this customer may go into the order that is open for another one. */
async function orderFor({ CUSTOMER_NO: customerNo, CUSTOMER_TQ_LOC: tqLoc }: Opportunity) {
  // Without a location, or without the right to place orders, the products open and the order is
  // left as it is. Otherwise the order has to be switched to this customer first, and if that
  // fails the products stay closed.
  const isOrdered = tqLoc && user.hasAccess('placeOrder');
  if (isOrdered && !(await order.orderFor({ tqLoc, customerNo })).success) return;
  await goToProducts({}, { force: true });
}

/**
 * The five values by which a saved opportunity is recognised. Both sides of the comparison go
 * through here, so their order is the same, and a missing revenue counts as 0 on both.
 */
const said = (opportunity: Opportunity) => {
  const { PROJECT_TITLE, PROJECT_DESCRIPTION, POTENTIAL_REVENUE } = opportunity;
  const { ESTIMATED_START, ESTIMATED_FINISH } = opportunity;
  return [PROJECT_TITLE, PROJECT_DESCRIPTION, POTENTIAL_REVENUE ?? 0, ESTIMATED_START, ESTIMATED_FINISH];
};

/** Without an answer the customer's open opportunities say whether a new one is among them by now. */
function findCreated(opportunity: Opportunity) {
  const { TQ_LOC, CUSTOMER_NUMBER: CUSTOMER_ACCOUNT, PROJECT_TYPE_CD: PROJECT_TYPE } = opportunity;
  // A customer names theirs without its location, by which the list doesn't know it.
  const CORPORATE_ACCOUNT = CUSTOMER_ACCOUNT ? '' : opportunity.CORPORATE_ACCOUNT;
  // The record's names are changed to those of the list's filter, and only open opportunities are
  // asked for. The corporate account is used only where there is no customer number.
  const asked = pruneEmpty({ TQ_LOC, CUSTOMER_ACCOUNT, CORPORATE_ACCOUNT, PROJECT_TYPE, STATUS: 'O' });
  // What is looked for is taken from the record now, not when the search runs. Rows are read into
  // an `Opportunity` first, so that both sides have the same form.
  return findListed<object>(opportunityList, { ...allPages, ...asked }, said(opportunity), (row) =>
    said(Opportunity.read(row)),
  );
}

/**
 * One function for the five steps, which therefore edit the same record.
 */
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
    // Leaving the customer step waits until the address has been looked up, so that later steps
    // and the save have it. The result isn't asked for: the step may be left whatever was found.
    const form = this.getCustomer()!.getForm();
    if (step === this.getCustomer() && form instanceof CustomerForm) await form.findAddress();
    return true;
  }

  protected override async finish() {
    const opportunity = this.getOpportunity()!;
    if (!checkValidation(validation([], opportunity.getValidationErrors()))) return;
    const create = (options: NewOptions) => projectTracking.create(opportunity.createBody(), options);
    const find = findCreated(opportunity);
    // Where nothing was saved the wizard stays open with what was entered, and nothing is tracked.
    if (!(await submit({ send: () => sendNew('opportunity', opportunity, create, find) }))) return;
    const { TQ_LOC, CUSTOMER_NUMBER, CORPORATE_ACCOUNT, PROJECT_TYPE_CD } = opportunity;
    trackEvent('Projects/Create', [TQ_LOC, CUSTOMER_NUMBER || CORPORATE_ACCOUNT, PROJECT_TYPE_CD]);
    // The wizard is closed before the question, so answering no leaves it behind as well.
    await this.closeWizard();
    const message = 'The opportunity was successfully saved. Would you like to place an order?';
    if (await notice.confirm({ title: 'Success', message })) await orderFor(opportunity);
  }
}
