import type { Action } from '../../../components/actions';
import { order } from '../../current';

/** Shows all amounts of an order in the currency of its location, or in the customer's again. For a binding. */
export function currencyAction(): Action<void> {
  const { useFunctionalCurrency } = order.forStaff.orderData;
  return {
    text: `Change to ${useFunctionalCurrency ? 'Commercial' : 'Functional'} Currency`,
    icon: 'sync-alt',
    when: () => order.forStaff.orderData.multipleCurrencies,
    handler: () => order.forStaff.orderData.set({ displayCurrencyType: useFunctionalCurrency ? 'C' : 'F' }),
  };
}
