/** What a count plan is for; the words travel in capitals. */
export const PLAN = {
  INVENTORY_VALUATION: 'INVENTORY VALUATION',
  QUARN: 'QUARN',
  BRANCH_RETURN: 'BRANCH RETURN',
  PI_CONSIGNMENT: 'PI CONSIGNMENT',
  QUARN_CONSIGNMENT: 'QUARN CONSIGNMENT',
  CYCLE_COUNT: 'CYCLE COUNT',
  CYCLE_COUNT_CONSIGNMENT: 'CYCLE COUNT CONSIGNMENT',
  CYCLE_COUNT_VALUATION: 'CYCLE COUNT VALUATION',
  PI_BELTING: 'PI BELTING',
} as const;

/** How a QUARN count becomes an order. */
export const QUARN_MODEL = { ORDER: 'O', KEEP_FILL: 'KF', MIN_MAX: 'MM' } as const;

/** Whether an item was added on a device or came with the plan. */
export const ITEM_TYPE = { MANUAL: 'M', SYSTEM: 'S' } as const;

const { QUARN, BRANCH_RETURN, ...inventory } = PLAN;

/** What people choose on the way to the groups: the plans that it stands for, and the server's codes for these. */
const countTypes: Readonly<Record<string, { plans: readonly string[]; codes: readonly string[] }>> = {
  S: { plans: [QUARN], codes: ['S'] },
  B: { plans: [BRANCH_RETURN], codes: ['B'] },
  I: { plans: Object.values(inventory), codes: ['I', '1', '2', '3', '4', '5', '6'] },
};

export const countTypeOf = (type: string | null | undefined) => countTypes[type ?? ''] ?? null;
