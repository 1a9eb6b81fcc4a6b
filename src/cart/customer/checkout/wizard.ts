import { Wizard } from '../../../components/navigation';
import { ERROR_BAD_CSRF } from '../../../data/request/error-codes';
import type { Values } from '../../../data/request/operation';
import { holdMask } from '../../../data/request/view-mask';
import { encryptPassword } from '../../../data/session/encrypt';
import { user } from '../../../data/session/current';
import { bindings, type Component, define, element, leaveTrays } from '../../../foundation/component';
import { formatMoney } from '../../../foundation/number';
import { order } from '../../current';
import { PaymentInfoStep } from './payment-info-step';
import { placeOrder, saveStep } from './place-order';
import { CheckoutReview, type Section } from './review-step';
import { ShippingAddressStep } from './shipping-address-step';
import { ShippingOptionsStep } from './shipping-options-step';
import type { CheckoutStep } from './step';

const orderData = () => order.forCustomers.orderData;

/** Where the person changes what a section of the review shows. */
const places: Readonly<Record<Section, (me: CheckoutWizard) => readonly (Component | null | undefined)[]>> = {
  shippingAddress: (me) => {
    const step = me.getShippingAddressPage();
    return [step, step?.getAddressPanel() ?? step?.getAddressDisplay()];
  },
  contactInfo: (me) => [me.getShippingAddressPage(), me.getShippingAddressPage()?.getContactInfoPanel()],
  orderInfo: (me) => [me.getShippingAddressPage(), me.getShippingAddressPage()?.getOrderInfoPanel()],
  shippingInfo: (me) => [me.getShippingOptionsPage(), me.getShippingOptionsPage()?.getFreightAccountPanel()],
  billingAddress: (me) => [me.getPaymentInfoPage(), me.getPaymentInfoPage()?.getBillingAddressPanel()],
  paymentMethod: (me) => [me.getPaymentInfoPage(), me.getPaymentInfoPage()?.getPaymentInfoPanel()],
};

/** No card and no address outlives the checkout in memory. */
function forgetSecrets() {
  const lists = { ADDRESSES: null, PAYMENT_CARDS: null, FREIGHT_ACCOUNTS: null };
  orderData().set({ ...lists, PAYMENT_CARD: null, SAVE_CARD: false, SAVE_BILLING_ADDRESS: false });
  user.clearSensitiveData();
}

/** What makes an account for a guest; null when the password couldn't be encrypted. */
async function newAccount(password: string | null | undefined): Promise<Values | null> {
  if (!password) return {};
  const { success, data } = await encryptPassword(password, password);
  if (!success) return null;
  return {
    CREATE_ACCOUNT: 'Y',
    PASSWORD: data.asPassword,
    ENCRYPTED_PASSWORD: data.enPassword,
    regConfirmPassword: data.asConfirm,
    encryptedPasswordConfirm: data.enConfirm,
  };
}

/** Leads guests and customers from the cart to an order. */
export class CheckoutWizard extends define(Wizard, {
  type: 'om_wizard_ext_order',
  settings: {
    title: 'Order Checkout',
    // From the first step "Back" would leave the checkout, which forgets their card.
    returnsFromEdit: true,
    isQuote: false,
    /** What becomes of the order decides what becomes of its page. */
    isPlacing: false,
  },
  eConfig: {
    shippingAddressPage: element(ShippingAddressStep),
    shippingOptionsPage: element(ShippingOptionsStep),
    paymentInfoPage: element(PaymentInfoStep),
    reviewPage: element(CheckoutReview),
  },
}) {
  static bindings = bindings<CheckoutWizard>({
    subTitle: () => {
      const { itemCount, subtotal } = order.cartTotal;
      return `${itemCount} Product${itemCount > 1 ? 's' : ''} - Subtotal ${formatMoney(subtotal)}`;
    },
    shippingAddressPage: { order: orderData },
    shippingOptionsPage: { order: orderData },
    paymentInfoPage: { order: orderData },
    reviewPage: { order: orderData, edit: (me) => (section: Section) => me.#edit(section) },
  });

  protected override ready() {
    super.ready();
    this.keep(() => forgetSecrets());
    const begun = orderData();
    // The customer acts for another account, or another tab has ordered the cart: what stands here is no more.
    this.follow(
      () => this.getIsPlacing() || (begun === orderData() && begun.isFor(user)),
      (isCurrent) => {
        if (isCurrent) return;
        // What is typed above it would go to the other account.
        if (this.isShown) leaveTrays();
        void this.closeWizard();
      },
    );
  }

  /** Saves what was filled in. Where it may have been ordered already, there is nothing to save it to. */
  protected override async mayLeave(step: Component) {
    const saved = (step as CheckoutStep).getSaved();
    if (!saved || orderData().mayBePlaced(this.getIsQuote())) return true;
    const outcome = await saveStep(saved);
    if (outcome.code === ERROR_BAD_CSRF) void this.closeWizard();
    return outcome.success;
  }

  async #edit(section: Section) {
    const [step, part] = places[section](this);
    const moving = this.editStep(step!);
    part?.el.scrollIntoView({ block: 'start' });
    await moving;
  }

  protected override async finish() {
    // Of an order that may have been placed already people first learn what became of it.
    if (!orderData().mayBePlaced(this.getIsQuote()) && !(await this.holdsStill())) return;
    const uncover = holdMask();
    this.setIsPlacing(true);
    try {
      const account = await newAccount(this.getReviewPage()!.getCreateAccountPanel()?.chosenPassword);
      if (account) await placeOrder(this.getIsQuote(), account);
    } finally {
      this.setIsPlacing(false);
      uncover();
    }
  }
}

/** The same for a quote, which needs neither freight nor payment. */
export class QuoteCheckoutWizard extends define(CheckoutWizard, {
  type: 'om_wizard_ext_quote',
  settings: { title: 'Request Quote', isQuote: true },
  eConfig: {
    shippingOptionsPage: null,
    paymentInfoPage: null,
    reviewPage: {
      btnContinue: { text: 'Place Quote' },
      shippingInfo: null,
      billingAddress: null,
      paymentMethod: null,
      orderInfo: { title: 'Quote Information' },
    },
  },
}) {}
