/*
 * Shows a customer's opportunities and links the order to the one tapped. A list may be out of
 * date by the time of the tap, so the tap first asks the server whose order it is, then reads the
 * opportunities afresh, and only then puts the question and sends the link. The first step may
 * change the customer number, which flows through the bindings into the store's parameters that
 * the second step reads, so their order matters. Any step that fails, or finds things changed,
 * ends the tap without linking.
 */
import { List } from '../../components/list/list';
import { submit } from '../../components/submit';
import { unlessLeft } from '../../components/unless-left';
import { notice } from '../../data/request/notice';
import { trackEvent } from '../../foundation/analytics';
import { bindings, define, html, nothing } from '../../foundation/component';
import { icon } from '../../foundation/controls';
import { dashed } from '../../foundation/text';
import { OrderLines } from '../../orders/records/stores';
import { mayWrite } from '../access';
import { goToLinkOrder } from '../links';
import { projectTracking } from '../operations';
import { cutTo } from '../opportunity/opportunity-list';
import { OpportunitiesForOrder } from '../records/opportunities';
import type { Opportunity } from '../records/opportunity';

const isLinked = (opportunity: Opportunity) => opportunity.get('LINKED') === 'Y';

/** Links an order to one of its customer's opportunities. */
export class LinkOrder extends define(List<Opportunity>, {
  type: 'link_pipeline_projects_list',
  settings: {
    title: 'Pipeline Projects',
    subTitle: 'Link OCN to a Project',
    tqLoc: '',
    customerNo: '',
    orderNo: '',
    store: OpportunitiesForOrder,
    loadOnPainted: true,
  },
  eConfig: { pullRefresh: true },
}) {
  static bindings = bindings<LinkOrder>({
    route: (me) =>
      goToLinkOrder.hash({ tqLoc: me.getTqLoc(), customerNo: me.getCustomerNo(), orderNo: me.getOrderNo() }),
    // `#lookAgain` takes these back from the store, so a change of customer or location here
    // reaches the second look as well as the list.
    params: (me) => ({
      TQ_LOC: me.getTqLoc(),
      CUSTOMER_NUMBER: me.getCustomerNo(),
      ORDER_CTL_NO: me.getOrderNo(),
    }),
    disableTap: () => !mayWrite(),
  });

  protected override classOf() {
    return 'top';
  }

  protected override row(opportunity: Opportunity) {
    const { PROJECT_TITLE, PROJECT_DESCRIPTION } = opportunity;
    const day = (name: 'ESTIMATED_START' | 'ESTIMATED_FINISH') => opportunity.getFormatted(name) || 'N/A';
    return html`<span class="main"
        ><span class="name"
          >${cutTo(25, PROJECT_TITLE)}
          ${isLinked(opportunity) ? html`<span role="img" aria-label="Linked">${icon('check')}</span>` : nothing}</span
        ><span>${cutTo(100, PROJECT_DESCRIPTION)}</span></span
      ><span class="end small"
        ><span class="soft">Est Start</span> ${day('ESTIMATED_START')}<br /><span class="soft">Est End</span>
        ${day('ESTIMATED_FINISH')}</span
      >`;
  }

  /**
   * What the order is linked to by now, wherever that stands in the list, and whether the chosen opportunity is still in
   * it; null without an answer. Where the filter asks for another location, either may stand there or at the order's own.
   */
  async #lookAgain(chosen: Opportunity) {
    const { params, filterModel } = this.getStore()!;
    // A set, so that one location isn't read twice: no filter at TX13 gives TX13 alone, a filter
    // for RG13 gives RG13 and TX13.
    const places = new Set([filterModel!.get('TQ_LOC') || params.TQ_LOC, params.TQ_LOC]);
    const rows: Opportunity[] = [];
    for (const TQ_LOC of places) {
      // A store of its own leaves the rows and the scrolled pages on screen as they are. It
      // doesn't load by itself, so that the awaited `load` is the one whose answer counts.
      const list = new OpportunitiesForOrder({ params: { ...params, TQ_LOC }, autoLoad: false });
      let { success } = await list.load();
      // Reads to the last page, since the linked opportunity may stand behind any number of
      // others; a failed page ends the loop.
      while (success && list.hasMore) ({ success } = await list.loadNextPage());
      rows.push(...list.allRows);
      list.end();
      // Half an answer is none: a link missing from the rows read so far would pass for no link at
      // all, and the question would not mention it.
      if (!success) return null;
    }
    return { linked: rows.find(isLinked) ?? null, isThere: rows.some((each) => each.isSameAs(chosen)) };
  }

  /** Not once a colleague has given it to another customer: it would count for this one all the same. */
  async #isStillTheirs() {
    const [tqLoc, ctlNo] = [this.getTqLoc(), this.getOrderNo()];
    const params = { type: 'AO', ctlNo, tqLoc, EMULATION_LOC: tqLoc };
    const lines = new OrderLines({ params, autoLoad: false });
    const { success, records } = await lines.load();
    lines.end();
    // Without an answer nothing is known of the customer, so the tap goes no further.
    if (!success) return false;
    const { CUSTOMER_NO, SHIP_TO_CUST_NO, CUSTOMER_NAME } = records[0] ?? {};
    // An order without lines, or whose first line names no customer, gives no reason to stop. The
    // customer it is shipped to counts as well as the one it is sold to.
    if (!CUSTOMER_NO || [CUSTOMER_NO, SHIP_TO_CUST_NO].includes(this.getCustomerNo())) return true;
    const message = `Order #${ctlNo} is for ${dashed(CUSTOMER_NAME, CUSTOMER_NO)} by now.`;
    void notice.alert({ title: 'Changed Meanwhile', message });
    // The list now asks for the new customer's opportunities. The tap still ends here, as the one
    // tapped was chosen from the former customer's.
    this.setCustomerNo(CUSTOMER_NO);
    return false;
  }

  /**
   * What will be sent is read before the first wait, so that the question and the request speak of
   * the same order and opportunity whatever changes meanwhile. After each check the view may have
   * ended, hence `isEnded` both times.
   */
  protected override async onListItemTap(opportunity: Opportunity) {
    const { PROJECT_TITLE, PROJECT_CONTROL_NO } = opportunity;
    const [TQ_LOC, ORDER_CTL_NO] = [this.getTqLoc(), this.getOrderNo()];
    if (!(await unlessLeft(this.#isStillTheirs())) || this.isEnded) return;
    // It counts for one opportunity only: whoever has linked it before would lose it unasked.
    const found = await unlessLeft(this.#lookAgain(opportunity));
    if (!found || this.isEnded) return;
    const { linked, isThere } = found;
    if (!isThere) {
      // A colleague may have given it to another customer, for whom the order would count.
      const message = `${PROJECT_TITLE} isn’t an opportunity of this customer any more.`;
      void notice.alert({ title: 'Changed Meanwhile', message });
      void this.getStore()!.renew();
      return;
    }
    // Null where the order is linked to nothing or to this very opportunity. Linked to Dryer, a
    // tap on Conveyor names Dryer in the question, a tap on Dryer doesn't.
    const before = linked?.isSameAs(opportunity) ? null : linked;
    await submit({
      check: null,
      confirm: {
        title: 'Link OCN to a Project',
        message:
          `Link order #${ORDER_CTL_NO} to ${PROJECT_TITLE}?` +
          (before ? ` It is linked to ${before.PROJECT_TITLE} at present.` : ''),
      },
      send: () => projectTracking.linkOrder({ TQ_LOC, ORDER_CTL_NO, PROJECT_CONTROL_NO }),
      saved: () => trackEvent('Projects/Link Order', [TQ_LOC, ORDER_CTL_NO, PROJECT_CONTROL_NO]),
      done: 'Order successfully linked to project.',
      leave: this,
    });
  }
}
