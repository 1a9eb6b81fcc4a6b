/*
 * Shows one saving, found by its location and control number, with the actions that can follow on
 * it. The first load fills a new `Item`, and setting it turns the bindings from the waiting panel
 * to the display and, where a decision is open, the approval form. Coming back to the page asks
 * the server again and merges the answer into that same record. When this changes the status or
 * the amount, lists elsewhere are told.
 */
import { takeTheirs } from '../../components/catch-up';
import { Waiting } from '../../components/displays/waiting';
import { TextArea } from '../../components/fields';
import { leaveWithAccount } from '../../components/navigation';
import { ActionPanel } from '../../components/panels/action-panel';
import { renewWhenChanged } from '../../components/renew-when-changed';
import { whenBack } from '../../components/when-back';
import { changes } from '../../data/changes';
import { unnoticed } from '../../data/session/silent';
import { bindings, type Component, Container, define, element, named } from '../../foundation/component';
import { Button } from '../../foundation/controls';
import { goToEdit } from '../links';
import { createFor } from '../lists/item-lists';
import { costSavings } from '../operations';
import { Item } from '../records/item';
import { decide, openReceipt, openSigning, type Decision } from '../workflow';
import { ItemDisplay } from './item-display';

/** One saving: what it was, what it is worth, and what its approver says to it. */
export class ItemDetail extends define(Container, {
  type: 'cost_savings_item_detail',
  settings: {
    scrollable: true,
    tqLoc: '',
    vasCtlNo: '',
    item: null as Item | null,
    beside: named<Component>('cost_savings_view'),
  },
  eConfig: {
    waiting: element(Waiting, { what: 'The item' }),
    display: element(ItemDisplay),
    approval: element(Container, { cls: 'form' }),
    txtaComments: element(TextArea, { name: 'CUST_REJ_REASON', placeholder: 'Comments' }),
    btnApprove: element(Button, { text: 'Approve', kind: 'go' }),
    btnReject: element(Button, { text: 'Reject' }),
    btnRequest: element(Button, { text: 'Request More Information' }),
    actionPanel: element(ActionPanel, { title: 'Cost Savings Actions' }),
  },
  eLayout: [
    'waiting',
    'display',
    { name: 'approval', children: ['txtaComments', 'btnApprove', 'btnReject', 'btnRequest'] },
  ],
}) {
  static css = 'paper savings-page';
  static bindings = bindings<ItemDetail>({
    title: (me) => me.getItem()?.DESCRIPTION || 'Cost Savings Detail',
    subTitle: (me) => me.getVasCtlNo(),
    waiting: { when: (me) => !me.getItem(), load: (me) => () => me.#load() },
    display: { when: (me) => !!me.getItem(), item: (me) => me.getItem() },
    approval: { when: (me) => !!me.getItem()?.CAN_APPROVE && me.getItem()!.isPending },
    btnApprove: { handler: (me) => () => me.#decide('APPROVE') },
    btnReject: { handler: (me) => () => me.#decide('DENY') },
    btnRequest: { handler: (me) => () => me.#decide('REQUEST') },
    actionPanel: {
      actions: (me) => {
        const item = me.getItem();
        // Addresses are in small letters, so `TX13` goes into the link as `tx13`.
        const place = { tqLoc: me.getTqLoc().toLowerCase(), vasCtlNo: me.getVasCtlNo().toLowerCase() };
        return [
          {
            text: 'Create Cost Savings',
            handler: () =>
              createFor({
                tqLoc: item?.TQ_LOC,
                customerNo: item?.CUSTOMER_NO,
                orderCtlNo: item?.ORDER_CTL_NO,
                orderLineNo: item?.ORDER_LINE_NO,
              }),
          },
          { text: 'Request Receipt', when: () => !!item?.CUSTOMER_NO, handler: () => openReceipt(item!) },
          {
            text: 'Sign Cost Savings',
            // Signing is offered until there is a picture of a signature; a receipt needs the
            // customer number alone.
            when: () => !!item?.CUSTOMER_NO && !item.SIGNATURE_IMG_PATH,
            handler: () => openSigning(item!),
          },
          { text: 'Edit Cost Savings', when: () => !!item?.CAN_UPDATE, handler: () => goToEdit(place) },
        ];
      },
    },
    trackViewConfig: (me) => ({
      category: 'Cost Savings/Item Detail',
      linker: [me.getTqLoc(), me.getVasCtlNo()],
    }),
  });

  /**
   * A comment that was typed counts as a change. The form is asked for first, because the field is
   * one of its children and is taken to exist once the form does.
   */
  get isChanged() {
    return !!this.getApproval() && !!this.getTxtaComments()!.getValue();
  }

  protected override ready() {
    super.ready();
    leaveWithAccount(this);
    // What was told is passed on to the load, which reads the whole record anew.
    renewWhenChanged(
      this,
      () => Item.source,
      (told) => this.#load(told),
    );
    whenBack(this, () => this.#renew());
  }

  /** The customer signs and decides on a device of their own. */
  async #renew() {
    const item = this.getItem();
    // Without a record there is nothing to merge into; the first load belongs to the waiting
    // panel.
    if (!item) return;
    const { TQ_LOC, VAS_CTL_NO } = item;
    const outcome = await costSavings.viewCostSavingsDetail({ TQ_LOC, VAS_CTL_NO }, unnoticed);
    // After a failure the record stays as it was, and nobody is told.
    if (!outcome.success) return;
    // A function, since the merge alters `item` in place and the same text has to be made before
    // and after. A status that goes from "P" to "A" is told to the lists; a new description alone
    // is not.
    const counted = () => `${item.CUST_APPROVED} ${item.VAS_EXT_PRICE}`;
    const before = counted();
    takeTheirs(item, outcome.data, { TQ_LOC, VAS_CTL_NO });
    // Lists and sums beside it are those of before.
    if (counted() !== before) changes.tell('savings');
  }

  async #load(told?: Readonly<Record<string, string>>) {
    // Each load fills a record of its own, which is set only on success, so a reload that fails
    // leaves the one on show untouched.
    const item = new Item();
    const isLoaded = await item.load({ TQ_LOC: this.getTqLoc(), VAS_CTL_NO: this.getVasCtlNo() }, { told });
    if (isLoaded) this.setItem(item);
    return isLoaded;
  }

  /**
   * The record is taken for granted, since the three buttons stand in a form that is shown only
   * with one. A missing comments field counts as an empty comment.
   */
  #decide(decision: Decision) {
    return decide(this, this.getItem()!, decision, this.getTxtaComments()?.getValue() ?? '');
  }
}
