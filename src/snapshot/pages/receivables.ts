/*
 * Shows what an account owes by age, and its balance. The template picks fields by the ending of
 * their name and leaves out the credit limit, the balance and the unallocated cash where the
 * server sends zero or nothing.
 */
import type { AnyReply } from '../../data/request/operation';
import { section, type Labelled } from '../../components/displays/labelled';
import { define, html } from '../../foundation/component';
import { formatDollars } from '../../foundation/number';
import { AccountPage, columns, isGiven } from './account-page';

/** What an account owes, and since when. */
export class ReceivablesPage extends define(AccountPage, {
  type: 'customeraccountsreceivabledetail',
  settings: { title: 'Accounts Receivable', category: 'Accounts Receivable' },
}) {
  override template(data: AnyReply) {
    // Builds a label with the rounded amount of one field: '1234.5' becomes $1,235, and a missing
    // field becomes $0.
    const amount = (label: string, name: string): Labelled => [
      label,
      formatDollars(data[`ACCOUNT_STATUS_${name}`], { round: true }),
    ];
    // Decides on three things at once: the balance, the unallocated cash and the third column.
    // With a balance of 0 or '0' both amounts go and two columns remain.
    const hasBalance = isGiven(data.ACCOUNT_STATUS_ACCOUNT_BALANCE);
    const terms = data.ACCOUNT_STATUS_TERMS as string | undefined;
    // What is beyond terms is formatted without rounding, so 1234.5 shows there as $1,234 and
    // elsewhere as $1,235.
    return html`${section(
      'Aging Information',
      columns(3, [
        amount('CURRENT', 'CURRENT'),
        amount('1 - 30', '1_30'),
        amount('31 - 60', '31_60'),
        amount('61 - 90', '61_90'),
        amount('91 - 120', '91_120'),
        amount('OVER 120', 'OVER_120'),
        ...(isGiven(data.ACCOUNT_STATUS_CR_LIMIT) ? [amount('CREDIT LIMIT', 'CR_LIMIT')] : []),
      ]),
    )}${section(
      'Account Balance',
      columns(hasBalance ? 3 : 2, [
        ...(hasBalance ? [amount('BALANCE', 'ACCOUNT_BALANCE')] : []),
        amount('SERVICE CHARGE', 'SRVCE_CHRG_OWED'),
        amount('TOTAL DUE', 'TOTAL_DUE'),
        ...(hasBalance ? [amount('UNALLOCATED CASH', 'UNALC_CASH')] : []),
        ['BEYOND TERMS', formatDollars(data.ACCOUNT_STATUS_BEYOND_TERMS)],
        ...(terms ? [['TERMS', terms] as const] : []),
      ]),
    )}`;
  }
}
