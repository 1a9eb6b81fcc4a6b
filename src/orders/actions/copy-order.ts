/*
 * Asks in a dialog what to take along when an order is copied, has the server make the copy and
 * returns the new number. The work happens while the dialog is open: pressing Copy starts the
 * request, and success closes the dialog through an abort signal. The number reaches the caller
 * through a variable shared by both steps, not through the dialog's answer.
 */
import { trackEvent } from '../../foundation/analytics';
import { create, define, element } from '../../foundation/component';
import { ask } from '../../foundation/controls';
import { Checkbox, FieldSet } from '../../components/fields';
import { order } from '../../components/order';
import { sendNew } from '../../components/send-new';
import { torvekMobileOrder } from '../operations';

class CopyOptions extends define(FieldSet, {
  type: 'om_form_copy_options',
  eConfig: {
    chkNotebook: element(Checkbox, { name: 'COPY_NOTEBOOK', label: 'Copy Notebook' }),
    chkPrice: element(Checkbox, { name: 'UPDATE_PRICING', label: 'Update Price/Cost' }),
    chkEdi: element(Checkbox, { name: 'UPDATE_EDI_INFO', label: 'Copy EDI Info' }),
  },
}) {}

/** Asks what to copy along, and answers the number of the new order; null when there is none. */
export async function copyOrder(tqLoc: string, ocn: string): Promise<string | null> {
  const options = create(CopyOptions);
  const copied = new AbortController();
  let made: string | null = null;
  let copying: Promise<void> | null = null;

  const copy = async () => {
    await order.endTrials(ocn);
    const chosen = Object.entries(options.getValues()).map(([name, isOn]) => [name, isOn ? 'Y' : 'N']);
    const asked = {
      ...Object.fromEntries(chosen),
      CALLING_APPLICATION: 'UL',
      orderInfo: { tqLoc, ordersToCopy: ocn, orderCtlNo: '' },
    };
    const { success, data } = await sendNew('new order', options, (options) =>
      torvekMobileOrder.copyOrderConsolidated(asked, options),
    );
    // After a failure neither the number nor the signal is touched, so the dialog stays open for
    // another try.
    if (!success) return;
    trackEvent('Transactions/Order/Copy', [tqLoc, ocn]);
    made = data?.NEW_OCN || null;
    copied.abort();
  };
  await ask<boolean>({
    title: 'Copy OCN',
    body: () => options,
    answers: [
      { text: 'Copy', value: true, kind: 'go' },
      { text: 'Cancel', value: false },
    ],
    // The choice is still there when copying fails, and whoever goes back before the answer would never see the copy.
    accepts: (isWanted) => {
      // A second press during a request finds the running promise and starts no second copy. Once
      // the request has ended the variable is cleared, and Copy works again.
      if (isWanted) copying ??= copy().finally(() => (copying = null));
      // While a copy is under way no answer is accepted, Cancel included.
      return !copying;
    },
    signal: copied.signal,
  });
  return made;
}
