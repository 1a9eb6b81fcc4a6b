/*
 * Shows the prices, costs and support amount of one order line in a table, with a way to the
 * support plans behind them. The page passes the line item of its pinned line to both displays and
 * the whole pinned line to the tools. The plans tool needs both halves of it, as its request names
 * the order as well as the line.
 */
import { section } from '../../../../components/displays/labelled';
import { Tools, type Tool } from '../../../../components/tools/tools';
import {
  bindings,
  bound,
  Container,
  create,
  define,
  Display,
  element,
  html,
  nothing,
} from '../../../../foundation/component';
import { formatMoney, formatNumber } from '../../../../foundation/number';
import type { OrderLine } from '../../order/order-line';
import { ItemDisplay } from '../../../common/item-display';
import type { PinnedLine } from '../pinned-line';
import { hidesPricingCost } from '../prices';
import './support-page.css';
import { SupportPlanList } from './support-plan-list';

const digits = { separators: true, decimals: 3 };

/**
 * A `profit` of null leaves the last cell empty, as for the order price and the support amount,
 * whereas 0 is a real percentage and is printed.
 */
const amount = (name: string, dollars: number, profit: number | null = null) =>
  html`<tr>
    <th scope="row">${name}</th>
    <td>${formatMoney(dollars, digits)}</td>
    <td>${profit === null ? nothing : formatNumber(profit, digits)}</td>
  </tr>`;

/** What a line earns before and after its supplier supports the sale. */
class SupportDisplay extends define(Display, { type: 'om_display_sss_info' }) {
  /**
   * Where the pricing cost is to be hidden, its row stays and repeats the unit cost with its
   * percentage. With a unit cost of 7 and a customer cost of 5, the row then reads 7.
   */
  override template(line: OrderLine) {
    const { unitSellPrice, unitCost, unitCostGP, customerCost, customerCostGP } = line;
    const isHidden = hidesPricingCost(line);
    return section(
      'SSS Information',
      html`<table class="support">
        <thead>
          <tr>
            <td></td>
            <th scope="col">DOLLARS</th>
            <th scope="col">GP%</th>
          </tr>
        </thead>
        <tbody>
          ${amount('Order Price', unitSellPrice)}${amount('Unit Cost', unitCost, unitCostGP)}${amount(
            'Pricing Cost',
            isHidden ? unitCost : customerCost,
            isHidden ? unitCostGP : customerCostGP,
          )}${amount('Final Cost', line.finalCost, line.finalCostGP)}${amount('Support Amount', line.supportAmount)}
        </tbody>
      </table>`,
    );
  }
}

const tools: readonly Tool<PinnedLine>[] = [
  {
    text: 'SSS Plans',
    // The parameters are a bound function, not a plain object, so they are read from the order and
    // the line when the list works them out. `CUSTOMER_NO` is the location put before the
    // customer's number: "TX1" and "100" give "TX1100".
    page: ({ lineItem, orderData }) =>
      create(SupportPlanList, {
        subTitle: lineItem.displayName,
        params: bound(() => ({
          TQ_LOC: orderData.tqLoc,
          CUSTOMER_NO: orderData.tqLoc + orderData.shipToCustNo,
          ORDER_CTL_NO: orderData.orderCtlNo,
          ORDER_LINE_NO: lineItem.orderLineNo,
          ORDER_LINE_SUF: lineItem.orderLineSuf,
          MFR_CTL_NO: lineItem.mfrCtlNo,
          GROUP_SERIAL: lineItem.groupSerial,
          IS_INVOICED: false,
        })),
      }),
  },
];

/** How the supplier supports the sale of a line, with the way to its plans. */
export class SupportPage extends define(Container, {
  type: 'om_page_int_sss_info',
  settings: { pinnedLine: null as PinnedLine | null, scrollable: true },
  eConfig: {
    disItem: element(ItemDisplay, { cls: 'section' }),
    disSupport: element(SupportDisplay),
    actions: element(Tools, { tools, cls: 'form' }),
  },
}) {
  static css = 'paper';
  static bindings = bindings<SupportPage>({
    disItem: { data: (me) => me.getPinnedLine()?.lineItem },
    disSupport: { data: (me) => me.getPinnedLine()?.lineItem },
    actions: { subject: (me) => me.getPinnedLine() },
  });
}
