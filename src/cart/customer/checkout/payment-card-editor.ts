/*
 * Edits a stored card in a tray and sends it to the server once it has been compared with the row
 * listed there. `storedCardData` joins the card's own data with the current user's branch and
 * customer number, which both the lookup and the update need.
 */
import { fieldPanel } from '../../../components/field-panels';
import { catchUp } from '../../../components/catch-up';
import { Tray } from '../../../components/panels/tray';
import { submit } from '../../../components/submit';
import { StoredCard } from '../../../data/common/payment-card';
import { user } from '../../../data/session/current';
import { paymentCards } from '../../../data/operations';
import { bindings, define, element } from '../../../foundation/component';
import { checkout } from '../../operations';

/** What the server wants to know of a stored card; its CVV never travels with it. */
export const storedCardData = (card: StoredCard) => ({
  ...card.fetchServerData(),
  TQ_LOC: user.branchNo,
  CUSTOMER_NO: user.customerNo,
});

/** Changes name and expiry of a stored card. */
export class PaymentCardEditor extends define(Tray, {
  type: 'om_panel_payment_card_editor',
  settings: { title: 'Edit Payment Card', destroyOnHide: true, card: null as StoredCard | null },
  eConfig: { form: element(fieldPanel.PaymentCard) },
}) {
  static bindings = bindings<PaymentCardEditor>({ form: { original: (me) => me.getCard() } });

  protected override save() {
    return submit({
      form: this.getForm()!,
      send: async (edited) => {
        const card = edited as StoredCard;
        const { TQ_LOC, CUSTOMER_NO } = storedCardData(card);
        // Rows arrive as plain objects, so each is read as a `StoredCard` before its `CARD_ID` is
        // compared. Without rows or a match the result is undefined.
        const rowOf = ({ rows }: { readonly rows?: readonly object[] }) =>
          rows?.find((row) => StoredCard.read(row).CARD_ID === card.CARD_ID);
        await catchUp(card, { operation: paymentCards, params: { TQ_LOC, CUSTOMER_NO }, rowOf });
        // Built only after the wait, not reused from above, so that the card is sent as it is by
        // now.
        return checkout.updatePaymentCard(storedCardData(card));
      },
      done: 'The payment card was successfully saved',
    });
  }
}
