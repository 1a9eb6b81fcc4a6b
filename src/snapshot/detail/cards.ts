/*
 * Turns parts of an account's data into small cards of figures with a footer that leads on.
 * Receivables, shipping and inventory are handed their data from outside and compute their rows
 * from it in bindings. The savings card is handed an account instead, asks the server itself, and
 * stores the reply in the same `data` setting, which switches it from waiting to figures.
 */
import type { Account } from '../../data/common/account';
import type { AnyReply } from '../../data/request/operation';
import type { RequestOptions } from '../../data/request/request';
import { DashboardWidget } from '../../components/cards/dashboard-widget';
import { InfoDisplay } from '../../components/cards/figures';
import { TimeSpanSelector, timeSpans } from '../../components/dates';
import { Waiting } from '../../components/displays/waiting';
import { renewWhenChanged } from '../../components/renew-when-changed';
import { bindings, define, element } from '../../foundation/component';
import { formatCount, formatNumber, readNumber } from '../../foundation/number';
import { isEmpty } from '../../foundation/values';
import { customerData } from '../operations';

/** A side of an account at a glance, which leads on to all of it. */
class AccountCard extends define(DashboardWidget, {
  type: 'customer_card',
  settings: { data: null as AnyReply | null, footerLink: 'VIEW FULL DETAILS' },
  eConfig: { figures: element(InfoDisplay) },
  eLayout: ['header', 'figures', 'footer'],
}) {}

export class ReceivablesCard extends define(AccountCard, {
  type: 'accountsreceivablewidget',
  settings: { widgetTitle: 'Accounts Receivable' },
}) {
  /**
   * `getData()` may be null, so the empty object lets the rows be built before there are figures.
   */
  static bindings = bindings<ReceivablesCard>({
    figures: {
      rows: (me) => {
        const { ACCOUNT_STATUS_TOTAL_DUE: due, ACCOUNT_STATUS_BEYOND_TERMS: late } = me.getData() ?? {};
        return [
          [
            { value: formatCount(due), label: 'TOTAL DUE', symbol: '$' },
            { value: formatCount(late), label: 'BEYOND TERMS', symbol: '$' },
          ],
        ];
      },
    },
  });
}

/** With one decimal; nothing where the server has no figure. */
const share = (value: unknown) => (isEmpty(value) ? null : formatNumber(value, { decimals: 1 }));

export class ShippingCard extends define(AccountCard, {
  type: 'shippingperformancewidget',
  settings: { widgetTitle: 'Shipping Performance' },
  eConfig: { timeSpan: element(TimeSpanSelector) },
  eLayout: ['header', 'timeSpan', 'figures', 'footer'],
}) {
  static bindings = bindings<ShippingCard>({
    timeSpan: {
      // Replaces the month-to-date entry and keeps the other spans. With MAX_MONTH "May" it reads
      // "May MTD", without a month just "MTD".
      spans: (me) => {
        const month = me.getData()?.MTD?.MAX_MONTH as string | undefined;
        return { ...timeSpans, mtd: { value: 'MTD', text: month ? `${month} MTD` : 'MTD' } };
      },
    },
    figures: {
      rows: (me) => {
        // The chosen span serves as both the section's key and the suffix of its fields: "YTD"
        // reads LINES_SHIPPED_YTD inside `data.YTD`. So the values of the selector must match the
        // server's names. The choice lives in the selector, not in the data, and outlasts a new
        // reply.
        const span = me.getTimeSpan()!.getValue() as string;
        const figures = me.getData()?.[span] ?? {};
        return [
          [
            { value: figures[`LINES_SHIPPED_${span}`], label: 'NO. OF LINES' },
            { value: share(figures[`ON_TIME_${span}`]), label: '% ON TIME', symbol: '%', symbolAt: 'right' },
          ],
        ];
      },
    },
  });
}

/** What lies at the customer's, or is kept for them. */
export class InventoryCard extends define(AccountCard, {
  type: 'inventorywidget',
  settings: { widgetTitle: 'Inventory' },
}) {
  static bindings = bindings<InventoryCard>({
    figures: {
      rows: (me) => {
        const { COMMITTED, CONSIGNED } = me.getData() ?? {};
        return [
          [
            { value: COMMITTED, label: 'COMMITTED', symbol: '$', format: 'money' },
            { value: CONSIGNED, label: 'CONSIGNED', symbol: '$', format: 'money' },
          ],
        ];
      },
    },
  });
}

/**
 * One amount above zero is enough, and text such as "1" is read as a number first.
 */
export const hasInventory = (data: AnyReply | undefined) =>
  [data?.COMMITTED, data?.CONSIGNED].some((value) => readNumber(value) > 0);

/** What was promised to an account and what it has got; it asks for that itself. */
export class SavingsCard extends define(AccountCard, {
  type: 'costsavingswidget',
  settings: { widgetTitle: 'Cost Savings', account: null as Account | null },
  eConfig: { waiting: element(Waiting, { what: 'The cost savings' }) },
  eLayout: ['header', 'waiting', 'figures', 'footer'],
}) {
  /**
   * The two `when` conditions are opposites, so either the waiting display or the figures show. A
   * first load that fails leaves the data null and the card waiting.
   */
  static bindings = bindings<SavingsCard>({
    waiting: { when: (me) => !me.getData(), load: (me) => (isWanted) => me.#load(isWanted) },
    figures: {
      when: (me) => !!me.getData(),
      rows: (me) => {
        const { COMMIT_ON_CUR_SALES: committed, APPROVED: approved } = me.getData() ?? {};
        const whole = readNumber(committed);
        // Approved 500 of committed 2000 gives 100 * 500 / 2000 = 25. Without a commitment the
        // share is 0, which avoids a division by zero.
        const percent = whole ? (100 * readNumber(approved)) / whole : 0;
        return [
          [
            { value: committed, label: 'COMMITTED $', symbol: '$', format: 'money' },
            { value: percent, label: 'ACTUAL %', symbol: '%', symbolAt: 'right', format: 'percent' },
            { value: approved, label: 'APPROVED $', symbol: '$', format: 'money' },
          ],
        ];
      },
    },
  });

  /**
   * A renewal passes its own request options and counts as not asked for by the user, so `#load`
   * doesn't request the popup about a lost connection.
   */
  protected override ready() {
    super.ready();
    renewWhenChanged(
      this,
      () => customerData.savings.operation,
      (told) => this.#load(false, told),
    );
  }

  /**
   * Needs an account to be set, since `savingsParams` takes it apart. `told` is spread last and
   * overrides the defaults. Data is replaced on success only, so a failed renewal keeps the
   * figures already shown; the returned flag tells the caller how it went.
   */
  async #load(isWanted = false, told: RequestOptions = {}) {
    const options = { mask: false, showNoConnectionPopup: isWanted, ...told };
    const { success, data } = await customerData.savings(savingsParams(this.getAccount()!), options);
    if (success) this.setData(data);
    return success;
  }
}

/**
 * Spreading false adds nothing, so CORP_CUST is absent for a local account rather than false.
 */
export const savingsParams = ({ params, isNational }: Account) => ({
  ...params,
  ...(isNational && { CORP_CUST: true }),
});
