import { cardName } from '../../../components/displays/displays';
import { fieldPanel } from '../../../components/field-panels';
import { List } from '../../../components/list/list';
import type { StoredCard } from '../../../data/common/payment-card';
import { notice } from '../../../data/request/notice';
import {
  bindings,
  create,
  define,
  element,
  field,
  html,
  nothing,
  validation,
} from '../../../foundation/component';
import { checkout } from '../../operations';
import type { CheckoutOrder } from './checkout-order';
import { chosenMark } from './chosen';
import { PaymentCardEditor, storedCardData } from './payment-card-editor';

/** The cards that the customer has stored; the one to pay with asks for its CVV. */
export class PaymentCardList extends define(List<StoredCard>, {
  type: 'om_list_payment_cards',
  settings: { scrollable: false, order: null as CheckoutOrder | null },
  /** It stands in the row of its card. */
  eConfig: {
    txtCvv: element(fieldPanel.PaymentCardCvv, {
      placeholder: 'CVV',
      errorName: 'CVV',
      width: 128,
      required: true,
    }),
  },
  eLayout: ['...'],
}) {
  static bindings = bindings<PaymentCardList>({
    store: (me) => me.getOrder()!.PAYMENT_CARDS,
    marked: (me) => {
      const { CARD_ID } = me.getOrder()!.PAYMENT_CARD;
      return (card: StoredCard) => card.CARD_ID === CARD_ID;
    },
    swipeActions: (me) => [
      { text: 'Edit', icon: 'pencil-alt', handler: (card: StoredCard) => me.#edit(card) },
      { text: 'Delete', icon: 'trash-alt', kind: 'stop', handler: (card: StoredCard) => me.#delete(card) },
    ],
    txtCvv: { value: field((me: PaymentCardList) => me.getOrder()!.PAYMENT_CARD, 'CVV') },
  });

  protected override ready() {
    super.ready();
    this.follow(
      () => this.#isChosenGone,
      (isGone) => isGone && this.#payWith(null),
    );
    this.follow(
      () => this.#mended,
      (card) => card && this.#payWith(card),
    );
  }

  /** The chosen card, where it has another name or expiry by now, also without an answer to who has changed that. */
  get #mended() {
    const { PAYMENT_CARD, USE_TORVEK_ACCOUNT } = this.getOrder()!;
    const card = USE_TORVEK_ACCOUNT ? null : this.getStore()?.rows.find(this.getMarked()!);
    const changes = ['NAME_ON_CARD', 'EXPIRATION_MONTH', 'EXPIRATION_YEAR'] as const;
    return card && changes.some((name) => card[name] !== PAYMENT_CARD[name]) ? card : null;
  }

  /** A colleague has deleted it: nobody pays with a card that isn't listed. */
  get #isChosenGone() {
    const { PAYMENT_CARD, USE_TORVEK_ACCOUNT } = this.getOrder()!;
    const store = this.getStore();
    if (USE_TORVEK_ACCOUNT || PAYMENT_CARD.NEW_CARD || !store?.hasLoaded) return false;
    return !store.rows.some(this.getMarked()!);
  }

  protected override row(card: StoredCard) {
    const isChosen = this.getMarked()!(card);
    return html`${chosenMark(isChosen)} ${cardName(card)} ${isChosen ? this.getTxtCvv()!.el : nothing}`;
  }

  protected override onListItemTap(card: StoredCard) {
    this.#payWith(card);
  }

  #payWith(card: StoredCard | null) {
    const order = this.getOrder()!;
    // Whoever taps beside what they have typed, or has changed the name on the card, still pays with the same one.
    const CVV = card && this.getMarked()!(card) ? order.PAYMENT_CARD.CVV : '';
    order.set({ PAYMENT_CARD: card, USE_TORVEK_ACCOUNT: false });
    order.PAYMENT_CARD.CVV = CVV;
  }

  #edit(card: StoredCard) {
    create(PaymentCardEditor, { card }, this).show();
  }

  async #delete(card: StoredCard) {
    const isChosen = this.getMarked()!(card);
    // While that is asked, another tab may choose another account, which may have the same card.
    const stored = storedCardData(card);
    const isMeant = await notice.confirm({
      title: 'Delete Payment Card',
      message: 'Are you sure you want to delete this payment card?',
    });
    if (!isMeant || !(await checkout.deletePaymentCard(stored)).success) return;
    if (isChosen) this.#payWith(null);
    // Until the list has loaded again, people would delete it a second time.
    this.getStore()?.removeSame(card);
  }

  /** The chosen card must be good, too. */
  override validate() {
    const { PAYMENT_CARD } = this.getOrder()!;
    if (PAYMENT_CARD.NEW_CARD) return validation();
    const cvv = this.getTxtCvv()!.validate();
    return cvv.valid ? validation([], PAYMENT_CARD.getValidationErrors()) : cvv;
  }
}
