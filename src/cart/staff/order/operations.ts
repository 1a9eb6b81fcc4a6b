import type { Done, Quietly } from '../../../components/order';
import type { StaffEngine } from './staff-engine';

export interface Telling {
  /** What the person reads when it is done; without it the engine tells them itself. */
  readonly done?: string;
  /** Neither that nor a failure is told, unless it is asked for. */
  readonly silent?: boolean;
}

/** What can be done with an order at the server only, each by the engine's method of the same name. */
const operations = {
  updateCartItem: { done: 'The item was successfully updated' },
  updateMultipleItemFields: { done: 'The line item was successfully updated', silent: true },
  updateItemSourcing: { done: 'The line item sourcing was successfully updated' },
  clearSourcing: { done: 'The line item sourcing was successfully cleared' },
  autoSource: { done: 'The line item was was successfully auto sourced' },
  setOrderCustomer: { done: 'The customer was successfully set for the order' },
  setOrderDueDate: { done: 'The due date was successfully set for the order' },
  updateOrderHeader: { done: 'The order header was successfully updated' },
  createEmptyOrder: {},
  openOrder: {},
  submitOrder: {},
  refreshOrder: {},
  followOthers: {},
  mayChange: {},
  mayAddPapers: {},
  endTrials: {},
  syncOrderData: {},
} satisfies { readonly [Name in keyof StaffEngine]?: Telling };

export type StaffOperation = keyof typeof operations;

export const staffOperations = Object.entries(operations) as readonly (readonly [StaffOperation, Telling])[];

type Operation<Method> = Method extends (...given: infer Given) => unknown
  ? (...given: [...Given, options?: Quietly]) => Promise<Done>
  : never;

/** The same as methods of the order, which do nothing for customers. */
export type StaffOperations = { readonly [Each in StaffOperation]: Operation<StaffEngine[Each]> };
