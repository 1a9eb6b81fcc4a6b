/*
 * Defines what alert rules can be about: the categories, the comparing operators, the fields and
 * the types that combine them. Fields are built once and shared by the types, each of which lists
 * those it offers and decides with a predicate whether a transaction concerns it. Rules refer to
 * types, fields and operators by number, so a number that is in use must keep its meaning.
 */
import type { Transaction } from './book/transactions.ts';
import type { Customer } from './customers.ts';

/**
 * A type names its category by this ID in CATEGORY_CD.
 */
export const alertCategories = [
  { ID: 1, NAME: 'Transactions' },
  { ID: 2, NAME: 'Accounts' },
];

/** How a criterion compares; the ninth takes several values, with commas between them. */
export const alertOperators = [
  { ID: 1, NAME: 'equals' },
  { ID: 2, NAME: 'does not equal' },
  { ID: 3, NAME: 'is greater than' },
  { ID: 4, NAME: 'is less than' },
  { ID: 5, NAME: 'is after' },
  { ID: 6, NAME: 'is before' },
  { ID: 7, NAME: 'contains' },
  { ID: 8, NAME: 'is at least' },
  { ID: 9, NAME: 'is one of' },
];

/** What rules can test and alerts show, with the server's names. */
export interface AlertField {
  readonly ID: number;
  readonly NAME: string;
  readonly TYPE: 'TQ_LOC' | 'FAST_FIND' | 'CODE' | 'NUMBER' | 'DATE' | 'ENUM' | 'BOOLEAN' | 'TEXT';
  /**
   * IDs from alertOperators; [8, 3, 4] allows at least, greater than and less than.
   */
  readonly VALID_OPS: readonly number[];
  /**
   * A new rule gets a condition on such a field at once, with the user's home as its value.
   */
  readonly REQUIRED?: boolean;
  readonly IS_CRITERIA?: boolean;
  readonly IS_DELETED?: boolean;
  readonly IS_AMOUNT?: boolean;
  /**
   * Puts the field among the displayed ones of a new rule.
   */
  readonly DEFAULT_DISPLAY?: boolean;
  readonly SOURCE_NAME?: string;
  readonly OPTIONS?: readonly string[];
  readonly MIN_VALUE?: number;
  readonly MAX_VALUE?: number;
  readonly MIN_LENGTH?: number;
}

/** The numbers of the fields, by which their values are found. */
export const FIELD = {
  place: 1,
  amount: 2,
  partner: 3,
  created: 4,
  lines: 5,
  purchaseOrder: 6,
  representative: 7,
  manufacturer: 8,
  status: 9,
  isQuoted: 10,
  age: 11,
  territory: 12,
  corporate: 13,
} as const;

/**
 * Spread into the fields below: both let a field be a criterion, and the second also displays it
 * from the start.
 */
const [tested, shown] = [{ IS_CRITERIA: true }, { IS_CRITERIA: true, DEFAULT_DISPLAY: true }];
/**
 * Neither tested nor shown: it enters a rule through REQUIRED, and equality is its only operator.
 */
const place: AlertField = {
  ID: FIELD.place,
  NAME: 'TQ Location',
  TYPE: 'TQ_LOC',
  VALID_OPS: [1],
  REQUIRED: true,
};
const amount: AlertField = {
  ID: FIELD.amount,
  NAME: 'Amount',
  TYPE: 'NUMBER',
  VALID_OPS: [8, 3, 4],
  IS_AMOUNT: true,
  MIN_VALUE: 0,
  MAX_VALUE: 9_999_999,
  ...shown,
};
/**
 * The same field number stands for a supplier or a customer, depending on the type.
 * partner('Supplier') gets the source name SUPPLIER.
 */
const partner = (NAME: string): AlertField => ({
  ID: FIELD.partner,
  NAME,
  TYPE: 'FAST_FIND',
  VALID_OPS: [1, 2, 9],
  SOURCE_NAME: NAME.toUpperCase(),
  MIN_LENGTH: 2,
  ...shown,
});
const created: AlertField = {
  ID: FIELD.created,
  NAME: 'Created',
  TYPE: 'DATE',
  VALID_OPS: [5, 6],
  ...shown,
};
const lines: AlertField = {
  ID: FIELD.lines,
  NAME: 'Lines',
  TYPE: 'NUMBER',
  VALID_OPS: [8, 4, 1],
  MIN_VALUE: 1,
  MAX_VALUE: 99,
  ...tested,
};
const texts: readonly AlertField[] = [
  { ID: FIELD.purchaseOrder, NAME: 'Customer PO', TYPE: 'TEXT', VALID_OPS: [7, 1], ...shown },
  { ID: FIELD.representative, NAME: 'Account Rep', TYPE: 'TEXT', VALID_OPS: [7, 1], ...shown },
];
/**
 * Can only be tested with "at least", from 0 to 60 days, and isn't displayed unless somebody
 * chooses it.
 */
