/*
 * Makes up the agreement of a corporate account: its dates, a run of product groups with their
 * profit percentages, exceptions by supplier, and sometimes a savings commitment and rebate
 * ranges. The draws come from one source named after the agreement number, and the groups chosen
 * early feed both the exceptions and the percentages.
 */
import type { Company } from './company.ts';
import type { CorporateAccount } from './customers.ts';
import { type Line as ProductLine, catalogue, contents } from './products/catalogue.ts';
import { random } from './random.ts';
import { suppliers } from './suppliers.ts';

/**
 * Month and day count from 1, unlike the months of a Date: written(2024, 3, 1) gives 03/01/2024.
 */
const written = (year: number, month: number, day: number) =>
  `${String(month).padStart(2, '0')}/${String(day).padStart(2, '0')}/${year}`;

const nameOf = ({ path }: ProductLine) => path.at(-1)!.toUpperCase();

/** What was agreed with a corporate account: what each product group may earn, and what comes back at the end. */
export function agreementOf(company: Company, { agreement, isPreferred }: CorporateAccount) {
  const source = random(`agreement ${agreement}`);
  const year = new Date().getFullYear();
  const { lines } = catalogue.get(contents);
  // Stopping nine short of the end leaves room for the longest run: of 20 lines the first is at
  // most 11, and eight from there still fit. With fewer than nine lines the range would fall below
  // 0.
  const first = source.int(0, lines.length - 9);
  const groups = lines.slice(first, first + source.int(3, 8));
  const start = written(year - 1, source.int(1, 12), 1);
  // At most the first four groups get exceptions, one to four each; a group that has one shows no
  // percentage of its own below.
  const exceptions = groups.slice(0, source.int(0, 4)).flatMap((line) =>
    Array.from({ length: source.int(1, 4) }, () => ({
      MBP_PROD_GROUP_NO: line.group,
      MBP_PRODUCT_GROUP_DESC: nameOf(line),
      MBP_SKIP_LOCK_PRICING: source.pick(['L', 'S', '']),
      MBP_SUPPLIER_NO: source.pick(company.get(suppliers)).SupplierNo,
      MBP_GROSS_PROFIT_PCT: source.pick([null, 0, source.int(80, 350) / 10]),
    })),
  );
  // A part whose chance fails is absent as a key, since spreading false adds nothing.
  return {
    CorporateAgreementData: {
      agreementType: isPreferred ? 'PREFERRED SUPPLIER' : 'NATIONAL ACCOUNT',
      agreementStatus: source.chance(0.9) ? 'A' : 'EXPIRED',
      agreementStartDt: start,
      agreementEndDt: written(year + 2, 12, 31),
      agreementRevDt: written(year, source.int(1, 6), source.int(1, 28)),
      agreementRevBy: 'CARLOS MÜLLER',
      productGroup: groups.map((line) => ({
        product: nameOf(line),
        gpPercent: exceptions.some(({ MBP_PROD_GROUP_NO }) => MBP_PROD_GROUP_NO === line.group)
          ? ''
          : source.int(100, 300) / 10,
      })),
      ...(source.chance(0.8) && { exceptions }),
    },
    ...(source.chance(0.7) && {
      COST_SAVINGS_COMMITMENT: {
        TIME_FRAME: `${start} - ${written(year + 2, 12, 31)}`,
        CUR_SALES_COMMIT: source.int(10, 900) * 1000,
      },
    }),
    ...(source.chance(0.6) && {
      REBATE_RANGES: [0, 250_000, 1_000_000].map((from, index) => ({
        START_DOLLAR_RANGE: from,
        START_DOLLAR_PCT: index * 0.75,
      })),
    }),
  };
}
