import { user } from '../data/session/current';
import { LEVEL } from '../data/constants';
import { SalesDataTypes, type SalesDataType } from '../data/common/sales-data';
import { dayBegunAt } from '../components/dates/calendar';
import { today } from '../components/dates/today';
import { parseDate, writeDate } from '../foundation/date-pattern';
import { dateFormats } from '../foundation/settings';
import { pruneEmpty } from '../foundation/values';
import { dashed } from '../foundation/text';

/** What a page of figures asks the server for, in the server's words. */
export interface Asked {
  readonly [name: string]: unknown;
  readonly DATA_TYPE: string;
  /** The time span: DAILY, MTD or YTD. */
  readonly REQUEST_TYPE: string;
  /** A day of the period. */
  readonly BUS_PERIOD: string;
  readonly TQ_LOC: string;
  /** In whose role the levels below are offered. */
  readonly VIEW_AS_ROLE?: string;
  readonly CUSTOMER_NO?: string;
  readonly NATL_ACCT_NO?: string;
  readonly NATL_ACCT_LOC?: string;
  readonly PA_CA_CTL_NO?: string;
  /** A sales representative. */
  readonly TERRITORY?: string;
  readonly PRODUCT_CAT_CODE?: string;
}

/** The same as an address has it, in small letters. */
export interface AskedAddress {
  readonly type: string;
  /** With a day in milliseconds: "mtd_1718064000000". */
  readonly timeSpan: string;
  readonly viewAs?: string;
  readonly tqLoc: string;
  /** A customer's number, a national account's with its location, or both for a customer of that account. */
  readonly cust?: string;
  /** A sales representative. */
  readonly rep?: string;
  /** A product group. */
  readonly group?: string;
  /** The agreement of a national account. */
  readonly agreement?: string;
}

const dateOf = ({ BUS_PERIOD }: Asked) => parseDate(BUS_PERIOD, 'm/Y') ?? parseDate(BUS_PERIOD, 'm/d/Y');

export const dataTypeOf = ({ DATA_TYPE }: Asked): SalesDataType | null => SalesDataTypes.get(DATA_TYPE);

const isInsight = (asked: Asked) => dataTypeOf(asked)?.category === 'insight';

export function addressOf(asked: Asked): AskedAddress & { readonly viewAs: string } {
  const {
    DATA_TYPE,
    REQUEST_TYPE,
    VIEW_AS_ROLE = '',
    TQ_LOC,
    CUSTOMER_NO,
    NATL_ACCT_NO,
    NATL_ACCT_LOC,
    TERRITORY,
    PRODUCT_CAT_CODE,
    PA_CA_CTL_NO,
  } = asked;
  const date = dateOf(asked);
  const account = NATL_ACCT_NO && `${NATL_ACCT_NO}_${NATL_ACCT_LOC ?? ''}`;
  const address = {
    type: DATA_TYPE,
    timeSpan: date ? `${REQUEST_TYPE}_${date.getTime()}` : REQUEST_TYPE,
    viewAs: VIEW_AS_ROLE,
    tqLoc: TQ_LOC,
    cust: [CUSTOMER_NO, account].filter(Boolean).join('_'),
    ...(TERRITORY && { rep: TERRITORY }),
    ...(PRODUCT_CAT_CODE && { group: PRODUCT_CAT_CODE }),
    ...(PA_CA_CTL_NO && { agreement: PA_CA_CTL_NO }),
  };
  return Object.fromEntries(
    Object.entries(address).map(([name, value]) => [name, value.toLowerCase()]),
  ) as typeof address;
}

/** Null where the address names no kind of figure. Without a day it asks for today's; charts go by whole months. */
export function askedFrom(address: AskedAddress): Asked | null {
  const { type, timeSpan, viewAs, tqLoc, cust = '', rep, group, agreement } = address;
  const dataType = SalesDataTypes.get(type);
  if (!dataType) return null;
  const [span = '', time = ''] = timeSpan.toUpperCase().split('_');
  const day = dayBegunAt(Number(time || NaN)) ?? today();
  const numbers = cust.toUpperCase().split('_');
  const CUSTOMER_NO = numbers.length === 2 ? '' : numbers.shift();
  const [NATL_ACCT_NO, NATL_ACCT_LOC] = numbers;
  return pruneEmpty({
    DATA_TYPE: dataType.id as string,
    REQUEST_TYPE: span,
    BUS_PERIOD: writeDate(day, viewAs === undefined && span !== 'DAILY' ? 'm/Y' : 'm/d/Y'),
    TQ_LOC: tqLoc.toUpperCase(),
    VIEW_AS_ROLE: viewAs?.toUpperCase(),
    CUSTOMER_NO,
    NATL_ACCT_NO,
    NATL_ACCT_LOC,
    TERRITORY: rep?.toUpperCase(),
    PRODUCT_CAT_CODE: group?.toUpperCase(),
    PA_CA_CTL_NO: agreement?.toUpperCase(),
  }) as Asked;
}

/** Such as "Orders Open - Jun 2025, MTD". */
export function titleOf(asked: Asked): string {
  const date = dateOf(asked);
  const name = dataTypeOf(asked)?.display ?? '';
  if (!date) return name;
  const month = writeDate(date, 'M Y');
  const periods: Record<string, string> = {
    DAILY: writeDate(date, dateFormats.dateShort),
    MTD: `${month}, MTD`,
    YTD: isInsight(asked) ? `${month}, 6 Months` : `${writeDate(date, 'Y')}, YTD`,
  };
  const period = periods[asked.REQUEST_TYPE];
  return dashed(name, period);
}

/** Whose figures they are, as far as that is known without asking the server. */
export function subjectOf(asked: Asked): string {
  const { CUSTOMER_NO, NATL_ACCT_NO, TERRITORY, PRODUCT_CAT_CODE, TQ_LOC, VIEW_AS_ROLE } = asked;
  if (CUSTOMER_NO) return CUSTOMER_NO;
  // The location of a whole account belongs to its number; below that it is a place that buys for the account.
  const isWhole = !!NATL_ACCT_NO && (!VIEW_AS_ROLE || VIEW_AS_ROLE === LEVEL.CORP_CUSTOMER);
  const place = !isWhole && (user.fetchRollupNode(TQ_LOC)?.name || TQ_LOC);
  return [NATL_ACCT_NO, place, TERRITORY, PRODUCT_CAT_CODE].filter(Boolean).join(', ');
}
