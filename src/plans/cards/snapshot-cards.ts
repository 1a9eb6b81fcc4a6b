/*
 * Shows how many call plans or sales plans a customer has, on the snapshot of that customer. Both
 * cards send the same question and label the one total with their own title. Their hidden bindings
 * are opposites, so an account that is not national shows one of them, depending on where the
 * snapshot was opened.
 */
import { FigureCard } from '../../components/cards/figure-card';
import type { AnyReply } from '../../data/request/operation';
import type { Account } from '../../data/common/account';
import { bindings, define } from '../../foundation/component';
import { toProperCase } from '../../foundation/text';
import { goToCallPlansOf, goToSalesPlansOf } from '../links';
import { salesPlan } from '../operations';

type Asked = {
  readonly TQ_LOC: string;
  readonly CUSTOMER_NO: string;
};

/** The plans of a customer. National accounts have none, and no card. */
abstract class AccountCard extends define(FigureCard<Asked>, {
  type: 'plan_activities_widget',
  settings: {
    account: null as Account | null,
    /** The snapshot was opened from a call plan. */
    isOfCallPlan: false,
  },
}) {
  /**
   * Without an account this is false, so a missing account alone does not hide a card.
   */
  protected get isNational() {
    return !!this.getAccount()?.isNational;
  }

  /**
   * A hidden card asks for nothing, which spares the request for national accounts and for the
   * card that does not fit the snapshot.
   */
  protected get asked() {
    const account = this.getHidden() ? null : this.getAccount();
    return account && { TQ_LOC: account.location, CUSTOMER_NO: account.number };
  }

  protected get ask() {
    return salesPlan.getSalesPlan;
  }

  /**
   * The title “Call Plans” gives the label “TOTAL CALL PLANS”.
   */
  protected figuresOf({ TOTAL_SALES_PLANS }: AnyReply) {
    return [[{ value: TOTAL_SALES_PLANS, label: `TOTAL ${this.getWidgetTitle().toUpperCase()}` }]];
  }
}

export class AccountCallPlans extends define(AccountCard, {
  type: 'call_plan_activities_widget',
  settings: { widgetTitle: 'Call Plans', footerLink: 'VIEW CALL PLANS' },
}) {
  static bindings = bindings<AccountCallPlans>({ hidden: (me) => !me.getIsOfCallPlan() || me.isNational });

  /**
   * Needs only the account, so the link works before the answer has come.
   */
  protected open() {
    const { asked } = this;
    return asked && goToCallPlansOf({ tqLoc: asked.TQ_LOC, customerNo: asked.CUSTOMER_NO }, { force: true });
  }
}

export class AccountSalesPlans extends define(AccountCard, {
  type: 'sales_plan_activities_widget',
  settings: { widgetTitle: 'Sales Plans', footerLink: 'VIEW SALES PLANS' },
}) {
  static bindings = bindings<AccountSalesPlans>({ hidden: (me) => me.getIsOfCallPlan() || me.isNational });

  /**
   * The name of the customer comes with the answer, so the link does nothing until there is data
   * with a location.
   */
  protected open() {
    const { TQ_LOC: tqLoc, CUSTOMER_NAME, CUSTOMER_NO: customerNo } = this.getData() ?? {};
    return (
      tqLoc && goToSalesPlansOf({ tqLoc, display: toProperCase(CUSTOMER_NAME), customerNo }, { force: true })
    );
  }
}
