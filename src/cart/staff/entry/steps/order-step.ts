import { WizardStep } from '../../../../components/navigation';
import { define } from '../../../../foundation/component';
import { order } from '../../../current';

/** A step towards placing the order, which it edits itself. */
export class OrderStep extends define(WizardStep, { type: 'om_page_checkout' }) {
  get order() {
    return order.forStaff.orderData;
  }
}
