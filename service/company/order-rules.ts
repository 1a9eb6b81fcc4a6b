import type { Customer } from './customers.ts';

/** What customers want on their orders: corporate accounts a number of their own. */
export const orderRules = ({ corporate }: Pick<Customer, 'corporate'>) => ({
  customerPoNoRequired: corporate !== undefined,
  customerPoNoMinLength: corporate ? 4 : 0,
  customerPoNoMaxLength: 20,
  customerReleaseNoMaxLength: 10,
});
