/*
 * Lets staff change the header of an existing order on a page of its own, beside the tools for
 * what else belongs to it. The form edits the order itself, not a copy, so the page takes back
 * unsaved header values when it opens and again when it ends. Saving goes through validation and
 * then the server, and the page is left only once both have succeeded.
 */
import { FormFooter } from '../../../../components/fields';
import { leavePage } from '../../../../components/navigation';
import { renewWhenSeen } from '../../../../components/renew-when-seen';
import { Tools } from '../../../../components/tools/tools';
import { whenBack } from '../../../../components/when-back';
import { checkValidation } from '../../../../components/validation';
import { bindings, Container, define, Display, element, html } from '../../../../foundation/component';
import { order } from '../../../current';
import type { StaffOrder } from '../../order/staff-order';
import { HeaderForm } from './header-form';
import { orderTools } from './order-tools';

class Heading extends define(Display, { type: 'om_display_heading' }) {
  override template(text: string) {
    return html`<h2 class="name">${text}</h2>`;
  }
}

/** What else belongs to the order. */
export class OrderTools extends define(Container, {
  type: 'om_widget_header_actions',
  settings: { order: null as StaffOrder | null },
  eConfig: { heading: element(Heading), tools: element(Tools, { tools: orderTools }) },
}) {
  static css = 'form';
  static bindings = bindings<OrderTools>({
    heading: { when: (me) => !!me.getTitle(), data: (me) => me.getTitle() },
    tools: { subject: (me) => me.getOrder() },
  });

  protected override ready() {
    super.ready();
    // The order may still be missing, and then there is nothing to renew.
    renewWhenSeen(this, () => this.getOrder()?.usedLists() ?? []);
  }
}

/** The header of an order outside the steps that place it. What isn't saved goes with the page. */
export class HeaderPage extends define(Container, {
  type: 'om_page_int_order_header',
  settings: { scrollable: true, order: null as StaffOrder | null },
  eConfig: {
    form: element(HeaderForm),
    advanced: element(OrderTools, { title: 'Advanced' }),
    footer: element(FormFooter),
  },
}) {
  static bindings = bindings<HeaderPage>({
    title: (me) => `Order Header - ${me.getOrder()?.customerName}`,
    subTitle: (me) => `OCN ${me.getOrder()?.orderCtlNo}`,
    form: { value: (me) => me.getOrder()! },
    advanced: { order: (me) => me.getOrder() },
    footer: { btnSave: (me) => ({ handler: () => me.#save() }) },
    trackViewConfig: (me) => ({
      category: 'ULDA/Cart/Order Header',
      linker: [me.getOrder()?.tqLoc, me.getOrder()?.orderCtlNo],
    }),
  });

  protected override ready() {
    super.ready();
    // Typed elsewhere, or before a phone dropped this page, it would be taken for saved.
    this.getOrder()?.takeBackHeader();
    whenBack(this, () => order.followOthers());
  }

  /**
   * When validation or the server refuses, the page stays open with what was typed, so that it can
   * be corrected and saved again.
   */
  async #save() {
    if (!checkValidation(this.validate())) return;
    if ((await order.updateOrderHeader()).success) await leavePage(this);
  }

  override end() {
    // The check keeps a second call from taking back header values that were typed elsewhere after
    // this page had ended.
    if (!this.isEnded) this.getOrder()?.takeBackHeader();
    super.end();
  }
}
