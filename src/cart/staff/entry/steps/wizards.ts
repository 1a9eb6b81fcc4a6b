import { Wizard } from '../../../../components/navigation';
import { phoneText } from '../../../../components/displays/contact';
import { ActionPanel } from '../../../../components/panels/action-panel';
import type { Contact } from '../../../../customers/records/contact';
import { notice } from '../../../../data/request/notice';
import { holdMask } from '../../../../data/request/view-mask';
import { type Component, bindings, define, element } from '../../../../foundation/component';
import { goToCartOrder, goToCartQuote } from '../../../links';
import { peek } from '../../../../foundation/reactive';
import { areEqual } from '../../../../foundation/values';
import { order } from '../../../current';
import { currencyAction } from '../currency-action';
import { ConfirmationForm } from '../header/confirmation-form';
import { HeaderForm } from '../header/header-form';
import { OrderTools } from '../header/header-page';
import { CustomerStep } from './customer-step';
import { OrderStep } from './order-step';
import { OrderEntryReview } from './review';

class HeaderStep extends define(OrderStep, {
  type: 'om_page_int_ocn_info',
  settings: { title: 'OCN Info' },
  eConfig: { form: element(HeaderForm, { isPlacing: true }) },
}) {
  static bindings = bindings<HeaderStep>({ form: { value: (me) => me.order } });
}

class OptionsStep extends define(OrderStep, {
  type: 'om_page_int_advanced_options',
  settings: { title: 'Options' },
  eConfig: { options: element(OrderTools) },
}) {
  static bindings = bindings<OptionsStep>({ options: { order: (me) => me.order } });
}

class ConfirmationStep extends define(OrderStep, {
  type: 'om_page_int_contact_info',
  settings: { title: 'Transmit Info' },
  eConfig: { form: element(ConfirmationForm) },
}) {
  static bindings = bindings<ConfirmationStep>({ form: { value: (me) => me.order } });
}

/** Makes an order of what is in the cart of staff, while the customer waits. */
export class OrderEntryWizard extends define(Wizard, {
  type: 'om_wizard_int_order',
  settings: { route: goToCartOrder.hash(), isQuote: false },
  eConfig: {
    actionPanel: element(ActionPanel),
    customerInfoPage: element(CustomerStep),
    ocnInfoPage: element(HeaderStep),
    advancedOptionsPage: element(OptionsStep),
    contactInfoPage: element(ConfirmationStep),
    reviewPage: element(OrderEntryReview),
  },
}) {
  static bindings = bindings<OrderEntryWizard>({
    title: (me) => `${me.getIsQuote() ? 'Quote' : 'Order'} Header - ${order.forStaff.orderData.customerName}`,
    subTitle: () => `OCN ${order.forStaff.orderData.orderCtlNo}`,
    actionPanel: {
      when: () => order.forStaff.orderData.multipleCurrencies,
      actions: () => [currencyAction()],
    },
    reviewPage: { edit: (me) => (step: number) => me.editStep(me.pages[step]!) },
  });

  /** The order has what was typed, and shows it again. */
  readonly keepsDraft = true;
  /** When people left the lines for these steps. */
  readonly #seenAt = Date.now();
  /** For whom people have seen it to be, also before they looked at the lines once more. */
  #contact: Contact | null = peek(() => order.forStaff.orderData.orderContact);

  protected override ready() {
    super.ready();
    this.onSeen((isNew) => {
      if (!isNew) return;
      // People of the account may have been added or corrected on its own pages meanwhile.
      void order.forStaff.orderData.customer?.loadContacts();
      // The device may have closed the page where they were tried out, or the connection was missing.
      void order.endTrials();
    });
    // The order may name them by what a colleague has corrected since.
    this.followChange(
      () => order.forStaff.orderData.custContactEmail,
      () => void order.forStaff.orderData.customer?.loadContacts(),
    );
    // What was filled in for another customer is looked at again.
    this.followChange(
      () => order.forStaff.orderData.shipToCustNo,
      () => {
        this.#contact = null;
        this.leadOn();
      },
    );
  }

  /** The header goes to the server with its step; what it objects to is told when the order is placed. */
  protected override async mayLeave(step: Component) {
    if (!(await this.#isForChosen())) return false;
    return !(step instanceof HeaderStep) || (await order.updateOrderHeader({ silent: true })).success;
  }

  /** Another customer may ask for more than the one for whom a step was filled in. */
  protected override async finish() {
    if (!(await this.holdsStill()) || !(await this.#isConfirmedAsSeen())) return;
    return order.submitOrder(this.getIsQuote(), this.#seenAt);
  }

  /** No prices go to an address that a colleague has corrected since people have read it, nor unseen to the new one. */
  async #isConfirmedAsSeen() {
    const { orderData } = order.forStaff;
    const { emailToCustomer, faxToCustomer, customerContacts } = orderData;
    const addresses = () =>
      [
        emailToCustomer && orderData.emailToCustomerAddress,
        faxToCustomer && phoneText(orderData.faxToCustomerNumber),
      ].filter(Boolean);
    const seen = addresses();
    if (!seen.length || !customerContacts) return true;
    await customerContacts.renew().finally(holdMask());
    if (!(await this.#isForChosen())) return false;
    const contact = customerContacts.allRows.find(
      ({ CONTACT_ID }) => CONTACT_ID === orderData.orderContact?.CONTACT_ID,
    );
    if (contact) orderData.set({ orderContact: contact });
    const now = addresses();
    if (areEqual(now, seen)) return true;
    // An address that they no longer have is asked for in its step.
    if (now.length < seen.length) return this.holdsStill();
    const message = `${orderData.ackContactName} is reached at ${now.join(', ')} by now. Please look at that before you go on.`;
    void notice.alert({ title: 'Contact Changed', message });
    return false;
  }

  /**
   * Where a colleague has removed the contact from the account, whom the server names gets no prices in their place
   * unasked.
   */
  async #isForChosen() {
    const { orderContact: now, customerContacts, custContactName } = order.forStaff.orderData;
    const chosen = this.#contact;
    this.#contact = now;
    const isThere = [now, ...(customerContacts?.allRows ?? [])].some(
      (each) => each?.CONTACT_ID === chosen?.CONTACT_ID,
    );
    if (!chosen || isThere || now?.CONTACT_NAME !== custContactName) return true;
    if (this.activeItem === this.getReviewPage()) await this.editStep(this.getContactInfoPage()!);
    const message = `${chosen.CONTACT_NAME} is no longer a contact of this customer. Please choose another one.`;
    void notice.alert({ title: 'Contact Changed', message });
    return false;
  }
}

/** The same for a quote, for which nothing has to be known yet. */
export class QuoteEntryWizard extends define(OrderEntryWizard, {
  type: 'om_wizard_int_quote',
  settings: { route: goToCartQuote.hash(), isQuote: true },
  eConfig: { ocnInfoPage: { form: { isQuote: true } }, contactInfoPage: { form: { isQuote: true } } },
}) {}
