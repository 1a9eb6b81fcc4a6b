/** Who carries the goods: by the company's own terms, or on an account of the customer with a carrier. */
export type Carrier = 'DEFAULT' | 'UPS' | 'FED_EX' | 'OTHER';

type Estimate = 'EST_GROUND_DELIVERY' | 'EST_TWO_DAY_DELIVERY' | 'EST_NEXT_DAY_DELIVERY';

/** One way in which goods can be delivered. */
export interface Delivery {
  /** As the server knows it. */
  readonly code: string;
  readonly name: string;
  /** Where the checkout holds the day that the server expects for it. */
  readonly estimate: Estimate;
  /** Of what the customer's carrier does, the company doesn't know the price. */
  readonly price?: number;
}

const ground = { name: 'UPS Ground Service', estimate: 'EST_GROUND_DELIVERY' } as const;
const twoDay = { name: 'UPS 2-Day PM Service', estimate: 'EST_TWO_DAY_DELIVERY' } as const;
const nextDay = { name: 'UPS Next Day Air Service', estimate: 'EST_NEXT_DAY_DELIVERY' } as const;

/** The first one of each is taken unless somebody chooses another. */
export const deliveries: Readonly<Record<Exclude<Carrier, 'OTHER'>, readonly [Delivery, ...Delivery[]]>> = {
  DEFAULT: [
    { code: 'MF_UPSG_9.98', ...ground, price: 9.98 },
    { code: 'AF_UPS2_48.00', ...twoDay, price: 48 },
    { code: 'AF_UPSN_85.00', ...nextDay, price: 85 },
  ],
  UPS: [
    { code: 'MF_UPSG', ...ground },
    { code: 'AF_UPS2', ...twoDay },
    { code: 'AF_UPSN', ...nextDay },
  ],
  FED_EX: [
    { code: 'MF_FXGR', ...ground, name: 'FedEx Ground Service' },
    { code: 'AF_FEXE', ...twoDay, name: 'FedEx 2-Day PM Service' },
  ],
};
