/*
 * Shows the savings promised to an account beside those it has got. The template first looks for
 * an agreement in the reply; without one it ignores the other figures too, so that amounts, dates
 * and approvals stay blank under their labels. Small functions turn the server's texts into dates,
 * answers and account numbers.
 */
import type { AnyReply } from '../../data/request/operation';
import { plate, section, type Labelled } from '../../components/displays/labelled';
import { define, html } from '../../foundation/component';
import { parseDate, writeDate } from '../../foundation/date-pattern';
import { formatPercent, readNumber } from '../../foundation/number';
import { dateFormats } from '../../foundation/settings';
import { AccountPage, columns } from './account-page';

/** As the server has it. */
const dollars = (value: unknown) => `$${(value as string | undefined) ?? ''}`;
const day = (text: string | null | undefined) => {
  // Only the first ten characters count, so a time after the date is ignored. Missing or
  // unreadable dates end as empty text.
  const date = parseDate(text?.slice(0, 10) ?? '', 'Y-m-d');
  return date ? writeDate(date, dateFormats.date) : '';
};
/**
 * The text 'false' has to be named here because any text that isn't empty counts as true. Null, 0
 * and empty text give No as well.
 */
const yesNo = (value: unknown) => (value && value !== 'N' && value !== 'false' ? 'Yes' : 'No');

function numbersOf({ CA_CTL_NO, TQ_LOC, CUSTOMER_NO, CORP_ACCT_NO }: AnyReply): Labelled[] {
  // Taken as text so that it can be cut: '10000100' becomes '100001-00'. A missing number gives
  // null instead of a lone hyphen.
  const customer = String(CUSTOMER_NO ?? '');
  return [
    ['Control Number', CA_CTL_NO],
    ['TQ Location', TQ_LOC || null],
    ['Customer Number', customer ? `${customer.slice(0, 6)}-${customer.slice(6, 8)}` : null],
    ['National Account Number', String(CORP_ACCT_NO ?? '').slice(4, 10)],
  ];
}

function requiredOf({ commitPercent, commitDollar }: AnyReply) {
  // A percentage wins over an amount: 5 percent and 900 dollars show as 5%. Where neither is above
  // zero it is N/A.
  if (readNumber(commitPercent) > 0) return `${commitPercent}%`;
  return readNumber(commitDollar) > 0 ? `$${commitDollar}` : 'N/A';
}

/** What was promised to an account, and what it has got. Without an agreement there are only the labels. */
export class SavingsPage extends define(AccountPage, {
  type: 'customercostsavings',
  settings: { title: 'Cost Savings' },
}) {
  override template(data: AnyReply) {
    const agreement = data.AGREEMENT_INFO as AnyReply | undefined;
    // An empty object in place of the reply blanks all figures at once, even if the server sent
    // some: APPROVED of 50 without an agreement shows as a bare $ with 0.00%.
    const known = agreement ? data : {};
    const sales = readNumber(known.SALES);
    // The part of the sales that one figure makes up: 50 of 200 gives 25.00%. Sales of zero give
    // 0.00% rather than a division by zero.
    const share = (name: string) => {
      const percent = sales ? (100 * readNumber(known[name])) / sales : 0;
      return formatPercent(percent, 2);
    };
    const { commitStartDate, commitEndDate, custApprReq, corpApprReq, guaranteePaid } = agreement ?? {};
    // Without an agreement the answer is blank, since No would claim that something had been
    // decided.
    const approved = (value: unknown) => (agreement ? yesNo(value) : '');
    return html`<div class="section">${plate(numbersOf(known))}</div>
      ${section(
        'Commitment',
        html`${agreement ? html`<p class="line">${day(commitStartDate)} - ${day(commitEndDate)}</p>` : ''}${columns(
          3,
          [
            ['CURRENT', dollars(known.COMMIT_ON_CUR_SALES)],
            ['PROJECTED', dollars(known.PROJ_SALES)],
            ['REQUIRED', agreement ? requiredOf(agreement) : ''],
          ],
        )}`,
      )}${section(
        'Approvals',
        columns(3, [
          ['CUSTOMER REQ', approved(custApprReq)],
          ['TORVEK CS REQ', approved(corpApprReq)],
          ['GUARANTEED', approved(guaranteePaid)],
        ]),
      )}${section(
        'Actual Cost Savings',
        columns(
          3,
          [
            ['APPROVED', 'APPROVED'],
            ['PENDING', 'PENDING'],
            ['REJECTED', 'DISAPPROVED'],
          ].map(([label, name]) => [
            label!,
            html`${dollars(known[name!])}
              <div>${share(name!)}</div>`,
          ]),
        ),
      )}`;
  }
}
