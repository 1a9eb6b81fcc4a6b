import { record, text } from '../../data/record';

/** What a guest or customer has said so far about the order of their cart. */
export class CustomerOrder extends record('customer order', {
  /** The order control number, once a checkout has begun. */
  OCN: text(),
}) {
  get ORDER_TYPE() {
    return 'EXTERNAL';
  }
}
