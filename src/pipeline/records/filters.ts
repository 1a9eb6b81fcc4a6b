/*
 * Holds the fields by which opportunities and the pipeline report are filtered, in groups that a
 * filter record spreads into itself, and the sort of the opportunity list. Fields marked
 * `isFilter` are the ones to ask the server with. The chosen customer isn't marked: it is kept
 * whole, and two marked fields derive their account numbers from it.
 */
import { daysBetween } from '../../components/dates/days-filter';
import { Checkbox, Text } from '../../components/fields';
import { fastFind } from '../../components/lookups';
import { sortField } from '../../components/sorting/sort-field';
import type { Corporate, Local } from '../../data/common/customer-summary';
import { any, boolean, record, text } from '../../data/record';
import { element } from '../../foundation/component';
import { toUpper } from '../../foundation/text';
import { Owner } from '../sections/owner';

const filter = { isFilter: true };

/**
 * The name of the list goes into the name of its store: "industry" reads
 * `valid_codes_industry_codes`, and the label "Industry" gives the placeholder "Select Industry".
 */
const code = (list: string, label: string) =>
  text({
    ...filter,
    inputConfig: element(fastFind.ValidCodes, {
      label,
      placeholder: `Select ${label}`,
      store: `valid_codes_${list}_codes`,
    }),
  });

export type Found = Local | Corporate | null;

/** Location and number of an account in one. */
export const accountOf = (customer: Found) => {
  if (!customer) return '';
  // Location TX13 and customer 100 give "TX13100". A corporate account has no `CUSTOMER_NO`, so
  // its national number takes that place.
  return customer.TQ_LOC + ('CUSTOMER_NO' in customer ? customer.CUSTOMER_NO : customer.NATL_ACCT_NO);
};
/**
 * At most one of the two account fields is filled: a local customer leaves the corporate one empty
 * and the other way round, and without a customer both are empty. The field's own value is
 * ignored, so it can't be set apart from the customer.
 */
const accountIf =
  (isLocal: boolean) =>
  (_: unknown, { CUSTOMER_RECORD }: { CUSTOMER_RECORD: Found }) =>
    CUSTOMER_RECORD?.IS_LOCAL === isLocal ? accountOf(CUSTOMER_RECORD) : '';

/** What both lists are asked with: only what is open in the pipeline. */
export const fixed = {
  PROJECT_TYPE: text({ ...filter, default: 'B' }),
  STATUS: text({ ...filter, default: 'O' }),
};

/**
 * A function, so that each filter that calls it gets a field of its own.
 */
export const location = () =>
  text({
    ...filter,
    inputConfig: element(fastFind.Location, { label: 'Location', defaultToCurrent: false }),
  });

/** For whoever links an order to an opportunity of another location. */
export class PlaceFilter extends record('pipeline_place_filter', {
  TQ_LOC: text({ ...filter, inputConfig: element(Text, { label: 'Location', strConvert: toUpper }) }),
}) {}

export const common = {
  estimatedStart: daysBetween('Estimated Start', 'ESTIMATED_START_FROM', 'ESTIMATED_START_TO'),
  estimatedFinish: daysBetween('Estimated Finish', 'ESTIMATED_FINISH_FROM', 'ESTIMATED_FINISH_TO'),
};

/**
 * `CUSTOMER_RECORD` has to be spread in together with the two accounts, which are converted anew
 * from it.
 */
export const account = {
  CUSTOMER_RECORD: any<Found>({
    inputConfig: element(fastFind.Customer, { label: 'Customer Account', valueField: null }),
  }),
  CUSTOMER_ACCOUNT: text({ ...filter, depends: ['CUSTOMER_RECORD'], convert: accountIf(true) }),
  CORPORATE_ACCOUNT: text({ ...filter, depends: ['CUSTOMER_RECORD'], convert: accountIf(false) }),
  INDUSTRY: code('industry', 'Industry'),
  TQ_OWNER: text({
    ...filter,
    inputConfig: element(Owner, { label: 'TQ Owner', placeholder: 'Select Employee' }),
  }),
  CONFIDENCE_LEVEL: code('confidence_level', 'Confidence Level'),
  PROJECT_EXPENSE_TYPE: code('project_expense', 'Expense Type'),
  RECURRENCE_TYPE: code('project_recurrence', 'Recurrence'),
};

export class OpportunitiesFilter extends record('opportunities filter', {
  TQ_LOC: location(),
  ...fixed,
  CORP_ACCOUNTS_ONLY: boolean({
    ...filter,
    serialize: String,
    inputConfig: element(Checkbox, { label: 'Corporate Accounts Only' }),
  }),
  ...common,
  ...account,
}) {}

export class OpportunitiesSort extends record('opportunities sort', {
  sortOptions: sortField({
    TQ_LOC: 'Location',
    PERCENT_SHIPPED: 'Percent Shipped',
    PROJECT_TITLE: 'Project Title',
    CATEGORY: 'Category',
  }),
}) {}
