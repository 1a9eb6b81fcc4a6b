import { WizardStep } from '../../../components/navigation';
import { define } from '../../../foundation/component';
import type { CheckoutOrder } from './checkout-order';
import type { StepName } from './place-order';

/** One step of a checkout. All of them fill in the same record. */
export class CheckoutStep extends define(WizardStep, {
  type: 'om_page_checkout',
  settings: {
    order: null as CheckoutOrder | null,
    /** What the server is sent when it is done. */
    saved: null as StepName | null,
  },
}) {}
