import { temporary } from '../device/temporary';

/** How packages act on the order that staff have open, without knowing the cart. */
export interface OrderFacade {
  /**
   * Opens an order in place of the open one, after asking, and the cart with it; true when that was done. The person
   * then acts for the order's location.
   */
  openOrder(tqLoc: string, orderCtlNo: string, options?: { readonly route?: boolean }): Promise<boolean>;
}

/** Null until the cart has come: what needs it isn't offered before. */
export let order: OrderFacade | null = null;

/** Names the one who keeps the order; answers how to go back to the one before. */
export function setOrder(next: OrderFacade | null) {
  const before = order;
  order = next;
  return temporary(() => {
    order = before;
  });
}
