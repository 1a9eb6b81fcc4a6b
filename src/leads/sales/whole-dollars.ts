import { formatMoney } from '../../foundation/number';

/** Cents are cut off, not rounded. */
export const wholeDollars = (amount: unknown) => formatMoney(amount, { decimals: 0 });
