import { temporary } from '../device/temporary';
import { features } from '../foundation/features';
import { Reads } from '../foundation/reactive';
import type { Customer } from '../customers/records/customer';
import type { Message } from '../data/request/notice';
import type { AnyReply } from '../data/request/operation';
import type { Outcome } from '../data/request/outcome';
import { holdMask } from '../data/request/view-mask';
import type { Product } from '../products/records/product';

/** How an operation on the order ended; it wasn't done where somebody said no. The person has been told. */
export interface Done {
  readonly success: boolean;
  readonly data?: AnyReply | null;
  /** What has become of it at the server. */
  readonly fate?: Outcome['fate'];
  /** What the person reads in place of the general text. */
  readonly errorMsg?: string;
  /** The same where it was done, but not as they wanted. */
  readonly warning?: Message;
  /** Those of several products that are in the cart although the whole of it has failed. */
  readonly added?: readonly Product[];
}

export interface Quietly {
  /** Tells neither that it was done nor that it failed. */
  readonly silent?: boolean;
  /** Who tells it in place of a box; the page isn't covered either. See `saveInPlace`. */
  readonly tell?: (message: Message) => void;
}

export interface NewOrder {
  readonly tqLoc: string;
  readonly customerNo: string;
  /** What it begins with. */
  readonly products?: readonly Product[];
}

/** What every package can do with the one order that somebody is building. */
export interface OrderFacade {
  /** Settles once the lines that the browser has kept are there. */
  readonly loaded: Promise<unknown>;
  /** The lines in the cart. */
  readonly itemCount: number;
  /** For whom staff are ordering. */
  readonly orderedFor: Customer | null;

  /** The only way of products into the cart. */
  addToCart(products: Product | readonly Product[], options?: Quietly): Promise<Done>;
  /**
   * Staff begin an order for a customer in place of the open one, after asking, and act for the customer's location
   * until it is closed. Where that leads is up to the caller, such as `goToCart({}, { force: true })`.
   */
  createNewOrderWith(order: NewOrder): Promise<Done>;
  /**
   * Staff go on with the open order where it is this customer's or nobody's yet, and nobody has placed it; otherwise they
   * begin one, as above.
   */
  orderFor(order: NewOrder): Promise<Done>;
  /**
   * Staff open one that lies at the server, in the same way; then they see the cart, unless `route` is false. Who took it
   * for a quote hears when it is none any more.
   */
  openOrder(
    tqLoc: string,
    orderCtlNo: string,
    options?: { readonly route?: boolean; readonly isQuote?: boolean },
  ): Promise<Done>;
  /**
   * To be called before anybody takes an order as the server has it: prices may only be tried out there, and the last
   * change may still be on its way.
   */
  endTrials(orderCtlNo: string): Promise<unknown>;
}

const reads = new Reads();
let fetch: (() => Promise<OrderFacade>) | null = null;
let facade: OrderFacade | null = null;

function hold(next: OrderFacade | null) {
  if (next === facade) return;
  facade = next;
  reads.changed('facade');
}

/** Names the one who keeps the order; it may come later. Answers how to take that back. */
export function bringOrderBy(load: () => Promise<OrderFacade>) {
  fetch = load;
  return temporary(() => {
    fetch = null;
    hold(null);
  });
}

/** Fetches it ahead of whoever needs it. */
export async function preloadOrder(): Promise<OrderFacade> {
  await features();
  if (!fetch) throw new Error('No package brings the order');
  hold(await fetch());
  return facade!;
}

/** Covered until the order has come: a second tap would put the same product into the cart once more. */
async function act(step: (order: OrderFacade) => Promise<Done>): Promise<Done> {
  if (facade) return step(facade);
  const uncover = holdMask();
  try {
    await preloadOrder();
  } finally {
    uncover();
  }
  return step(facade!);
}

const present = () => {
  reads.read('facade');
  return facade;
};

/** The order, for packages that don't know the cart. Until it has come it looks empty, and what is done waits for it. */
export const order: Omit<OrderFacade, 'loaded'> = {
  get itemCount() {
    return present()?.itemCount ?? 0;
  },
  get orderedFor() {
    return present()?.orderedFor ?? null;
  },
  addToCart: (...given) => act((it) => it.addToCart(...given)),
  createNewOrderWith: (...given) => act((it) => it.createNewOrderWith(...given)),
  orderFor: (...given) => act((it) => it.orderFor(...given)),
  openOrder: (...given) => act((it) => it.openOrder(...given)),
  endTrials: async (orderCtlNo) => facade?.endTrials(orderCtlNo).finally(holdMask()),
};
