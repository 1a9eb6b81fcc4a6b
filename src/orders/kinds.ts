export const ORDER_TYPE = { ORDER: 'O', QUOTE: 'Q', SHIPPER: 'SH', VENDOR_PO: 'PO' } as const;
export const PROCESS_STATUS = { OPEN: 'OP', CLOSED: 'CL', PLANNED: 'PL', PARTIALLY_SHIPPED: 'PS' } as const;
const { ORDER, QUOTE, SHIPPER, VENDOR_PO } = ORDER_TYPE;

/** A kind of transaction under all the names that the server has for it. */
export interface Kind {
  readonly type: string;
  /** Orders are two kinds, by their status. */
  readonly status?: string;
  /** What a single one is called. */
  readonly name: string;
  /** What they are called together, also where they are counted. */
  readonly plural: string;
  /** The type and status in one, where a team's transactions and lines are asked for. */
  readonly code: string;
}

const kinds: readonly Kind[] = [
  { type: VENDOR_PO, name: 'Vendor PO', plural: 'Vendor POs', code: 'PO' },
  { type: 'UPM', name: '', plural: 'Unprocessed Mobile', code: 'UPM' },
  { type: 'UFM', name: '', plural: 'Unfinished Mobile', code: 'UFM' },
  { type: QUOTE, name: 'Quote', plural: 'Quotes', code: 'QU' },
  // Whatever isn't closed counts as open.
  { type: ORDER, status: PROCESS_STATUS.OPEN, name: 'Order', plural: 'Open Orders', code: 'OO' },
  { type: ORDER, status: PROCESS_STATUS.CLOSED, name: 'Order', plural: 'Closed Orders', code: 'CO' },
  { type: SHIPPER, name: 'Shipper', plural: 'Shippers', code: 'SH' },
];

export const kindOf = (type: string | null | undefined, status?: string | null): Kind | undefined => {
  const found = kinds.filter((each) => each.type === type);
  return found.find((each) => each.status === status) ?? found[0];
};
export const kindNamed = (plural: string) => kinds.find((each) => each.plural === plural);
export const kindCoded = (code: string) => kinds.find((each) => each.code === code);

/** The code of a kind; of one that isn't known here, such as "AO" for whatever has a number, its type. */
export const codeOf = (type: string, status?: string | null) => kindOf(type, status)?.code ?? type;

export const statuses = [
  { text: 'Closed', value: PROCESS_STATUS.CLOSED },
  { text: 'Open', value: PROCESS_STATUS.OPEN },
  { text: 'Planned', value: PROCESS_STATUS.PLANNED },
  { text: 'Partially Shipped', value: PROCESS_STATUS.PARTIALLY_SHIPPED },
] as const;

/** A status with "!" before it means all others. */
export const isExcluded = (status: string | null | undefined) => !!status?.startsWith('!');
export const statusIn = (status: string | null | undefined) => status?.replace(/^!/, '') ?? '';

/** What a list of them is called. */
export function titleOf(type: string | null | undefined, status: string | null | undefined): string {
  const kind = kindOf(type, status);
  if (!kind?.name) return 'Transactions';
  return kind.status && kind.status !== status ? 'Orders' : kind.plural;
}