const age: AlertField = {
  ID: FIELD.age,
  NAME: 'Age in Days',
  TYPE: 'NUMBER',
  VALID_OPS: [8],
  MIN_VALUE: 0,
  MAX_VALUE: 60,
  ...tested,
};
const manufacturer: AlertField = {
  ID: FIELD.manufacturer,
  NAME: 'Manufacturer',
  TYPE: 'CODE',
  SOURCE_NAME: 'manufacturerCodes',
  VALID_OPS: [1, 2, 9],
  ...tested,
};
/**
 * Only open orders offer these. The deleted field stays in the list, so whoever offers fields for
 * choice has to look at IS_DELETED.
 */
const state: readonly AlertField[] = [
  {
    ID: FIELD.status,
    NAME: 'Status',
    TYPE: 'ENUM',
    OPTIONS: ['Open', 'Partly shipped'],
    VALID_OPS: [1],
    ...tested,
  },
  { ID: FIELD.isQuoted, NAME: 'Began as a Quote', TYPE: 'BOOLEAN', VALID_OPS: [1], ...tested },
  // Territories were given up; nobody can choose them any more.
  {
    ID: FIELD.territory,
    NAME: 'Sales Territory',
    TYPE: 'TEXT',
    VALID_OPS: [1],
    IS_DELETED: true,
    ...tested,
  },
];
const corporate: AlertField = {
  ID: FIELD.corporate,
  NAME: 'Corporate Account',
  TYPE: 'TEXT',
  VALID_OPS: [7, 1],
  ...shown,
};

/** A type of rules; older versions stay for the rules that were made by them. */
export interface AlertType {
  readonly ID: number;
  /**
   * Identifies a type only together with ID. A changed type needs a new version beside the old
   * entry, or rules made with the old one no longer find theirs.
   */
  readonly VERSION: number;
  readonly isOld?: boolean;
  readonly CATEGORY_CD: number;
  readonly NAME: string;
  readonly ALLOW_REALTIME: boolean;
  readonly SMS_ALLOWED: boolean;
  readonly CRITERIA_REQUIRED: boolean;
  /** Whether it is for teams only, or for anybody but them; absent for all. */
  readonly isForTeams?: boolean;
  readonly FIELDS: readonly AlertField[];
  /**
   * Tells by kind and status whether a transaction belongs to the type; a rule's own conditions
   * aren't tested here. The customer may be left out, but corporate orders then never match.
   */
  readonly concerns: (transaction: Transaction, customer?: Customer) => boolean;
}

/**
 * Must be spread first in a type, so that what the type says itself wins: the present quotes turn
 * SMS_ALLOWED off, while their old version keeps it on.
 */
const usual = { CATEGORY_CD: 1, ALLOW_REALTIME: true, SMS_ALLOWED: true, CRITERIA_REQUIRED: true };
/**
 * A quote has to have exactly the status OP.
 */
const isOpenQuote = ({ kind, status }: Transaction) => kind === 'Q' && status === 'OP';
/**
 * Wider than for quotes: whatever isn't closed counts, so a partly shipped order stays open.
 */
const isOpenOrder = ({ kind, status }: Transaction) => kind === 'O' && status !== 'CL';

/** By the code that alerts carry. */
export const alertTypes: readonly AlertType[] = [
  {
    ...usual,
    ID: 1,
    VERSION: 1,
    NAME: 'Purchase Orders',
    ALLOW_REALTIME: false,
    isForTeams: false,
    FIELDS: [place, amount, partner('Supplier'), created, lines, ...texts, manufacturer, age],
    concerns: ({ kind, status }) => kind === 'PO' && status !== 'CL',
  },
  {
    ...usual,
    ID: 2,
    VERSION: 3,
    NAME: 'Open Orders',
    FIELDS: [place, amount, partner('Customer'), created, lines, ...texts, manufacturer, ...state, age],
    concerns: isOpenOrder,
  },
  {
    ...usual,
    ID: 3,
    VERSION: 1,
    NAME: 'Shippers',
    CRITERIA_REQUIRED: false,
    FIELDS: [place, amount, partner('Customer'), created, lines, ...texts],
    // A shipment counts in any status.
    concerns: ({ kind }) => kind === 'SH',
  },
  {
    ...usual,
    ID: 4,
    VERSION: 2,
    NAME: 'Quotes',
    SMS_ALLOWED: false,
    FIELDS: [place, amount, partner('Customer'), created, lines, ...texts, age],
    concerns: isOpenQuote,
  },
  {
    ...usual,
    ID: 4,
    VERSION: 1,
    isOld: true,
    NAME: 'Quotes',
    FIELDS: [place, amount, partner('Customer'), created, ...texts],
    concerns: isOpenQuote,
  },
  {
    ...usual,
    ID: 5,
    VERSION: 1,
    CATEGORY_CD: 2,
    NAME: 'Corporate Orders',
    CRITERIA_REQUIRED: false,
    isForTeams: false,
    FIELDS: [amount, partner('Customer'), corporate, created],
    // The double negation makes a missing customer, or one without a corporate account, a plain
    // false.
    concerns: (each, customer) => isOpenOrder(each) && !!customer?.corporate,
  },
  {
    ...usual,
    ID: 6,
    VERSION: 1,
    CATEGORY_CD: 2,
    NAME: 'Orders of the Team',
    isForTeams: true,
    FIELDS: [place, amount, partner('Customer'), corporate, created],
    concerns: isOpenOrder,
  },
];
