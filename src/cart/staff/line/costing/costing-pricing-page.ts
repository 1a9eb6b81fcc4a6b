/*
 * Puts the price form of an order line on a page with the item, its quantity and its extended
 * price, and offers the cost search and the currency action beside it. The form sends changes to
 * the line while the page is open, as trials; this page decides whether they last. "Save" keeps
 * them, and every end of the page ends the trials that are left.
 */
import { FormFooter } from '../../../../components/fields';
import { leavePage } from '../../../../components/navigation';
import { pages } from '../../../../components/pages';
import { ActionPanel } from '../../../../components/panels/action-panel';
import {
  bindings,
  Container,
  create,
  define,
  Display,
  element,
  html,
} from '../../../../foundation/component';
import { formatMoney, formatQuantity } from '../../../../foundation/number';
import { order } from '../../../current';
import { currencyAction } from '../../entry/currency-action';
import type { OrderLine } from '../../order/order-line';
import { CostLookupPage } from '../cost/cost-lookup-page';
import { ItemDisplay } from '../../../common/item-display';
import type { PinnedLine } from '../pinned-line';
import { PriceForm } from './price-form';

/**
 * Reads its figures from the line itself, so it shows what the line has now and not what is merely
 * typed in the form.
 */
class Extended extends define(Display, { type: 'om_display_qty_extended_price' }) {
  static css = 'totals';
  override template({ opQtyOrdered, currencyExtPrice }: OrderLine) {
    return html`<div><span>Qty:</span><span>${formatQuantity(opQtyOrdered)}</span></div>
      <div><span>Extended Price</span><span class="figure">${formatMoney(currencyExtPrice)}</span></div>`;
  }
}

/**
 * May be undefined, as a page can exist before its pinned line is set.
 */
const line = (me: CostingPricingPage) => me.getPinnedLine()?.lineItem;

/** Price and cost of a line. What its buttons have changed is taken back unless the page is left by "Save". */
export class CostingPricingPage extends define(Container, {
  type: 'om_page_int_costing_pricing',
  settings: { title: 'Costing/Pricing', pinnedLine: null as PinnedLine | null, scrollable: true },
  eConfig: {
    disItem: element(ItemDisplay, { cls: 'section' }),
    form: element(PriceForm),
    disExtended: element(Extended),
    footer: element(FormFooter),
    actionPanel: element(ActionPanel),
  },
}) {
  static bindings = bindings<CostingPricingPage>({
    subTitle: (me) => line(me)?.displayName,
    disItem: { data: line },
    form: { pinnedLine: (me) => me.getPinnedLine() },
    disExtended: { data: line },
    footer: { btnSave: (me) => ({ handler: () => me.#save() }) },
    actionPanel: {
      actions: (me) => {
        const pinnedLine = me.getPinnedLine();
        // Both actions need a line to work on, so there are none without it.
        if (!pinnedLine) return [];
        const searchCost = () => pages.addItemToTab(create(CostLookupPage, { pinnedLine }));
        return [{ text: 'Search Cost', icon: 'search', handler: searchCost }, currencyAction()];
      },
    },
  });

  async #save() {
    // False means that a field was refused or the server did not accept the change: the page then
    // stays open with what was typed.
    if (!(await this.getForm()!.sendTyped())) return;
    // This has to come before leaving, because `end` takes back whatever is still a trial.
    order.forStaff.cartItems.keepTried(line(this)!);
    await leavePage(this);
  }

  override end() {
    // Nobody waits for the trials to be undone, so the page closes at once.
    void order.endTrials();
    super.end();
  }
}
