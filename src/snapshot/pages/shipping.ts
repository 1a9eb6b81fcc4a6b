/*
 * Shows three shipping percentages of an account, each for the year and the month to date. The
 * template looks up every figure by a shared name with _YTD or _MTD behind it.
 */
import type { AnyReply } from '../../data/request/operation';
import { section } from '../../components/displays/labelled';
import { define, html } from '../../foundation/component';
import { formatNumber } from '../../foundation/number';
import { AccountPage, columns } from './account-page';

const parts = [
  ['On-Time', 'ON_TIME'],
  ['Past Due Percent - Lines Shipped', 'PAST_DUE'],
  ['Lines Shipped Complete Percent', 'LINES_SHIPPED_COMPLETE_PCT'],
] as const;

/**
 * Only a missing value is N/A; zero is a figure and stays one. 97.44 shows as 97.4%.
 */
const percent = (value: unknown) =>
  value === undefined || value === null ? 'N/A' : `${formatNumber(value, { decimals: 1 })}%`;

/** Whether what an account orders leaves in time, and all of it. */
export class ShippingPage extends define(AccountPage, {
  type: 'customershippingperformance',
  settings: { title: 'Shipping Performance', category: 'Shipping Performance' },
}) {
  /**
   * Either half may be missing when nothing was shipped. Its values are then N/A, and the month's
   * label is left with MTD alone.
   */
  override template({ YTD, MTD }: AnyReply) {
    return html`${parts.map(([title, name]) =>
      section(
        title,
        columns(2, [
          ['YTD', percent(YTD?.[`${name}_YTD`])],
          [`${MTD?.MAX_MONTH ?? ''} MTD`, percent(MTD?.[`${name}_MTD`])],
        ]),
      ),
    )}`;
  }
}
